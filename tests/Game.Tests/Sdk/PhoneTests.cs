/*
 * Puts a recording fake behind the phone bridge and compares the calls that the SDK classes make
 * with an expected list. Reports go the other way: the test calls the listener that the game
 * handed over, from another thread, and then steps the runtime. The tests cover the start of the
 * services, the payment for ads and the repeated loading of an ad.
 */
using Engine;
using Framework;
using Game.Tests.Progress;
using SDK;

namespace Game.Tests.Sdk;

/// <summary>Services on a phone's own side, here one that writes down what it is asked.</summary>
public class PhoneTests : ProgressTest
{
    sealed class FakePhone : INativeObject
    {
        public readonly List<string> Calls = [];
        public NativeListener? Listener;

        /// <summary>
        /// The question for the activity is answered but not written down. A call without arguments
        /// leaves a space after its name, as in "catchExceptions ". getInstance returns this same
        /// object, so the calls on every manager land in one list, in order.
        /// </summary>
        public object? Call(string method, params object?[] arguments)
        {
            if (method == "currentActivity") return "activity";
            // The newest listener replaces the one before; a call that passes none leaves it in
            // place.
            Listener = arguments.OfType<NativeListener>().FirstOrDefault() ?? Listener;
            Calls.Add($"{method} {string.Join(' ', arguments.Select(Written))}");
            return method == "getInstance" ? this : null;
        }

        static object? Written(object? argument) => argument switch
        {
            NativeListener listener => listener.InterfaceName,
            string[] list => string.Join(',', list),
            _ => argument,
        };

        /// <summary>From a thread of its own, as phones do.</summary>
        public void Report(string method, params object?[] arguments)
        {
            // Wait keeps the test from running on before the listener has returned, and the step
            // then lets the game take up what the report left for it.
            Task.Run(() => Listener!.Call(method, arguments)).Wait();
            Runtime.Step();
        }
    }

    readonly FakePhone phone = new();

    public PhoneTests()
    {
        Setting.config = new SettingConfig();
        Phone.Bridge = phone;
    }

    [Fact]
    public void TheStoresLoginComesFirstThenEventsGoToThePhone()
    {
        bool isReady = false;
        var sdk = Global.SDKManager = new SceneObject("sdk").AddComponent<SDKManager>();
        sdk.InitSdks(new() { channelType = 1, channelMark = "row", bugdraAppId = "bugs" }, 0, "", () => isReady = true);
        Runtime.Steps(10);
        // With a channel type of 1 the start waits for the store, however many steps pass, until
        // OnInited arrives. The name it reports becomes the main mark in place of "row".
        Assert.False(isReady);
        phone.Report("OnInited", "store");
        Assert.Equal((true, "store"), (isReady, sdk.ChannelMainMark));
        sdk.Login();
        sdk.DoChannelAction("share", "car");
        // An empty value becomes a SendCount with the name alone; the 3 below goes out as a
        // SendEvent with its value.
        sdk.SendEvent("won", "");
        sdk.SendEvent("won", 3);
        sdk.SendPageEvent("home", 1);
        // Creating the service directly starts its manager a second time, so those three calls
        // appear twice in the list. The two dictionaries are sent as one list of keys and one of
        // values.
        AnalysisSdk.CreateSdk(AnalysisSdkType.UMora, null, "")!.SendEvent("won", new() { ["cars"] = 2 }, new() { ["box"] = "red" });
        sdk.SendPush(1, "box", "open", SyncSystem.LocalNow.AddMinutes(1));
        phone.Report("OnLogout", "bye");
        // The order matters: the store's three calls come before those of the other services. The
        // push and the logout report add nothing to the list.
        Assert.Equal(
        [
            "getInstance com.brisklow.sdk.ChannelManager",
            "setChannelListener com.brisklow.sdk.channel.IChannelListener",
            "init activity",
            "getInstance com.brisklowapplication.UMoraManager",
            "Init activity",
            "SetEnableDebugLog False",
            "getInstance Bugdra",
            "setDebug False",
            $"setDefaults row {Global.gameVersion} {DeviceHelper.GetDeviceIDFAorIMEI()} 0",
            "init bugs",
            "catchExceptions ",
            "login activity",
            "doChannelAction share car",
            "SendCount won",
            "SendEvent won 3",
            "SendPageEvent home 1",
            "getInstance com.brisklowapplication.UMoraManager",
            "Init activity",
            "SetEnableDebugLog False",
            "SendMap won cars,box 2,red",
        ], phone.Calls);
    }

    /// <param name="reports">States of the ad, one after the other; "verify" and "close" are reports of their own.</param>
    [Theory]
    [InlineData("2", "3 verify close", true)]
    [InlineData("2", "3 5 close close", true)]
    [InlineData("2", "3 close", false)]
    [InlineData("2", "verify close", false)] // it never played
    [InlineData("4", "", false)] // nothing to show: answered at once
    public void AnAdPaysWhenItsRewardWasReportedBeforeItClosed(string before, string reports, bool isPaid)
    {
        // Both kinds go through the same steps on one phone, so the calls and errors of the two
        // rounds add up.
        foreach (AdTable ads in (AdTable[])[new AndroidAdByteVaneSDK(), new IOSAdByteVaneSdk()])
        {
            var answers = new List<bool>();
            var states = new List<AdState>();
            ads.InitNativeClassInfo("Ads", "IAds");
            ads.InitSdk("here");
            ads.SetStateCallback((_, state, _) => states.Add(state));
            // Both entries have index 0. The second is refused with an error, one in each round,
            // which makes the 2 counted at the end.
            ads.InitAds("app", [new() { index = 0, adId = "a", adType = 2 }, new() { index = 0, adId = "twice" }]);
            // Set by hand so that the reports of this round reach these ads and not those of the
            // round before.
            phone.Listener = new AdListenerCallback("IAds", ads);
            Report(before);
            Assert.Equal(before == "2", ads.Show(0, answers.Add));
            foreach (string report in reports.Split(' ', StringSplitOptions.RemoveEmptyEntries)) Report(report);
            // Exactly one answer, even for "3 5 close close", where the ad closes twice.
            Assert.Equal([isPaid], answers);
            Assert.Equal((AdState)(before[0] - '0'), states[0]);
            Assert.False(ads.IsAdLoaded(0));
        }
        // Looks only at the first round, that of the Android class; "initAd 0 2 a" is index, type
        // and id.
        Assert.Equal(["getInstance Ads", "setAdListener IAds", "init activity app", "initAd 0 2 a", "loadAd 0"], phone.Calls.Take(5));
        Assert.Equal(2, Errors.Count(text => text.StartsWith("The index is exists")));

        void Report(string what)
        {
            if (what == "verify") phone.Report("onRewardVerify", 0, "a", true, 1, "gold");
            else if (what == "close") phone.Report("onAdOption", 0, "a", (int)AdOption.Closed);
            else phone.Report("onStateModify", 0, "a", what[0] - '0', "");
        }
    }

    /// <summary>
    /// At 60 steps a second the second request falls between step 596 and step 630, so about ten
    /// seconds after the first. Once the ad is reported as loaded, 700 further steps bring no
    /// third.
    /// </summary>
    [Fact]
    public void AnAdThatDoesNotComeIsAskedForAgain()
    {
        var ads = new AndroidAdByteVaneSDK();
        AdSdkManager.Instance.InitAdSdk(ads);
        AdSdkManager.Instance.InitAds("app", [new() { adId = "a" }]);
        int Loads() => phone.Calls.Count(static call => call == "loadAd 0");
        Runtime.Steps(595);
        Assert.Equal(1, Loads());
        Runtime.Steps(35);
        Assert.Equal(2, Loads());
        phone.Report("onStateModify", 0, "a", (int)AdState.Loaded, "");
        Runtime.Steps(700);
        Assert.Equal(2, Loads());
        Phone.Bridge = null; // a phone without the manager
        ads.InitSdk("");
        Assert.False(ads.Show(0, static _ => { }));
    }
}
