using Engine;
using Engine.Platform;

namespace Framework;

/// <summary>How many pictures a second the window shows, in its corner, for developers.</summary>
public sealed class FPSGUI : Component
{
    float eslapeTime, frameCount;
    int fPS;

    protected override void Updated()
    {
        frameCount++;
        eslapeTime += Clock.Delta;
        if (eslapeTime <= 1) return;
        // A slow machine takes several steps for each picture.
        fPS = (int)MathF.Min(frameCount / eslapeTime, GameWindow.IsOpen ? GameWindow.PicturesPerSecond + 0.5f : float.MaxValue);
        (frameCount, eslapeTime) = (0, 0);
        DebugLabel.Show($"FPS:{fPS}", fPS >= 50 ? Color.Green : fPS <= 30 ? Color.Red : Color.Yellow);
    }

    protected override void Deactivated() => DebugLabel.Show("", Color.White);
}
