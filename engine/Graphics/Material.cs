namespace Engine;

/// <summary>
/// How a surface is drawn: a shader of the one family, chosen by name, and its values by property name.
/// Known values: "_MaskColor" (group colour), "_Color", "_Black" (silhouette), "_Grey", "_MainTex", "_MaskTex", "_RimColor", "_Alpha".
/// </summary>
public sealed class Material(string shader = "scene")
{
    readonly Dictionary<string, Color> colors = [];
    readonly Dictionary<string, float> numbers = [];
    readonly Dictionary<string, Texture?> textures = [];

    public string Shader { get; } = shader;
    /// <summary>Lower draws first; from 3000 on transparent, back to front.</summary>
    public int RenderQueue = 2000;
    /// <summary>Grows with every change, so that the renderer can keep what it derived.</summary>
    internal int Version { get; private set; }

    public Color GetColor(string name) => colors.TryGetValue(name, out var c) ? c : Color.White;
    public float GetFloat(string name) => numbers.TryGetValue(name, out float f) ? f : 0;
    public Texture? GetTexture(string name) => textures.TryGetValue(name, out var t) ? t : null;
    public void SetColor(string name, Color value) { colors[name] = value; Version++; }
    public void SetFloat(string name, float value) { numbers[name] = value; Version++; }
    public void SetInt(string name, int value) => SetFloat(name, value);
    public void SetTexture(string name, Texture? value) { textures[name] = value; Version++; }

    public Material Copy()
    {
        var copy = new Material(Shader) { RenderQueue = RenderQueue };
        foreach (var (k, v) in colors) copy.colors[k] = v;
        foreach (var (k, v) in numbers) copy.numbers[k] = v;
        foreach (var (k, v) in textures) copy.textures[k] = v;
        return copy;
    }
}
