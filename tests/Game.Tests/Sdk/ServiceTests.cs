using Engine;
using Framework;
using Game.Tests.Progress;

namespace Game.Tests.Sdk;

public class ServiceTests : ProgressTest
{
    readonly SDKManager sdk;

    public ServiceTests()
    {
        Setting.config = new SettingConfig();
        sdk = Global.SDKManager = new SceneObject("sdk").AddComponent<SDKManager>();
    }

    [Fact]
    public void RemindersAppearOnTheDesktopWhileThePlayerIsAway()
    {
        if (OperatingSystem.IsWindows()) return;
        // A desktop that writes down what it is to show.
        string program = Path.Combine(Folder, "notify-send"), shown = Path.Combine(Folder, "shown"), path = Environment.GetEnvironmentVariable("PATH")!;
        File.WriteAllText(program, $"#!/bin/sh\necho \"$@\" >> '{shown}'\n");
        File.SetUnixFileMode(program, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        // The test's folder comes first, so its notify-send is found before a real one. PATH
        // belongs to the whole process, which is why the finally block restores it.
        Environment.SetEnvironmentVariable("PATH", Folder + ":" + path);
        try
        {
            sdk.InitSdks(null, 0, "", null);
            sdk.SendPush(1, "late", "he is back", SyncSystem.LocalNow.AddMinutes(2));
            sdk.SendPush(1, "box", "--open", SyncSystem.LocalNow.AddMinutes(1));
            sdk.SendPush(2, "prize", "missed", SyncSystem.LocalNow.AddMinutes(-1));
            Runtime.Step();
            // 61 s pass: "box", due after 60 s, is shown, while "late", due after 120 s, still
            // waits. ClearNotify drops it, so nothing more appears at 122 s. "prize" was already
            // past when it was sent and is not shown.
            Clock.Pass(61);
            Runtime.Step();
            sdk.ClearNotify();
            Clock.Pass(61);
            Runtime.Step();
            // The program runs in a process of its own; the line break at the end tells that its
            // line is complete.
            SpinWait.SpinUntil(() => File.Exists(shown) && File.ReadAllText(shown).EndsWith('\n'), 60_000);
            // The leading "--" ends the options, so that a text such as "--open" is not read as
            // one.
            Assert.Equal("-- box --open\n", File.ReadAllText(shown));
        }
        finally { Environment.SetEnvironmentVariable("PATH", path); }
    }

    sealed class Notebook : SDK.PushSdk
    {
        public int Reminders;
        public override void Notify(int groupId, string title, string msg, DateTime time) => Reminders++;
    }

    /// <summary>
    /// The calendar has two prizes. With one taken, leaving the app sets one reminder; with both
    /// taken, none.
    /// </summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 0)]
    public void TheCalendarRemindsOfItsKeysUntilTheLastIsTaken(int taken, int reminders)
    {
        var notebook = new Notebook();
        sdk.pushSdk = notebook;
        GlobalConfig.LoginPrizes = [3001, 3003];
        Start();
        Data.AddCup(40, false);
        (Data.LoginDayCount, Data.LoginPrizeGotCount) = (9, taken);
        Data.OnAppFocus(false, 0);
        Assert.Equal(reminders, notebook.Reminders);
    }

    /// <summary>
    /// Throws at each update, so the same fault comes up again and again during the ten steps.
    /// </summary>
    sealed class Broken : Component
    {
        protected override void Updated() => throw new InvalidOperationException("no wheels");
    }

    [Fact]
    public void FaultsAreKeptOnceEvenWithoutALog()
    {
        CLogger.SetEnable(false);
        sdk.InitSdks(new() { channelMark = "here" }, 0, "", null);
        new SceneObject("car").AddComponent<Broken>();
        Runtime.Steps(10);
        string report = File.ReadAllText(Path.Combine(Folder, "crashes.log"));
        // Two pieces after the split mean that the text occurs exactly once.
        Assert.Equal(2, report.Split("no wheels").Length);
        Assert.Contains("v0.0.0 here", report);
    }

    [Fact]
    public void ABuildNamesItsServicesByTheirSafeAddresses()
    {
        string before = Engine.Platform.Folders.Shipped;
        Engine.Platform.Folders.Shipped = Folder;
        Directory.CreateDirectory(Path.Combine(Folder, "builtin"));
        File.WriteAllText(Path.Combine(Folder, "builtin", "BuildConfig.bytes"), """
            IsAntiAdd = true
            eventAddress = https://a.example/put # ours
            accountHost = http://a.example
            timeHost = http://127.0.0.1:80
            timeServer = a.example
            unknown = 1

            """);
        var build = BuildConfigSDK.BuildConfig.Load()!;
        // Put back before the assertions, so that a failing one does not leave the static folder
        // changed for other tests.
        Engine.Platform.Folders.Shipped = before;
        // Plain http is kept for the loopback address but not for a.example, whose entry becomes
        // empty with one error. The remark after # is cut off, and the unknown key raises no
        // error.
        Assert.Equal(
            (true, "https://a.example/put", "", "http://127.0.0.1:80", "a.example"),
            (build.IsAntiAdd, build.eventAddress, build.accountHost, build.timeHost, build.timeServer));
        Assert.Contains("accountHost", Assert.Single(Errors));
    }

    /// <summary>
    /// An empty store page falls back to the general address, and so does the channel "4127"; "IOS"
    /// shares the page of "Taproo".
    /// </summary>
    [Theory]
    [InlineData("Taproo", "tap", "tap")]
    [InlineData("Taproo", "", "site")]
    [InlineData("KuaiDa", "tap", "quick")]
    [InlineData("IOS", "tap", "tap")]
    [InlineData("4127", "tap", "site")]
    public void TheMakersPageIsTheOneInTheBuildsStore(string channel, string tapRoo, string page)
    {
        SDK.GUtil.channel = new() { _Channel = channel, makerTapRoo = tapRoo, makerKuaiDa = "quick", makerAddress = "site" };
        Assert.Equal(page, SDK.QTVDef.MakerPage);
    }

    [Theory]
    [InlineData(0, "mark")]
    [InlineData(1, "store")]
    public void AChannelsLoginComesBeforeTheOtherServices(int type, string mark)
    {
        bool isReady = false;
        sdk.InitSdks(new() { channelType = type, channelMark = "store" }, 0, "mark", () => isReady = true);
        // Without a channel login the start is finished within the call; with one it takes until
        // the next step. Only then does the channel's mark replace the given "mark" as the test
        // group in the events.
        Assert.Equal(type == 0, isReady);
        Runtime.Step();
        Assert.Equal((true, "store"), (isReady, sdk.ChannelMainMark));
        sdk.Login();
        sdk.SendEvent("start", new());
        Assert.Contains($"\"ab_test\":\"{mark}\"", File.ReadAllText(Path.Combine(Folder, "events.log")));
    }
}
