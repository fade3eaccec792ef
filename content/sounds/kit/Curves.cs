namespace SoundKit;

/// <summary>A value over time; t is in seconds from the start of the voice.</summary>
public delegate float Curve(float t);

public static class Curves
{
    public static Curve Hold(float value) => _ => value;

    /// <summary>Slides from one value to another by ratio, which is how the ear follows pitch.</summary>
    public static Curve Glide(float from, float to, float seconds) =>
        t => t >= seconds ? to : from * MathF.Pow(to / from, t / seconds);

    /// <summary>Straight lines between points, for example Line((0, 0), (0.1f, 1), (0.5f, 0)).</summary>
    public static Curve Line(params (float t, float value)[] points) => t =>
    {
        for (int i = 1; i < points.Length; i++)
            if (t < points[i].t)
            {
                var (a, b) = (points[i - 1], points[i]);
                return a.value + (b.value - a.value) * Math.Clamp((t - a.t) / (b.t - a.t), 0, 1);
            }
        return points[^1].value;
    };

    /// <summary>Loudness of something struck: up at once, then gone after about <paramref name="ring"/> seconds.</summary>
    public static Curve Hit(float ring, float attack = 0.002f) =>
        t => t < attack ? t / attack : MathF.Exp(-6.9f * (t - attack) / ring);

    /// <summary>Loudness of something blown or bowed: rises, stays, fades at the end.</summary>
    public static Curve Blow(float length, float attack = 0.03f, float release = 0.08f) =>
        t => Math.Clamp(Math.Min(t / attack, (length - t) / release), 0, 1);

    /// <summary>Repeats a short beat, for engines and other machines; a whole rate keeps loops seamless.</summary>
    public static Curve Pulse(float perSecond, float sharpness) => t =>
    {
        float x = t * perSecond % 1;
        return Math.Min(1, x * 10) * (1 - x) * MathF.Exp(-sharpness * x);
    };

    /// <summary>Makes a pitch tremble; it starts after <paramref name="delay"/> seconds.</summary>
    public static Curve Vibrato(this Curve pitch, float depth, float rate = 5.5f, float delay = 0.15f) =>
        t => pitch(t) * (1 + depth * Math.Clamp((t - delay) * 5, 0, 1) * MathF.Sin(MathF.Tau * rate * t));
}
