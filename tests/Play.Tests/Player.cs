using System.Diagnostics;
using System.Numerics;
using Engine;
using Engine.Platform;
using Engine.Ui;
using Framework;
using Game;

namespace Play.Tests;

/// <summary>
/// Plays the real program in its real window: looks for what can be seen, and touches it. Time runs as fast as the machine allows.
/// </summary>
sealed class Player : IDisposable
{
    const int StepsAPicture = 20;

    readonly string pictures;
    int steps;
    bool hadWindow;

    public List<string> Errors { get; } = [];

    public Player(string userFolder, string pictures)
    {
        this.pictures = pictures;
        Folders.User = userFolder;
        GameWindow.Open("Quartzbay");
        (Screen.Width, Screen.Height) = (540, 960);
        Log.Written += (level, text) => { if (level == Log.Level.Error) Errors.Add(text); };
        Launcher.OpenFirstScene();
    }

    public void Dispose() => GameWindow.End();

    // ---- time

    void Step()
    {
        Runtime.Step();
        bool hasWindow = World.FindComponent<UIBaseWindow>() != null;
        // From one window to the next the last picture stays: nobody sees an empty place.
        if (hadWindow && !hasWindow && !GameWindow.ShowsOldPicture) Errors.Add($"a picture without a window, {Global.BattleManager.CurrentBattleState}");
        hadWindow = hasWindow;
        if (++steps % StepsAPicture == 0) GameWindow.DrawOnce();
        else if (steps % 2 == 0) Thread.Sleep(1); // files load on other threads, in real time
    }

    public void Wait(float seconds) { for (int i = (int)(seconds * 60); i > 0; i--) Step(); }

    /// <param name="seconds">Of the clock on the wall: files load in real time.</param>
    public void WaitFor(string what, Func<bool> isThere, int seconds = 60)
    {
        var clock = Stopwatch.StartNew();
        while (!isThere())
        {
            if (clock.Elapsed.TotalSeconds > seconds)
            {
                TakePicture("stuck");
                Assert.Fail($"{what} does not come; the errors: {string.Join("; ", Errors)}");
            }
            Step();
        }
    }

    public void TakePicture(string name) => GameWindow.DrawTo(Path.Combine(pictures, name + ".png"));

    // ---- looking and touching

    public static bool IsOpen(string window) => Find(window) != null;

    /// <summary>A visible element, of the topmost window first; a path names a parent before it.</summary>
    public static SceneObject? Find(string path)
    {
        for (int i = Canvas.All.Count - 1; i >= 0; i--)
            if (Find(Canvas.All[i].Object, path.Split('/')) is { } found) return found;
        return null;
    }

    static SceneObject? Find(SceneObject at, ReadOnlySpan<string> path)
    {
        for (int i = at.ChildCount - 1; i >= 0; i--)
        {
            var child = at.GetChild(i);
            if (!child.ActiveSelf) continue;
            if (child.Name == path[0] && (path.Length == 1 ? child : Find(child, path[1..])) is { } found) return found;
            if (Find(child, path) is { } deeper) return deeper;
        }
        return null;
    }

    static Vector2 PlaceOf(SceneObject element)
    {
        var canvas = element;
        while (canvas!.GetComponent<Canvas>() == null) canvas = canvas.Parent;
        var rect = element.GetComponent<UiRect>()!;
        return canvas.GetComponent<Canvas>()!.WorldToScreen(element.ToWorld(new((rect.LocalMin + rect.LocalMax) / 2, 0)));
    }

    public void Tap(Vector2 place)
    {
        UiInput.Press(place);
        for (int i = 0; i < 4; i++) Step();
        UiInput.Release(place);
        for (int i = 0; i < 4; i++) Step();
    }

    /// <summary>It is there, and nothing lies over it.</summary>
    static bool CanTouch(string path) => Find(path) is { } element && UiInput.Hit(PlaceOf(element)) is { } hit && (hit == element || hit.IsBelow(element));

    /// <summary>False when it cannot be touched.</summary>
    public bool Tap(string path)
    {
        if (!CanTouch(path)) return false;
        Tap(PlaceOf(Find(path)!));
        return true;
    }

    public void TapWhenThere(string path)
    {
        WaitFor(path, () => CanTouch(path));
        Wait(0.7f); // it has arrived
        Tap(path);
    }

    // ---- driving

    /// <summary>Picks up soldiers, keeps off the edge and else drives in circles, until the result comes.</summary>
    public void PlayMatch(Action<float>? watch = null)
    {
        WaitFor("the match", () => IsOpen("ui_battle_control"));
        Vector2 thumb = new(270, 300);
        bool isDown = false;
        float time = 0;
        WaitFor("the result", () =>
        {
            watch?.Invoke(time);
            time += Clock.Step;
            if (Global.BattleManager.BattleEntity is not { } world || BattleEntity.Self is not { IsDead: false } own) return IsOpen("ui_game_over");
            if (!isDown) UiInput.Press(thumb);
            isDown = true;
            var way = Steer(world, own);
            UiInput.Move(thumb + new Vector2(way.X, way.Z) * 60);
            return IsOpen("ui_game_over");
        }, 300);
        UiInput.Release(thumb);
        Wait(3);
    }

    static Vector3 Steer(BattleEntity world, CarEntity own)
    {
        var place = own.position with { Y = 0 };
        var way = Vector3.Cross(place, Vector3.UnitY) - place * 0.3f + Vector3.UnitX;
        float nearest = 12 * 12;
        if (own.HaveEmptySeat)
            foreach (var soldier in world.totalPlayerLst)
            {
                var there = (soldier.position - own.position) with { Y = 0 };
                bool isNearest = soldier.CanPickUp && there.LengthSquared() < nearest && world.IsInSide(soldier.position, 3);
                if (isNearest) (nearest, way) = (there.LengthSquared(), there);
            }
        if (!world.IsInSide(own.position, 4)) way = -place;
        return way == Vector3.Zero ? Vector3.UnitX : Vector3.Normalize(way);
    }
}
