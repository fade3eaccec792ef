using System.Collections;
using System.Text.Json;
using Engine;
using Engine.Platform;

namespace Framework;

/// <summary>Version and addresses of a release.</summary>
public sealed class GameConfig
{
    string? _app_version;

    public int app_major { get; set; }
    public int app_minor { get; set; }
    public int app_mini { get; set; }
    public string app_url { get; set; } = "";
    public string res_url { get; set; } = "";

    [System.Text.Json.Serialization.JsonIgnore]
    public string appVersion { get => _app_version ??= StringHelper.Format("v{0}.{1}.{2}", app_major, app_minor, app_mini); set => _app_version = value; }

    int Number => app_major * 10000 + app_minor * 100 + app_mini;
    public bool CheckAppicationUpdate(GameConfig other) => Number > other.Number;
    public bool CheckAppicationUpdate(string[] str) => Number > int.Parse(str[0]) * 10000 + int.Parse(str[1]) * 100 + int.Parse(str[2]);
}

/// <summary>
/// Looks for newer content at the start. New bundles arrive in a side folder, are checked there, and take effect all at once;
/// whatever goes wrong, the installed version goes on working and the caller is answered.
/// </summary>
public sealed class PatchManager : Component, IManager
{
    const string ASSET_PATH_FORMAT = "{0}/{1}/{2}/{3}", Platform = "Android";

    HttpManager? _httpManager;
    GameConfig? _localGameConfig, _remoteGameConfig, _remoteAPkVers;
    Action<bool, ResourceUpdateList?>? _checkCompleteCallback;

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
    static string ListFile => Path.Combine(DefineConstant.persistentBundlePath, DefineConstant.RESOURCE_UPDATE_FILE_NAME);
    static string LocalConfigFile => Path.Combine(DefineConstant.persistentAssetPath, DefineConstant.GAME_CONFIG_FILE_NAME);

    public void CheckUpdate(HttpManager? httpManager, Action<bool, ResourceUpdateList?>? callback)
    {
        (_httpManager, _localGameConfig, _remoteGameConfig, _checkCompleteCallback) = (httpManager, null, null, callback);
        StopTasks();
        Run(CoLoadGameConfig());
        Run(GetRemoteVersionConfige());
    }

    /// <summary>For development: no check, only the offer of a newer program.</summary>
    public void CheckUpdateInEditor(HttpManager? httpManager, Action<bool, ResourceUpdateList?> callback)
    {
        (_httpManager, _remoteAPkVers) = (httpManager, null);
        Run(GetRemoteVersionConfige());
        callback(false, null);
    }

    static GameConfig? Parse(string? json)
    {
        try { return string.IsNullOrEmpty(json) ? null : JsonSerializer.Deserialize<GameConfig>(json); }
        catch (JsonException e) { Log.Error($"a version record that cannot be read: {e.Message}"); return null; }
    }

    static GameConfig LoadLocalGameConfig()
    {
        string? text = File.Exists(LocalConfigFile) ? File.ReadAllText(LocalConfigFile)
            : BuiltIn.Load<BytesAsset>(Path.GetFileNameWithoutExtension(DefineConstant.GAME_CONFIG_FILE_NAME)) is { } shipped ? Util.UTF8Encoding.GetString(shipped.Bytes) : null;
        return Parse(text) ?? new GameConfig { app_major = Setting.config.app_major, app_minor = Setting.config.app_minor, app_mini = Setting.config.app_mini };
    }

    IEnumerator Fetch(string url, Action<byte[]?> answer)
    {
        bool done = false;
        _httpManager!.Request(url, (_, _, data, _) =>
        {
            done = true;
            answer(data);
        });
        while (!done) yield return null;
    }

    IEnumerator CoLoadGameConfig()
    {
        _localGameConfig = LoadLocalGameConfig();
        if (_httpManager == null || string.IsNullOrWhiteSpace(RemoteUrl))
        {
            CheckComplete(false, null);
            yield break;
        }
        yield return Fetch(StringHelper.Format(ASSET_PATH_FORMAT, RemoteUrl, _localGameConfig.appVersion, Platform, DefineConstant.GAME_CONFIG_FILE_NAME),
            data => _remoteGameConfig = data == null ? null : Parse(Util.UTF8Encoding.GetString(data)));
        if (_remoteGameConfig == null)
        {
            Log.Error("load remote game config failed");
            CheckComplete(false, null);
        }
        // A new program is only offered; this one goes on with what it has.
        else if (!string.IsNullOrWhiteSpace(_remoteGameConfig.app_url) && _remoteGameConfig.CheckAppicationUpdate(_localGameConfig)) CheckComplete(false, null);
        else yield return CheckResource(_remoteGameConfig);
    }

    IEnumerator CheckResource(GameConfig remote)
    {
        var local = LoadLocalResourceUpdateLst();
        if (string.IsNullOrEmpty(remote.res_url))
        {
            CheckComplete(false, local);
            yield break;
        }
        byte[]? received = null;
        yield return Fetch(StringHelper.Format(ASSET_PATH_FORMAT, remote.res_url, remote.appVersion, Platform, DefineConstant.RESOURCE_UPDATE_FILE_NAME), data => received = data);
        bool isNew = received is { Length: > 0 } && (!IsIntact(local) || NativeTool.BufferToMd5(received, 0, received.Length) != NativeTool.FileToMd5(ListFile));
        if (!isNew)
        {
            CheckComplete(false, local);
            yield break;
        }
        ResourceUpdateList? list = null;
        try { list = ResourceUtil.ReadResourceUpdateList([.. received!]); }
        catch (Exception e) when (e is IOException or InvalidDataException) { Log.Error($"the server's resource list cannot be read: {e.Message}"); }
        if (list == null) CheckComplete(false, local);
        else yield return CoStartDownloadResources(remote, list, received!, local);
    }

    static ResourceUpdateList? LoadLocalResourceUpdateLst()
    {
        if (!File.Exists(ListFile)) return null;
        try { return ResourceUtil.ReadResourceUpdateList(File.ReadAllBytes(ListFile)); }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            Log.Error($"the downloaded resource list cannot be read, the shipped one serves: {e.Message}");
            return null;
        }
    }

    static string BundleFile(string folder, ResourceItem item) => Path.Combine(folder, item.bundleName);
    static bool IsIntact(ResourceUpdateList? list) => list == null || list.items.Values.All(item => item.fileMd5 == NativeTool.FileToMd5(BundleFile(DefineConstant.persistentBundlePath, item)));

    IEnumerator CoStartDownloadResources(GameConfig remote, ResourceUpdateList list, byte[] listFile, ResourceUpdateList? local)
    {
        string installed = DefineConstant.persistentBundlePath, side = installed + ".new";
        Directory.CreateDirectory(side);
        int pending = 0;
        bool allGood = true;
        foreach (var item in list.items.Values)
        {
            // What a broken-off download has already brought serves too.
            string target = BundleFile(side, item);
            if (NativeTool.FileToMd5(target) == item.fileMd5) continue;
            string old = BundleFile(installed, item);
            if (NativeTool.FileToMd5(old) == item.fileMd5) { File.Copy(old, target, overwrite: true); continue; }
            pending++;
            _httpManager!.Download(StringHelper.Format(ASSET_PATH_FORMAT, remote.res_url, remote.appVersion, Platform, item.bundleName), target, null, (success, path, _, _) =>
            {
                pending--;
                if (success && NativeTool.FileToMd5(path) == item.fileMd5) return;
                Log.Error((success ? "download file failed the md5 is invalid " : "download file failed ") + item.bundleName);
                allGood = false;
            });
        }
        while (pending > 0) yield return null;
        if (!allGood)
        {
            CheckComplete(false, local);
            yield break;
        }
        try
        {
            File.WriteAllBytes(Path.Combine(side, DefineConstant.RESOURCE_UPDATE_FILE_NAME), listFile);
            Swap(installed, side);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"the new content could not be installed: {e.Message}");
            CheckComplete(false, LoadLocalResourceUpdateLst());
            yield break;
        }
        CheckComplete(true, list);
    }

    static void Swap(string installed, string side)
    {
        string old = installed + ".old";
        Util.DeleteDirectory(old);
        if (Directory.Exists(installed)) Directory.Move(installed, old);
        Directory.Move(side, installed);
        Util.DeleteDirectory(old);
    }

    void CheckComplete(bool success, ResourceUpdateList? list)
    {
        if (success && _remoteGameConfig != null) SafeFile.Write(LocalConfigFile, JsonSerializer.SerializeToUtf8Bytes(_remoteGameConfig));
        list ??= LoadLocalResourceUpdateLst();
        var callback = _checkCompleteCallback;
        _checkCompleteCallback = null;
        callback?.Invoke(success, list);
    }

    /// <summary>What the home window needs to offer a newer program.</summary>
    IEnumerator GetRemoteVersionConfige()
    {
        if (_remoteAPkVers != null || _httpManager == null || string.IsNullOrWhiteSpace(RemoteUrl)) yield break;
        yield return Fetch(StringHelper.Format("{0}/{1}/{2}", RemoteUrl, Platform, DefineConstant.GAME_CONFIG_APK_NAME),
            data => _remoteAPkVers = data == null ? null : Parse(Util.UTF8Encoding.GetString(data)));
        if (_remoteAPkVers == null) Log.Error("load remote game config failed");
        else if (Setting.config.channelId is 0 or 1002) APKUrl = _remoteAPkVers.app_url;
    }
}
