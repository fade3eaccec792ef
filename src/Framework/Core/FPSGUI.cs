using Engine;
using Engine.Platform;

namespace Framework;

/// <summary>How many pictures a second the window shows, in its corner, for developers.</summary>
public sealed class FPSGUI : Component
{
    float elapsedTime, frameCount;
    int FPS;

    protected override void Updated()
    {
        frameCount++;
        elapsedTime += Clock.Delta;
        if (elapsedTime <= 1) return;
        // A slow machine takes several steps for each picture.
        FPS = (int)MathF.Min(frameCount / elapsedTime, GameWindow.IsOpen ? GameWindow.PicturesPerSecond + 0.5f : float.MaxValue);
        (frameCount, elapsedTime) = (0, 0);
        DebugLabel.Show($"FPS:{FPS}", FPS switch { >= 50 => Color.Green, > 30 => Color.Yellow, _ => Color.Red });
    }

    protected override void Deactivated() => DebugLabel.Show("", Color.White);
}
