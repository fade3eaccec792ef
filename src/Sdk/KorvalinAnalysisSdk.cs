/*
 * Counts the game's events and play time, and sends each event with these counts to a web address
 * or the local log. Initialize fills the lasting members of one KorvalinAnalysisData; SendEvent
 * then updates the rest of that same object, serializes it and passes it to PostData.
 * AnalysisSdkUserData holds what must outlast a run and writes it in the background, at most some
 * seconds after an event. Events before Initialize or after UnInitialize are dropped.
 */
using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Serialization;
using Engine;
using Engine.Platform;
using Framework;
using Game;

namespace SDK;

/// <summary>The maker's event service. Each event tells who plays, how long and how often. Without an address it stays in the local log.</summary>
public sealed class KorvalinAnalysisSdk : AnalysisSdk
{
    /// <summary>
    /// The serializer skips fields by default, and both data classes consist of them.
    /// </summary>
    internal static readonly JsonSerializerOptions Format = new() { IncludeFields = true };

    const float SaveInterval = 10;

    readonly KorvalinAnalysisData data = new();
    readonly AnalysisSdkUserData counters = AnalysisSdkUserData.Load();
    /// <summary>
    /// Counts of this run only; the daily and lifetime counts live in counters.
    /// </summary>
    readonly Dictionary<string, int> perTimes = [];
    readonly string postUrl = GUtil.GetBuildConfig()?.eventAddress ?? "", key = GUtil.GetBuildConfig()?.eventKey ?? "";
    readonly DateTimeOffset bootTime = SyncSystem.Source.GetUtcNow();
    /// <summary>
    /// Seconds to leave out of the play time, and the play time already added to the counters.
    /// </summary>
    double appInBgTime, lastPlayed;
    GameTask? nextSave;
    bool isInitialized;

    public override void Initialize(ChannelConfigItem? config, string mark)
    {
        // Made once an installation. If the file exists but can't be read now, no new id is made,
        // since the real one still stands in it.
        if (counters is { IsKept: true, uuid.Length: 0 }) (counters.uuid, counters.uuidCreateTime) = (NewId(), GetISOTimeNow());
        // Must come before the login is counted: on a new day it sets dayLoginTimes to 0, and
        // would wipe this login if it ran later.
        counters.CheckTime();
        counters.dayLoginTimes++;
        counters.totalLoginTimes++;
        counters.Save();
        (data.session_id, data.uuid, data.uuid_create_time) = (NewId(), counters.uuid, counters.uuidCreateTime);
        (data.channel_id, data.game_id, data.game_version, data.ab_test) = (config?.channelMark ?? "", VersionInfo.GetAppCode(), Global.gameVersion, mark);
        (data.device_id, data.device_model) = (DeviceHelper.GetDeviceIDFAorIMEI(), InitDeviceModel());
        TakeUser();
        isInitialized = true;
    }

    /// <summary>For good: waits for the disk.</summary>
    public override void UnInitialize()
    {
        // Save only hands the write to the background, so the wait after it is what gets the last
        // counts to disk.
        Save();
        AnalysisSdkUserData.WaitUntilSaved();
        isInitialized = false;
    }

    static string NewId() => Guid.NewGuid().ToString("N");

    /// <summary>Each event tells who plays.</summary>
    void TakeUser()
    {
        // These stay null until RegisterUserInfo has run, now or in an earlier run whose file was
        // read.
        data.user_id = counters.userId;
        data.user_register_time = counters.registerTime;
        data.user_register_version = counters.registerVersion;
        data.user_register_channel_id = counters.registerChannel;
        data.user_register_channel_source = counters.registerSource;
    }

    /// <param name="userId">Empty: a new one.</param>
    public override void RegisterUserInfo(string userId, string registerChannel, string registerSource, string registerVersion)
    {
        (counters.userId, counters.registerTime) = (userId.Length > 0 ? userId : NewId(), GetISOTimeNow());
        (counters.registerChannel, counters.registerSource, counters.registerVersion) = (registerChannel, registerSource, registerVersion);
        // Written at once and not with the next timed save, because a random user id that is lost
        // can't be made again.
        counters.Save();
        TakeUser();
    }

    public override void OnAppFocus(bool focus, float time)
    {
        // The given seconds are left out of the play time on either change of focus. Losing it
        // also saves, as the game may not come back.
        appInBgTime += time;
        if (!focus) Save();
    }

    /// <summary>
    /// A bare value goes under the key "default"; null or an empty text sends an event without game
    /// data.
    /// </summary>
    public override void SendEvent(string eventId, string? value) => SendEvent(eventId, null, string.IsNullOrEmpty(value) ? [] : new() { ["default"] = value });

    /// <summary>
    /// A profile stays in data once given, so later events that bring none repeat it.
    /// </summary>
    public override void SendEvent(string eventId, Dictionary<string, object>? profile, Dictionary<string, object> values)
    {
        if (!isInitialized) return;
        RefreshEventTime(eventId);
        (data.id, data.game_data, data.profile) = (eventId, values, profile ?? data.profile);
        // Turned into text right away, so the shared data object and the caller's dictionary may
        // change afterwards.
        PostData(JsonSerializer.Serialize(data, Format));
    }

    void Save()
    {
        CountTime();
        counters.Save();
    }

    void CountTime()
    {
        // The day is checked first, so the seconds since the last count go to the new day after
        // midnight, not to values about to be cleared.
        counters.CheckTime();
        // With 100 seconds since the start, 30 of them away, and 60 counted before, played is 70
        // and 10 are added. Max keeps the total from shrinking when the clock is set back or more
        // time away is reported: then 0 is added.
        double played = Math.Max((SyncSystem.Source.GetUtcNow() - bootTime).TotalSeconds - appInBgTime, lastPlayed);
        counters.dayOnlineTime += played - lastPlayed;
        counters.totalDuration += played - lastPlayed;
        lastPlayed = played;
    }

    void RefreshEventTime(string eventId)
    {
        // Comes before the counting below, because on a new day it empties dailyEventCnt.
        CountTime();
        (data.id_times, data.id_daily_times, data.id_total_times) =
            (Count(perTimes, eventId), Count(counters.dailyEventCnt, eventId), Count(counters.lifeEventCnt, eventId));
        (data.login_duration, data.daily_duration, data.total_duration) = ((long)lastPlayed, (long)counters.dayOnlineTime, (long)counters.totalDuration);
        (data.login_daily_times, data.login_total_times, data.client_time) = (counters.dayLoginTimes, counters.totalLoginTimes, GetISOTimeNow());
        // A crash costs the last few seconds at most.
        if (nextSave is not { IsRunning: true }) nextSave = Tasks.After(SaveInterval, Save, unscaled: true);
        Log.Info($"loginDuration {lastPlayed} dayOnlineTime {counters.dayOnlineTime}");
    }

    /// <summary>
    /// Returns the count with this event included: 1 for the first.
    /// </summary>
    static int Count(Dictionary<string, int> times, string eventId) => times[eventId] = times.GetValueOrDefault(eventId) + 1;

    void PostData(string json)
    {
        // The signature covers exactly the text that is sent, so json mustn't be changed or
        // serialized again between the two.
        if (postUrl.Length == 0) LocalLog.Write("events.log", json);
        else Global.WebRequestManager?.Post(postUrl, new Dictionary<string, string> { ["sign"] = Sign(json, key), ["data"] = json }, null);
    }

    /// <summary>The service's own way, and not a secure one: https is what protects the events.</summary>
    internal static string Sign(string json, string key) => Convert.ToHexStringLower(MD5.HashData(Util.UTF8Encoding.GetBytes(json + key)));
}

/// <summary>An event as the service wants it: these members in this order.</summary>
sealed class KorvalinAnalysisData
{
    public string session_id = "", uuid = "", uuid_create_time = "", channel_id = "", game_id = "", game_version = "", client_time = "", device_id = "";
    public Dictionary<string, string> device_model = [];
    public string? user_id, user_register_time, user_register_version, user_register_channel_id, user_register_channel_source;
    public string category = "Event", id = "";
    public Dictionary<string, object> game_data = [];
    public long login_duration, login_daily_times, login_total_times, total_duration, daily_duration, id_times, id_daily_times, id_total_times;
    public string ab_test = "";
    /// <summary>
    /// Left out of the event while null, unlike the user members above, which are then sent as
    /// null.
    /// </summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public Dictionary<string, object>? profile;
}

/// <summary>What is counted from one start to the next, in a file of its own.</summary>
sealed class AnalysisSdkUserData
{
    public Dictionary<string, int> lifeEventCnt = [], dailyEventCnt = [];
    public double dayOnlineTime;
    public int dayLoginTimes, totalLoginTimes;
    /// <summary>The local day that the daily values belong to: 20260302.</summary>
    public int day = -1;
    public string uuid = "", uuidCreateTime = "";
    public string? userId, registerTime, registerChannel, registerSource, registerVersion;
    public double totalDuration;

    static string File => Path.Combine(Folders.User, "Korvalin_Analysis_Data.txt");

    /// <summary>False when the file is there but can't be read now: it stays as it is, and this run counts for itself.</summary>
    [JsonIgnore]
    public bool IsKept { get; private init; } = true;

    /// <summary>Counting starts again when there is no file, or a torn one.</summary>
    public static AnalysisSdkUserData Load()
    {
        try
        {
            // No file gives null and leads to the fresh counters at the end, which may be saved.
            var read = System.IO.File.Exists(File)
                ? JsonSerializer.Deserialize<AnalysisSdkUserData>(System.IO.File.ReadAllText(File), KorvalinAnalysisSdk.Format) : null;
            // JSON can put null into members declared without it. Such a file is treated like a
            // missing one, as counting would fail on it.
            if (read is { uuid: not null, lifeEventCnt: not null, dailyEventCnt: not null }) return read;
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning("can not load sdk data " + e.Message);
            // A torn file has nothing left to keep and may be overwritten. After a failed read the
            // contents may still be good, so Save must leave them alone.
            return new() { IsKept = e is JsonException };
        }
        return new();
    }

    /// <summary>Beside the game: the disk takes longer than all the rest.</summary>
    public void Save()
    {
        if (!IsKept) return;
        // The state is turned into bytes here, on the caller's side, so counters that change
        // during the background write can't mix into it.
        var (file, bytes) = (File, JsonSerializer.SerializeToUtf8Bytes(this, KorvalinAnalysisSdk.Format));
        WaitUntilSaved(); // an older state must not come last
        Beside.Run(file, () =>
        {
            // A failed write is passed over, since each save holds the whole state and the next
            // one makes up for it.
            try { SafeFile.Write(file, bytes); }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
            return Task.CompletedTask;
        });
    }

    public static void WaitUntilSaved() => Beside.WaitFor(static name => name == File);

    public void CheckTime()
    {
        var now = SyncSystem.LocalNow;
        int today = now.Year * 10_000 + now.Month * 100 + now.Day;
        // Any other date starts a new day, also an earlier one after the clock was set back. The
        // initial -1 matches no date, so fresh counters get their day at the first call.
        if (today == day) return;
        (day, dayOnlineTime, dayLoginTimes) = (today, 0, 0);
        // The lifetime counts and totals stay.
        dailyEventCnt.Clear();
    }
}
