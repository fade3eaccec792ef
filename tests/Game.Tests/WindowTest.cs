/*
 * Sets up a game in which tests can open, click and read the real windows. The constructor
 * prepares the folder, clock, settings, tables and parcels; a test then calls StartHome, which
 * creates and starts the managers. After that Open, Close and Click drive the windows while Pass
 * and StepUntil move the game on, and Faults gives the errors logged since then that matter.
 */
using System.Text;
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
        // Needs is called here before the constructor of the derived class has run, and on several
        // threads at once: an override should depend on nothing but its argument and constants.
        Ship([
            .. Enumerable.Range(1, 3).Select(static light => PackNothing($"data/effects/flash_{light}.prefab")),
            .. Made.Values.AsParallel().Where(asset => asset.Path.StartsWith("data/ui/") || Needs(asset.Path)).Select(Pack),
            PackIcons("carui_arena_icon_coin", "icon_zuanshi", "icon_jiangbei"),
        ]);
    }

    static Parcel PackIcons(params string[] names)
    {
        using var dot = new SKBitmap(4, 4);
        string places = string.Join('\n', names.Select(static name => name + " 0 0 4 4 1 0 0 0 0"));
        return new Parcel("atlas", DefineAtlasName.ICON_UI_MAIN,
            [("atlas.png", dot.Encode(SKEncodedImageFormat.Png, 100).ToArray()), ("atlas.txt", Encoding.UTF8.GetBytes(places))]);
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
        // The array takes what the Global members hold at this moment, so the components must have
        // been added before. Load follows when every manager is initialized.
        IManager[] managers =
        [
            Global.SDKManager, Global.EffectManager, Global.UIManager, Global.MapObjectManager,
            Global.BattleManager, Global.MainUIPosManager, Player,
        ];
        foreach (var manager in managers) manager.Initialize();
        Player.Load();
        Player.SetSaveState(true);
        // The place to change the player's data: it is loaded, and no step has been taken since.
        before?.Invoke();
        StepUntil(() => Global.UIManager.IsInitialized);
        // Errors of the start-up are forgotten, so Faults begins empty.
        Errors.Clear();
    }

    /// <summary>The tutorial is behind the player.</summary>
    protected static void DoAllGuides() => DoAllGuidesBut(null);

    /// <summary>
    /// With null the comparison is true for each step, so none is left out.
    /// </summary>
    protected static void DoAllGuidesBut(EGuideType? one) => DoGuides([.. Enum.GetValues<EGuideType>().Where(step => step != one)]);

    protected static void DoGuides(params EGuideType[] steps)
    {
        foreach (var step in steps) Player.SetGuideStatus(step, true);
    }

    /// <summary>The player has all that his cups have brought him, and nothing opens to tell him.</summary>
    protected static void SettleCupRoad()
    {
        foreach (int id in Player.GetAllUnreceiveReward().Keys) Player.GetRankReward(id).isReceive = true;
    }

    /// <summary>What went wrong, but for the pictures and models that are not there.</summary>
    protected List<string> Faults => Errors.FindAll(static error =>
        !missing.Any(error.Contains) && !error.StartsWith("the scene ") && error != "pos is null");

    /// <summary>
    /// Looked for anywhere in the message, while the scene error is known by its beginning and "pos
    /// is null" by its whole text.
    /// </summary>
    static readonly string[] missing = ["load resource failed", "get item failed", "resource item is null"];

    /// <summary>
    /// Sixty steps make a second, rounded up: 0.1 gives 6, and 0.01 still gives 1.
    /// </summary>
    protected static void Pass(float seconds) => Runtime.Steps((int)MathF.Ceiling(seconds * 60));

    protected static bool IsOpen(string window) => Global.UIManager.GetUIBaseWindow(window) != null;

    /// <summary>For a window that opens by itself.</summary>
    protected static UIBaseWindow WaitFor(string window)
    {
        StepUntil(() => IsOpen(window));
        return Global.UIManager.GetUIBaseWindow(window)!;
    }

    protected static T Open<T>(string window, params object?[] param) where T : UIBaseWindow
    {
        // Without arguments the window gets null, not an empty UIParam.
        Global.UIManager.SendEvent(EUIOption.Show, window, param.Length == 0 ? null : new UIParam(param));
        WaitFor(window);
        Pass(0.1f);
        return Assert.IsAssignableFrom<T>(Global.UIManager.GetUIBaseWindow(window));
    }

    protected static void Close(string window)
    {
        Global.UIManager.SendEvent(EUIOption.Hide, window);
        Runtime.Steps(2);
    }

    protected static void Click(UIBaseWindow window, string path) => Click(window.Object, path);

    protected static void Click(SceneObject root, string path)
    {
        var button = root.Find(path)?.GetComponent<Button>() ?? throw new InvalidOperationException($"no button {path}");
        // Calls the handler directly, with no event data and no hit test, so a covered button is
        // clicked too.
        button.OnPointerClick(default!);
    }

    /// <summary>Some windows don't hear him before they are ready.</summary>
    protected static void ClickUntilItCloses(UIBaseWindow window, string path)
    {
        // At most 20 clicks, half a second apart: ten seconds of game time.
        for (int i = 0; i < 20 && window.Exists(); i++)
        {
            Click(window, path);
            Pass(0.5f);
        }
        Assert.False(window.Exists());
    }

    protected static string TextOf(UIBaseWindow window, string path) => window.Object.Find(path)!.GetComponent<Text>()!.Content;
    /// <summary>
    /// A path that is not found counts as not shown, while TextOf throws on it.
    /// </summary>
    protected static bool Shows(UIBaseWindow window, string path) => window.Object.Find(path) is { IsActive: true };
}
