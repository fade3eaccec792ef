using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>Base of the game's windows, which write down only those moments of a window's life that they use.</summary>
public abstract class UIWindow : UIBaseWindow
{
    protected static GameDataManager Data => Global.GameDataManager;
    protected static ConfigManager Tables => Global.ConfigManager;

    // Paths begin at the window, or at a part of it.
    protected SceneObject? Find(string path) => Find(Object, path);
    protected T? Find<T>(string path) where T : class => Find<T>(Object, path);
    protected Button? OnClick(string path, Action action) => OnClick(Object, path, action);
    protected static SceneObject? Find(SceneObject? part, string path) => Util.FindChild(part, path);
    protected static T? Find<T>(SceneObject? part, string path) where T : class => Util.FindChild<T>(part, path);
    protected static Button? OnClick(SceneObject? part, string path, Action action) => Util.AddButtonClickEventListener(part, path, action, clear: true);
    protected void SetText(string path, int text) => SetText(path, LanguageConfig.GetValue(text));
    protected void SetText(string path, string text) => Util.SetText(Object, path, text);
    protected void SetActive(string path, bool active) => Util.SetActive(Object, path, active);

    protected static void Show(string window, UIParam? param = null) => Global.UIManager.SendEvent(EUIOption.Show, window, param);
    protected static void Hide(string window) => Global.UIManager.SendEvent(EUIOption.Hide, window);
    /// <summary>Tells a window, if it is open, of what has changed.</summary>
    protected static bool Refresh(string window, UIParam param) => Global.UIManager?.SendEvent(EUIOption.Refresh, window, param) == true;

    protected override void AwakeImpl() { }
    protected override void StartImpl() { }
    protected override void OnDestroyImpl() { }
    public override void OnShow() { }
    public override void OnHide() { }
}
