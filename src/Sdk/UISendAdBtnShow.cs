using Engine;

namespace SDK;

/// <summary>Reports a button's offer each time it appears.</summary>
public sealed class UISendAdBtnShow : Component
{
    public string adSource = "";

    protected override void Activated() => Game.Global.SDKManager?.SendEvent("video", new() { ["video_type"] = "show", ["video_location"] = adSource });
}
