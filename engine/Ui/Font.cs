using System.Numerics;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>The one font of the interface. It measures without a window, too.</summary>
static class Font
{
    /// <summary>From this character on they are Chinese, or signs that go with them: each is a word by itself.</summary>
    public const int FirstChinese = 0x2E80;

    static readonly Dictionary<int, float> widths = [];
    static SKTypeface? typeface;

    public static SKTypeface Typeface => typeface ??= Load();

    /// <summary>Where this Linux has the font that the game ships, if it does; each distribution has a folder of its own for it.</summary>
    internal static string? Installed => !Directory.Exists("/usr/share/fonts") ? null
        : Directory.EnumerateFiles("/usr/share/fonts", "NotoSansCJK-Bold.ttc", new EnumerationOptions { RecurseSubdirectories = true }).FirstOrDefault();

    static SKTypeface Load()
    {
        if ((Read(Path.Combine(BuiltIn.Folder, "font.ttc")) ?? Read(Installed)) is { } found) return found;
        // Windows and macOS bring one along.
        if (SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, ["zh-Hans"], '中') is { } own) return own;
        Log.Error("no font with Chinese characters was found: texts will show boxes");
        return SKTypeface.Default;

        // The third face of the collection is the one with simplified Chinese forms.
        static SKTypeface? Read(string? file) => File.Exists(file) ? SKTypeface.FromFile(file, 2) : null;
    }

    public static SKFont At(float pixels) => new(Typeface, pixels) { Hinting = SKFontHinting.None, Subpixel = true };

    /// <summary>In parts of the font size.</summary>
    public static float Width(int rune)
    {
        if (widths.TryGetValue(rune, out float width)) return width;
        using var font = At(256);
        return widths[rune] = font.MeasureText(char.ConvertFromUtf32(rune)) / 256;
    }

    /// <summary>For name fields: signs that would show as boxes are refused.</summary>
    public static bool Has(int rune)
    {
        using var font = At(16);
        return font.GetGlyph(rune) != 0;
    }
}

/// <summary>One character where it belongs: x from the left, y from the top of the text to its base line.</summary>
readonly record struct PlacedRune(int Rune, float X, float Y, float Size, Color Tint, bool IsTinted);

/// <summary>Breaks a text into lines and places its characters.</summary>
sealed class TextLayout
{
    // In parts of the font size: from one line to the next, from a line's top to where its characters stand, and the empty half of a closing sign.
    const float LineHeight = 1.22f, Baseline = 0.97f, AfterClosing = 0.45f;
    /// <summary>A line may end with a phrase that reaches beyond this part of it.</summary>
    const float ShortestPhrases = 0.4f;

    public readonly List<PlacedRune> Runes = [];
    public readonly List<(int First, int End, float Width)> Lines = [];
    public Vector2 Size;
    readonly Stack<float> sizes = [];
    readonly Stack<(Color, bool)> tints = [];

    /// <param name="maxWidth">0: it never breaks.</param>
    /// <param name="byPhrases">Ends lines with a phrase where one reaches far enough.</param>
    public void Build(string text, float fontSize, float lineSpacing, float maxWidth, bool fixedDigits, bool byPhrases = false)
    {
        Runes.Clear();
        Lines.Clear();
        Size = Vector2.Zero;
        float size = fontSize, x = 0, lineHeight = fontSize;
        Color tint = Color.White;
        bool tinted = false;
        int lineStart = 0, lastBreak = -1, lastPhrase = -1;
        sizes.Clear();
        tints.Clear();
        for (int i = 0; i < text.Length;)
        {
            if (text[i] == '<' && Tag(text, ref i, ref size, ref tint, ref tinted)) continue;
            System.Text.Rune.DecodeFromUtf16(text.AsSpan(i), out var rune, out int used);
            i += used;
            if (rune.Value == '\r') continue;
            if (rune.Value == '\n')
            {
                EndLine(Runes.Count);
                continue;
            }
            // Latin words stay whole; between Chinese characters a line may end anywhere, but none starts with a full stop.
            bool standsAlone = rune.Value == ' ' || rune.Value > Font.FirstChinese;
            float width = Font.Width(fixedDigits && rune.Value is >= '0' and <= '9' ? '0' : rune.Value) * size;
            if (maxWidth > 0 && x + width > maxWidth + 0.01f && Runes.Count > lineStart)
            {
                int cut = standsAlone || lastBreak <= lineStart ? Runes.Count : lastBreak;
                if (byPhrases && lastPhrase > lineStart && Runes[lastPhrase - 1].X > maxWidth * ShortestPhrases) cut = lastPhrase;
                if (IsClosing(rune.Value) && cut == Runes.Count && cut - 1 > lineStart) cut--;
                EndLine(cut);
                if (rune.Value == ' ') continue;
            }
            if (standsAlone) lastBreak = Runes.Count + 1;
            Runes.Add(new(rune.Value, x, 0, size, tint, tinted));
            if (IsClosing(rune.Value)) lastPhrase = Runes.Count;
            x += width;
            lineHeight = MathF.Max(lineHeight, size);
        }
        float last = lineHeight;
        EndLine(Runes.Count);
        // The spacing lies between lines, not below the last one.
        Size.Y += last * LineHeight * (1 - lineSpacing);

        void EndLine(int cut)
        {
            float shift = cut < Runes.Count ? Runes[cut].X : x;
            float baseline = Size.Y + lineHeight * Baseline;
            for (int i = lineStart; i < cut; i++) Runes[i] = Runes[i] with { Y = baseline };
            // Closing signs are empty on their right: without that they push a centred line to the left.
            float width = cut > lineStart && IsClosing(Runes[cut - 1].Rune) ? shift - Runes[cut - 1].Size * AfterClosing : shift;
            Lines.Add((lineStart, cut, width));
            Size = new(MathF.Max(Size.X, width), Size.Y + lineHeight * LineHeight * lineSpacing);
            for (int i = cut; i < Runes.Count; i++) Runes[i] = Runes[i] with { X = Runes[i].X - shift };
            x -= shift;
            lineStart = cut;
            lastBreak = -1;
            lastPhrase = -1;
            lineHeight = size;
        }
    }

    /// <summary>No line but the last one ends in the middle of a phrase.</summary>
    public bool EndsWithPhrases
    {
        get
        {
            for (int i = 0; i < Lines.Count - 1; i++)
            {
                int end = Lines[i].End;
                if (end == 0 || !IsClosing(Runes[end - 1].Rune)) return false;
            }
            return true;
        }
    }

    static bool IsClosing(int rune) => rune is '，' or '。' or '！' or '？' or '、' or '；' or '：' or '”' or '）' or '》';

    bool Tag(string text, ref int i, ref float size, ref Color tint, ref bool tinted)
    {
        int end = text.IndexOf('>', i);
        if (end < 0 || end - i > 24) return false;
        var tag = text.AsSpan(i + 1, end - i - 1);
        if (tag.StartsWith("size=") && float.TryParse(tag[5..], System.Globalization.CultureInfo.InvariantCulture, out float newSize))
        {
            sizes.Push(size);
            size = newSize;
        }
        else if (tag.StartsWith("color=") && Color.TryParse(tag[6..].Trim('"'), out var newTint))
        {
            tints.Push((tint, tinted));
            (tint, tinted) = (newTint, true);
        }
        else if (tag.SequenceEqual("/size")) { if (sizes.Count > 0) size = sizes.Pop(); }
        else if (tag.SequenceEqual("/color")) { if (tints.Count > 0) (tint, tinted) = tints.Pop(); }
        else return false;
        i = end + 1;
        return true;
    }
}
