/*
 * Brings the game up in one coroutine, StartUp, which Global runs once it is created. It waits for
 * consent, then for patches and tables, then for the SDKs, and only then makes the remaining
 * managers, loads the progress and switches to the home state. Each stage uses what the one before
 * has left in Global's static properties, so the order is part of the code's meaning.
 * SetLoadingStep publishes how far it is, and UILoadingBoot reads that every frame.
 */
using System.Collections;
using Engine;
using Engine.Platform;
using Framework;

namespace Game;

/// <summary>
/// The value of each member is its index into steps, so a new member needs a row at the same place
/// there.
/// </summary>
public enum ELoadingStep { Begin, ConfigManagerInitEnd, SDKManagerInitEnd, FrameworkInitEnd, GameDataInitEnd, ManagerInitEnd, TimeSyncEnd, SystemInitEnd, End }

// From the player's consent to the home scene. Everything that is waited for answers, or start-up goes on without it.
partial class Global
{
    /// <summary>Seconds that an outside service may take.</summary>
    const float Patience = 5;
    const float InterstitialCooldown = 30;

    /// <summary>For each <see cref="ELoadingStep"/>: how full the bar is, and the event that is sent when it is reached for the first time.</summary>
    static readonly (int Progress, string? OnceAnInstallation)[] steps =
    [
        (0, null), (10, null), (20, null), (30, "FRAMEWORK_INIT"), (50, "GAME_DATA_INIT"), (60, "MANAGERS_INIT"), (70, "TIME_SYNC_INIT"), (80, "SYSTEM_INIT"),
        (100, "ENTER_GAME"),
    ];

    /// <summary>0 to 100, for the loading screen.</summary>
    public static float LoadingProgress { get; private set; }
    public static ELoadingStep LoadingSteps { get; private set; }

    /// <summary>
    /// Takes the row by the step's number: FrameworkInitEnd is 3, which gives 30 percent and
    /// "FRAMEWORK_INIT".
    /// </summary>
    static void SetLoadingStep(ELoadingStep step)
    {
        LoadingSteps = step;
        (LoadingProgress, string? onceAnInstallation) = steps[(int)step];
        if (onceAnInstallation != null) SendProgressCheckEvent(onceAnInstallation);
        Log.Info("LoadingStep: " + step);
    }

    static void SendProgressCheckEvent(string eid)
    {
        // Without a ready SDKManager nothing is marked in Preferences either, so a later start can
        // still send the event.
        if (Preferences.Has(eid) || SDKManager is not { IsInitialized: true }) return;
        SDKManager.SendEvent("LOADING_STEP", eid);
        Preferences.Set(eid, 1);
    }

    T Attach<T>() where T : Component, IManager, new() => Object.GetOrAddComponent<T>();

    /// <summary>
    /// Initialises but does not enlist. Managers started this way join the list at the end of
    /// CreateManagers.
    /// </summary>
    T Start<T>(T manager) where T : IManager
    {
        manager.Initialize();
        return manager;
    }

    /// <summary>
    /// Only adds to the list; CreateManagers initialises the whole group afterwards.
    /// </summary>
    T Enlist<T>(T manager) where T : IManager
    {
        managers.Add(manager);
        return manager;
    }

    /// <summary>
    /// Gives up after Patience, measured in unscaled time so that a changed game speed does not
    /// alter it. A callback that comes later still runs, but nobody waits for it.
    /// </summary>
    static IEnumerator WaitFor(Func<bool> isThere, string service)
    {
        float end = Clock.UnscaledTime + Patience;
        while (!isThere() && Clock.UnscaledTime < end) yield return null;
        // The loop also ends when the answer is there, so the condition is asked again to tell the
        // two cases apart.
        if (!isThere()) Log.Error($"{service} does not answer: the game starts without it");
    }

    IEnumerator StartUp()
    {
        while (!ArgeePrivacyPolicy) yield return null;
        HttpManager = Attach<HttpManager>();
        PatchManager = Attach<PatchManager>();
        Start(HttpManager);
        Start(PatchManager);
        // Downloads may take their time; the manager answers in any case.
        bool isPatched = false;
        // Stays null if the manager answers without a list. The callback's first argument is
        // dropped, so start-up goes on whatever it says.
        ResourceUpdateList? updates = null;
        PatchManager.CheckUpdate(HttpManager, (_, list) => (isPatched, updates) = (true, list));
        while (!isPatched) yield return null;

        ResourceManager.Instance.LoadResourceItemInfo(updates);
        if (Setting.config.enableConsole)
            ResourceManager.Instance.LoadAsync(DebugConsole.AssetPath, static (_, info) => info.Instantiate()?.KeepAcrossScenes());
        // The tables are ready only some frames later, and the channel row below is read from
        // them.
        ConfigManager = Start(Attach<ConfigManager>());
        while (!ConfigManager.IsInitialized) yield return null;
        SetLoadingStep(ELoadingStep.ConfigManagerInitEnd);

        SDKManager = Start(Attach<SDKManager>());
        SetLoadingStep(ELoadingStep.SDKManagerInitEnd);
        // May be null if the table has no such id; ReportStart then sends an empty channel mark.
        var channel = ConfigManager.channelConfig.GetItem(Setting.config.channelId);
        bool hasSdks = false;
        SDKManager.InitSdks(channel, InterstitialCooldown, "", () => hasSdks = true);
        yield return WaitFor(() => hasSdks, "the channel");
        SetLoadingStep(ELoadingStep.FrameworkInitEnd);

        // Only initialised here. The player's progress is read by Load further down, after all
        // managers are ready.
        GameDataManager = Start(new GameDataManager());
        SetLoadingStep(ELoadingStep.GameDataInitEnd);

        // The list now holds the managers started earlier too, so the wait covers them as well. It
        // has no time limit: each manager must come to report IsInitialized.
        CreateManagers();
        while (!managers.TrueForAll(static manager => manager.IsInitialized)) yield return null;
        RemoteCfgManager.CheckUpdate();
        SetLoadingStep(ELoadingStep.ManagerInitEnd);

        // Must be set before CheckTime, because SyncServerTime reads it and answers Success at
        // once while it is false.
        SyncSystem.isOpenServerCheck = Setting.config.openNetCheck;
        CheckTime();
        // From here on OnApplicationFocus passes focus changes to the managers; before, some of
        // them would not exist yet.
        isAllInited = true;
        SetLoadingStep(ELoadingStep.TimeSyncEnd);

        StorageUtil.SaveFailed += static _ => Util.ShowNotice(LanguageConfig.GetValue(70041));
        Util.InitGreyMaterial(ResourceManager.Instance.GetShader(DefineShaderName.UI_GREY));
        // Load returns true for a new player; the test groups are given the opposite.
        bool isNewPlayer = GameDataManager.Load(), hasGroups = false;
        ABTestManager.InitABTest(!isNewPlayer, () => hasGroups = true);
        yield return WaitFor(() => hasGroups, "the choice of test groups");
        Log.Info("AB Test Mark: " + ABTestManager.DebugMark());
        FindLight();
        // Comes after the wait for the test groups because it sends their mark.
        ReportStart(isNewPlayer, channel);

        AttributeSystem.Init();
        BattleCommonAudio.LoadAudio();
        BattleCommonData.LoadData();
        SetLoadingStep(ELoadingStep.SystemInitEnd);
        BattleManager.BattleCamera.Init();
        // End is reported from the callback, not after the call, since UILoadingBoot offers the
        // start button only at that step.
        BattleManager.ChangeState(EBattleState.Home, (_, _) =>
        {
            BattleManager.ShowHome(isStart: true);
            SetLoadingStep(ELoadingStep.End);
        });
    }

    /// <summary>In this order they are also told of focus changes and shut down.</summary>
    void CreateManagers()
    {
        AudioManager = Enlist(Attach<AudioManager>());
        DeviceManager = Enlist(Attach<DeviceManager>());
        EffectManager = Enlist(Attach<EffectManager>());
        WebRequestManager = Enlist(Attach<WebRequestManager>());
        UIManager = Enlist(Attach<UIManager>());
        BattleManager = Enlist(Attach<BattleManager>());
        MapObjectManager = Enlist(Attach<MapObjectManager>());
        RemoteCfgManager = Enlist(Attach<RemoteCfgManager>());
        BattleAIManager = Enlist(new BattleAIManager());
        BoxManager = Enlist(new BoxManager());
        MainUIPosManager = Enlist(new MainUIPosManager());
        BattleGuideManager = Enlist(new BattleGuideManager());
        ABTestManager = Enlist(new ABTestManager());
        // A second pass, so that a manager's Initialize can already find the others through
        // Global's properties.
        foreach (var manager in managers) manager.Initialize();
        // Those that show no press are no buttons to the player.
        Engine.Ui.Button.AnyClicked += static button => { if (button.Springs || button.GetComponent<UIScaleButton>() != null) PlayNormalBtnAudio(); };
        // Added after the loop because these five are already initialised. GameDataManager stands
        // last so that the progress is shut down after everything else.
        managers.AddRange([HttpManager, PatchManager, ConfigManager, SDKManager, GameDataManager]);
    }

    static void ReportStart(bool isNewPlayer, ChannelConfigItem? channel)
    {
        // A new player is registered before the start and login events, which go out at every
        // start.
        if (isNewPlayer)
        {
            SDKManager.RegisterUserInfo("", channel?.channelMark ?? "", "", gameVersion);
            SDKManager.SendEvent("register", new());
            SDKManager.SendEvent("regist", "");
        }
        SDKManager.SendEvent("start", new());
        SDKManager.SendEvent("login", "");
        SDKManager.SendEvent("AB_CHANNEL", ABTestManager.TestMark());
        SDKManager.SendEvent("game_uid", DeviceManager.device_idfa);
        SDKManager.Login();
    }
}
