using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Text;
using System.Xml.Linq;

namespace Engine.Ui;

/// <summary>Builds the template of a window, or of a piece of one, from its list of elements. content/windows/README.md explains the format.</summary>
static class WindowImporter
{
    static readonly Dictionary<string, (Vector2 Min, Vector2 Max)> anchors = new()
    {
        ["center"] = (new(.5f, .5f), new(.5f, .5f)), ["top"] = (new(.5f, 1), new(.5f, 1)), ["bottom"] = (new(.5f, 0), new(.5f, 0)),
        ["left"] = (new(0, .5f), new(0, .5f)), ["right"] = (new(1, .5f), new(1, .5f)),
        ["top-left"] = (new(0, 1), new(0, 1)), ["top-right"] = (new(1, 1), new(1, 1)), ["bottom-left"] = (new(0, 0), new(0, 0)), ["bottom-right"] = (new(1, 0), new(1, 0)),
        ["stretch"] = (new(0, 0), new(1, 1)), ["stretch-top"] = (new(0, 1), new(1, 1)), ["stretch-bottom"] = (new(0, 0), new(1, 0)),
        ["stretch-left"] = (new(0, 0), new(0, 1)), ["stretch-right"] = (new(1, 0), new(1, 1)), ["stretch-middle"] = (new(0, .5f), new(1, .5f)),
    };

    public static Prefab Import(AssetFiles files)
    {
        var root = XDocument.Parse(Encoding.UTF8.GetString(files.Read("window.xml"))).Root!;
        return new Prefab(Build(root, null, files.Name));
    }

    static SceneObject Build(XElement e, SceneObject? parent, string name)
    {
        var o = parent == null ? new SceneObject(name, template: true) : new SceneObject((string?)e.Attribute("name") ?? e.Name.LocalName, parent);
        var rect = o.AddComponent<UiRect>();
        var parts = new List<Component> { rect };
        switch (e.Name.LocalName)
        {
            case "window": rect.Stretch(); break;
            case "rect": break;
            case "image": parts.Add(o.AddComponent<Image>()); break;
            case "raw": parts.Add(o.AddComponent<RawImage>()); break;
            case "text": parts.Add(o.AddComponent<Text>()); break;
            case "button": parts.Add(o.AddComponent<Image>()); parts.Add(o.AddComponent<Button>()); break;
            case "toggle": parts.Add(o.AddComponent<Image>()); parts.Add(o.AddComponent<Toggle>()); break;
            case "slider": parts.Add(o.AddComponent<Image>()); parts.Add(o.AddComponent<Slider>()); break;
            case "field": parts.Add(o.AddComponent<Image>()); parts.Add(o.AddComponent<TextField>()); break;
            case "scroll":
                var touch = o.AddComponent<Image>();
                touch.Color = Color.Clear;
                o.AddComponent<Mask>();
                parts.Add(o.AddComponent<ScrollView>());
                break;
            case "mask": parts.Add(o.AddComponent<Image>()); parts.Add(o.AddComponent<Mask>()); break;
            case "row": parts.Add(o.AddComponent<LinearLayout>()); break;
            case "column": var column = o.AddComponent<LinearLayout>(); column.Vertical = true; parts.Add(column); break;
            case "grid": parts.Add(o.AddComponent<GridLayout>()); break;
            default: throw new InvalidDataException($"<{e.Name.LocalName}> is no element");
        }
        foreach (var a in e.Attributes()) SetCommon(a.Name.LocalName, a.Value, o, rect, parts);
        if (!e.HasElements && e.Value.Length > 0 && o.GetComponent<Text>() is { } text) text.Content = e.Value.Trim();
        foreach (var child in e.Elements())
        {
            if (child.Name == "with") With(child, o);
            else if (child.Name == "clip") o.GetOrAddComponent<ClipPlayer>().Read(child);
            else Build(child, o, "");
        }
        return o;
    }

    static void With(XElement e, SceneObject o)
    {
        string type = (string?)e.Attribute("type") ?? "";
        var component = KnownTypes.Create<Component>(type) ?? throw new InvalidDataException($"no component is called '{type}'");
        o.AddComponent(component);
        foreach (var a in e.Attributes())
            if (a.Name != "type" && !Set(component, a.Name.LocalName, a.Value)) throw new InvalidDataException($"{type} has no value '{a.Name}'");
    }

    static void SetCommon(string name, string value, SceneObject o, UiRect rect, List<Component> parts)
    {
        switch (name)
        {
            case "name": return;
            case "class":
                var window = KnownTypes.Create<Component>(value);
                // Windows whose classes come later are shown without behaviour.
                if (window == null) Log.Warning($"{o.Name}: no class {value}");
                else parts.Insert(0, o.AddComponent(window));
                return;
            case "anchor":
                if (anchors.TryGetValue(value, out var a)) (rect.AnchorMin, rect.AnchorMax) = a;
                else { var v = Numbers(value, 4); (rect.AnchorMin, rect.AnchorMax) = (new(v[0], v[1]), new(v[2], v[3])); }
                if (rect.AnchorMin != rect.AnchorMax) rect.SizeDelta = Vector2.Zero;
                return;
            case "size": rect.SizeDelta = Pair(value); return;
            case "at": rect.AnchoredPosition = Pair(value); return;
            case "pivot": rect.Pivot = Pair(value); return;
            case "offset": var f = Numbers(value, 4); rect.OffsetMin = new(f[0], f[1]); rect.OffsetMax = new(-f[2], -f[3]); return;
            case "scale": o.LocalScale = new(Number(value)); return;
            case "turn": o.LocalEuler = new(0, 0, Number(value)); return;
            case "active": o.ActiveSelf = bool.Parse(value); return;
            case "opacity": o.GetOrAddComponent<CanvasGroup>().Alpha = Number(value); return;
            case "tag": o.Tag = value; return;
            case "text" when o.GetComponent<Text>() is { } text: text.Content = value.Replace("\\n", "\n"); return;
        }
        for (int i = parts.Count - 1; i >= 0; i--)
            if (Set(parts[i], name, value)) return;
        throw new InvalidDataException($"{o.Name}: nothing here has a value '{name}'");
    }

    static bool Set(Component component, string name, string value)
    {
        const BindingFlags found = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.IgnoreCase;
        var type = component.GetType();
        if (type.GetProperty(name, found) is { CanWrite: true } property) property.SetValue(component, Convert(value, property.PropertyType));
        else if ((type.GetField(name, found) ?? type.GetField("_" + name, found)) is { IsInitOnly: false } field) field.SetValue(component, Convert(value, field.FieldType));
        else return false;
        return true;
    }

    static object? Convert(string value, Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string)) return value.Replace("\\n", "\n");
        if (type == typeof(float)) return Number(value);
        if (type == typeof(int)) return int.Parse(value, CultureInfo.InvariantCulture);
        if (type == typeof(bool)) return bool.Parse(value);
        if (type == typeof(Color)) return Color.TryParse(value, out var color) ? color : throw new InvalidDataException($"'{value}' is no colour");
        if (type == typeof(Vector2)) return Pair(value);
        if (type == typeof(Vector3)) { var v = Numbers(value, 3); return new Vector3(v[0], v[1], v[2]); }
        if (type == typeof(Vector4)) { var v = Numbers(value, 4); return new Vector4(v[0], v[1], v[2], v[3]); }
        if (type.IsEnum) return Enum.Parse(type, value, ignoreCase: true);
        if (type == typeof(Sprite)) return FindSprite(value);
        if (type == typeof(Texture)) return Assets.Find<Texture>(value);
        throw new InvalidDataException($"a {type.Name} cannot be written as text");
    }

    /// <summary>"coin" in the common atlas, or "atlas/coin".</summary>
    internal static Sprite? FindSprite(string name)
    {
        int slash = name.IndexOf('/');
        string atlas = slash < 0 ? "ui" : name[..slash], sprite = name[(slash + 1)..];
        var found = Assets.Find<SpriteAtlas>($"data/atlas/{atlas}")?.Get(sprite);
        if (found == null) Log.Warning($"no sprite is called {name}");
        return found;
    }

    static float Number(string value) => float.Parse(value, CultureInfo.InvariantCulture);
    static Vector2 Pair(string value) { var v = Numbers(value, 2); return new(v[0], v[1]); }

    static float[] Numbers(string value, int count)
    {
        var numbers = value.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return numbers.Length == count ? [.. numbers.Select(Number)] : throw new InvalidDataException($"'{value}' should be {count} numbers");
    }
}
