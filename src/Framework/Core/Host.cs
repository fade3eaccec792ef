namespace Framework;

/// <summary>What the framework asks of the game that it serves. The game hands it in before it makes the first manager.</summary>
public static class Host
{
    public static Func<UIManager> UIManager { get; set; } = null!;
    public static Func<HttpManager> HttpManager { get; set; } = null!;

    /// <summary>The asset of an effect by its number; null when there is none.</summary>
    public static Func<int, string?> EffectPath { get; set; } = static _ => null;

    /// <summary>A window was shown or hidden.</summary>
    public static Action<EUIOption, string> OnWindow { get; set; } = static (_, _) => { };
}
