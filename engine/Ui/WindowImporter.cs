/*
 * Turns a window's XML into a tree of scene objects, for the game through Import and for tools
 * through WindowFile.Check. Both go through Build, which for each element adds components by its
 * tag, then its classes, then sets its attributes and at last builds its children. Attributes go
 * first to SetCommon and then to the element's components through SetPart; one that nobody takes
 * is an error. Settings that need the finished tree wait in a list and run at the end. While
 * Import runs, thread-static fields let the sprite and texture lookups prefer the window's own
 * files.
 */
using System.Numerics;
using System.Text;
using System.Xml.Linq;

namespace Engine.Ui;

/// <summary>For tools that write windows.</summary>
public static class WindowFile
{
    /// <summary>Throws at the first mistake, with the path of the element.</summary>
    public static void Check(XElement window)
    {
        WindowImporter.isCheck = true;
        // The empty name keeps the root out of messages: a fault in the root itself shows its text
        // without a path.
        var root = WindowImporter.Build(window, "");
        // Called methods are looked up only now, because the search needs the objects above the
        // button or view to exist.
        foreach (var button in root.GetComponentsInChildren<Button>()) CheckCall<Action>(button, button.Calls);
        foreach (var view in root.GetComponentsInChildren<ScrollView>()) CheckCall<Action<Vector2>>(view, view.Calls);
    }

    /// <summary>
    /// An empty method name means that nothing is called, so it passes.
    /// </summary>
    static void CheckCall<T>(Component from, string method) where T : Delegate
    {
        if (method.Length > 0 && GivenValues.FindMethod<T>(from, method) == null)
            throw new InvalidDataException($"{WindowImporter.PathOf(from.Object)}: calls '{method}', which no class above it has");
    }
}

/// <summary>Builds the template of a window, or of a piece of one, from its list of elements. content/windows/README.md explains the format.</summary>
static class WindowImporter
{
    // No atlas is loaded then.
    [ThreadStatic] internal static bool isCheck;

    /// <summary>
    /// Lower left and upper right anchor as fractions of the parent's rectangle, y up. Equal
    /// corners pin the element to a point; different ones stretch it, as "stretch-top" does along
    /// the whole upper edge.
    /// </summary>
    static readonly Dictionary<string, (Vector2 Min, Vector2 Max)> anchors = new()
    {
        ["center"] = (new(.5f, .5f), new(.5f, .5f)),
        ["top"] = (new(.5f, 1), new(.5f, 1)),
        ["bottom"] = (new(.5f, 0), new(.5f, 0)),
        ["left"] = (new(0, .5f), new(0, .5f)),
        ["right"] = (new(1, .5f), new(1, .5f)),
        ["top-left"] = (new(0, 1), new(0, 1)),
        ["top-right"] = (new(1, 1), new(1, 1)),
        ["bottom-left"] = (new(0, 0), new(0, 0)),
        ["bottom-right"] = (new(1, 0), new(1, 0)),
        ["stretch"] = (new(0, 0), new(1, 1)),
        ["stretch-top"] = (new(0, 1), new(1, 1)),
        ["stretch-bottom"] = (new(0, 0), new(1, 0)),
        ["stretch-left"] = (new(0, 0), new(0, 1)),
        ["stretch-right"] = (new(1, 0), new(1, 1)),
        ["stretch-middle"] = (new(0, .5f), new(1, .5f)),
    };

    // Set before all others, in this order: what a size means depends on the anchor, and a slider's value stays between its ends.
    static readonly string[] first = ["anchor", "pivot", "size", "at", "offset", "sprite", "min", "max"];

    // A window that is there before all atlases brings its own pictures.
    [ThreadStatic] static SpriteAtlas? ownSprites;
    /// <summary>
    /// Set and cleared together with the two other fields around Import. Outside of it they are
    /// null, and lookups go to the common assets alone.
    /// </summary>
    [ThreadStatic] static AssetFiles? ownFiles;
    [ThreadStatic] static List<IDisposable>? own;

    public static Prefab Import(AssetFiles files)
    {
        (ownFiles, ownSprites, own) = (files, files.Find("atlas.txt") == null ? null : SpriteAtlas.Import(files), []);
        if (ownSprites != null) own.Add(ownSprites);
        // The build has to happen while the fields are set: FindTexture adds its textures to the
        // same list that the Prefab receives. The finally clears the fields even when the XML is
        // broken.
        try { return new(Build(XDocument.Parse(Encoding.UTF8.GetString(files.Read("window.xml"))).Root!, files.Name), own); }
        finally { (ownFiles, ownSprites, own) = (null, null, null); }
    }

    /// <summary>Throws at the first mistake, with the path of the element.</summary>
    internal static SceneObject Build(XElement window, string name)
    {
        // Filled while the tree grows and run with the root once every element exists, in the
        // order of adding.
        var later = new List<Action<SceneObject>>();
        var root = Build(window, null, name, later);
        foreach (var set in later) set(root);
        return root;
    }

    static SceneObject Build(XElement e, SceneObject? parent, string name, List<Action<SceneObject>> later)
    {
        var o = parent == null ? new SceneObject(name, template: true) : new SceneObject(name, parent);
        var rect = o.AddComponent<UiRect>();
        // The order matters: SetPart asks from the end, so classes come before the tag's
        // components, and the rectangle comes last.
        var parts = new List<Component> { rect };
        try
        {
            AddParts(e.Name.LocalName, o, rect, parts);
            AddClasses((string?)e.Attribute("class"), o, parts);
            foreach (var a in ValuesOf(e))
                if (!SetCommon(a.Name.LocalName, a.Value, o, rect) && !SetPart(parts, a.Name.LocalName, a.Value, later))
                    throw new InvalidDataException($"nothing here has a value '{a.Name}'");
            // Comes after the attributes, so the body of an element wins over its text attribute.
            // It is ignored when the element has children.
            if (!e.HasElements && e.Value.Length > 0 && o.GetComponent<Text>() is { } text) text.Content = e.Value.Trim();
            foreach (var child in e.Elements())
                if (child.Name == "with") With(child, o, later);
                else if (child.Name == "clip") o.GetOrAddComponent<ClipPlayer>().Read(child);
        }
        catch (Exception fault) when (fault is InvalidDataException or FormatException or ArgumentException)
        {
            // Expected faults become one kind of exception with the path in front; others pass
            // through unchanged.
            throw new InvalidDataException(PathOf(o) is { Length: > 0 } path ? $"{path}: {fault.Message}" : fault.Message);
        }
        // Outside the try, because a child's fault already carries its path. Caught here again,
        // "panel/title: ..." would become "panel: panel/title: ...".
        foreach (var child in e.Elements())
            if (child.Name != "with" && child.Name != "clip") Build(child, o, (string?)child.Attribute("name") ?? child.Name.LocalName, later);
        return o;
    }

    /// <summary>In the order in which they can be set; that of the file does not count.</summary>
    static IEnumerable<XAttribute> ValuesOf(XElement e) => e.Attributes().OrderBy(a =>
    {
        // Names that are not listed share the last place and keep their order in the file, as
        // OrderBy is stable. With size written before anchor, the anchor is still set first.
        int place = Array.IndexOf(first, a.Name.LocalName);
        return place < 0 ? first.Length : place;
    });

    /// <summary>
    /// Leaves out the root unless it is asked for the root itself: title in panel in the root gives
    /// "panel/title".
    /// </summary>
    internal static string PathOf(SceneObject o) => o.Parent?.Parent == null ? o.Name : $"{PathOf(o.Parent)}/{o.Name}";

    static void AddParts(string kind, SceneObject o, UiRect rect, List<Component> parts)
    {
        void Add<T>() where T : Component, new() => parts.Add(o.AddComponent<T>());
        switch (kind)
        {
            // Only a starting point: attributes are set later and may change it.
            case "window": rect.Stretch(); break;
            case "rect": break;
            case "image": Add<Image>(); break;
            case "raw": Add<RawImage>(); break;
            case "text": Add<Text>(); break;
            case "button": Add<Image>(); Add<Button>(); break;
            case "toggle": Add<Image>(); Add<Toggle>(); break;
            case "slider": Add<Image>(); Add<Slider>(); break;
            case "field": Add<Image>(); Add<TextField>(); break;
            case "dropdown": Add<Image>(); Add<Dropdown>(); break;
            case "scroll":
                // Invisible, so that a drag anywhere scrolls.
                Add<Image>();
                ((Image)parts[^1]).Color = Color.Clear;
                Add<Mask>();
                Add<ScrollView>();
                break;
            case "mask": Add<Image>(); Add<Mask>(); break;
            case "row": Add<LinearLayout>(); break;
            case "column": Add<LinearLayout>(); ((LinearLayout)parts[^1]).Vertical = true; break;
            case "grid": Add<GridLayout>(); break;
            default: throw new InvalidDataException($"<{kind}> is neither an element nor a style");
        }
    }

    /// <summary>class="UIMain" or several, split by blanks.</summary>
    static void AddClasses(string? names, SceneObject o, List<Component> parts)
    {
        // Classes join the parts, so the element's own attributes can set their values.
        foreach (string name in (names ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
            parts.Add(o.AddComponent(KnownTypes.Create<Component>(name) ?? throw new InvalidDataException($"there is no class '{name}'")));
    }

    static void With(XElement e, SceneObject o, List<Action<SceneObject>> later)
    {
        string type = (string?)e.Attribute("type") ?? "";
        var component = KnownTypes.Create<Component>(type) ?? throw new InvalidDataException($"no component is called '{type}'");
        // Not added to the parts: this component takes its values only from the attributes of its
        // own <with>.
        o.AddComponent(component);
        foreach (var a in ValuesOf(e))
            if (a.Name != "type" && !GivenValues.Set(component, a.Name.LocalName, a.Value, later))
                throw new InvalidDataException($"{type} has no value '{a.Name}'");
    }

    static bool SetCommon(string name, string value, SceneObject o, UiRect rect)
    {
        switch (name)
        {
            // Used elsewhere, by the parent's loop and by AddClasses; true keeps them from being
            // reported as unknown.
            case "name" or "class": return true;
            case "anchor":
                if (anchors.TryGetValue(value, out var a)) (rect.AnchorMin, rect.AnchorMax) = a;
                else
                {
                    var v = GivenValues.Numbers(value, 4);
                    (rect.AnchorMin, rect.AnchorMax) = (new(v[0], v[1]), new(v[2], v[3]));
                }
                // The default size delta of 100 would otherwise be added to the stretched span.
                // This clears both axes, so "stretch-top" has no height until a size or offset
                // gives one.
                if (rect.AnchorMin != rect.AnchorMax) rect.SizeDelta = Vector2.Zero;
                return true;
            case "size": rect.SizeDelta = GivenValues.Pair(value); return true;
            case "at": rect.AnchoredPosition = GivenValues.Pair(value); return true;
            case "pivot": rect.Pivot = GivenValues.Pair(value); return true;
            case "offset":
                // Distances inwards from left, bottom, right and top. With "stretch" in a parent
                // of 200 by 100, the numbers 10, 20, 30, 40 leave 160 by 40.
                var inside = GivenValues.Numbers(value, 4);
                rect.OffsetMin = new(inside[0], inside[1]);
                rect.OffsetMax = new(-inside[2], -inside[3]);
                return true;
            case "scale": o.LocalScale = new(GivenValues.Number(value)); return true;
            case "turn": o.LocalEuler = new(0, 0, GivenValues.Number(value)); return true;
            case "active": o.ActiveSelf = bool.Parse(value); return true;
            case "opacity": o.GetOrAddComponent<CanvasGroup>().Alpha = GivenValues.Number(value); return true;
            case "free": if (bool.Parse(value)) o.AddComponent<IgnoresLayout>(); return true;
            case "tag": o.Tag = value; return true;
            // A backslash followed by n in the file becomes a line break. Without a Text component
            // the guard fails, and SetPart gets the value.
            case "text" when o.GetComponent<Text>() is { } text: text.Content = value.Replace("\\n", "\n"); return true;
            case "font" when o.GetComponent<Text>() is { } text: text.FontSize = GivenValues.Number(value); return true;
            default: return false;
        }
    }

    static bool SetPart(List<Component> parts, string name, string value, List<Action<SceneObject>> later)
    {
        // The last part added is asked first and the first taker wins: on a button, Button comes
        // before Image.
        for (int i = parts.Count - 1; i >= 0; i--)
            if (GivenValues.Set(parts[i], name, value, later)) return true;
        return false;
    }

    /// <summary>"coin" in the common atlas, or "atlas/coin".</summary>
    internal static Sprite? FindSprite(string name)
    {
        // Without a slash the index is -1, so the sprite name starts at 0: "coin" is sought in
        // "ui", "shop/coin" in "shop".
        int slash = name.IndexOf('/');
        string atlas = slash < 0 ? "ui" : name[..slash], sprite = name[(slash + 1)..];
        // The window's own atlas is asked first, by the sprite part alone, whatever atlas was
        // named.
        var found = ownSprites?.Get(sprite) ?? Assets.Find<SpriteAtlas>($"data/atlas/{atlas}.png")?.Get(sprite);
        if (found == null && !isCheck) Log.Warning($"no sprite is called {name}");
        return found;
    }

    internal static Texture? FindTexture(string path)
    {
        // The window's files lie flat, so "pics/a.png" is sought as "pics-a.png". A texture made
        // from one is owned by the window's prefab.
        if (ownFiles?.Find(path.Replace('/', '-')) is not { } picture) return Assets.Find<Texture>(path);
        var texture = Texture.FromFile(path, picture);
        own!.Add(texture);
        return texture;
    }
}
