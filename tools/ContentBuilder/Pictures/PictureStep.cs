/*
 * Composes PNG textures from layers described in XML. Pictures reads the files, lets Each multiply
 * a picture that has a "for" list, and offers an asset for each result with the files and recipes
 * it depends on; drawing waits until the asset is made. Draw then paints the layers in their order
 * in the XML, through DrawSvg, DrawModel or DrawText, and encodes the bitmap. Models come through
 * Load, which keeps their bytes in a cache shared by all pictures and by SaveModel.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using System.Xml.Linq;
using SharpGLTF.Schema2;
using SkiaSharp;
using Svg.Skia;
using Toys;

namespace ContentBuilder.Pictures;

/// <summary>content/pictures/*.xml: single pictures made of drawings, models and texts. README.md there shows how.</summary>
public sealed class PictureStep : IContentStep
{
    public IEnumerable<Asset> Assets(ContentFolders folders) => Pictures(folders, carried: false);

    /// <param name="carried">Those that the built-in windows take along, and nobody else needs.</param>
    public static IEnumerable<Asset> Pictures(ContentFolders folders, bool carried)
    {
        foreach (string file in folders.Files("content/pictures", "*.xml"))
        {
            string source = Path.GetRelativePath(folders.Root, file);
            var root = XDocument.Load(file).Root!;
            // A file without "carried" counts as not carried, so each file belongs to exactly one
            // of the two calls.
            if (((bool?)root.Attribute("carried") ?? false) != carried) continue;
            string folder = Value(root, "folder") ?? throw new ContentException($"{source}: the folder is not named");
            foreach (var picture in root.Elements("picture").SelectMany(Each))
            {
                string name = Value(picture, "name") ?? throw new ContentException($"{source}: a picture without a name");
                // The picture's own size comes first, then the one at the root, then 256 by 256.
                var size = Numbers(Value(picture, "size") ?? Value(root, "size") ?? "256 256");
                var drawings = picture.Elements("drawing").Select(d => Drawing(folders, Value(d, "name")!)).ToList();
                // A pose begins with the name of the model that holds the clip, which may be
                // another than the one shown, so both count as used.
                var models = picture.Elements("model")
                    .SelectMany(m => new[] { Value(m, "name"), Value(m, "pose")?.Split(' ')[0] }).OfType<string>().Distinct().ToList();
                // The size stands beside the XML because it may come from the root, which the
                // picture's own text does not show.
                var recipe = (picture.ToString(), size, models.Select(model => ModelCatalog.All.GetValueOrDefault(model)));
                yield return new("texture", $"data/textures/{folder}/{name}.png", () =>
                {
                    try { return [("picture", Draw(folders, picture, (int)size[0], (int)size[1]))]; }
                    catch (Exception e) when (e is FormatException or KeyNotFoundException or FileNotFoundException or ContentException)
                    {
                        // Faults in drawing are reported with the source file and the picture's
                        // name, since one file can yield many pictures.
                        throw new ContentException($"{source}: {name}: {e.Message}");
                    }
                }, [.. drawings, .. models.Select(model => OwnModel(folders, model)).Where(File.Exists)], recipe);
            }
        }
    }

    /// <summary>
    /// "for" lists words that stand for {0}: one picture for each. "with" lists others for {1}, and begins anew when it runs out.
    /// "cars" is short for all cars and their colours.
    /// </summary>
    static IEnumerable<XElement> Each(XElement picture)
    {
        if (Value(picture, "for") is not { } words)
        {
            yield return picture;
            yield break;
        }
        // for="a b c" with="x y" gives a with x, b with y and c with x again.
        string[] all = Words(words), with = Words(Value(picture, "with") ?? "");
        // Here the second list holds the colour that belongs to each car, so both have the same
        // length and order.
        if (words == "cars") (all, with) = ([.. Design.Cars.All.Select(car => car.Model)], [.. Design.Cars.All.Select(car => car.NameColor)]);
        for (int i = 0; i < all.Length; i++)
        {
            string other = with.Length > 0 ? with[i % with.Length] : "";
            // The words are put into the picture's XML text, which is then parsed anew. So {0} and
            // {1} work in any attribute, and a word must not break the XML.
            yield return XElement.Parse(picture.ToString().Replace("{0}", all[i]).Replace("{1}", other));
        }
    }

    static string? Value(XElement e, string name) => (string?)e.Attribute(name);
    static string[] Words(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    /// <summary>
    /// The invariant culture keeps "0.5" the same number on machines that write a decimal comma.
    /// </summary>
    static float[] Numbers(string text) => [.. Words(text).Select(n => float.Parse(n, CultureInfo.InvariantCulture))];

    static byte[] Draw(ContentFolders folders, XElement picture, int width, int height)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            foreach (var layer in picture.Elements())
            {
                float[] at = Numbers(Value(layer, "at") ?? "0.5 0.5"), part = Numbers(Value(layer, "part") ?? "1 1");
                // "at" is the middle of the layer and "part" its size, both as shares of the
                // picture; a single number in "part" serves for width and height. In 256 by 256,
                // at "0.5 0.25" with part "0.5" gives a square of 128 whose left edge is at 64 and
                // whose top is at 0.
                var area = SKRect.Create(width * (at[0] - (part[0] / 2)), height * (at[1] - (part[^1] / 2)), width * part[0], height * part[^1]);
                switch (layer.Name.LocalName)
                {
                    case "drawing": DrawSvg(canvas, Drawing(folders, Value(layer, "name")!), area, Value(layer, "tint")); break;
                    case "model": DrawModel(canvas, folders, layer, area); break;
                    case "text": DrawText(canvas, layer, area); break;
                    default: throw new FormatException($"<{layer.Name}> is neither drawing, model nor text");
                }
            }
        }
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    /// <summary>Beside the picture's own file, or a sprite: "ui/coin".</summary>
    static string Drawing(ContentFolders folders, string name)
    {
        string own = Path.Combine(folders.Content, "pictures", name + ".svg");
        // The second path is returned without a look whether it exists; DrawSvg reports a missing
        // file.
        return File.Exists(own) ? own : Path.Combine(folders.Content, "sprites", name + ".svg");
    }

    static void DrawSvg(SKCanvas canvas, string file, SKRect area, string? tint)
    {
        using var svg = new SKSvg();
        if (!File.Exists(file)) throw new FileNotFoundException($"no drawing {Path.GetFileName(file)}");
        // Tinting is a replacement in the SVG's text: wherever it says TINT, the colour is put in,
        // white if none is given.
        using var text = new MemoryStream(Encoding.UTF8.GetBytes(File.ReadAllText(file).Replace("TINT", tint ?? "#FFFFFF")));
        if (svg.Load(text) == null) throw new FormatException($"{Path.GetFileName(file)} is not a drawing");
        var bounds = svg.Picture!.CullRect;
        // The smaller scale keeps the proportions and lets the whole drawing fit. One of 100 by 50
        // in an area of 200 by 200 is doubled to 200 by 100 and begins 50 below the top.
        float scale = MathF.Min(area.Width / bounds.Width, area.Height / bounds.Height);
        canvas.Save();
        canvas.Translate(area.MidX - (bounds.Width * scale / 2), area.MidY - (bounds.Height * scale / 2));
        canvas.Scale(scale);
        canvas.DrawPicture(svg.Picture);
        canvas.Restore();
    }

    static void DrawModel(SKCanvas canvas, ContentFolders folders, XElement layer, SKRect area)
    {
        var turn = Numbers(Value(layer, "turn") ?? "12 30");
        var team = Engine.Color.Parse(Value(layer, "team") ?? "#FFFFFF");
        (Animation, float)? pose = null;
        if (Value(layer, "pose") is { } text)
        {
            // A pose has three words: model, clip and a share of the clip's duration. With 0.25, a
            // clip of 2 s is shown at 0.5 s.
            var words = text.Split(' ');
            var clip = Load(folders, words[0], withClips: true).LogicalAnimations.FirstOrDefault(a => a.Name == words[1])
                ?? throw new FormatException($"{words[0]} has no clip '{words[1]}'");
            pose = (clip, clip.Duration * float.Parse(words[2], CultureInfo.InvariantCulture));
        }
        // The shown model is loaded without clips; ToyPicture finds the moved parts by their names
        // in the pose's model.
        var model = Load(folders, Value(layer, "name")!, withClips: false);
        using var drawn = ToyPicture.Draw(model, (int)area.Width, (int)area.Height, new(turn[0], turn[1]), new(team.R, team.G, team.B), pose);
        canvas.DrawBitmap(drawn, area.Left, area.Top, SKSamplingOptions.Default);
    }

    /// <summary>For whoever designs a model: how it looks from its own height, turned by so many degrees. False when there is none of that name.</summary>
    public static bool SaveModel(ContentFolders folders, string name, string file, float turn)
    {
        const int size = 720;
        // Looked up first, so that an unknown name gives false instead of a fault from Make; the
        // caller then takes the name for a window's.
        if (!File.Exists(OwnModel(folders, name)) && !ModelCatalog.All.ContainsKey(name)) return false;
        using var bitmap = new SKBitmap(size, size);
        using (var canvas = new SKCanvas(bitmap))
        using (var drawn = ToyPicture.Draw(Load(folders, name, withClips: false), size, size, new(12, turn), System.Numerics.Vector3.One, null))
        {
            canvas.Clear(SKColor.Parse("#6FBF5A"));
            canvas.DrawBitmap(drawn, 0, 0, SKSamplingOptions.Default);
        }
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
        return true;
    }

    // Many pictures show the same model.
    static readonly ConcurrentDictionary<(string, bool), Lazy<byte[]>> models = new();

    /// <summary>
    /// GetOrAdd may call its factory twice when threads meet, but only one Lazy is kept, so Make
    /// runs once per key. Bytes are cached rather than the model: each caller parses its own
    /// ModelRoot and shares no objects with others. The folders are not part of the key, so the
    /// cache suits one content root per run.
    /// </summary>
    static ModelRoot Load(ContentFolders folders, string name, bool withClips) =>
        ModelRoot.ReadGLB(new MemoryStream(models.GetOrAdd((name, withClips), _ => new(() => Make(folders, name, withClips))).Value));

    static string OwnModel(ContentFolders folders, string name) => Path.Combine(folders.Content, "models", name + ".glb");

    static byte[] Make(ContentFolders folders, string name, bool withClips)
    {
        string own = OwnModel(folders, name);
        // As in ModelStep, an own .glb wins over the recipe, here with or without clips.
        if (File.Exists(own)) return File.ReadAllBytes(own);
        if (!ModelCatalog.All.TryGetValue(name, out var recipe)) throw new FormatException($"there is no model '{name}'");
        return withClips ? recipe.Make().ToGlb() : ModelCatalog.Build(recipe with { Levels = 1 })[0].Bytes;
    }

    static void DrawText(SKCanvas canvas, XElement layer, SKRect area)
    {
        using var font = new SKFont(Engine.Ui.Font.Typeface, area.Height) { Subpixel = true };
        string text = Value(layer, "text") ?? "";
        font.MeasureText(text, out var bounds);
        // The size starts at the area's height and only ever shrinks: text 200 wide at size 40 in
        // an area 100 wide gets size 20.
        if (bounds.Width > area.Width) font.Size *= area.Width / bounds.Width;
        // Measured again, because the position below needs the bounds at the final size.
        font.MeasureText(text, out bounds);
        // The bounds are relative to the start of the baseline; taking off their middle centres
        // the visible letters, not the line.
        float x = area.MidX - bounds.MidX, y = area.MidY - bounds.MidY;
        using var path = font.GetTextPath(text, new SKPoint(x, y));
        // Pens take their width from font.Size, so they must be made after the shrinking. A stroke
        // lies half outside the letter: at size 40 the rim is 8 wide and reaches 4 beyond the
        // outline.
        using var rim = Pen(.2f, Value(layer, "rim") ?? "#2B2350");
        using var fill = Pen(.035f, Value(layer, "color") ?? "#FFFFFF");
        canvas.Save();
        // The rim is drawn twice, first a little lower, which makes its bottom edge thicker. The
        // fill must come last, or the rims would cover it.
        canvas.Translate(0, font.Size * .06f);
        canvas.DrawPath(path, rim);
        canvas.Restore();
        canvas.DrawPath(path, rim);
        canvas.DrawPath(path, fill);

        SKPaint Pen(float width, string color) => new()
        {
            IsAntialias = true,
            Style = SKPaintStyle.StrokeAndFill,
            StrokeWidth = font.Size * width,
            StrokeJoin = SKStrokeJoin.Round,
            Color = SKColor.Parse(color),
        };
    }
}
