using Engine;

namespace Framework;

/// <summary>The frame rate in the corner of the window, for developers.</summary>
public sealed class FPSGUI : Component
{
    float _eslapeTime, _frameCount;
    int _FPS;

    protected override void Updated()
    {
        _frameCount++;
        _eslapeTime += Clock.Delta;
        if (_eslapeTime <= 1) return;
        _FPS = (int)(_frameCount / _eslapeTime);
        (_frameCount, _eslapeTime) = (0, 0);
        DebugLabel.Show($"FPS:{_FPS}", _FPS >= 50 ? Color.Green : _FPS <= 30 ? Color.Red : Color.Yellow);
    }

    protected override void Deactivated() => DebugLabel.Show("", Color.White);
}
