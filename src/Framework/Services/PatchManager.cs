using System.Collections;
using System.Text.Json;
using Engine;
using Engine.Platform;
using SDK;

namespace Framework;

/// <summary>Version and addresses of a release.</summary>
public sealed class GameConfig
{
    string? app_version;

    public int app_major { get; set; }
    public int app_minor { get; set; }
    public int app_mini { get; set; }
    public string app_url { get; set; } = "";
    public string res_url { get; set; } = "";

    [System.Text.Json.Serialization.JsonIgnore]
    public string appVersion { get => app_version ??= StringHelper.Format("v{0}.{1}.{2}", app_major, app_minor, app_mini); set => app_version = value; }

    /// <summary>Newer versions have larger numbers.</summary>
    static int Number(int major, int minor, int mini) => major * 10000 + minor * 100 + mini;
    int Number() => Number(app_major, app_minor, app_mini);

    public bool CheckAppicationUpdate(GameConfig other) => Number() > other.Number();
    public bool CheckAppicationUpdate(string[] str) => Number() > Number(int.Parse(str[0]), int.Parse(str[1]), int.Parse(str[2]));
}

/// <summary>
/// Looks for newer content at the start. New bundles arrive in a side folder, are checked there, and take effect all at once;
/// whatever goes wrong, the installed version goes on working and the caller is answered.
/// </summary>
public sealed class PatchManager : Component, IManager
{
    const string ASSET_PATH_FORMAT = "{0}/{1}/{2}/{3}", Platform = "Android";
    /// <summary>Seconds for which the server may stay silent, and those for a whole record or list, which are small: the game would rather start.</summary>
    const float Patience = 10, PatienceForSmall = 5;

    HttpManager? httpManager;
    GameConfig? localGameConfig, remoteGameConfig, _remoteAPkVers;
    Action<bool, ResourceUpdateList?>? checkCompleteCallback;
    // What earlier updates have brought, when all of it is whole.
    ResourceUpdateList? installedList;
    float lastArrival;

    public bool NeedUpdateAPK;
    /// <summary>Where the update button leads; opened only when it is an absolute https address.</summary>
    public string APKUrl = "";
    public bool IsInitialized { get; private set; }

    public void Initialize() => IsInitialized = true;
    public void UnInitialize() => IsInitialized = false;
    public void OnAppFocus(bool focus, float time) { }
    public static string GetPlatformTag() => Platform;

    public GameConfig? remoteAPkVers
    {
        get
        {
            if (_remoteAPkVers == null) Log.Error("no file of apkconfig");
            return _remoteAPkVers;
        }
    }

    static string RemoteUrl => Setting.config.remoteUrl;
    static string Installed => DefineConstant.persistentBundlePath;
    /// <summary>Where new bundles gather.</summary>
    static string Side => Installed + ".new";
    /// <summary>The old ones, for the moment in which they are exchanged.</summary>
    static string Replaced => Installed + ".old";
    static string ListFile => Path.Combine(Installed, DefineConstant.RESOURCE_UPDATE_FILE_NAME);
    static string LocalConfigFile => Path.Combine(DefineConstant.persistentAssetPath, DefineConstant.GAME_CONFIG_FILE_NAME);

    public void CheckUpdate(HttpManager? httpManager, Action<bool, ResourceUpdateList?>? callback)
    {
        (this.httpManager, localGameConfig, remoteGameConfig, checkCompleteCallback) = (httpManager, null, null, callback);
        StopTasks();
        Run(Answer(Run(CoLoadGameConfig())));
        Run(GetRemoteVersionConfige());
    }

    /// <summary>Start-up waits for the caller's answer, so it comes even when the check itself breaks.</summary>
    IEnumerator Answer(GameTask check)
    {
        yield return check;
        CheckComplete(false);
    }

    /// <summary>For development: no check, only the offer of a newer program.</summary>
    public void CheckUpdateInEditor(HttpManager? httpManager, Action<bool, ResourceUpdateList?> callback)
    {
        (this.httpManager, _remoteAPkVers) = (httpManager, null);
        Run(GetRemoteVersionConfige());
        callback(false, null);
    }

    // ---- what is here

    static GameConfig? Parse(string? json)
    {
        try { return string.IsNullOrEmpty(json) ? null : JsonSerializer.Deserialize<GameConfig>(json); }
        catch (JsonException e) { Log.Error($"a version record that cannot be read: {e.Message}"); return null; }
    }

    static GameConfig LoadLocalGameConfig()
    {
        var program = new GameConfig { app_major = Setting.config.app_major, app_minor = Setting.config.app_minor, app_mini = Setting.config.app_mini };
        var downloaded = File.Exists(LocalConfigFile) ? Parse(File.ReadAllText(LocalConfigFile)) : null;
        if (downloaded != null && program.CheckAppicationUpdate(downloaded))
        {
            // This newer program has brought newer content than an older one had downloaded.
            Util.DeleteDirectory(Installed);
            Util.CreateDirectory(Installed);
            File.Delete(LocalConfigFile);
            downloaded = null;
        }
        if (downloaded != null) return downloaded;
        var shipped = BuiltIn.Load<BytesAsset>(Path.GetFileNameWithoutExtension(DefineConstant.GAME_CONFIG_FILE_NAME));
        return (shipped == null ? null : Parse(Util.UTF8Encoding.GetString(shipped.Bytes))) ?? program;
    }

    /// <summary>The downloaded list, unless one of its bundles is missing or damaged: then the shipped content serves until the next update.</summary>
    static ResourceUpdateList? LoadLocalResourceUpdateLst()
    {
        if (!File.Exists(ListFile)) return null;
        try
        {
            var list = ResourceUtil.ReadResourceUpdateList(File.ReadAllBytes(ListFile));
            if (list.items.Values.FirstOrDefault(item => !IsWhole(Installed, item)) is not { } broken) return list;
            Log.Error($"{broken.bundleName} is damaged: the shipped content serves");
        }
        catch (Exception e) when (e is IOException or InvalidDataException or FormatException)
        {
            Log.Error($"the downloaded resource list cannot be read, the shipped one serves: {e.Message}");
        }
        return null;
    }

    static string BundleFile(string folder, ResourceItem item) => Path.Combine(folder, item.bundleName);
    static bool IsWhole(string folder, ResourceItem item) => item.fileMd5 == NativeTool.FileToMd5(BundleFile(folder, item));

    // ---- what the server has

    bool IsServerSilent => Clock.UnscaledTime - lastArrival > Patience;

    void Download(string url, string file, DownloadCompleteHandler ended)
    {
        ulong arrived = 0;
        lastArrival = Clock.UnscaledTime;
        httpManager!.Download(url, file, (_, length) => { if (length != arrived) (arrived, lastArrival) = (length, Clock.UnscaledTime); }, ended);
    }

    /// <summary>The body, or nothing when the server fails or lets the game wait.</summary>
    IEnumerator Fetch(string url, Action<byte[]?> answer)
    {
        byte[]? received = null;
        bool done = false;
        Download(url, "", (_, _, data, _) => (done, received) = (true, data));
        float end = Clock.UnscaledTime + PatienceForSmall;
        while (!done && Clock.UnscaledTime < end) yield return null;
        answer(received);
    }

    IEnumerator CoLoadGameConfig()
    {
        // In a step of its own, where a failure ends this task and nothing else.
        yield return null;
        if (Directory.Exists(Replaced)) EndSwap();
        localGameConfig = LoadLocalGameConfig();
        installedList = null;
        if (File.Exists(ListFile))
        {
            var reading = Beside.Run(ListFile, LoadLocalResourceUpdateLst);
            while (!reading.IsCompleted) yield return null;
            installedList = reading.Result;
        }
        if (httpManager == null || string.IsNullOrWhiteSpace(RemoteUrl)) yield break;
        yield return Fetch(StringHelper.Format(ASSET_PATH_FORMAT, RemoteUrl, localGameConfig.appVersion, Platform, DefineConstant.GAME_CONFIG_FILE_NAME),
            data => remoteGameConfig = data == null ? null : Parse(Util.UTF8Encoding.GetString(data)));
        if (remoteGameConfig is not { } remote) Log.Error("load remote game config failed");
        else if (!string.IsNullOrWhiteSpace(remote.app_url) && remote.CheckAppicationUpdate(localGameConfig)) StartDownloadApplication(remote);
        else if (!string.IsNullOrEmpty(remote.res_url)) yield return CheckResource(remote);
    }

    /// <summary>Brings the newer program beside the running game, for the player to install; nothing starts it.</summary>
    void StartDownloadApplication(GameConfig remote)
    {
        string target = Path.Combine(DefineConstant.persistentAssetPath, $"__main_apk_{remote.appVersion}.apk");
        if (File.Exists(target))
        {
            Log.Error("The apk is exist " + target);
            return;
        }
        foreach (string older in Directory.GetFiles(DefineConstant.persistentAssetPath, "__main_apk_*")) File.Delete(older);
        httpManager!.Download(remote.app_url, target, null, null);
    }

    IEnumerator CheckResource(GameConfig remote)
    {
        byte[]? received = null;
        yield return Fetch(StringHelper.Format(ASSET_PATH_FORMAT, remote.res_url, remote.appVersion, Platform, DefineConstant.RESOURCE_UPDATE_FILE_NAME),
            data => received = data);
        if (received == null) yield break;
        bool isInstalled = installedList != null && NativeTool.BufferToMd5(received, 0, received.Length) == NativeTool.FileToMd5(ListFile);
        if (isInstalled) yield break;
        ResourceUpdateList? list = null;
        try { list = ResourceUtil.ReadResourceUpdateList([.. received]); }
        catch (Exception e) when (e is IOException or InvalidDataException or FormatException)
        {
            Log.Error($"the server's resource list cannot be read: {e.Message}");
        }
        if (list != null) yield return CoStartDownloadResources(remote, list, received);
    }

    IEnumerator CoStartDownloadResources(GameConfig remote, ResourceUpdateList list, byte[] listFile)
    {
        var gathering = Beside.Run(Side, () => Gather(list));
        while (!gathering.IsCompleted) yield return null;
        int pending = gathering.Result.Count;
        bool allGood = true;
        foreach (var item in gathering.Result)
        {
            string url = StringHelper.Format(ASSET_PATH_FORMAT, remote.res_url, remote.appVersion, Platform, item.bundleName);
            Download(url, BundleFile(Side, item), (success, _, _, _) =>
            {
                (pending, lastArrival) = (pending - 1, Clock.UnscaledTime);
                if (success && IsWhole(Side, item)) return;
                Log.Error((success ? "download file failed the md5 is invalid " : "download file failed ") + item.bundleName);
                allGood = false;
            });
        }
        // After a failure the game starts; what still arrives serves the next attempt.
        while (pending > 0 && allGood && !IsServerSilent) yield return null;
        if (pending > 0 || !allGood) yield break;
        try
        {
            File.WriteAllBytes(Path.Combine(Side, DefineConstant.RESOURCE_UPDATE_FILE_NAME), listFile);
            Util.DeleteDirectory(Replaced);
            Directory.Move(Installed, Replaced);
            EndSwap();
            SafeFile.Write(LocalConfigFile, JsonSerializer.SerializeToUtf8Bytes(remote));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"the new content could not be installed: {e.Message}");
            installedList = LoadLocalResourceUpdateLst();
            yield break;
        }
        installedList = list;
        CheckComplete(true);
    }

    /// <summary>Brings what is here already to the new bundles, and tells what is missing.</summary>
    static List<ResourceItem> Gather(ResourceUpdateList list)
    {
        Util.CreateDirectory(Side);
        var items = list.items.Values.DistinctBy(item => item.bundleName).ToDictionary(item => item.bundleName);
        foreach (string left in Directory.GetFiles(Side))
            if (!items.ContainsKey(Path.GetFileName(left))) File.Delete(left);
        var missing = new List<ResourceItem>();
        foreach (var item in items.Values)
        {
            if (IsWhole(Side, item)) continue;
            if (IsWhole(Installed, item)) File.Copy(BundleFile(Installed, item), BundleFile(Side, item), overwrite: true);
            else missing.Add(item);
        }
        return missing;
    }

    /// <summary>From the moment at which the old bundles stepped aside: whole new ones take their place, or else they come back.</summary>
    static void EndSwap()
    {
        if (!File.Exists(ListFile))
        {
            Util.DeleteDirectory(Installed);
            Directory.Move(File.Exists(Path.Combine(Side, DefineConstant.RESOURCE_UPDATE_FILE_NAME)) ? Side : Replaced, Installed);
        }
        Util.DeleteDirectory(Replaced);
    }

    void CheckComplete(bool success)
    {
        var callback = checkCompleteCallback;
        checkCompleteCallback = null;
        callback?.Invoke(success, installedList);
    }

    /// <summary>What the home window needs to offer a newer program.</summary>
    IEnumerator GetRemoteVersionConfige()
    {
        if (_remoteAPkVers != null || httpManager == null || string.IsNullOrWhiteSpace(RemoteUrl)) yield break;
        yield return Fetch(StringHelper.Format("{0}/{1}/{2}", RemoteUrl, Platform, DefineConstant.GAME_CONFIG_APK_NAME),
            data => _remoteAPkVers = data == null ? null : Parse(Util.UTF8Encoding.GetString(data)));
        bool isOwnChannel = Setting.config.channelId is 0 or 1002, isStore = Setting.config.channelId is 1001 or 1004;
        if (_remoteAPkVers == null) Log.Error("load remote game config failed");
        else if (isOwnChannel) APKUrl = _remoteAPkVers.app_url;
        else if (isStore) APKUrl = GUtil.GetBuildConfig()?.storePage ?? "";
    }
}
