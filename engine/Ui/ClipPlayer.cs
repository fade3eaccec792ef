/*
 * Plays keyed clips, read from XML, on an element and its descendants. Read fills the dictionary
 * of clips; Play picks one, looks up the target of each track and applies time 0 at once. Updated
 * then moves the time on by the unscaled clock, applies the values, raises the events that were
 * passed, and wraps or ends the clip. Apply writes what ValueAt finds between the keys.
 */
using System.Numerics;
using System.Xml.Linq;

namespace Engine.Ui;

/// <summary>
/// Plays short clips on an element and its children by name. A clip lists tracks: which child, which value (x, y, scale, turn, alpha, active),
/// and keys "time:value" in seconds; "ease" names the curve between them.
/// </summary>
public sealed class ClipPlayer : Component
{
    /// <summary>
    /// Needs at least one key, and keys in rising order of time: ValueAt takes the first and last
    /// as the ends.
    /// </summary>
    sealed record Track(string Path, string What, (float Time, float Value)[] Keys, Ease Ease);
    sealed record Clip(float Length, bool Loops, Track[] Tracks, (float Time, string Name)[] Events);

    Dictionary<string, Clip> clips = [];
    Clip? playing;
    float time;
    /// <summary>
    /// Both run parallel to the tracks of the playing clip, index by index, so Play replaces them
    /// together.
    /// </summary>
    SceneObject?[] targets = [];
    Vector2[] rests = [];

    public float Speed = 1;
    public bool IsPlaying => playing != null;
    /// <summary>Plays by itself whenever the element appears.</summary>
    public string PlaysFirst = "";
    /// <summary>Named moments of the clips.</summary>
    public event Action<string>? Event;

    /// <summary>The only clip of an element that needs no names.</summary>
    public void Play() => Play(clips.Keys.FirstOrDefault() ?? "");

    public void Play(string name)
    {
        if (!clips.TryGetValue(name, out var clip)) return;
        (playing, time) = (clip, 0);
        targets = [.. clip.Tracks.Select(t => t.Path.Length == 0 ? Object : Object.Find(t.Path) ?? Object.FindDeep(t.Path))];
        rests = [.. targets.Select(t => t?.GetComponent<UiRect>() is { } r ? RestOf(r) : default)];
        Apply(0);
    }

    // Moves are relative to the place where the element stood before any clip touched it.
    readonly Dictionary<UiRect, Vector2> restPlaces = [];
    /// <summary>
    /// The first place seen is kept: a clip stopped 30 units off its rest and played again still
    /// starts from the rest, not from there.
    /// </summary>
    Vector2 RestOf(UiRect rect) => restPlaces.TryGetValue(rect, out var at) ? at : restPlaces[rect] = rect.AnchoredPosition;

    public void Stop() => playing = null;

    /// <summary>Jumps to the end.</summary>
    public void Complete()
    {
        if (playing == null) return;
        // Must come before playing is cleared, because Apply reads its tracks.
        Apply(playing.Length);
        playing = null;
    }

    protected internal override void Activated() { if (PlaysFirst.Length > 0) Play(PlaysFirst); }

    protected internal override void Updated()
    {
        if (playing is not { } clip) return;
        float before = time;
        time += Clock.UnscaledDelta * Speed;
        Apply(clip.Loops ? time % clip.Length : MathF.Min(time, clip.Length));
        foreach (var (at, name) in clip.Events)
        {
            // With length 1, a step from 0.9 to 1.1 raises an event at 0.95 as now and, in a loop,
            // one at 0.05 as again, since 1.05 is reached. The time then wraps to 0.1, so the next
            // step does not repeat it.
            bool comesNow = at > before && at <= time, comesAgain = clip.Loops && at + clip.Length <= time;
            if (comesNow || comesAgain) Event?.Invoke(name);
        }
        // A handler may have started another clip, whose time must not be touched.
        if (time < clip.Length || playing != clip) return;
        if (clip.Loops) time %= clip.Length;
        else playing = null;
    }

    void Apply(float at)
    {
        for (int i = 0; i < targets.Length; i++)
        {
            if (targets[i] is not { IsDestroyed: false } o) continue;
            var track = playing!.Tracks[i];
            float value = ValueAt(track, at);
            switch (track.What)
            {
                // Keeps the present Y, so that tracks for x and y can move one element together.
                case "x" when o.GetComponent<UiRect>() is { } rect: rect.AnchoredPosition = new(rests[i].X + value, rect.AnchoredPosition.Y); break;
                case "y" when o.GetComponent<UiRect>() is { } rect: rect.AnchoredPosition = new(rect.AnchoredPosition.X, rests[i].Y + value); break;
                // While the button springs, the scale is left alone; this case must stay above the
                // plain one.
                case "scale" when o.GetComponent<Button>() is { IsSpringing: true }: break;
                case "scale": o.LocalScale = new(value, value, 1); break;
                case "turn": o.LocalRotation = MathExtra.Euler(0, 0, value); break;
                case "active": o.SetActive(value > 0.5f); break;
                // A lone graphic fades by itself; an element with children gets a group, which the
                // next step finds again.
                case "alpha":
                    if (o.GetComponent<CanvasGroup>() is { } group) group.Alpha = value;
                    else if (o.ChildCount == 0 && o.GetComponent<Graphic>() is { } graphic) graphic.Alpha = value;
                    else o.AddComponent<CanvasGroup>().Alpha = value;
                    break;
            }
        }
    }

    /// <summary>
    /// Keys 0:0 and 1:10 give 4.375 at 0.25 with OutQuad, 2.5 with Linear. Two keys at the same
    /// time make a jump: the first value holds at that moment, the second just after it.
    /// </summary>
    static float ValueAt(Track track, float at)
    {
        var keys = track.Keys;
        if (at <= keys[0].Time) return keys[0].Value;
        for (int i = 1; i < keys.Length; i++)
        {
            if (at > keys[i].Time) continue;
            float t = (at - keys[i - 1].Time) / MathF.Max(keys[i].Time - keys[i - 1].Time, 1e-4f);
            return keys[i - 1].Value + (keys[i].Value - keys[i - 1].Value) * Tween.Curve(track.Ease, t);
        }
        return keys[^1].Value;
    }

    internal void Read(XElement clip)
    {
        Track[] tracks = [.. clip.Elements("track").Select(ReadTrack)];
        string name = (string?)clip.Attribute("name") ?? throw new InvalidDataException("a clip without a name");
        if (tracks.Length == 0) throw new InvalidDataException($"the clip {name} has no tracks");
        float length = (float?)clip.Attribute("length") ?? tracks.Max(track => track.Keys[^1].Time);
        bool loops = (bool?)clip.Attribute("loop") ?? false;
        clips[name] = new(length, loops, tracks, [.. clip.Elements("event").Select(e => ((float)e.Attribute("time")!, (string)e.Attribute("name")!))]);
        if ((bool?)clip.Attribute("first") == true) PlaysFirst = name;
    }

    static Track ReadTrack(XElement track)
    {
        var keys = ((string)track.Attribute("keys")!).Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(key => key.Split(':'));
        bool hasEase = Enum.TryParse<Ease>((string?)track.Attribute("ease"), ignoreCase: true, out var ease);
        return new(
            (string?)track.Attribute("of") ?? "", (string)track.Attribute("what")!,
            [.. keys.Select(key => (Number(key[0]), Number(key[1])))], hasEase ? ease : Ease.OutQuad);

        // Keeps the point as decimal sign whatever the machine's language.
        static float Number(string text) => float.Parse(text, System.Globalization.CultureInfo.InvariantCulture);
    }

    protected internal override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        // The dictionary itself is shared, so a clip read later into one shows up in both. Playing
        // state and rest places stay with each player.
        var p = (ClipPlayer)source;
        (clips, Speed, PlaysFirst) = (p.clips, p.Speed, p.PlaysFirst);
    }
}
