/*
 * Puts a sweeping light on a picture for a set number of seconds, then takes it off again. A clip
 * event or a direct call to OnWaitAnim starts SlowLight, which advances moveTime and has SetShader
 * pass the settings on every frame. The material is made at the first run and then reused.
 */
using System.Collections;
using System.Globalization;
using Engine;
using Engine.Ui;

namespace Game;

/// <summary>Lets a band of light run over a picture. A moment of a clip on the same element, "light 1.5", shows it for so many seconds.</summary>
public sealed class LightEffect : Component
{
    const string Moment = "light ";

    public string shader = "sweep";
    public Color color = new(1, 0.92f, 0.016f);
    public float power = 0.55f, speed = 5, largeWidth = 0.003f, littleWidth = 0.0003f, length = 0.1f, skewRadio = 0.2f;
    Image? image;
    Material? imageMat;
    GameTask? running;
    float moveTime;

    protected override void Created()
    {
        image = GetComponent<Image>();
        if (GetComponent<ClipPlayer>() is { } clips) clips.Event += OnClipEvent;
    }

    void OnClipEvent(string name)
    {
        // The invariant culture reads "light 1.5" as 1.5 seconds even where a comma is the decimal
        // sign; a name without the prefix or without a readable number does nothing.
        if (name.StartsWith(Moment) && float.TryParse(name.AsSpan(Moment.Length), CultureInfo.InvariantCulture, out float seconds)) OnWaitAnim(seconds);
    }

    public void OnWaitAnim(float time)
    {
        // Two runs at once would both advance moveTime, and the earlier one would take the
        // material off too soon.
        running?.Stop();
        if (image is { Sprite: not null }) running = Run(SlowLight(time));
    }

    IEnumerator SlowLight(float time)
    {
        image!.Material = imageMat ??= new Material(shader);
        for (moveTime = 0; moveTime < time; moveTime += Clock.Delta)
        {
            SetShader();
            yield return null;
        }
        image.Material = null;
    }

    public void SetShader()
    {
        (skewRadio, length) = (Math.Clamp(skewRadio, 0, 1), Math.Clamp(length, 0, 0.5f));
        if (imageMat == null || image?.Sprite is not { } sprite) return;
        imageMat.SetColor("_FlowlightColor", color);
        imageMat.SetFloat("_Power", power);
        imageMat.SetFloat("_MoveSpeed", speed);
        imageMat.SetFloat("_LargeWidth", largeWidth);
        imageMat.SetFloat("_LittleWidth", littleWidth);
        imageMat.SetFloat("_SkewRadio", skewRadio);
        imageMat.SetFloat("_Lengthlitandlar", length);
        imageMat.SetFloat("_MoveTime", moveTime);
        // The light runs over this picture, not over the whole atlas.
        var (area, width, height) = (sprite.Area, (float)sprite.Texture.Width, (float)sprite.Texture.Height);
        imageMat.SetFloat("_WidthRate", area.Z / width);
        imageMat.SetFloat("_HeightRate", area.W / height);
        imageMat.SetFloat("_XOffset", area.X / width);
        // Turns the vertical offset over to count from the opposite edge: Y 100 and height 50 in a
        // texture 200 high give 1 - 150 / 200 = 0.25.
        imageMat.SetFloat("_YOffset", 1 - (area.Y + area.W) / height);
    }

    protected override void Deactivated()
    {
        // A stopped coroutine does not reach its last line, so the material has to be taken off
        // here.
        running?.Stop();
        if (image.Exists()) image.Material = null;
    }
}
