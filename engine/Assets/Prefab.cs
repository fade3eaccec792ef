using System.Numerics;

namespace Engine;

/// <summary>A scene object that is only there to be copied.</summary>
/// <param name="own">What it brought for the graphics card.</param>
public sealed class Prefab(SceneObject template, params IReadOnlyList<IDisposable> own) : IDisposable
{
    public SceneObject Template { get; } = template;
    public string Name => Template.Name;

    public SceneObject Instantiate(SceneObject? parent = null, Vector3? localPosition = null) =>
        Template.Copy(parent, localPosition ?? Vector3.Zero);

    /// <summary>Gives back what it holds on the graphics card; copies that are still there send models anew.</summary>
    public void Dispose()
    {
        foreach (var each in own) each.Dispose();
    }
}

/// <summary>A list of settings that are read at once, such as tables and map files.</summary>
public sealed class BytesAsset(string name, byte[] bytes)
{
    public string Name { get; } = name;
    public byte[] Bytes { get; } = bytes;
}
