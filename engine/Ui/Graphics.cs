using System.Numerics;

namespace Engine.Ui;

/// <summary>An element that shows something.</summary>
public abstract class Graphic : Component
{
    public Color Color = Color.White;
    /// <summary>A look of its own (grey, for example); none: the usual one.</summary>
    public Material? Material;
    /// <summary>Takes touches, even with alpha 0.</summary>
    public bool TakesTouches = true;
    /// <summary>Hidden without being switched off.</summary>
    public bool IsCulled;
    public UiRect Rect => Object.GetOrAddComponent<UiRect>();

    /// <summary>Gives the element the size of what it shows.</summary>
    public virtual void SetNativeSize() { }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var g = (Graphic)source;
        (Color, Material, TakesTouches) = (g.Color, g.Material, g.TakesTouches);
    }
}

/// <summary>A picture inside an atlas, with the borders that do not stretch (left, bottom, right, top).</summary>
public sealed class Sprite
{
    public string Name = "";
    public Texture Texture = null!;
    /// <summary>x, y, width, height in pixels of the texture, from its top left.</summary>
    public Vector4 Area;
    public Vector4 Border;
    /// <summary>Texture pixels for one canvas unit.</summary>
    public float PixelsPerUnit = 1;
    public Vector2 Size => new Vector2(Area.Z, Area.W) / PixelsPerUnit;
}

public sealed class SpriteAtlas
{
    public string Name = "";
    public readonly Dictionary<string, Sprite> Sprites = [];
    public Sprite? Get(string name) => Sprites.GetValueOrDefault(name);
}

public enum ImageKind { Simple, Sliced, Filled }

public enum FillDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom, Clockwise }

public sealed class Image : Graphic
{
    public Sprite? Sprite;
    public ImageKind Kind;
    public FillDirection FillDirection;
    /// <summary>0..1, for filled images.</summary>
    public float FillAmount = 1;
    /// <summary>Scales the borders of a sliced image.</summary>
    public float BorderScale = 1;
    public bool FlipX, FlipY;

    public override void SetNativeSize() { if (Sprite != null) Rect.Size = Sprite.Size; }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var i = (Image)source;
        (Sprite, Kind, FillDirection, FillAmount, BorderScale, FlipX, FlipY) = (i.Sprite, i.Kind, i.FillDirection, i.FillAmount, i.BorderScale, i.FlipX, i.FlipY);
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

/// <summary>Text in any characters; understands &lt;size=N&gt; and &lt;color=#rrggbb&gt;.</summary>
public sealed class Text : Graphic
{
    string content = "";
    public string Content { get => content; set => content = value ?? ""; }
    public float FontSize = 36, LineSpacing = 1;
    public TextAlign Align = TextAlign.MiddleCenter;
    /// <summary>Second colour of a vertical gradient; none: flat.</summary>
    public Color? BottomColor;
    public Color OutlineColor = Color.Clear;
    /// <summary>In parts of the font size.</summary>
    public float Outline, Shadow;
    public bool Wraps = true, FixedDigits;
    /// <summary>Shrinks the text until it fits.</summary>
    public bool ShrinksToFit;

    /// <summary>What the text needs at its present width, known at once.</summary>
    public float PreferredHeight => FontSize * 1.2f;
    public float PreferredWidth => FontSize * content.Length;

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        var t = (Text)source;
        (content, FontSize, LineSpacing, Align, BottomColor, OutlineColor) = (t.content, t.FontSize, t.LineSpacing, t.Align, t.BottomColor, t.OutlineColor);
        (Outline, Shadow, Wraps, FixedDigits, ShrinksToFit) = (t.Outline, t.Shadow, t.Wraps, t.FixedDigits, t.ShrinksToFit);
    }
}
