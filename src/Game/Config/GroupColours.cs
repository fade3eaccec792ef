using System.Numerics;
using Engine;

namespace Game;

/// <summary>Which colour of the tables in <see cref="DefineConstant"/> each group of a match wears: the player's the one most like his car, and nobody else a hue that comes near it.</summary>
public static class GroupColours
{
    static readonly int count = DefineConstant.UI_NAME_COLOR.Length - 1;
    static int[] dealt = [];

    static GroupColours() => Runtime.AtReset(static () => dealt = []);

    public static int IndexOf(int group) => group >= 0 && group < dealt.Length ? dealt[group] : (group + 1) % count;
    public static Color Of(int group) => DefineConstant.UI_NAME_COLOR[IndexOf(group)];
    /// <summary>Bars and markers are pictures, numbered from 1.</summary>
    public static int PictureOf(int group) => IndexOf(group) is > 0 and var index ? index : count;

    public static void Deal(int groups, int ownGroup, Color own)
    {
        dealt = [];
        if (groups > count) return;
        var colours = Enumerable.Range(0, count).ToList();
        int most = colours.MinBy(index => Difference(DefineConstant.UI_NAME_COLOR[index], own));
        colours.Remove(most);
        // The farthest hues first.
        colours.Sort((a, b) => HueBetween(DefineConstant.UI_NAME_COLOR[b], own).CompareTo(HueBetween(DefineConstant.UI_NAME_COLOR[a], own)));
        colours.Insert(ownGroup, most);
        dealt = [.. colours.Take(groups)];
    }

    static float Difference(Color a, Color b) => new Vector3(a.R - b.R, a.G - b.G, a.B - b.B).LengthSquared();
    static float Hue(Color color) => MathF.Atan2(MathF.Sqrt(3) * (color.G - color.B), 2 * color.R - color.G - color.B);
    static float HueBetween(Color a, Color b) => MathF.Abs(MathF.IEEERemainder(Hue(a) - Hue(b), MathF.Tau));
}
