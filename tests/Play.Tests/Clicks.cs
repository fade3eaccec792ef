/*
 * Sends mouse clicks through the real SDL queue and checks in which steps the game sees them
 * pressed and let go. Hand plays both sides: from its update it pushes ten numbered clicks, notes
 * in Seen what UiInput reports, and at last closes the window. The test of the lost focus hands
 * its events straight to Events.Hear instead.
 */
using Engine;
using Engine.Platform;
using Engine.Ui;
using SDL;

namespace Play.Tests;

/// <summary>Clicks that are over before the next picture, in the real window.</summary>
[Collection("the window")]
public class Clicks
{
    [Fact]
    public void AClickBetweenTwoPicturesIsPressedInOneStepAndLetGoInTheNext()
    {
        GameWindow.Open("clicks");
        var hand = new SceneObject("hand").AddComponent<Hand>();
        GameWindow.Run();
        Assert.Equal(Heard(from: 0), hand.Seen);
    }

    [Fact]
    public void NobodyPressesWhatHeCannotSeeYet()
    {
        GameWindow.Open("clicks");
        var hand = new SceneObject("hand").AddComponent<Hand>();
        // The condition comes true about six steps after the fifth click. Those five must leave no
        // trace, so Heard starts at 5.
        GameWindow.KeepPicture(() => hand.Sent == 5 && hand.Rests, 60);
        GameWindow.Run();
        Assert.Equal(Heard(from: 5), hand.Seen);
    }

    [Fact]
    public void AfterAFloodOfClicksTheNextOnesAreHeardAtOnce()
    {
        GameWindow.Open("clicks");
        var hand = new SceneObject("hand").AddComponent<Hand>();
        hand.Flood = 1000;
        GameWindow.Run();
        // Only the last five clicks are compared; earlier ones may be lost in the flood.
        var last = Heard(from: 5);
        Assert.Equal(last, hand.Seen[^last.Length..]);
    }

    [Fact]
    public void WhoHoldsTheButtonWhileAnotherWindowComesHasLetGo()
    {
        GameWindow.Open("clicks");
        Assert.True(IsDownAfter(Turn(down: true)));
        Assert.False(IsDownAfter(new() { window = new() { type = SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST } }));
        GameWindow.End();
    }

    static bool IsDownAfter(SDL_Event e)
    {
        Events.Hear(e);
        Runtime.Step();
        return UiInput.IsPointerDown;
    }

    /// <summary>
    /// SDL_Event is a union, so the type set inside button is the type of the whole event.
    /// </summary>
    static SDL_Event Turn(bool down, int x = 0, int y = 0) => new()
    {
        button = new()
        {
            type = down ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP,
            button = SDL3.SDL_BUTTON_LEFT, down = down, x = x, y = y,
        },
    };

    /// <summary>
    /// SDL counts y from the top and UiInput from the bottom, hence Height - 200.
    /// </summary>
    static string[] Heard(int from) =>
        [.. Enumerable.Range(from, 10 - from).SelectMany(i => new[] { $"pressed at {100 + i}, {Screen.Height - 200}", "let go" })];

    sealed class Hand : Component
    {
        const int StepsBetween = 12;

        int steps;

        /// <summary>So many clicks come before the others, all at once.</summary>
        public int Flood { get; set; }
        public List<string> Seen { get; } = [];
        public int Sent { get; private set; }
        /// <summary>The last click has long been heard.</summary>
        public bool Rests => steps % StepsBetween == StepsBetween / 2;

        protected internal override void Updated()
        {
            // An odd count means that a press still waits for its release, so "let go" is noted
            // once for each.
            if (UiInput.WentDown) Seen.Add($"pressed at {UiInput.PointerPosition.X}, {UiInput.PointerPosition.Y}");
            else if (Seen.Count % 2 == 1 && !UiInput.IsPointerDown) Seen.Add("let go");
            // Click 0 comes at step 24 and click 9 at step 132. Number 10 sends nothing, which
            // leaves time to hear the last one, and at step 156 the window closes.
            int click = steps / StepsBetween - 2;
            if (steps++ % StepsBetween != 0 || click < 0) return;
            for (; Flood > 0; Flood--) Click(50, 200);
            if (click > 10) GameWindow.Close();
            else if (click < 10) Click(100 + Sent++, 200);
        }

        /// <summary>Over before the next picture.</summary>
        static unsafe void Click(int x, int y)
        {
            foreach (bool down in (bool[])[true, false])
            {
                var e = Turn(down, x, y);
                SDL3.SDL_PushEvent(&e);
            }
        }
    }
}
