using Engine;
using Engine.Platform;
using Engine.Ui;
using Framework;
using SkiaSharp;

namespace Game.Tests;

/// <summary>A game at home with its real windows and tables, without a screen, pictures and models.</summary>
public abstract class WindowTest : ShippedTest
{
    private protected Progress.TestClock TestClock { get; } = new();
    protected static GameDataManager Player => Global.GameDataManager;

    protected WindowTest()
    {
        Folders.Shipped = Path.Combine(Folder, "shipped");
        SyncSystem.Source = TestClock;
        Setting.config = new SettingConfig { closeAd = true, enableLog = false };
        LoadDesign();
        using var dot = new SKBitmap(4, 4);
        string[] icons = ["carui_arena_icon_coin", "icon_zuanshi", "icon_jiangbei"];
        Ship([
            .. Enumerable.Range(1, 3).Select(static light => ("window", $"data/effects/flash_{light}.prefab", (IReadOnlyList<(string, byte[])>)[("window.xml", "<window/>"u8.ToArray())])),
            .. Made.Values.AsParallel().Where(asset => asset.Path.StartsWith("data/ui/") || Needs(asset.Path)).Select(asset => (asset.Kind, asset.Path, asset.Make())),
            ("atlas", DefineAtlasName.ICON_UI_MAIN, [("atlas.png", dot.Encode(SKEncodedImageFormat.Png, 100).ToArray()), ("atlas.txt", System.Text.Encoding.UTF8.GetBytes(string.Join('\n', icons.Select(icon => icon + " 0 0 4 4 1 0 0 0 0"))))]),
        ]);
    }

    /// <summary>Models, animations and maps that a test looks at, beside the windows.</summary>
    protected virtual bool Needs(string path) => false;

    /// <summary>The managers that windows talk to, in the order of start-up.</summary>
    protected void StartHome(Action? before = null)
    {
        var root = new SceneObject("Global");
        root.KeepAcrossScenes();
        Global.PatchManager = root.AddComponent<PatchManager>();
        Balance.Arena.AddManagers(root);
        foreach (IManager manager in (IManager[])[Global.SDKManager, Global.EffectManager, Global.UIManager, Global.MapObjectManager, Global.BattleManager, Global.MainUIPosManager, Player]) manager.Initialize();
        Player.Load();
        Player.SetSaveState(true);
        before?.Invoke();
        StepUntil(() => Global.UIManager.IsInitialized);
        Errors.Clear();
    }

    /// <summary>What went wrong, but for the pictures and models that are not there.</summary>
    protected List<string> Faults => Errors.FindAll(static error => !error.Contains("load resource failed") && !error.Contains("get item failed") && !error.Contains("resource item is null") && !error.StartsWith("the scene ") && error != "pos is null");

    protected static void Pass(float seconds) => Runtime.Steps((int)MathF.Ceiling(seconds * 60));

    protected static T Open<T>(string window, params object?[] param) where T : UIBaseWindow
    {
        Global.UIManager.SendEvent(EUIOption.Show, window, param.Length == 0 ? null : new UIParam(param));
        StepUntil(() => Global.UIManager.GetUIBaseWindow(window) != null);
        Pass(0.1f);
        return Assert.IsAssignableFrom<T>(Global.UIManager.GetUIBaseWindow(window));
    }

    protected static void Close(string window)
    {
        Global.UIManager.SendEvent(EUIOption.Hide, window);
        Runtime.Steps(2);
    }

    protected static void Click(UIBaseWindow window, string path) => Click(window.Object, path);
    protected static void Click(SceneObject root, string path) => (root.Find(path)?.GetComponent<Button>() ?? throw new InvalidOperationException($"no button {path}")).OnPointerClick(default!);
    protected static string TextOf(UIBaseWindow window, string path) => window.Object.Find(path)!.GetComponent<Text>()!.Content;
    protected static bool Shows(UIBaseWindow window, string path) => window.Object.Find(path) is { IsActive: true };
}
