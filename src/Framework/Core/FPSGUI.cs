using Engine;
using Engine.Platform;

namespace Framework;

/// <summary>How many pictures a second the window shows, in its corner, for developers.</summary>
public sealed class FPSGUI : Component
{
    float _eslapeTime, _frameCount;
    int _FPS;

    protected override void Updated()
    {
        _frameCount++;
        _eslapeTime += Clock.Delta;
        if (_eslapeTime <= 1) return;
        // A slow machine takes several steps for each picture.
        _FPS = (int)MathF.Min(_frameCount / _eslapeTime, GameWindow.IsOpen ? GameWindow.PicturesPerSecond + 0.5f : float.MaxValue);
        (_frameCount, _eslapeTime) = (0, 0);
        DebugLabel.Show($"FPS:{_FPS}", _FPS >= 50 ? Color.Green : _FPS <= 30 ? Color.Red : Color.Yellow);
    }

    protected override void Deactivated() => DebugLabel.Show("", Color.White);
}
