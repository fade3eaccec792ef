/*
 * Shows the text of the "content" parameter on a copy of a template panel, which rises and is
 * hidden after two seconds. Hidden copies wait in a queue for the next message, so a new one is
 * made only when none is idle.
 */
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>Short messages that rise a little and vanish. Once opened it stays.</summary>
public sealed class UIGameNotice : UIWindow
{
    const float Rise = 100, RiseTime = 1, ShowTime = 2;
    const int FontSize = 45;

    readonly Queue<CanvasGroup> idleItems = new(10);
    CanvasGroup? originalItem;
    bool isStarting;

    protected override void AwakeImpl() => originalItem = Find("panel_item")?.GetOrAddComponent<CanvasGroup>();
    protected override void StartImpl() => isStarting = true;
    public override void OnShow() => ShowNotice();

    // The refresh after the start would repeat what has just been shown.
    public override void RefreshImpl()
    {
        if (!isStarting) ShowNotice();
        isStarting = false;
    }

    void ShowNotice()
    {
        if (originalItem == null || !TryGetParam("content", out string message) || string.IsNullOrWhiteSpace(message)) return;
        if (!idleItems.TryDequeue(out var item)) item = originalItem.Object.Copy(Object).GetComponent<CanvasGroup>()!;
        // A used item ended 100 higher, so it returns to the template's place before it rises
        // again.
        item.Object.LocalPosition = originalItem.Object.LocalPosition;
        if (Util.FindChild<Text>(item, "txt_content") is { } label) (label.FontSize, label.Content) = (FontSize, message);
        item.Alpha = 1;
        item.Object.MakeLastChild();
        item.Object.LocalMoveTo(item.Object.LocalPosition + new System.Numerics.Vector3(0, Rise, 0), RiseTime);
        // The wait outlasts the rise, so an item has finished moving when it becomes idle.
        Tasks.After(ShowTime, () =>
        {
            item.Alpha = 0;
            idleItems.Enqueue(item);
        }, this);
    }
}
