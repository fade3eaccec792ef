/*
 * Cycles an image through a list of sprites, moving on by at most one sprite an update once the
 * interval has passed.
 */
using Engine;
using Engine.Ui;

namespace Framework;

/// <summary>Shows sprites one after another on its image.</summary>
public sealed class TextureAnimation : Component
{
    public List<Sprite> effect = [];
    public float interval;
    float time;
    int index;
    Image? image;

    protected override void Started()
    {
        image = GetComponent<Image>();
        if (image != null && effect.Count > 0) image.Sprite = effect[0];
    }

    protected override void Updated()
    {
        if (image == null || effect.Count == 0) return;
        if (time > interval)
        {
            // Keeps the remainder, so the average pace holds: with an interval of 0.1 and a time
            // of 0.12, the next sprite starts at 0.02.
            time -= interval;
            index = (index + 1) % effect.Count;
            image.Sprite = effect[index];
        }
        time += Clock.Delta;
    }

    protected override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        (effect, interval) = ([.. ((TextureAnimation)source).effect], ((TextureAnimation)source).interval);
    }
}
