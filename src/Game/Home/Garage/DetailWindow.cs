using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>Details of one soldier type or car. Whoever opened them can hear when they close.</summary>
public abstract class DetailWindow : UIGameLoadModelWindow
{
    internal const int Fanfare = 3002;
    const float WonFont = 124, WonSpacing = 0.9f;
    /// <summary>Says that nothing is left to grow.</summary>
    protected const int AllAtTop = 20056;
    /// <summary>After a level-up: how far an attribute of the player's choice rises, and how many easier matches follow.</summary>
    protected const int ByChoice = 4, EasierMatches = 3;

    protected static readonly Color Praise = new(245 / 255f, 233 / 255f, 64 / 255f);

    Action? closeCallback;

    protected override void AwakeImpl() => OnClick("btn_close", OnCloseClicked);

    public override void OnShow()
    {
        if (TryGetParam("callback", out Action callback)) closeCallback = callback;
    }

    /// <param name="accept">Given when it has just been won: the window becomes a feast, and its large button calls this.</param>
    protected void ShowName(string name, Color color, Action? accept)
    {
        if (Find<Text>("txt_name") is not { } label) return;
        (label.Color, label.Content) = (color, name);
        if (accept == null) return;
        (label.FontSize, label.LineSpacing, label.Content) = (WonFont, WonSpacing, "<size=100>恭喜获得</size>\n" + name);
        Global.PlayAudio(Fanfare, false, null);
        SetActive("btn_close", false);
        OnClick("won/btn_close", accept);
        GetComponent<ClipPlayer>()?.Play("won");
    }

    /// <summary>Beside the bars stands what the player can choose, with a line below it, or else one description.</summary>
    protected void ShowChoice(string description, string choice = "", string limit = "")
    {
        SetText("panel_info/txt_desc", description);
        SetText("panel_info/txt_desc_1", choice);
        SetText("panel_info/txt_desc_2", limit);
    }

    protected virtual void OnCloseClicked()
    {
        Hide(UIName);
        closeCallback?.Invoke();
    }
}

/// <summary>A button that shows tips for a skill in place of the bars, and the bars again.</summary>
public sealed class SkillTips
{
    readonly SceneObject? button, panel, bars;
    bool isShown;

    public SkillTips(SceneObject window, SceneObject? bars)
    {
        this.bars = bars;
        button = Util.AddButtonClickEventListener(window, "panel_info/btn_skilltips", Toggle)?.Object;
        panel = Util.FindChild(window, "panel_info/panel_tips");
    }

    public void SetText(int text) => Util.SetText(panel, "txt_tips", LanguageConfig.GetValue(text));
    public void Offer(bool isOffered) => Util.SetActive(button, isOffered);

    void Toggle()
    {
        isShown = !isShown;
        Util.SetActive(panel, isShown);
        Util.SetActive(bars, !isShown);
    }
}
