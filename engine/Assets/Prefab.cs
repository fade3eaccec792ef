using System.Numerics;

namespace Engine;

/// <summary>A scene object that is only there to be copied.</summary>
public sealed class Prefab(SceneObject template)
{
    public SceneObject Template { get; } = template;
    public string Name => Template.Name;

    public SceneObject Instantiate(SceneObject? parent = null, Vector3? localPosition = null) =>
        Template.Copy(parent, localPosition ?? Vector3.Zero);
}

/// <summary>A list of settings that are read at once, such as tables and map files.</summary>
public sealed class BytesAsset(string name, byte[] bytes)
{
    public string Name { get; } = name;
    public byte[] Bytes { get; } = bytes;
}
