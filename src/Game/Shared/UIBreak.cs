using System.Collections;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>The card of the short break that pays a reward: it counts down and closes. The game stands still meanwhile.</summary>
public sealed class UIBreak : Component
{
    const int Seconds = 3;

    Action<bool>? finished;

    /// <param name="finished">Hears whether the countdown came to its end.</param>
    public static void Show(ResourceInfo card, Action<bool> finished)
    {
        if (card.Instantiate(Global.UIManager?.UiCanvas) is not { } made)
        {
            finished(false);
            return;
        }
        made.GetOrAddComponent<UiRect>().Stretch();
        var shown = made.GetOrAddComponent<UIBreak>();
        shown.finished = finished;
        shown.Run(shown.CountDown());
    }

    IEnumerator CountDown()
    {
        var count = Util.FindChild<Text>(Object, "txt_count");
        var bar = Util.FindChild<Image>(Object, "bar/fill");
        if (bar != null) bar.FillAmount = 0;
        for (int left = Seconds; left > 0; left--)
        {
            Util.SetText(count, left);
            bar?.FillTo((Seconds - left + 1f) / Seconds, 1).Unscaled();
            yield return Wait.UnscaledSeconds(1);
        }
        End(true);
    }

    void End(bool watched)
    {
        var answer = finished;
        finished = null;
        if (Object.Exists()) Object.Destroy();
        answer?.Invoke(watched);
    }

    // Whatever removes the card, the game must not stay paused.
    protected override void Destroyed() { if (finished != null) End(false); }
}
