using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>
/// A tree of tasks on a scene object, ticked once a step before the updates. Its asset is an indented list: two spaces a level,
/// a task class and its values a line ("BT_DoFixAction ActionDelay=4"), # begins a comment.
/// A first line "with NAME" adds a component to the tree's object.
/// </summary>
public sealed class BehaviourTree : Component
{
    static readonly List<BehaviourTree> running = [];

    string source = "";
    BehaviourTask? root;

    /// <summary>Asked before each tick: lets the game hold its trees while it stands still.</summary>
    public Func<bool>? MayTick;

    protected internal override void Activated()
    {
        if (root == null && source.Length > 0)
        {
            root = Parse(source, Object.Name);
            root.Awake(this);
        }
        running.Add(this);
    }

    protected internal override void Deactivated()
    {
        running.Remove(this);
        root?.Abort();
    }

    void Tick()
    {
        if (MayTick == null || MayTick()) root?.Tick();
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        this.source = ((BehaviourTree)source).source;
    }

    // A tree that ends another one's life in its tick shortens the list: hence backwards.
    internal static void StepAll()
    {
        if (Clock.Delta == 0) return;
        for (int i = running.Count - 1; i >= 0; i--)
            if (i < running.Count && !running[i].IsDestroyed) Guard.Call(running[i], static t => t.Tick());
    }

    internal static void Reset() => running.Clear();

    // ---- the asset

    internal static Prefab Import(AssetFiles files)
    {
        string text = Encoding.UTF8.GetString(files.Read("tree.txt"));
        var template = new SceneObject(files.Name, template: true);
        const string with = "with ";
        if (text.StartsWith(with))
        {
            int end = text.IndexOf('\n');
            string name = text[with.Length..end].Trim();
            template.AddComponent(KnownTypes.Create<Component>(name) ?? throw new InvalidDataException($"no component is called {name}"));
            text = text[end..];                         // begins with an empty line, so that faults name the right one
        }
        Parse(text, files.Path);                        // faults are told at loading, not in the middle of a match
        var tree = template.AddComponent<BehaviourTree>();
        tree.source = text;
        return new Prefab(template);
    }

    internal static BehaviourTask Parse(string text, string name)
    {
        var path = new List<BehaviourTask>();
        int number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            string line = raw.Split('#')[0].TrimEnd();
            if (line.Trim().Length == 0) continue;
            int depth = (line.Length - line.TrimStart().Length) / 2;
            var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            var task = KnownTypes.Create<BehaviourTask>(words[0])
                ?? KnownTypes.Create<BehaviourTask>(words[0] + "Task")
                ?? throw new InvalidDataException($"{name}, line {number}: no task is called {words[0]}");
            foreach (string word in words.Skip(1))
            {
                var pair = word.Split('=');
                if (pair.Length != 2 || !float.TryParse(pair[1], CultureInfo.InvariantCulture, out float value) || !task.SetValue(pair[0], value))
                    throw new InvalidDataException($"{name}, line {number}: {words[0]} has no value {word}");
            }
            bool isSecondRoot = depth == 0 && path.Count > 0;
            if (depth > path.Count || isSecondRoot) throw new InvalidDataException($"{name}, line {number}: wrongly indented");
            path.RemoveRange(depth, path.Count - depth);
            if (depth > 0) path[^1].Add(task);
            path.Add(task);
        }
        return path.Count > 0 ? path[0] : throw new InvalidDataException($"{name}: an empty tree");
    }
}
