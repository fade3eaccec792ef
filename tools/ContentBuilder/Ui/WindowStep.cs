using System.Text;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace ContentBuilder.Ui;

/// <summary>
/// content/windows/*.xml become windows and pieces of them. Elements named after a style in styles.xml are replaced by it here,
/// so that the look of every button and panel is written down once.
/// </summary>
public sealed partial class WindowStep : IContentStep
{
    public IEnumerable<Asset> Assets(ContentFolders folders)
    {
        string styleFile = Path.Combine(folders.Content, "windows", "styles.xml");
        var styles = XDocument.Load(styleFile).Root!.Elements("style").ToDictionary(s => (string)s.Attribute("name")!, s => s.Elements().Single());
        var sprites = folders.Files("content/sprites", "*.svg").Select(f => $"{Path.GetFileName(Path.GetDirectoryName(f))}/{Path.GetFileNameWithoutExtension(f)}").ToHashSet();
        foreach (string file in folders.Files("content/windows", "*.xml"))
        {
            if (file == styleFile) continue;
            string name = Path.GetRelativePath(Path.Combine(folders.Content, "windows"), file).Replace('\\', '/')[..^4];
            yield return new("window", $"data/ui/{name}.prefab", [file, styleFile], () =>
            {
                XElement root;
                try { root = Expand(XDocument.Load(file).Root!, styles, name, 0); }
                catch (System.Xml.XmlException e) { throw new ContentException($"content/windows/{name}.xml: {e.Message}"); }
                foreach (var a in root.DescendantsAndSelf().Attributes("sprite"))
                    if (!sprites.Contains(a.Value.Contains('/') ? a.Value : "ui/" + a.Value)) throw new ContentException($"content/windows/{name}.xml: no sprite is called {a.Value}");
                return [("window.xml", Encoding.UTF8.GetBytes(root.ToString(SaveOptions.DisableFormatting)))];
            }, ["data/atlas/ui"]);
        }
    }

    /// <summary>{text} in a style takes the value that the place of use gives, {text=OK} has one of its own.</summary>
    static XElement Expand(XElement e, Dictionary<string, XElement> styles, string window, int depth)
    {
        if (depth > 8) throw new ContentException($"content/windows/{window}.xml: the style {e.Name} uses itself");
        var result = e;
        if (styles.TryGetValue(e.Name.LocalName, out var style))
        {
            result = new XElement(style);
            var used = new HashSet<string>();
            var values = e.Attributes().ToDictionary(a => a.Name.LocalName, a => a.Value);
            if (!e.HasElements && e.Value.Length > 0) values["text"] = e.Value.Trim();
            foreach (var a in result.DescendantsAndSelf().SelectMany(x => x.Attributes()).ToList())
            {
                a.Value = Placeholder().Replace(a.Value, m => { used.Add(m.Groups[1].Value); return values.TryGetValue(m.Groups[1].Value, out string? v) ? v : m.Groups[3].Value; });
                // An empty value means: leave it out.
                if (a.Value.Length == 0) a.Remove();
            }
            foreach (var child in result.Descendants().Where(d => d.Attribute("if") != null).ToList())
            {
                bool wanted = values.ContainsKey((string)child.Attribute("if")!);
                used.Add((string)child.Attribute("if")!);
                child.Attribute("if")!.Remove();
                if (!wanted) child.Remove();
            }
            foreach (var (key, value) in values)
                if (!used.Contains(key) && key != "text") result.SetAttributeValue(key, value);
            foreach (var child in e.Elements()) result.Add(new XElement(child));
            return Expand(result, styles, window, depth + 1);
        }
        var copy = new XElement(e.Name, e.Attributes());
        foreach (var node in e.Nodes())
            if (node is XElement child) copy.Add(Expand(child, styles, window, depth));
            else if (node is XText text && !string.IsNullOrWhiteSpace(text.Value)) copy.Add(new XText(text.Value));
        return copy;
    }

    [GeneratedRegex(@"\{([\w-]+)(=([^}]*))?\}")]
    private static partial Regex Placeholder();
}
