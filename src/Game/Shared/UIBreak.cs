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
        Answer(true);
        // It is on its way: until it has come, no touch gets to the window below.
        yield return Wait.UnscaledSeconds(0.15f);
        Object.Destroy();
    }

    void Answer(bool watched)
    {
        var answer = finished;
        finished = null;
        answer?.Invoke(watched);
    }

    // Whatever removes the card, the game must not stay paused.
    protected override void Destroyed() => Answer(false);
}
