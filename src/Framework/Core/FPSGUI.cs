using Engine;
using Engine.Platform;

namespace Framework;

/// <summary>How many pictures a second the window shows, in its corner, for developers.</summary>
public sealed class FPSGUI : Component
{
    float eslapeTime, frameCount;
    int FPS;

    protected override void Updated()
    {
        frameCount++;
        eslapeTime += Clock.Delta;
        if (eslapeTime <= 1) return;
        // A slow machine takes several steps for each picture.
        FPS = (int)MathF.Min(frameCount / eslapeTime, GameWindow.IsOpen ? GameWindow.PicturesPerSecond + 0.5f : float.MaxValue);
        (frameCount, eslapeTime) = (0, 0);
        DebugLabel.Show($"FPS:{FPS}", FPS >= 50 ? Color.Green : FPS <= 30 ? Color.Red : Color.Yellow);
    }

    protected override void Deactivated() => DebugLabel.Show("", Color.White);
}
