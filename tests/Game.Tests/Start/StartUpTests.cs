/*
 * Runs the whole start-up, from the first scene to ELoadingStep.SystemInitEnd, on a temporary user
 * folder. Tests that need windows call ShipWindowRoot first, then open the scene, set the consent
 * flag directly instead of clicking, and step until the loading step or another condition is
 * reached. Local servers play the part of the time service and of the content host. Settings,
 * folders and managers are static, so they must be in place before the scene opens.
 */
using Engine;
using Engine.Platform;
using Framework;
using SDK;

namespace Game.Tests.Start;

public class StartUpTests : GameTest
{
    readonly string shippedBefore = Folders.Shipped, folder = Directory.CreateTempSubdirectory("start-").FullName;

    public StartUpTests()
    {
        Folders.User = folder;
        // Clears the static managers, so that what the tests read from them later was put there by
        // the start-up under test.
        Global.ConfigManager = null!;
        Global.GameDataManager = null!;
    }

    public override void Dispose()
    {
        base.Dispose();
        Folders.Shipped = shippedBefore;
        Directory.Delete(folder, true);
    }

    [Fact]
    public void TheGameStartsOnceThePlayerAgreesAndSavesWhenItEnds()
    {
        ShipWindowRoot();
        Launcher.OpenFirstScene();
        // Without consent a hundred steps must not move the loading past Begin or create the HTTP
        // manager.
        Runtime.Steps(100);
        Assert.Equal((ELoadingStep.Begin, true), (Global.LoadingSteps, Global.HttpManager == null));

        Global.ArgeePrivacyPolicy = true;
        StepUntil(() => Global.LoadingSteps >= ELoadingStep.SystemInitEnd);
        Assert.True(Global.GameDataManager!.isNewPlayer);
        // The console refreshes its text on its own, so the wait is for the text and not just for
        // the loading step.
        StepUntil(() => World.FindComponent<DebugConsole>()?.GetComponent<Engine.Ui.Text>()!.Content.Contains("LoadingStep: SystemInitEnd") == true);
        Assert.Equal((1, 1), (Preferences.GetInt("SYSTEM_INIT"), Preferences.GetInt("StartCount")));
        // The device id must not reach the event log on disk.
        Assert.DoesNotContain(Global.DeviceManager.device_id, File.ReadAllText(Path.Combine(folder, "events.log"), System.Text.Encoding.UTF8));

        // Minimised: nothing goes on until the window is back.
        var root = World.FindComponent<Global>()!;
        Global.GameDataManager.AddGold(77, false);
        root.OnApplicationFocus(false);
        // Losing focus queues the save; without this wait the file check could run before the data
        // is written.
        StorageUtil.CloseMessageStream(); // waits for the disk
        Assert.True(File.Exists(Path.Combine(folder, "f.bytes")));
        root.OnApplicationFocus(true);
        Runtime.Reset(); // the window closes
        Assert.True(File.Exists(Path.Combine(folder, "f.bytes")));
        // A second start on the same user folder has to read the save back: 77 gold, and no longer
        // a new player.
        Launcher.OpenFirstScene();
        Global.ArgeePrivacyPolicy = true;
        StepUntil(() => Global.LoadingSteps >= ELoadingStep.SystemInitEnd);
        Assert.Equal((false, 77), (Global.GameDataManager!.isNewPlayer, Global.GameDataManager.gold));
        Assert.True(File.Exists(Path.Combine(folder, "StartAdEnable")));
    }

    /// <summary>The least content with which windows can open.</summary>
    void ShipWindowRoot()
    {
        // Bundles go to data and the list that leads to them goes to builtin. The list has to name
        // each bundle, since windows are looked up by asset path.
        string shipped = Folders.Shipped = Path.Combine(folder, "shipped");
        Directory.CreateDirectory(Path.Combine(shipped, "data"));
        Directory.CreateDirectory(Path.Combine(shipped, "builtin"));
        (string Path, IReadOnlyList<(string, byte[])> Files)[] windows =
        [
            ("data/ui/ui_root.prefab", [("window.xml", "<window/>"u8.ToArray())]),
            ("data/ui/ui_connecting.prefab", [("window.xml", "<window class=\"UIConnecting\"/>"u8.ToArray())]),
            (DebugConsole.AssetPath, Made[DebugConsole.AssetPath].Make()),
        ];
        // The list keeps the resource file's base name but takes the extension .bytes.
        string list = Path.GetFileNameWithoutExtension(Framework.DefineConstant.RESOURCE_INFO_FILE_NAME) + ".bytes";
        File.WriteAllBytes(Path.Combine(shipped, "builtin", list), ResourceUtil.ToBuiltInFile([.. windows.Select(Write)]));

        // Writes one bundle and returns its entry for the list. For data/ui/ui_root.prefab the
        // bundle is ui_root.bundle and the key is the hash of the full path. The directory is
        // dropped from the bundle name, so two windows with the same file name would overwrite
        // each other.
        ResourceItem Write((string Path, IReadOnlyList<(string, byte[])> Files) window)
        {
            string bundle = Path.GetFileNameWithoutExtension(window.Path) + ".bundle";
            Bundle.Write(Path.Combine(shipped, "data", bundle), [("window", window.Path, window.Files)]);
            return new() { assetHash = NativeTool.LowerPathToHash(window.Path), bundleName = bundle, location = ResourceLocation.Original };
        }
    }

    [Fact]
    public void AWrongClockStopsTheGameUntilItIsSet()
    {
        ShipWindowRoot();
        // The server runs one hour ahead of this machine, which is enough to count as a wrong
        // clock.
        using var server = new Sdk.TimeServer(DateTime.UtcNow.AddHours(1));
        GUtil.channel = new() { timeServer = server.Address };
        Setting.config = new SettingConfig { openNetCheck = true };
        Launcher.OpenFirstScene();
        Global.ArgeePrivacyPolicy = true;
        StepUntil(() => UIConnecting.IsShowing);
        // The window appears before the time check has its answer, so the stop of the game clock
        // is awaited separately.
        StepUntil(() => Clock.Scale == 0);
        // Correcting the server stands in for the player setting his clock; the window must then
        // close by itself and time must run again.
        server.Time = DateTime.UtcNow;
        StepUntil(() => !UIConnecting.IsShowing);
        Assert.Equal(1, Clock.Scale);
        StepUntil(() => Global.LoadingSteps >= ELoadingStep.SystemInitEnd);

        // Show and hide follow each other without a step between them. The two steps after that
        // give any delayed stop the chance to run, and the scale must still be 1.
        UIConnecting.OnShow(ESyncRemoteState.TimeError);
        UIConnecting.OnHide(); // the clock was right after all
        Runtime.Steps(2);
        Assert.Equal(1, Clock.Scale);
    }

    [Fact]
    public void NewContentAndTuningValuesArriveAtTheStart()
    {
        ShipWindowRoot();
        using var server = new TestServer();
        server.Publish(1);
        // Tuning values are a separate file beside the published content, so the wait below covers
        // both the loading step and the value 5.
        server.Files["Android/remote_config.json"] = """{"sixStageDiamondNeed":5}"""u8.ToArray();
        Setting.config = new SettingConfig { remoteUrl = server.Address };
        Launcher.OpenFirstScene();
        Global.ArgeePrivacyPolicy = true;
        StepUntil(() => Global.LoadingSteps >= ELoadingStep.SystemInitEnd && Global.RemoteCfgManager.RemoteConfig.sixStageDiamondNeed == 5);
        // Starts at 0 so that the wait can end only when the callback delivers the table whose
        // first byte is the published version, 1.
        byte version = 0;
        ResourceManager.Instance.LoadSync(TestServer.Table, (_, info) => version = info.Require<BytesAsset>(null)!.Bytes[0]);
        StepUntil(() => version == 1);
    }

    [Theory]
    [InlineData("1.4", "v1.4.0")]
    [InlineData("2.0.1.7", "v2.0.1")]
    [InlineData("3", "v3.0.0")]
    [InlineData("", "v.0.0")]
    public void TheShownVersionHasThreeNumbers(string version, string shown) => Assert.Equal(shown, Global.DisplayVersion(version));
}
