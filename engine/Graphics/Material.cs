using System.Globalization;

namespace Engine;

/// <summary>
/// How a surface is drawn: a shader of the one family, chosen by name, and its values by property name.
/// Known values: "_MaskColor" (group colour), "_Color", "_Black" (silhouette), "_Grey", "_Alpha", "_MainTex", and "_Diffuse_Light": a surface with more
/// than <see cref="PlainLight"/> is brighter than it was painted.
/// </summary>
public sealed class Material
{
    /// <summary>Render queues: from <see cref="Transparent"/> on, things are drawn after all solid ones, back to front.</summary>
    public const int Solid = 2000, Transparent = 3000;
    public const float PlainLight = 0.41f;

    enum Look { Lit, Transparent, Bubble, Flat, FlatTransparent, Grey, Sweep }

    // The names by which game code asks for a look.
    static readonly Dictionary<string, Look> looks = new()
    {
        ["scene"] = Look.Lit,
        ["transparent"] = Look.Transparent,
        ["bubble"] = Look.Bubble,
        ["flat"] = Look.Flat,
        ["flat-transparent"] = Look.FlatTransparent,
        ["grey"] = Look.Grey,
        ["sweep"] = Look.Sweep,
    };

    /// <summary>Lets a game call the engine's looks by names of its own.</summary>
    public static void NameShader(string name, string look) => looks[name] = looks[look];
    public static bool HasShader(string name) => looks.ContainsKey(name);

    readonly Dictionary<string, Color> colors = [];
    readonly Dictionary<string, float> numbers = [];
    readonly Dictionary<string, Texture?> textures = [];
    readonly Look look;

    public string Shader { get; }
    /// <summary>Of transparent things the lower draws first.</summary>
    public int RenderQueue = Solid;

    // What the renderer needs, kept ready so that drawing looks nothing up by name.
    internal Color Team = Color.White, Tone = Color.White, Rim = Color.White;
    internal Texture? Picture;
    internal int Mode;
    static int lastStamp;
    /// <summary>Another number after each change.</summary>
    internal int Stamp;

    public Material(string shader = "scene")
    {
        Shader = shader;
        if (!looks.TryGetValue(shader, out look)) Log.Error($"there is no shader called '{shader}'");
        if (look is Look.Transparent or Look.Bubble or Look.FlatTransparent) RenderQueue = Transparent;
        Refresh();
    }

    internal bool IsTransparent => RenderQueue >= Transparent;
    /// <summary>A band of light runs over a picture of the interface.</summary>
    internal bool IsSweep => look == Look.Sweep;
    internal bool IsBubble => look == Look.Bubble;
    internal bool IsGrey => look == Look.Grey;

    void Refresh()
    {
        Stamp = ++lastStamp;
        Team = colors.GetValueOrDefault("_MaskColor", Color.White);
        var tone = colors.GetValueOrDefault("_Color", Color.White);
        Rim = tone;
        float light = 1 + (numbers.GetValueOrDefault("_Diffuse_Light", PlainLight) - PlainLight);
        float alpha = numbers.GetValueOrDefault("_Alpha", 1);
        Tone = new(tone.R * tone.R * light, tone.G * tone.G * light, tone.B * tone.B * light, tone.A * alpha);
        Picture = textures.GetValueOrDefault("_MainTex");
        Mode = look switch
        {
            Look.Bubble => Shaders.Bubble,
            Look.Flat or Look.FlatTransparent => Shaders.Unlit,
            Look.Grey => Shaders.Grey,
            _ => 0,
        };
        if (GetFloat("_Black") > 0.5f) Mode |= Shaders.Silhouette;
        if (GetFloat("_Grey") > 0.5f) Mode |= Shaders.Grey;
        if (Picture != null) Mode |= Shaders.Textured;
    }

    public Color GetColor(string name) => colors.TryGetValue(name, out var c) ? c : Color.White;
    public float GetFloat(string name) => numbers.TryGetValue(name, out float f) ? f : 0;
    public int GetInt(string name) => (int)GetFloat(name);
    public Texture? GetTexture(string name) => textures.TryGetValue(name, out var t) ? t : null;
    public void SetColor(string name, Color value) { colors[name] = value; Refresh(); }
    public void SetFloat(string name, float value) { numbers[name] = value; Refresh(); }
    public void SetInt(string name, int value) => SetFloat(name, value);
    public void SetTexture(string name, Texture? value) { textures[name] = value; Refresh(); }

    /// <summary>A value a line: "shader = flat", "queue = 3001", "_Color = #FF4034", "_Alpha = 0.5". Throws at what it does not know.</summary>
    public static Material FromText(string text)
    {
        Material? material = null;
        foreach (string line in text.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            if (line[0] == '#') continue;
            var (name, value) = line.Split('=', 2, StringSplitOptions.TrimEntries) is [var n, var v] ? (n, v)
                : throw new InvalidDataException($"'{line}' sets nothing");
            if (name == "shader") material = HasShader(value) ? new Material(value) : throw new InvalidDataException($"there is no shader called '{value}'");
            else if (material == null) throw new InvalidDataException("the shader comes first");
            else if (Color.TryParse(value, out var color)) material.SetColor(name, color);
            else if (!float.TryParse(value, CultureInfo.InvariantCulture, out float number))
                throw new InvalidDataException($"{name} = '{value}' cannot be read");
            else if (name == "queue") material.RenderQueue = (int)number;
            else material.SetFloat(name, number);
        }
        return material ?? throw new InvalidDataException("a material without a shader");
    }

    public Material Copy()
    {
        var copy = new Material(Shader) { RenderQueue = RenderQueue };
        foreach (var (k, v) in colors) copy.colors[k] = v;
        foreach (var (k, v) in numbers) copy.numbers[k] = v;
        foreach (var (k, v) in textures) copy.textures[k] = v;
        copy.Refresh();
        return copy;
    }
}
