/*
 * Builds window files from XML, with styles, texts and sprite names resolved. Assets first loads
 * the styles, common values and texts into Styles, which everything after it shares. Read then
 * takes a file through Load and Expand, which replaces styled elements by means of Fill, and
 * afterwards looks up text numbers and sprites. Ordinary windows are read when their asset is made
 * and only list the pictures they depend on; built-in ones are read during listing and carry their
 * pictures along. Errors in the XML or its names end up as a ContentException with the file's
 * name.
 */
using System.Text;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using ContentBuilder.Pictures;
using ContentBuilder.Tables;
using Engine.Ui;

namespace ContentBuilder.Ui;

/// <summary>
/// content/windows/*.xml become windows and pieces of them. Elements named after a style in styles.xml are replaced by it here,
/// so that the look of every button and panel is written down once.
/// </summary>
public sealed partial class WindowStep : IContentStep
{
    /// <summary>
    /// Content put into a style is expanded one level deeper as well, so styled elements inside
    /// each other use up the same limit: eight replacements pass, the ninth throws.
    /// </summary>
    const int DeepestStyle = 8;

    /// <param name="Texts">Those of the tables, by number.</param>
    sealed record Styles(Dictionary<string, XElement> Elements, Dictionary<string, string> Values, Dictionary<string, string> Texts);

    public IEnumerable<Asset> Assets(ContentFolders folders)
    {
        Game.WindowClasses.Register();
        string styleFile = Path.Combine(folders.Content, "windows", "styles.xml");
        var root = Load(styleFile);
        // A style must hold exactly one element, and two styles or values of one name throw. For
        // texts the first line with a number wins, and lines with a single cell are skipped.
        var styles = new Styles(
            root.Elements("style").ToDictionary(s => (string)s.Attribute("name")!, s => s.Elements().Single()),
            root.Elements("value").ToDictionary(v => (string)v.Attribute("name")!, v => (string)v.Attribute("is")!),
            folders.Files("content/texts", "LanguageConfig*.csv").SelectMany(file => Csv.Read(File.ReadAllText(file))).Where(cells => cells.Count > 1)
                .DistinctBy(cells => cells[0]).ToDictionary(cells => cells[0], cells => cells[1].Replace("\\n", "\n")));
        var sprites = AtlasStep.Sprites(folders).ToDictionary(s => $"{s.Atlas}/{s.Name}");
        foreach (string file in folders.Files("content/windows", "*.xml"))
        {
            if (file == styleFile) continue;
            string name = NameOf(file, Path.Combine(folders.Content, "windows"));
            // "prefabs/Row" becomes "data/prefabs/Row.prefab", and "Shop" becomes
            // "data/ui/Shop.prefab". The pictures are worked out while listing, from the expanded
            // text, since styles can name some too.
            yield return new("window", name.StartsWith("prefabs/") ? $"data/{name}.prefab" : $"data/ui/{name}.prefab", () =>
            {
                var window = Read(file, styles, sprites);
                window.Check();
                return [window.ToFile()];
            }, DependsOn: [.. PicturesOf(Expanded(file, styles)).Distinct()]);
        }
        // These are shown before any other asset can be found, so they carry their pictures themselves.
        var builtIn = folders.Files("content/builtin", "*.xml");
        if (builtIn.Count == 0) yield break;
        var pictures = PictureStep.Pictures(folders, carried: true).ToDictionary(picture => picture.Path);
        foreach (string file in builtIn)
        {
            // Read here and not in the function below, because the sources and the recipe need its
            // sprites and textures. A broken built-in window therefore stops the listing.
            var window = Read(file, styles, sprites);
            var drawn = window.Sprites.Values;
            var carried = window.Root.DescendantsAndSelf().Attributes("texture").Select(a => a.Value).Distinct()
                .Select(path => pictures.GetValueOrDefault(path) ?? throw new ContentException($"{Path.GetFileName(file)}: no picture {path}")).ToList();
            // The window's XML is not among the sources. Its expanded text is in the recipe
            // instead, so a changed style, value or text counts as a change too. The atlas holds
            // only this window's sprites and is left out when there are none.
            yield return new(
                "window", "builtin/" + NameOf(file, Path.Combine(folders.Content, "builtin")),
                () =>
                [
                    window.ToFile(),
                    .. drawn.Count > 0 ? AtlasStep.Build([.. drawn]) : [],
                    .. carried.Select(picture => (picture.Path.Replace('/', '-'), picture.Make()[0].Bytes)),
                ],
                [.. drawn.Select(sprite => sprite.File), .. carried.SelectMany(picture => picture.Sources ?? [])],
                (window.Root.ToString(), drawn.Select(AtlasStep.RecipeOf), carried.Select(picture => CodeStamp.Of(picture.Make, picture.Recipe))),
                Check: window.Check);
        }
    }

    static string NameOf(string file, string folder) => Path.GetRelativePath(folder, file).Replace('\\', '/')[..^4];

    static XElement Load(string file)
    {
        try { return XDocument.Load(file).Root!; }
        catch (XmlException e) { throw new ContentException($"{Path.GetFileName(file)}: {e.Message}"); }
    }

    /// <summary>The atlases and single pictures that a window's text names.</summary>
    static IEnumerable<string> PicturesOf(string window)
    {
        // "shop/coin" leads to data/atlas/shop.png. A name without a slash means the atlas ui,
        // which is listed below in any case.
        foreach (Match match in SpritesOf().Matches(window))
            foreach (string sprite in match.Groups[1].Value.Split(' '))
                if (sprite.Contains('/')) yield return $"data/atlas/{sprite[..sprite.IndexOf('/')]}.png";
        yield return "data/atlas/ui.png";
        foreach (Match match in TextureOf().Matches(window)) yield return match.Groups[1].Value;
    }

    // Styles bring pictures of their own along.
    static string Expanded(string file, Styles styles)
    {
        // A window that cannot be expanded is searched as it stands, so that one bad file does not
        // stop the listing. Read expands it again and throws then.
        try { return Expand(Load(file), styles, 0).ToString(); }
        catch (Exception e) when (e is InvalidDataException or ContentException) { return File.ReadAllText(file); } // told when it is built
    }

    sealed record Window(string Name, XElement Root, SortedDictionary<string, SpriteSource> Sprites)
    {
        /// <summary>
        /// Without formatting, no indentation is added that could become part of a text.
        /// </summary>
        public (string, byte[]) ToFile() => ("window.xml", Encoding.UTF8.GetBytes(Root.ToString(SaveOptions.DisableFormatting)));

        public void Check()
        {
            try { WindowFile.Check(Root); }
            catch (InvalidDataException e) { throw new ContentException($"{Name}: {e.Message}"); }
        }
    }

    static Window Read(string file, Styles styles, Dictionary<string, SpriteSource> sprites)
    {
        string window = Path.GetFileName(file);
        try
        {
            var root = Expand(Load(file), styles, 0);
            // Follows Expand because a style can bring in a number or pass it on. "#12" is looked
            // up as "12"; any other text stays as it is.
            foreach (var text in root.DescendantsAndSelf().Attributes("text").Where(text => TextNumber().IsMatch(text.Value)))
                text.Value = styles.Texts.GetValueOrDefault(text.Value[1..]) ?? throw new InvalidDataException($"there is no text {text.Value}");
            // Sorted by ordinal name, so the order of elements in the window changes neither the
            // recipe nor the list handed to the atlas.
            var used = new SortedDictionary<string, SpriteSource>(StringComparer.Ordinal);
            foreach (string name in root.DescendantsAndSelf().Attributes().Where(NamesSprites).SelectMany(a => a.Value.Split(' ')))
            {
                string path = name.Contains('/') ? name : "ui/" + name;
                var sprite = sprites.GetValueOrDefault(path) ?? throw new InvalidDataException($"no sprite is called {name}");
                used[sprite.Name] = sprite;
            }
            return new(window, root, used);
        }
        catch (InvalidDataException e) { throw new ContentException($"{window}: {e.Message}"); }

        static bool NamesSprites(XAttribute a) => a.Name.LocalName.EndsWith("sprite") || a.Name.LocalName.EndsWith("Sprites");
    }

    /// <summary>
    /// The result of Fill is expanded again, as a style may be made of other styles. Attributes are
    /// changed in place, which leaves the stored styles alone because Fill works on a copy. A
    /// placeholder that no common value answers stays as written.
    /// </summary>
    static XElement Expand(XElement e, Styles styles, int depth)
    {
        if (depth > DeepestStyle) throw new InvalidDataException($"the style {e.Name} uses itself");
        if (styles.Elements.TryGetValue(e.Name.LocalName, out var style)) return Expand(Fill(style, e, styles), styles, depth + 1);
        // Windows can use the common colours themselves.
        foreach (var a in e.Attributes()) a.Value = Placeholder().Replace(a.Value, m => styles.Values.GetValueOrDefault(m.Groups[1].Value, m.Value));
        // Builds a new element so that comments and blank text between elements are dropped.
        var copy = new XElement(e.Name, e.Attributes());
        foreach (var node in e.Nodes())
            if (node is XElement child) copy.Add(Expand(child, styles, depth));
            else if (node is XText text && !string.IsNullOrWhiteSpace(text.Value)) copy.Add(new XText(Written(text.Value)));
        return copy;
    }

    /// <summary>A long text may stand on several lines: their breaks count, how far they are indented does not.</summary>
    static string Written(string text) => string.Join('\n', text.Trim().Split('\n', StringSplitOptions.TrimEntries));

    /// <summary>
    /// The style with the values of the place that uses it: {text} takes the attribute "text", {font=40} has a value of its own, and what
    /// the style does not mention goes to its outermost element.
    /// </summary>
    static XElement Fill(XElement style, XElement user, Styles styles)
    {
        var result = new XElement(style);
        var values = user.Attributes().ToDictionary(a => a.Name.LocalName, a => a.Value);
        // Text between the tags takes the place of an attribute "text", but only if the element
        // has no children.
        if (!user.HasElements && user.Value.Length > 0) values["text"] = Written(user.Value);
        var used = new HashSet<string>();
        // The user's attribute comes first, then the common value, then the one proposed:
        // {font=40} gives 32 for font="32", and 40 if neither is set. An attribute given as ""
        // counts as given, so it can switch off a proposed value.
        string Value(Match m)
        {
            string name = m.Groups[1].Value;
            used.Add(name);
            string proposed = m.Groups[3].Value;
            return values.GetValueOrDefault(name) ?? styles.Values.GetValueOrDefault(name) ?? proposed;
        }

        // With look="gold", {rim-{look}} becomes {rim-gold} in one pass and its value in the next.
        // The passes go on until no placeholder is left, so a value must not lead back to itself.
        foreach (var a in result.DescendantsAndSelf().Attributes().ToList())
        {
            // From the inside out: {rim-{look}} asks for the rim of the look that was given.
            while (Placeholder().IsMatch(a.Value)) a.Value = Placeholder().Replace(a.Value, Value);
            // An empty value means: leave it out.
            if (a.Value.Length == 0) a.Remove();
        }
        // A part with if="icon" stays only when the user gives a non-empty icon; common values do
        // not count. The list is copied first because parts are removed on the way.
        foreach (var part in result.Descendants().Where(d => d.Attribute("if") != null).ToList())
        {
            string condition = (string)part.Attribute("if")!;
            used.Add(condition);
            part.Attribute("if")!.Remove();
            if (!values.TryGetValue(condition, out string? given) || given.Length == 0) part.Remove();
        }
        // These replace what the style itself sets on its outermost element.
        foreach (var (key, value) in values)
            if (!used.Contains(key)) result.SetAttributeValue(key, value);
        // The size that a style proposes is not for what stretches with its parent.
        if (values.GetValueOrDefault("anchor", "").StartsWith("stretch") && !values.ContainsKey("size")) result.SetAttributeValue("size", null);
        // The user's children go where the slot is, or to the end without one. They are still
        // unexpanded; Expand reaches them when it goes through this result.
        var slot = result.Descendants("slot").FirstOrDefault();
        if (slot == null) result.Add(user.Elements());
        else slot.ReplaceWith(user.Elements());
        return result;
    }

    /// <summary>
    /// Not tied to the start of a name, so longer attribute names that end this way match too.
    /// </summary>
    [GeneratedRegex(@"(?:[Ss]prites?|icon)=""([^""]+)""")]
    private static partial Regex SpritesOf();

    [GeneratedRegex(@"texture=""(data/[^""]+)""")]
    private static partial Regex TextureOf();

    [GeneratedRegex(@"^#\d+$")]
    private static partial Regex TextNumber();

    /// <summary>
    /// Neither name nor proposed value may contain braces, so of nested placeholders only the
    /// innermost matches. Group 1 is the name, group 3 the proposed value.
    /// </summary>
    [GeneratedRegex(@"\{([\w-]+)(=([^{}]*))?\}")]
    private static partial Regex Placeholder();
}
