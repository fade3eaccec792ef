/*
 * Turns the XML of an effect into a template object with one child for each particle system. Read
 * walks the elements, gives each a new ParticleSystem and hands the text of its attributes to the
 * setters, which a table holds by attribute name. The small parsers at the end throw
 * FormatException on bad text, and Read turns that into an InvalidDataException that names the
 * line.
 */
using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;

namespace Engine;

/// <summary>
/// Reads effects: an XML file with one element for each particle system (content/effects/README.md lists the attributes).
/// The content builder reads each file once to check it, so the game meets only good ones.
/// </summary>
public static class EffectFile
{
    /// <summary>
    /// Names must match in case. A setter has to report bad text as FormatException, because Read
    /// adds line and value to that type only.
    /// </summary>
    static readonly Dictionary<string, Action<ParticleSystem, string>> attributes = new()
    {
        ["shape"] = (p, v) => p.Look.Shape = Name<ParticleShape>(v),
        ["spread"] = (p, v) => p.Look.Spread = Name<ParticleSpread>(v),
        ["facing"] = (p, v) => p.Look.Facing = Name<ParticleFacing>(v),
        ["duration"] = (p, v) => p.Duration = Number(v),
        ["loops"] = (p, v) => p.Loops = bool.Parse(v),
        ["unscaled"] = (p, v) => p.Unscaled = bool.Parse(v),
        ["follows"] = (p, v) => p.Look.Follows = bool.Parse(v),
        ["rate"] = (p, v) => p.EmissionRate = Number(v),
        ["burst"] = (p, v) => p.Look.Burst = (int)Number(v),
        ["delay"] = (p, v) => p.Look.Delay = Number(v),
        ["life"] = (p, v) => p.Look.Life = Range(v),
        ["size"] = (p, v) => p.Look.Size = Range(v),
        ["speed"] = (p, v) => p.Look.Speed = Range(v),
        ["spin"] = (p, v) => p.Look.Spin = Range(v),
        ["turn"] = (p, v) => p.Look.Turn = Range(v),
        ["angle"] = (p, v) => p.Look.Angle = Number(v),
        ["radius"] = (p, v) => p.Look.Radius = Number(v),
        ["area"] = (p, v) => p.Look.Area = Vector(v),
        ["gravity"] = (p, v) => p.Look.Gravity = Number(v),
        ["drag"] = (p, v) => p.Look.Drag = Number(v),
        ["orbit"] = (p, v) => p.Look.Orbit = Number(v),
        ["stretch"] = (p, v) => p.Look.Stretch = Number(v),
        ["colors"] = (p, v) => p.Look.Colors = Colors(v),
        ["tones"] = (p, v) => p.Look.Tones = Colors(v),
        ["sizes"] = (p, v) => p.Look.Sizes = [.. Words(v).Select(Number)],
        ["at"] = (p, v) => p.Object.LocalPosition = Vector(v),
        ["tilt"] = (p, v) => p.Object.LocalEuler = Vector(v),
    };

    /// <summary>Throws with line and value when something is wrong.</summary>
    public static Prefab Read(string name, byte[] xml)
    {
        var root = new SceneObject(name, template: true);
        // SetLineInfo keeps the line numbers that Fault needs. Text that is not well-formed XML
        // already ends here, with an XmlException.
        var file = XDocument.Load(new MemoryStream(xml), LoadOptions.SetLineInfo).Root!;
        if (file.Name != "effect") throw Fault(file, $"<{file.Name}> in place of <effect>");
        foreach (var e in file.Elements())
        {
            if (e.Name != "particles") throw Fault(e, $"<{e.Name}> is unknown: an effect consists of <particles>");
            var system = new SceneObject((string?)e.Attribute("name") ?? "particles", root).AddComponent<ParticleSystem>();
            foreach (var a in e.Attributes())
            {
                if (a.Name == "name") continue;
                if (!attributes.TryGetValue(a.Name.LocalName, out var set)) throw Fault(a, $"there is no attribute '{a.Name}'");
                try { set(system, a.Value); }
                catch (FormatException) { throw Fault(a, $"{a.Name}=\"{a.Value}\" cannot be read"); }
            }
            // Checked only after all attributes are set, as they may come in any order or be left
            // at their defaults. A delay equal to the duration is refused too.
            if (system.Look.Delay >= system.Duration) throw Fault(e, "the delay is longer than the duration");
            // The setter cuts a burst to a whole number, so 0.5 counts as 0 here and needs a rate
            // above 0.
            if (system.Look.Burst == 0 && system.EmissionRate <= 0) throw Fault(e, "neither a burst nor a rate: nothing would appear");
        }
        return root.ChildCount > 0 ? new Prefab(root) : throw Fault(file, "an effect without particles");
    }

    static InvalidDataException Fault(IXmlLineInfo at, string what) => new($"line {at.LineNumber}: {what}");

    static string[] Words(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    static float Number(string text) => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);
    /// <summary>
    /// Enum.TryParse would also take a number such as "7", even one with no member; the letter test
    /// refuses it, and empty text as well.
    /// </summary>
    static T Name<T>(string text) where T : struct, Enum =>
        char.IsLetter(text.FirstOrDefault()) && Enum.TryParse<T>(text, ignoreCase: true, out var value) ? value : throw new FormatException();

    /// <summary>
    /// One number sets both ends: "2" gives (2, 2) and "1 3" gives (1, 3). The order of the two is
    /// not checked.
    /// </summary>
    static Vector2 Range(string text) => Words(text) switch
    {
        [var one] => new(Number(one)),
        [var from, var to] => new(Number(from), Number(to)),
        _ => throw new FormatException(),
    };

    static Vector3 Vector(string text) => Words(text) is [var x, var y, var z] ? new(Number(x), Number(y), Number(z)) : throw new FormatException();

    /// <summary>
    /// One bad word fails the whole list, where Color.Parse would quietly give transparent black.
    /// Empty text gives an empty array.
    /// </summary>
    static Color[] Colors(string text) =>
        [.. Words(text).Select(word => Color.TryParse(word, out var color) ? color : throw new FormatException())];
}
