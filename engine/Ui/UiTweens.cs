/*
 * Each extension method hands Tween.Run a step that blends a value from its start to a target,
 * with t as the fraction covered. For fades, colours, sizes, moves and fills the start is a
 * captured local, filled by the second callback from the object's value at that moment and not in
 * the method body. CountTo has no such callback, since its start is an argument.
 */
using System.Numerics;

namespace Engine.Ui;

public static class UiTweens
{
    public static Tween FadeTo(this Graphic graphic, float alpha, float seconds)
    {
        float from = 0;
        return Tween.Run(graphic, seconds, t => graphic.Alpha = from + (alpha - from) * t, () => from = graphic.Alpha);
    }

    public static Tween FadeTo(this CanvasGroup group, float alpha, float seconds)
    {
        float from = 0;
        return Tween.Run(group, seconds, t => group.Alpha = from + (alpha - from) * t, () => from = group.Alpha);
    }

    public static Tween ColorTo(this Graphic graphic, Color color, float seconds)
    {
        Color from = default;
        return Tween.Run(graphic, seconds, t => graphic.Color = Color.Lerp(from, color, t), () => from = graphic.Color);
    }

    public static Tween SizeTo(this UiRect rect, Vector2 size, float seconds)
    {
        Vector2 from = default;
        return Tween.Run(rect, seconds, t => rect.SizeDelta = from + (size - from) * t, () => from = rect.SizeDelta);
    }

    public static Tween AnchoredMoveTo(this UiRect rect, Vector2 position, float seconds)
    {
        Vector2 from = default;
        return Tween.Run(rect, seconds, t => rect.AnchoredPosition = from + (position - from) * t, () => from = rect.AnchoredPosition);
    }

    public static Tween FillTo(this Image image, float amount, float seconds)
    {
        float from = 0;
        return Tween.Run(image, seconds, t => image.FillAmount = from + (amount - from) * t, () => from = image.FillAmount);
    }

    /// <summary>Counts whole numbers up or down.</summary>
    public static Tween CountTo(this Text text, long from, long to, float seconds, Func<long, string>? format = null) =>
        Tween.Run(text, seconds, t =>
        {
            // The double keeps large counts exact where a float product would round them. The cast
            // cuts towards zero: 10 to 20 at t = 0.25 gives 12, and 20 to 10 gives 18.
            long now = from + (long)((to - from) * (double)t);
            text.Content = format?.Invoke(now) ?? now.ToString();
        });
}
