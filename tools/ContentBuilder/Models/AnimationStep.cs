/*
 * Turns the sets of states in content/animations into controllers. Assets reads and merges the XML
 * while it is enumerated, so that the merged text and the model's recipe can go into the asset's
 * Recipe. Build runs later, when the asset is made: it makes the model from its recipe, reads the
 * clips back from its GLB and lets Sample turn each clip in use into evenly spaced values. The
 * clips of a set share one list of part names, which Sample extends and whose positions the tracks
 * hold, so entries must not be moved or removed.
 */
using System.Xml.Linq;
using Engine;
using SharpGLTF.Schema2;
using Toys;

namespace ContentBuilder.Models;

/// <summary>
/// content/animations/NAME.xml names the states of a set: which clip of which model plays, whether it loops, and its events.
/// A set may be "like" another one and hold only what differs. The clips are sampled here, so that the game has nothing to search for.
/// </summary>
public sealed class AnimationStep : IContentStep
{
    const float SamplesPerSecond = 30;

    public IEnumerable<Asset> Assets(ContentFolders folders)
    {
        foreach (string file in folders.Files("content/animations", "*.xml"))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            XElement root;
            try { root = Load(file); }
            catch (Exception e) when (e is System.Xml.XmlException or ContentException) { throw Fault(name, e.Message); }
            // No fault is raised here for a missing or unknown model; Build names it when the
            // asset is made.
            var model = ModelCatalog.All.GetValueOrDefault((string?)root.Attribute("model") ?? "");
            yield return new(
                "states", $"data/animations/{name}.controller", () => [("states", Build(root, name).ToBytes())], Recipe: (root.ToString(), model));
        }
    }

    static XElement Load(string file)
    {
        // The result is the other set's root, so model and default are taken from there and only
        // the states from this file.
        var root = XDocument.Load(file).Root!;
        if ((string?)root.Attribute("like") is not { } other) return root;
        // Only what differs from another set is written down.
        string path = Path.Combine(Path.GetDirectoryName(file)!, other + ".xml");
        if (!File.Exists(path)) throw new ContentException($"no set is called '{other}'");
        var like = XDocument.Load(path).Root!;
        foreach (var own in root.Elements("state"))
        {
            // A state is replaced whole, events included, and keeps its place; a new one goes
            // last. With idle and walk in the other set, an own walk stays second and an own jump
            // becomes third. The order matters, since Build may take the first state as the
            // default.
            var same = like.Elements("state").FirstOrDefault(e => (string?)e.Attribute("name") == (string?)own.Attribute("name"));
            if (same != null) same.ReplaceWith(own);
            else like.Add(own);
        }
        return like;
    }

    static ContentException Fault(string name, string what) => new($"content/animations/{name}.xml: {what}");

    static AnimationSet Build(XElement root, string name)
    {
        string model = (string?)root.Attribute("model") ?? throw Fault(name, "the model with the clips is not named");
        if (!ModelCatalog.All.TryGetValue(model, out var recipe)) throw Fault(name, $"no model is called '{model}'");
        var part = recipe.Make();
        using var glb = new MemoryStream(part.ToGlb());
        // Clip names must be unique within a model: ToDictionary throws on a second one.
        var clips = ModelRoot.ReadGLB(glb).LogicalAnimations.ToDictionary(a => a.Name);
        var parts = new List<string>();
        var sampled = new Dictionary<string, AnimationClip>();
        var states = new List<AnimationState>();
        foreach (var e in root.Elements("state"))
        {
            string state = (string?)e.Attribute("name") ?? throw Fault(name, "a state without a name");
            // Without a "clip" the state's own name is looked up.
            string clip = (string?)e.Attribute("clip") ?? state;
            if (!clips.TryGetValue(clip, out var animation)) throw Fault(name, $"state {state}: the model has no clip '{clip}'");
            // States that play the same clip share one sampled object; length, speed, loop and
            // events stay their own.
            if (!sampled.TryGetValue(clip, out var samples)) sampled[clip] = samples = Sample(animation, parts);
            states.Add(new AnimationState(state)
            {
                Clip = samples,
                Length = (float?)e.Attribute("length") ?? animation.Duration,
                Speed = (float?)e.Attribute("speed") ?? 1,
                Loops = (bool?)e.Attribute("loop") ?? false,
                Events = [.. e.Elements("event").Select(v => (Time: (float)v.Attribute("time")!, (string)v.Attribute("name")!)).OrderBy(v => v.Time)],
            });
        }
        // Without a "default" the first state counts, so a set needs at least one.
        string first = (string?)root.Attribute("default") ?? states[0].Name;
        if (states.All(s => s.Name != first)) throw Fault(name, $"the default state '{first}' is missing");
        var set = new AnimationSet { Name = name, DefaultState = first, Parts = parts };
        foreach (var state in states) set.Add(state);
        return set;
    }

    static AnimationClip Sample(Animation animation, List<string> parts)
    {
        // One sample more than there are steps, so that both ends are hit: 0.5 s gives 16 samples,
        // 1/30 s apart. At least two, because Each divides by count - 1; a clip of no length gets
        // two samples at time 0.
        int count = Math.Max(2, (int)MathF.Ceiling(animation.Duration * SamplesPerSecond) + 1);
        var tracks = new Dictionary<int, AnimationClip.Track>();
        T[] Each<T>(Func<float, T> valueAt) => [.. Enumerable.Range(0, count).Select(i => valueAt(animation.Duration * i / (count - 1)))];
        foreach (var channel in animation.Channels)
        {
            int part = parts.IndexOf(channel.TargetNode.Name);
            if (part < 0)
            {
                part = parts.Count;
                parts.Add(channel.TargetNode.Name);
            }
            // The channels of one part meet in one track. "with" makes a copy, which is why the
            // track is stored again below; what no channel moves keeps its empty array.
            var track = tracks.GetValueOrDefault(part, new(part, [], [], []));
            if (channel.TargetNodePath == PropertyPath.translation)
            {
                var curve = channel.GetTranslationSampler().CreateCurveSampler();
                track = track with { Positions = Each(time => ModelImporter.Mirror(curve.GetPoint(time))) };
            }
            else if (channel.TargetNodePath == PropertyPath.rotation)
            {
                var curve = channel.GetRotationSampler().CreateCurveSampler();
                track = track with { Rotations = Each(time => ModelImporter.Mirror(curve.GetPoint(time))) };
            }
            else if (channel.TargetNodePath == PropertyPath.scale)
            {
                var curve = channel.GetScaleSampler().CreateCurveSampler();
                // Scales are taken as they are, while positions and rotations pass through
                // ModelImporter.Mirror.
                track = track with { Scales = Each(curve.GetPoint) };
            }
            tracks[part] = track;
        }
        return new AnimationClip { Tracks = [.. tracks.Values] };
    }
}
