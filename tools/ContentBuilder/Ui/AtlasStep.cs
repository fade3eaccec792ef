using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace ContentBuilder.Ui;

/// <summary>A drawing under a name; the words TINT and SHADE in it stand for colours.</summary>
public sealed record SpriteSource(string Atlas, string Name, string File, string Tint = "", string Shade = "")
{
    public SKSvg Load()
    {
        var svg = new SKSvg();
        string text = System.IO.File.ReadAllText(File).Replace("TINT", Tint).Replace("SHADE", Shade);
        if (svg.FromSvg(text) == null) throw new ContentException($"{File}: not a drawing");
        return svg;
    }
}

/// <summary>
/// content/sprites/ATLAS/*.svg become one picture and a list of its sprites. A file "more.txt" there adds drawings of other atlases
/// and one drawing in several colours: "name = folder/drawing #tint #shade".
/// </summary>
public sealed class AtlasStep : IContentStep
{
    const int Width = 2048, Gap = 8;
    /// <summary>Sprites are drawn for a width of 720; the canvas is 1080 wide.</summary>
    const float CanvasUnits = 1.5f;

    public IEnumerable<Asset> Assets(ContentFolders folders)
    {
        foreach (var atlas in Sprites(folders).GroupBy(sprite => sprite.Atlas))
        {
            var sprites = atlas.ToArray();
            var files = sprites.Select(sprite => sprite.File).Distinct();
            yield return new("atlas", $"data/atlas/{atlas.Key}.png", () => Build(sprites), [.. files], sprites.Select(RecipeOf));
        }
    }

    /// <summary>What a drawn sprite depends on beside its file's contents.</summary>
    internal static object RecipeOf(SpriteSource sprite) => (sprite.Name, Path.GetFileName(sprite.File), sprite.Tint, sprite.Shade);

    static string ListOf(ContentFolders folders, string atlas) => Path.Combine(folders.Content, "sprites", atlas, "more.txt");

    /// <summary>All sprites of all atlases.</summary>
    public static IEnumerable<SpriteSource> Sprites(ContentFolders folders)
    {
        foreach (string folder in Directory.GetDirectories(Path.Combine(folders.Content, "sprites")).Order(StringComparer.Ordinal))
        {
            string atlas = Path.GetFileName(folder), list = ListOf(folders, atlas);
            // A drawing with a colour left open is only used through the list.
            foreach (string file in Directory.GetFiles(folder, "*.svg").Order(StringComparer.Ordinal))
                if (!File.ReadAllText(file).Contains("TINT")) yield return new(atlas, Path.GetFileNameWithoutExtension(file), file);
            if (!File.Exists(list)) continue;
            foreach (string line in File.ReadLines(list))
            {
                if (line.Length == 0 || line[0] == '#') continue;
                var words = line.Split([' ', '='], StringSplitOptions.RemoveEmptyEntries);
                string file = words.Length > 1 ? Path.Combine(folders.Content, "sprites", words[1] + ".svg") : "";
                if (!File.Exists(file)) throw new ContentException($"content/sprites/{atlas}/more.txt: '{line}' names no drawing");
                yield return new(atlas, words[0], file, words.ElementAtOrDefault(2) ?? "", words.ElementAtOrDefault(3) ?? "");
            }
        }
    }

    /// <param name="Scale">Pixels for one unit of the drawing.</param>
    /// <param name="Slice">The four borders that do not stretch, in units of the canvas.</param>
    sealed record Item(string Name, SKSvg Svg, float Scale, int Width, int Height, string Slice);

    static Item Measure(SpriteSource sprite)
    {
        var svg = sprite.Load();
        var bounds = svg.Picture!.CullRect;
        var root = XDocument.Load(sprite.File).Root!;
        float scale = (float?)root.Attribute("data-scale") ?? 2;
        var slice = ((string?)root.Attribute("data-slice") ?? "0 0 0 0").Split(' ')
            .Select(border => (float.Parse(border, CultureInfo.InvariantCulture) * CanvasUnits).ToString(CultureInfo.InvariantCulture));
        return new(sprite.Name, svg, scale, (int)MathF.Ceiling(bounds.Width * scale), (int)MathF.Ceiling(bounds.Height * scale), string.Join(' ', slice));
    }

    static int RoundUp(int value, int step) => (value + step - 1) / step * step;

    internal static IReadOnlyList<(string, byte[])> Build(IReadOnlyList<SpriteSource> sprites)
    {
        var items = sprites.Select(Measure).OrderByDescending(i => i.Height).ThenBy(i => i.Name, StringComparer.Ordinal).ToList();
        var places = new List<SKPointI>();
        int x = Gap, y = Gap, row = 0;
        foreach (var item in items)
        {
            if (x + item.Width + Gap > Width)
            {
                x = Gap;
                y += row + Gap;
                row = 0;
            }
            places.Add(new(x, y));
            // In the picture's smaller copies, too, each sprite begins with a whole pixel.
            x += RoundUp(item.Width + Gap, 4);
            row = Math.Max(row, RoundUp(item.Height, 4));
        }
        using var bitmap = new SKBitmap(new SKImageInfo(Width, RoundUp(y + row + Gap, 64), SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            for (int i = 0; i < items.Count; i++)
            {
                canvas.Save();
                canvas.Translate(places[i]);
                canvas.ClipRect(new SKRect(0, 0, items[i].Width, items[i].Height));
                canvas.Scale(items[i].Scale);
                canvas.DrawPicture(items[i].Svg.Picture);
                canvas.Restore();
            }
        }
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        var lines = items.Select((item, i) => string.Create(CultureInfo.InvariantCulture,
            $"{item.Name} {places[i].X} {places[i].Y} {item.Width} {item.Height} {item.Scale / CanvasUnits} {item.Slice}"));
        return [("atlas.png", png.ToArray()), ("atlas.txt", System.Text.Encoding.UTF8.GetBytes(string.Join('\n', lines)))];
    }
}
