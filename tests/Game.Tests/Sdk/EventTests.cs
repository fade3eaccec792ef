/*
 * Checks the events that the analysis SDK sends, and the counters in them that tell how often and
 * how long the game was played. The counters are kept in a file, so a new sdk from Create stands
 * for the next run of the game and goes on from there. Events are appended to events.log as lines
 * of JSON, where Last reads the newest; once the channel has an address they go to that server
 * instead, signed.
 */
using System.Text.Json;
using Engine;
using Game.Tests.Progress;
using SDK;

namespace Game.Tests.Sdk;

public class EventTests : ProgressTest
{
    public EventTests() => Framework.Setting.config = new();

    static AnalysisSdk Create(string channel = "", string mark = "") => AnalysisSdk.CreateSdk(AnalysisSdkType.Korvalin, new() { channelMark = channel }, mark)!;

    string Counters => Path.Combine(Folder, "Korvalin_Analysis_Data.txt");

    /// <summary>The last event that stayed on this machine.</summary>
    JsonElement Last => JsonDocument.Parse(File.ReadLines(Path.Combine(Folder, "events.log")).Last()).RootElement;

    /// <summary>
    /// The arrays compared with Times follow this order: three counts of the event, two of logins,
    /// three durations in seconds.
    /// </summary>
    static readonly string[] counters =
    [
        "id_times", "id_daily_times", "id_total_times", "login_daily_times", "login_total_times",
        "login_duration", "daily_duration", "total_duration",
    ];

    int[] Times => [.. counters.Select(name => Last.GetProperty(name).GetInt32())];

    [Fact]
    public void EventsTellHowOftenAndHowLong()
    {
        var sdk = Create("here", "mark");
        sdk.SendEvent("start", "");
        Assert.Equal([1, 1, 1, 1, 1, 0, 0, 0], Times);
        string? Text(string name) => Last.GetProperty(name).GetString();
        Assert.Equal(("here", "quartzbay", "Event"), (Text("channel_id"), Text("game_id"), Text("category")));
        Assert.Equal((JsonValueKind.Null, "{}"), (Last.GetProperty("user_id").ValueKind, Last.GetProperty("game_data").ToString()));

        sdk.RegisterUserInfo("", "here", "", "v1.0.0");
        // Of the 160 seconds that pass, 100 were spent away and are taken off, so the durations
        // grow by 60.
        Clock.Pass(160);
        sdk.OnAppFocus(true, 100);
        sdk.SendEvent("start", new() { ["cars"] = 3 }, new() { ["won"] = true });
        Assert.Equal([2, 2, 2, 1, 1, 60, 60, 60], Times);
        string user = Last.GetProperty("user_id").GetString()!;
        Assert.Matches("^[0-9a-f]{32}$", user);

        // Midnight passes, then the game starts anew.
        Clock.Pass(24 * 3600);
        // A day passes, all but 5 seconds of it away. The run and the total go from 60 to 65,
        // while the daily values start again: 5 seconds, one event, and 0 logins, as this run
        // began the day before.
        sdk.OnAppFocus(true, 24 * 3600 - 5);
        sdk.SendEvent("start", "");
        Assert.Equal([3, 1, 3, 0, 1, 65, 5, 65], Times);
        Clock.Pass(10);
        // Ending the run saves the last 10 seconds as well: 5 + 10 = 15 for the day and 65 + 10 =
        // 75 in total, while the new run starts at 0.
        sdk.UnInitialize();
        sdk = Create();
        sdk.SendEvent("start", "x");
        Assert.Equal([1, 2, 4, 1, 2, 0, 15, 75], Times);
        Assert.Equal((user, "x"), (Last.GetProperty("user_id").GetString(), Last.GetProperty("game_data").GetProperty("default").GetString()));

        // A torn file: counting starts again.
        sdk.UnInitialize(); // else what it still writes would mend the file
        File.WriteAllText(Counters, "{\"uuid\":");
        Create().SendEvent("start", "");
        Assert.Equal([1, 1, 1, 1, 1, 0, 0, 0], Times);
        Assert.DoesNotContain(DeviceHelper.GetDeviceId(), File.ReadAllText(Path.Combine(Folder, "events.log")));
    }

    [Fact]
    public void CountsOutliveACrashAndAFileThatSomebodyElseHoldsForAMoment()
    {
        Create().SendEvent("start", "");
        // Nothing ends this run; within 11 seconds of play the counters have to reach the file by
        // themselves.
        Runtime.Steps(11 * 60);
        string kept = File.ReadAllText(Counters);
        // FileShare.None makes other attempts to open the file fail. The run inside counts from 1
        // with an empty uuid and must not write its counters over the kept ones, so the run after
        // it goes on at 2, not 3.
        using (new FileStream(Counters, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            var sdk = Create();
            sdk.SendEvent("start", "");
            Assert.Equal(("", 1), (Last.GetProperty("uuid").GetString(), Last.GetProperty("id_total_times").GetInt32()));
            sdk.UnInitialize();
            sdk.SendEvent("late", "");
            Assert.Equal("start", Last.GetProperty("id").GetString());
        }
        Assert.Equal(kept, File.ReadAllText(Counters));
        Create().SendEvent("start", "");
        Assert.Equal([1, 2, 2, 2, 2, 0, 0, 0], Times);
    }

    [Fact]
    public void AServiceGetsThemSigned()
    {
        using var server = new TestServer();
        GUtil.channel = new() { eventAddress = server.Address + "/put", eventKey = "key" };
        Global.WebRequestManager = new SceneObject("web").AddComponent<Framework.WebRequestManager>();
        Create().SendEvent("start", "");
        StepUntil(() => server.Requests.Count > 0);
        var body = JsonDocument.Parse(Assert.Single(server.Requests)["put ".Length..]).RootElement;
        // The event travels as a string within the JSON body. The signature covers exactly this
        // text, so it is checked against the string as received, not against one written anew.
        string data = body.GetProperty("data").GetString()!;
        Assert.Equal("start", JsonDocument.Parse(data).RootElement.GetProperty("id").GetString());
        Assert.Equal(KorvalinAnalysisSdk.Sign(data, "key"), body.GetProperty("sign").GetString());
        Assert.Equal("7d679d47fe8dc68bbed73bbb3a5aa3fd", KorvalinAnalysisSdk.Sign("{\"id\":\"start\"}", "secret")); // as the service reckons it
        Assert.False(File.Exists(Path.Combine(Folder, "events.log")));
    }
}
