using System.Globalization;
using System.Numerics;

namespace Engine.Ui;

/// <summary>An element that shows something.</summary>
public abstract class Graphic : Component
{
    UiRect? rect;

    public Color Color = Color.White;
    /// <summary>A look of its own (grey, for example); none: the usual one.</summary>
    public Material? Material;
    /// <summary>Takes touches, even with alpha 0.</summary>
    public bool TakesTouches = true;
    /// <summary>Hidden without being switched off.</summary>
    public bool IsCulled;

    public UiRect Rect => rect ??= Object.GetOrAddComponent<UiRect>();
    internal override void Attached() => _ = Rect;
    public float Alpha { get => Color.A; set => Color = Color.WithAlpha(value); }

    /// <summary>Gives the element the size of what it shows.</summary>
    public virtual void SetNativeSize() { }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var g = (Graphic)source;
        (Color, Material, TakesTouches) = (g.Color, g.Material, g.TakesTouches);
    }
}

/// <summary>A picture inside an atlas.</summary>
public sealed class Sprite
{
    public string Name = "";
    public Texture Texture = null!;
    /// <summary>x, y, width, height in pixels of the texture, from its top left.</summary>
    public Vector4 Area;
    /// <summary>left, top, right, bottom in canvas units: these parts do not stretch.</summary>
    public Vector4 Border;
    /// <summary>Texture pixels for one canvas unit.</summary>
    public float PixelsPerUnit = 1;
    public Vector2 Size => new Vector2(Area.Z, Area.W) / PixelsPerUnit;
    public bool IsSliced => Border != Vector4.Zero;
}

public sealed class SpriteAtlas : IDisposable
{
    public string Name = "";
    Texture? picture;
    public readonly Dictionary<string, Sprite> Sprites = [];
    public Sprite? Get(string name) => Sprites.GetValueOrDefault(name);

    /// <summary>atlas.png and atlas.txt: name, x, y, width, height, pixels a unit, four borders.</summary>
    internal static SpriteAtlas Import(AssetFiles files)
    {
        var texture = Texture.FromFile(files.Name, files.Read("atlas.png"));
        var atlas = new SpriteAtlas { Name = files.Name, picture = texture };
        foreach (string line in System.Text.Encoding.UTF8.GetString(files.Read("atlas.txt")).Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            var f = line.Split(' ');
            float N(int i) => float.Parse(f[i], System.Globalization.CultureInfo.InvariantCulture);
            atlas.Sprites[f[0]] = new Sprite
            {
                Name = f[0],
                Texture = texture,
                Area = new(N(1), N(2), N(3), N(4)),
                PixelsPerUnit = N(5),
                Border = new(N(6), N(7), N(8), N(9)),
            };
        }
        return atlas;
    }

    public void Dispose() => picture?.Dispose();
}

public enum ImageKind { Simple, Sliced, Filled }

public enum FillDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom, Clockwise }

public sealed class Image : Graphic
{
    Sprite? sprite;

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            sprite = value;
            if (Kind != ImageKind.Filled) Kind = value is { IsSliced: true } ? ImageKind.Sliced : ImageKind.Simple;
        }
    }

    public ImageKind Kind;
    public FillDirection FillDirection;
    /// <summary>0..1, for filled images.</summary>
    public float FillAmount = 1;
    /// <summary>Scales the borders of a sliced image.</summary>
    public float BorderScale = 1;
    /// <summary>Keeps the picture's proportions inside the rectangle.</summary>
    public bool KeepsAspect;
    /// <summary>Lower colour of a vertical gradient, for images that are not sliced.</summary>
    public Color? BottomColor;
    /// <summary>May move the corners of a simple image before it is drawn: bottom left, top left, top right, bottom right.</summary>
    public Action<Vector2[]>? ChangeCorners;

    public override void SetNativeSize() { if (sprite != null) Rect.Size = sprite.Size; }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var i = (Image)source;
        sprite = i.sprite;
        Kind = i.Kind;
        FillDirection = i.FillDirection;
        FillAmount = i.FillAmount;
        (BorderScale, KeepsAspect, BottomColor) = (i.BorderScale, i.KeepsAspect, i.BottomColor);
    }
}

/// <summary>Shows a plain texture or what a camera draws.</summary>
public sealed class RawImage : Graphic
{
    public Texture? Texture;

    public override void SetNativeSize() { if (Texture != null) Rect.Size = new(Texture.Width, Texture.Height); }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        Texture = ((RawImage)source).Texture;
    }
}

public enum TextAlign { UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight }

static class TextAlignParts
{
    /// <summary>How much of the free room lies left of what is aligned, and above it: 0, 0.5 or 1.</summary>
    public static Vector2 Part(this TextAlign align) => new((int)align % 3 / 2f, (int)align / 3 / 2f);
}

/// <summary>Text in any characters; understands &lt;size=N&gt; and &lt;color=#rrggbb&gt;.</summary>
public sealed class Text : Graphic
{
    string content = "";
    float fontSize = 36, lineSpacing = 1, maxWidth, room;
    bool wraps = true, fixedDigits, groupsDigits, fitsWidth, fitsHeight, shrinksToFit;
    readonly TextLayout layout = new();
    bool isOld = true, isFitting;
    Vector2 builtFor = new(-1);
    float shrink = 1;

    public string Content { get => content; set => Set(ref content, value ?? ""); }
    public float FontSize { get => fontSize; set => Set(ref fontSize, value); }
    public float LineSpacing { get => lineSpacing; set => Set(ref lineSpacing, value); }
    public bool Wraps { get => wraps; set => Set(ref wraps, value); }
    /// <summary>All digits as wide as a 0: for numbers that change.</summary>
    public bool FixedDigits { get => fixedDigits; set => Set(ref fixedDigits, value); }
    /// <summary>A whole number is drawn as 1,234,567; its content stays as it is.</summary>
    public bool GroupsDigits { get => groupsDigits; set => Set(ref groupsDigits, value); }
    /// <summary>Draws a text smaller when it has no room in its rectangle; a long one breaks into lines first.</summary>
    public bool ShrinksToFit { get => shrinksToFit; set => Set(ref shrinksToFit, value); }
    /// <summary>The rectangle takes the text's size.</summary>
    public bool FitsWidth { get => fitsWidth; set => Set(ref fitsWidth, value); }
    public bool FitsHeight { get => fitsHeight; set => Set(ref fitsHeight, value); }
    /// <summary>For a rectangle that takes the text's width: wider ones break into lines, or shrink. 0: no limit.</summary>
    public float MaxWidth { get => maxWidth; set => Set(ref maxWidth, value); }
    /// <summary>What a row has left for it. 0: no limit.</summary>
    internal float Room { get => room; set => Set(ref room, value); }
    internal bool Yields => fitsWidth && shrinksToFit && !wraps;
    public TextAlign Align = TextAlign.MiddleCenter;
    /// <summary>Lower colour of a vertical gradient; none: flat.</summary>
    public Color? BottomColor;
    public Color OutlineColor = Color.Clear;
    /// <summary>In parts of the font size; the shadow is the outline once more, lower.</summary>
    public float Outline, Shadow = 0.07f;

    public Text() => TakesTouches = false;

    internal override void Attached() => Rect.text = this;

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        isOld = true;
        if ((fitsWidth || fitsHeight) && Object is { IsTemplate: false }) UiRect.Changes++;
    }

    internal float Shrink { get { _ = Layout; return shrink; } }

    internal TextLayout Layout
    {
        get
        {
            var space = Rect.Size;
            if (fitsWidth) space.X = Narrower(maxWidth, room);
            if (!isOld && builtFor == space) return layout;
            (isOld, builtFor, shrink) = (false, space, 1);
            if (shrinksToFit && space.X > 0) BuildToFit(space);
            else Build(wraps ? space.X : 0);
            bool isCentred = Align.Part().X == 0.5f;
            if (isCentred && layout.Lines.Count is > 1 and < 6) Balance(space.X / shrink);
            return layout;
        }
    }

    /// <summary>Of two limits; 0 is none.</summary>
    static float Narrower(float a, float b)
    {
        if (a == 0) return b;
        return b == 0 ? a : MathF.Min(a, b);
    }

    /// <summary>Centred lines are about equally long, instead of leaving a single word below, and end with a phrase where that costs little.</summary>
    void Balance(float most)
    {
        if (!wraps) return;
        const int halvings = 6;
        int lines = layout.Lines.Count;
        float enough = layout.Size.X, tooNarrow = enough / lines;
        for (int i = 0; i < halvings; i++)
        {
            float width = (enough + tooNarrow) / 2;
            Build(width);
            if (layout.Lines.Count > lines || layout.Size.X > width + 1) tooNarrow = width;
            else enough = width;
        }
        for (float width = enough; width <= MathF.Min(most, enough * 1.4f); width += fontSize / 4)
        {
            Build(width + 0.5f, byPhrases: true);
            if (layout.Lines.Count <= lines && layout.EndsWithPhrases) return;
        }
        Build(enough + 0.5f);
    }

    void Build(float width, bool byPhrases = false) => layout.Build(Shown, fontSize, lineSpacing, width, fixedDigits, byPhrases);

    string Shown
    {
        get
        {
            if (!groupsDigits || content.Length <= 3) return content;
            if (!long.TryParse(content, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out long number)) return content;
            string plus = content[0] == '+' ? "+" : "";
            return plus + number.ToString("N0", CultureInfo.InvariantCulture);
        }
    }

    void BuildToFit(Vector2 space)
    {
        Build(0);
        if (layout.Size.X <= space.X) return;
        shrink = space.X / layout.Size.X;
        if (!wraps || fitsHeight) return;
        // Several lines are worth it when they can be larger than a single one.
        for (float size = 1; size > shrink; size *= 0.94f)
        {
            Build(space.X / size);
            if (layout.Size.Y * size > space.Y || layout.Size.X * size > space.X + 1) continue;
            shrink = size;
            return;
        }
        Build(0);
    }

    /// <summary>Where a caret stands in front of the character at that place of the content, for a single line without tags.</summary>
    internal float CaretAt(int index)
    {
        var (_, end, width) = Layout.Lines[0];
        int rune = 0;
        for (int i = 0; i < index && i < content.Length; i++)
            if (!char.IsHighSurrogate(content[i])) rune++;
        float x = rune < end ? layout.Runes[rune].X : width;
        return Rect.LocalMin.X + (Rect.Width - width * shrink) * Align.Part().X + x * shrink;
    }

    internal void FitRect()
    {
        if (isFitting || !fitsWidth && !fitsHeight) return;
        isFitting = true;
        var need = Layout.Size * shrink;
        if (fitsWidth) Rect.Width = need.X;
        if (fitsHeight) Rect.Height = need.Y;
        isFitting = false;
    }

    /// <summary>What the text needs at its present width, known at once.</summary>
    public float PreferredHeight => Layout.Size.Y * shrink;

    public float PreferredWidth
    {
        get
        {
            if (!wraps) return Layout.Size.X;
            var free = new TextLayout();
            free.Build(Shown, fontSize, lineSpacing, maxWidth: 0, fixedDigits);
            return free.Size.X;
        }
    }

    public override void SetNativeSize() => Rect.Size = new(PreferredWidth, PreferredHeight);

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var t = (Text)source;
        content = t.content;
        fontSize = t.fontSize;
        lineSpacing = t.lineSpacing;
        Align = t.Align;
        BottomColor = t.BottomColor;
        OutlineColor = t.OutlineColor;
        Outline = t.Outline;
        Shadow = t.Shadow;
        wraps = t.wraps;
        fixedDigits = t.fixedDigits;
        shrinksToFit = t.shrinksToFit;
        fitsWidth = t.fitsWidth;
        fitsHeight = t.fitsHeight;
        maxWidth = t.maxWidth;
        groupsDigits = t.groupsDigits;
        isOld = true;
    }
}
