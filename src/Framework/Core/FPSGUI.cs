using Engine;
using Engine.Platform;

namespace Framework;

/// <summary>How many pictures a second the window shows, in its corner, for developers.</summary>
public sealed class FPSGUI : Component
{
    protected override void Updated()
    {
        int rate = (int)MathF.Round(GameWindow.PicturesPerSecond);
        DebugLabel.Show($"FPS:{rate}", rate >= 50 ? Color.Green : rate <= 30 ? Color.Red : Color.Yellow);
    }

    protected override void Deactivated() => DebugLabel.Show("", Color.White);
}
