using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>Base of the game's windows, which write down only those moments of a window's life that they use.</summary>
public abstract class UIWindow : UIBaseWindow
{
    protected static GameDataManager Data => Global.GameDataManager;
    protected static ConfigManager Tables => Global.ConfigManager;

    protected static void Show(string window, UIParam? param = null) => Global.UIManager.SendEvent(EUIOption.Show, window, param);
    protected static void Hide(string window) => Global.UIManager.SendEvent(EUIOption.Hide, window);
    protected SceneObject? Find(string path) => Util.FindChild(Object, path);
    protected T? Find<T>(string path) where T : class => Util.FindChild<T>(Object, path);
    protected Button? OnClick(string path, Action action) => Util.AddButtonClickEventListener(Object, path, action, clear: true);
    protected void SetText(string path, int text) => SetText(path, LanguageConfig.GetValue(text));
    protected void SetText(string path, string text) => Util.SetText(Object, path, text);
    protected void SetActive(string path, bool active) => Util.SetActive(Object, path, active);

    protected override void AwakeImpl() { }
    protected override void StartImpl() { }
    protected override void OnDestroyImpl() { }
    public override void OnShow() { }
    public override void OnHide() { }
}
