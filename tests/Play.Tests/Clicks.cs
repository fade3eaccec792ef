using System.Runtime.InteropServices;
using Engine;
using Engine.Platform;
using Engine.Ui;

namespace Play.Tests;

/// <summary>Clicks that are over before the next picture, sent by another program to the real window.</summary>
[Collection("the window")]
public partial class Clicks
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
        var last = Heard(from: 5);
        Assert.Equal(last, hand.Seen[^last.Length..]);
    }

    static string[] Heard(int from) =>
        [.. Enumerable.Range(from, 10 - from).SelectMany(i => new[] { $"pressed at {100 + i}, {Screen.Height - 200}", "let go" })];

    sealed partial class Hand : Component
    {
        const int StepsBetween = 12;

        readonly nint display = XOpenDisplay(0);
        int steps;

        /// <summary>So many clicks come before the others, all at once.</summary>
        public int Flood { get; set; }
        public List<string> Seen { get; } = [];
        public int Sent { get; private set; }
        /// <summary>The last click has long been heard.</summary>
        public bool Rests => steps % StepsBetween == StepsBetween / 2;

        protected internal override void Updated()
        {
            if (UiInput.WentDown) Seen.Add($"pressed at {UiInput.PointerPosition.X}, {UiInput.PointerPosition.Y}");
            else if (Seen.Count % 2 == 1 && !UiInput.IsPointerDown) Seen.Add("let go");
            int click = steps / StepsBetween - 2;
            if (steps++ % StepsBetween != 0 || click < 0) return;
            for (; Flood > 0; Flood--) Click(50, 200);
            if (click > 10) GameWindow.Close();
            else if (click < 10) Click(100 + Sent++, 200);
        }

        unsafe void Click(int x, int y)
        {
            const int press = 4, release = 5;
            nint root = XDefaultRootWindow(display);
            _ = XWarpPointer(display, 0, root, 0, 0, 0, 0, 640, 550);
            _ = XQueryPointer(display, root, out _, out nint window, out _, out _, out _, out _, out _);
            var e = stackalloc int[48];
            (e[16], e[17], e[21], e[22]) = (x, y, 1, 1);     // the place, the left button, on the same screen
            (*(nint*)(e + 8), *(nint*)(e + 10)) = (window, root);
            foreach (int kind in (int[])[press, release])
            {
                e[0] = kind;
                _ = XSendEvent(display, window, 0, 0, e);
            }
            _ = XSync(display, 0);
        }

        [LibraryImport("libX11.so.6")]
        private static partial nint XOpenDisplay(nint name);

        [LibraryImport("libX11.so.6")]
        private static partial nint XDefaultRootWindow(nint display);

        [LibraryImport("libX11.so.6")]
        private static partial int XWarpPointer(nint display, nint from, nint to, int x, int y, uint width, uint height, int toX, int toY);

        [LibraryImport("libX11.so.6")]
        private static partial int XQueryPointer(
            nint display, nint window, out nint root, out nint child, out int rootX, out int rootY, out int x, out int y, out uint buttons);

        [LibraryImport("libX11.so.6")]
        private static unsafe partial int XSendEvent(nint display, nint window, int propagates, nint mask, int* e);

        [LibraryImport("libX11.so.6")]
        private static partial int XSync(nint display, int discards);
    }
}
