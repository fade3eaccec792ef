namespace ContentBuilder.Design;

/// <summary>Colours worked out from that of a car or a soldier.</summary>
static class Paint
{
    /// <summary>Names stand before a dark ground: what is dull becomes lighter.</summary>
    public static string Bright(string color)
    {
        int[] parts = Parts(color);
        return parts.Max() > 215 ? color : Text(parts.Select(part => part + (255 - part) / 2));
    }

    /// <summary>The ground on which something of this colour stands out.</summary>
    public static string Pale(string color) => Text(Parts(color).Select(part => 255 - (255 - part) * 2 / 5));

    // "#ff8a2b" is 255, 138, 43.
    static int[] Parts(string color) => [.. Enumerable.Range(0, 3).Select(i => Convert.ToInt32(color.Substring(1 + 2 * i, 2), 16))];
    static string Text(IEnumerable<int> parts) => "#" + string.Concat(parts.Select(part => part.ToString("x2")));
}
