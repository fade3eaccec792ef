using Engine;
using Engine.Ui;

namespace Framework;

/// <summary>Shows sprites one after another on its image.</summary>
public sealed class TextureAnimation : Component
{
    public List<Sprite> effect = [];
    public float interval;
    float _time;
    int _index;
    Image? _image;

    protected override void Started()
    {
        _image = GetComponent<Image>();
        if (_image != null && effect.Count > 0) _image.Sprite = effect[0];
    }

    protected override void Updated()
    {
        if (_image == null || effect.Count == 0) return;
        if (_time > interval)
        {
            _time -= interval;
            _index = (_index + 1) % effect.Count;
            _image.Sprite = effect[_index];
        }
        _time += Clock.Delta;
    }

    protected override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        (effect, interval) = ([.. ((TextureAnimation)source).effect], ((TextureAnimation)source).interval);
    }
}
