/*
 * Turns the map element of each scene file into a binary table, one asset per file. Build runs the
 * steps in order: Read parses the XML into a MapInfo, Check compares it with the design tables,
 * and only then is it written, so a faulty map yields no bytes. Read needs nothing but the XML,
 * while Check depends on what the TableStep holds at that moment. Faults are thrown as
 * ContentException and name the scene file.
 */
using System.Globalization;
using System.Numerics;
using System.Xml.Linq;
using Engine;
using Game;

namespace ContentBuilder.Tables;

/// <summary>
/// What a scene's map tells the game: where cars start, which props lie about, which ways lead computer-driven cars round obstacles.
/// It stands in the element "map" of content/scenes/NAME.xml; README.md there describes it.
/// </summary>
public sealed class MapStep(TableStep tables) : IContentStep
{
    /// <summary>
    /// Upper limit for the spawns of an arena; other scenes are not held to it.
    /// </summary>
    const int MostCars = 12;

    public IEnumerable<Asset> Assets(ContentFolders folders)
    {
        foreach (string file in folders.Files("content/scenes", "*.xml"))
        {
            string path = $"data/maps/{Path.GetFileNameWithoutExtension(file)}.bytes";
            // The file is read when the delegate runs, not while the assets are listed, so a
            // broken map throws only then.
            yield return new Asset("bytes", path, () => [("bytes", Build(file, path))]);
        }
    }

    byte[] Build(string file, string path)
    {
        // Short name for messages, with forward slashes on every system.
        string name = $"content/scenes/{Path.GetFileName(file)}";
        var map = Read(XDocument.Load(file).Root!, name);
        Check(map, name, path);
        var writer = new TableWriter();
        map.Write(writer);
        return writer.ToArray();
    }

    void Check(MapInfo map, string file, string path)
    {
        // Without design tables there is nothing to compare with, so the map passes as it is.
        if (tables.Tables is not { } design) return;
        foreach (var item in map.items)
            if (design.itemConfig.dataLst.Count > 0 && design.itemConfig.GetItem(item.itemId) == null)
                throw new ContentException($"{file}: item {item.itemId} is no row of ItemConfig");
        // Only a scene that uses this map and is named by a row of the rank table counts as an
        // arena. A map that no rank uses may have any number of spawns, even none.
        var arenas = design.sceneConfig.dataLst.Where(scene =>
            scene.dataPath == path && design.cupRankCofnig.dataLst.Exists(rank => rank.sceneID == scene.id));
        foreach (var arena in arenas)
        {
            if (map.robotPos.Count is < 2 or > MostCars) throw new ContentException($"{file}: {map.robotPos.Count} spawns, a match needs 2 to {MostCars}");
            // The limits count from the centre to each side: a gameMapWidth of 40 allows x from
            // -40 to 40. Height is compared with z, as y points up.
            foreach (var spawn in map.robotPos)
                if (MathF.Abs(spawn.pos.X) > arena.gameMapWidth || MathF.Abs(spawn.pos.Z) > arena.gameMapHeight)
                    throw new ContentException($"{file}: the spawn at {spawn.pos.X} {spawn.pos.Z} lies outside the arena (SceneConfig row {arena.id})");
        }
    }

    public static MapInfo Read(XElement scene, string file)
    {
        var map = new MapInfo();
        // A scene without a map element gives an empty MapInfo, which is still checked and
        // written.
        if (scene.Element("map") is not { } source) return map;
        map.texturePath = (string?)source.Attribute("texture") ?? "";
        foreach (var e in source.Elements())
            switch (e.Name.LocalName)
            {
                case "spawn":
                    map.robotPos.Add(Place(e));
                    break;
                case "item":
                    // Without the attribute the whole range from 0 0 to 1 1 is used.
                    var uv = Numbers(e, "uv", [0, 0, 1, 1], 4);
                    map.items.Add(new MapItemInfo
                    {
                        itemId = (int)Number(e, "id", null),
                        initRigidbody = (bool?)e.Attribute("loose") ?? false,
                        transformInfo = Place(e),
                        uv = new(uv),
                    });
                    break;
                case "loop" or "line":
                    // Commas and line breaks part the points, spaces part x from z: "0 0, 10 0, 10
                    // 5" gives three points, all with y 0.
                    var points = e.Value.Split([',', '\n'], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
                        .Select(point => Point(e, point)).ToList();
                    if (points.Count < 2) throw Fault(e, e.Value, "needs two or more points");
                    (e.Name.LocalName == "loop" ? map.normalPaths : map.continuePaths).Add(points);
                    break;
                default:
                    throw Fault(e, "", "is no part of a map (spawn, item, loop, line)");
            }
        return map;

        MapTransformInfo Place(XElement e)
        {
            // One number scales all three axes alike, three numbers scale x, y and z apart.
            var scale = Numbers(e, "scale", [1], 3);
            return new MapTransformInfo
            {
                pos = new(Number(e, "x", null), Number(e, "y", 0), Number(e, "z", null)),
                rot = MathExtra.Euler(Number(e, "pitch", 0), Number(e, "angle", 0), Number(e, "roll", 0)),
                scale = scale.Length == 1 ? new(scale[0]) : new(scale),
            };
        }

        Vector3 Point(XElement e, string text)
        {
            var xz = Split(e, text);
            return xz.Length == 2 ? new(xz[0], 0, xz[1]) : throw Fault(e, text, "is no point (x z)");
        }

        // With null for missing the attribute is required and its absence is a fault; otherwise
        // missing is the default. An attribute that is there must hold exactly one number.
        float Number(XElement e, string name, float? missing)
        {
            if (e.Attribute(name) is not { } a) return missing ?? throw Fault(e, "", $"needs {name}");
            return Split(e, a.Value) is [var one] ? one : throw Fault(e, a.Value, $"is no number for {name}");
        }

        float[] Numbers(XElement e, string name, float[] missing, int count)
        {
            if (e.Attribute(name) is not { } a) return missing;
            var found = Split(e, a.Value);
            // The length of the default is allowed beside count, which is how scale accepts "2" as
            // well as "1 2 1" but refuses "1 2". For uv both lengths are 4.
            bool isRight = found.Length == count || found.Length == missing.Length;
            return isRight ? found : throw Fault(e, a.Value, $"must be {count} numbers for {name}");
        }

        float[] Split(XElement e, string text) => [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(part => Finite(e, part))];

        // The invariant culture keeps the decimal point the same on every machine. IsFinite is
        // needed because TryParse accepts NaN and Infinity.
        float Finite(XElement e, string text) =>
            float.TryParse(text, CultureInfo.InvariantCulture, out float number) && float.IsFinite(number) ? number
            : throw Fault(e, text, "is no number");

        // Numbers the element among its siblings of the same name, counted from 1, so the third
        // spawn is called "spawn 3" even if items stand between.
        ContentException Fault(XElement e, string value, string why) =>
            new($"{file}: {e.Name.LocalName} {e.ElementsBeforeSelf(e.Name).Count() + 1}: '{value}' {why}");
    }
}
