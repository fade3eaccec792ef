using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

// These few widgets have always lived outside any namespace, and window assets name them so.

/// <summary>Repeats its event while it is held.</summary>
public sealed class RepeatButton : Component, IPointerDown, IPointerUp, IPointerLeave
{
    const float RepeatTime = 0.1f;

    public bool invokeOnce;
    public float interval = 0.2f;
    public readonly UiEvent onPress = new(), onRelease = new();
    bool isPointerDown;
    float recordTime, timeover;

    /// <summary>The last press was a long one: letting go is no tap.</summary>
    public bool hadInvoke { get; private set; }

    public void OnPointerDown(PointerEvent e) => (isPointerDown, recordTime, hadInvoke) = (true, Clock.Time, false);
    public void OnPointerUp(PointerEvent e) => Release();
    public void OnPointerLeave(PointerEvent e) => Release();

    void Release()
    {
        isPointerDown = false;
        onRelease.Raise();
    }

    protected override void Deactivated() => isPointerDown = false;

    protected override void Updated()
    {
        bool isDone = invokeOnce && hadInvoke;
        if (!isPointerDown || isDone || Clock.Time - recordTime <= interval) return;
        if (timeover <= 0)
        {
            onPress.Raise();
            (timeover, hadInvoke) = (RepeatTime, true);
        }
        timeover -= Clock.Delta;
    }
}

/// <summary>Blinks an image between full and a lower alpha.</summary>
public sealed class UIFade : Component
{
    public float ToValue = 0.75f, Frequency = 0.5f;
    Graphic? img;
    Tween? sequence;

    public void DoFade()
    {
        sequence?.Stop();
        img ??= GetComponent<Graphic>();
        if (img == null) return;
        sequence = img.FadeTo(ToValue, Frequency).OnComplete(() => sequence = img.FadeTo(1, Frequency).Loops(-1, LoopKind.BackAndForth));
    }

    public void StopFade()
    {
        sequence?.Stop();
        if (img.Exists()) img.Color = Color.White;
    }

    protected override void Destroyed() => sequence?.Stop();
}

public enum MirrorDir { Horizontal, Vertical, Both }

/// <summary>Mirrors a simple image.</summary>
public sealed class UIImageFlip : Component
{
    public MirrorDir _direction;

    // Corners: bottom left, top left, top right, bottom right.
    static readonly int[][] partners = [[3, 2, 1, 0], [1, 0, 3, 2], [2, 3, 0, 1]];

    protected override void Activated() { if (GetComponent<Image>() is { Kind: ImageKind.Simple } image) image.ChangeCorners = Swap; }
    protected override void Deactivated() { if (GetComponent<Image>() is { } image) image.ChangeCorners = null; }

    void Swap(Vector2[] corners)
    {
        var with = partners[(int)_direction];
        (corners[0], corners[1], corners[2], corners[3]) = (corners[with[0]], corners[with[1]], corners[with[2]], corners[with[3]]);
    }
}

/// <summary>Leaves a hole of its image's shape in the overlay below it, and lets touches through there.</summary>
public sealed class ReverseMask : Component
{
    protected override void Activated()
    {
        var mask = Object.GetOrAddComponent<Mask>();
        (mask.Inverted, mask.ShowsGraphic, mask.Enabled) = (true, false, true);
    }

    protected override void Deactivated() { if (GetComponent<Mask>() is { } mask) mask.Enabled = false; }
}

/// <summary>The overlay that a <see cref="ReverseMask"/> above it cuts.</summary>
public sealed class ReverseMaskImage : Component;

/// <summary>A window that fills a list with fifty numbered rows.</summary>
public sealed class TestWindow : UIBaseWindow
{
    UIList? list;

    protected override void AwakeImpl() => list = Util.FindChild<UIList>(this, "list");
    protected override void StartImpl() =>
        list?.Init("item", 50, static (index, cell) => Util.SetText(cell, "Text", index.ToString()), null, null, refresh: true);
    protected override void OnDestroyImpl() { }
    public override void OnShow() { }
    public override void OnHide() { }
}
