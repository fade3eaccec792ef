/*
 * Shows a card that counts three seconds and then answers its caller. Show loads the prefab, puts
 * it on the UI canvas and starts CountDown, whose end leads to End. The callback gets true only
 * after the full count, and false if the card can't be made or is destroyed early.
 */
using System.Collections;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>The card of the short break that pays a reward: it counts down and closes. The game stands still meanwhile.</summary>
public sealed class UIBreak : Component
{
    const int Seconds = 3;

    static UIBreak? current;
    Action<bool>? finished;

    static UIBreak() => Runtime.AtReset(() => current = null);

    public static bool IsShowing => current.Exists();

    public static void Show(Action<bool> finished)
    {
        ResourceManager.Instance.LoadSync("data/ui/ui_break.prefab", (_, info) =>
        {
            if (info.Instantiate(Global.UIManager?.UiCanvas) is not { } card)
            {
                finished(false);
                return;
            }
            card.GetOrAddComponent<UiRect>().Stretch();
            current = card.GetOrAddComponent<UIBreak>();
            current.finished = finished;
            current.Run(current.CountDown());
        }, (_, _) => finished(false));
    }

    IEnumerator CountDown()
    {
        var count = Util.FindChild<Text>(Object, "txt_count");
        var bar = Util.FindChild<Image>(Object, "bar/fill");
        if (bar != null) bar.FillAmount = 0;
        for (int left = Seconds; left > 0; left--)
        {
            Util.SetText(count, left);
            // Fills to 1/3, 2/3 and 1 in turn, on unscaled time, which runs on in a paused game.
            bar?.FillTo((Seconds - left + 1f) / Seconds, 1).Unscaled();
            yield return Wait.UnscaledSeconds(1);
        }
        End(true);
    }

    void End(bool watched)
    {
        // The callback is cleared before the card is destroyed, so Destroyed finds null and cannot
        // answer a second time.
        var answer = finished;
        finished = null;
        current = null;
        if (Object.Exists()) Object.Destroy();
        answer?.Invoke(watched);
    }

    // Whatever removes the card, the game must not stay paused.
    protected override void Destroyed() { if (finished != null) End(false); }
}
