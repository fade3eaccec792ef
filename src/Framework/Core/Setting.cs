using System.Text;
using Engine;

namespace Framework;

/// <summary>What a build carries: channel, version, remote address and developer switches, in the file "client".</summary>
public sealed class SettingConfig
{
    /// <summary>Always written as set; nothing asks for it.</summary>
    public bool useBundle { get; set; }
    /// <summary>The console shows the log, so its switch also turns the log on.</summary>
    public bool enableLog = true, enableFPS = true, enableConsole = true, enableGM;
    /// <summary>The game goes on while its window is minimised.</summary>
    public bool runInBackground = true;
    public int channelId, app_major, app_minor, app_mini;
    public string remoteUrl = "";
    public bool enableDebugShoot;
    public int debugPlayerLevel = 1;
    public bool openNetCheck, debugAIInfo, showHandle = true;
    public float viewPoint;
    public bool showBattleUI = true, showHpBar = true, closeAd, editRecord;

    // Not in the file.
    public int attackPower = 1;
    public string remoteUrl_APK = "";

    public SettingConfig() { }

    // Both in the order of the file.

    public SettingConfig(BinaryReader r)
    {
        useBundle = r.ReadBoolean();
        enableLog = r.ReadBoolean();
        enableFPS = r.ReadBoolean();
        enableConsole = r.ReadBoolean();
        enableGM = r.ReadBoolean();
        runInBackground = r.ReadBoolean();
        channelId = r.ReadInt32();
        app_major = r.ReadInt32();
        app_minor = r.ReadInt32();
        app_mini = r.ReadInt32();
        remoteUrl = r.ReadString();
        enableDebugShoot = r.ReadBoolean();
        debugPlayerLevel = r.ReadInt32();
        openNetCheck = r.ReadBoolean();
        debugAIInfo = r.ReadBoolean();
        showHandle = r.ReadBoolean();
        viewPoint = r.ReadSingle();
        showBattleUI = r.ReadBoolean();
        showHpBar = r.ReadBoolean();
        closeAd = r.ReadBoolean();
        editRecord = r.ReadBoolean();
    }

    public void Write(BinaryWriter w)
    {
        w.Write(true); // useBundle
        w.Write(enableLog);
        w.Write(enableFPS);
        w.Write(enableConsole);
        w.Write(enableGM);
        w.Write(runInBackground);
        w.Write(channelId);
        w.Write(app_major);
        w.Write(app_minor);
        w.Write(app_mini);
        w.Write(remoteUrl);
        w.Write(enableDebugShoot);
        w.Write(debugPlayerLevel);
        w.Write(openNetCheck);
        w.Write(debugAIInfo);
        w.Write(showHandle);
        w.Write(viewPoint);
        w.Write(showBattleUI);
        w.Write(showHpBar);
        w.Write(closeAd);
        w.Write(editRecord);
    }
}

public static class Setting
{
    /// <summary>Where the content builder puts the record.</summary>
    public const string SETTING_CONFIG_PATH = "builtin/client.bytes";

    public static SettingConfig config = null!;

    static Setting() => Runtime.AtReset(() => config = null!);

    public static void LoadConfig()
    {
        if (config != null) return;
        if (BuiltIn.Load<BytesAsset>("client") is { } client)
        {
            Util.D2(client.Bytes);
            config = new SettingConfig(new BinaryReader(new MemoryStream(client.Bytes), Encoding.UTF8));
        }
        config ??= new SettingConfig();
    }

    /// <summary>The record as its file holds it.</summary>
    public static byte[] ToFile(SettingConfig record)
    {
        using var stream = new MemoryStream();
        record.Write(new BinaryWriter(stream, Encoding.UTF8));
        var bytes = stream.ToArray();
        Util.E2(bytes);
        return bytes;
    }

    public static void SaveConfig()
    {
        if (config != null) Util.WriteFile(Path.Combine(DefineConstant.streammingAssetPath, SETTING_CONFIG_PATH), ToFile(config));
    }

    /// <summary>For the content builder: stamps channel and version; a release switches everything for developers off.</summary>
    public static void SetPackageInfo(int channelId, string version, bool isTest)
    {
        LoadConfig();
        config.channelId = channelId;
        if (version.Length <= 2) Log.Error("the version is invalid");
        var parts = version.Split('.');
        int Part(int i) => int.TryParse(parts[i], out int n) ? n : 0;
        (config.app_major, config.app_minor, config.app_mini) = (Part(0), Part(1), Part(2));
        if (!isTest)
        {
            config.enableLog = config.enableConsole = config.enableFPS = config.enableGM = false;
            config.enableDebugShoot = config.debugAIInfo = config.closeAd = config.editRecord = false;
            (config.debugPlayerLevel, config.viewPoint) = (0, 0);
            config.openNetCheck = config.showHandle = config.showHpBar = config.showBattleUI = true;
        }
        SaveConfig();
    }
}
