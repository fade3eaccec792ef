using System.Numerics;

namespace Engine;

/// <summary>A scene object that is only there to be copied.</summary>
public sealed class Prefab(SceneObject template) : IDisposable
{
    public SceneObject Template { get; } = template;
    public string Name => Template.Name;

    public SceneObject Instantiate(SceneObject? parent = null, Vector3? localPosition = null) =>
        Template.Copy(parent, localPosition ?? Vector3.Zero);

    /// <summary>Gives back what its models hold on the graphics card; copies that are still there send them anew.</summary>
    public void Dispose()
    {
        foreach (var renderer in Template.GetComponentsInChildren<ModelRenderer>()) renderer.Model?.Dispose();
    }
}

/// <summary>A list of settings that are read at once, such as tables and map files.</summary>
public sealed class BytesAsset(string name, byte[] bytes)
{
    public string Name { get; } = name;
    public byte[] Bytes { get; } = bytes;
}
