/*
 * Holds the game's managers in static properties and drives them from one component that outlives
 * scene changes. Create adds the component, Created runs the StartUp coroutine, and that fills the
 * properties and the managers list. From then on Updated, OnApplicationFocus and Destroyed pass
 * frames, focus changes and the end on to the managers. The static helpers for sound, vibration
 * and light work on the same properties, and many of them check for null because they can be
 * called before start-up has got that far. Static state outlives the component, so Forget clears
 * it when the runtime is reset.
 */
using System.Numerics;
using Engine;
using Engine.Platform;
using Framework;

namespace Game;

/// <summary>
/// The root of the running game: creates the managers, hands them out, and tells them of each step, of the window's coming and going, and of
/// the end.
/// </summary>
public sealed partial class Global : Component
{
    /// <summary>
    /// Decides the order of focus calls and of shutdown. It is filled by CreateManagers, so it is
    /// empty for the first part of start-up.
    /// </summary>
    readonly List<IManager> managers = new(20);
    /// <summary>
    /// Null until the window loses focus for the first time after start-up has set isAllInited.
    /// </summary>
    DateTime? lastLoseFocusTime;
    float nextTimeCheck;
    bool isAllInited;

    /// <summary>
    /// Runs before the first use of a static property or of an instance, so the framework's hooks
    /// and the reset are in place before any manager is stored.
    /// </summary>
    static Global()
    {
        ServeFramework();
        Runtime.AtReset(Forget);
    }

    /// <summary>
    /// A manager property added to this class belongs here too, or the next run would begin with
    /// the manager of the last one.
    /// </summary>
    static void Forget()
    {
        AudioManager = null!;
        DeviceManager = null!;
        EffectManager = null!;
        WebRequestManager = null!;
        UIManager = null!;
        BattleManager = null!;
        MapObjectManager = null!;
        RemoteCfgManager = null!;
        BattleAIManager = null!;
        BoxManager = null!;
        MainUIPosManager = null!;
        BattleGuideManager = null!;
        ABTestManager = null!;
        HttpManager = null!;
        PatchManager = null!;
        ConfigManager = null!;
        SDKManager = null!;
        GameDataManager = null!;
        (LoadingProgress, LoadingSteps, _gameVersion, light) = (0, ELoadingStep.Begin, null, null);
        ArgeePrivacyPolicy = IsUILogoShowing = false;
    }

    // Empty until start-up has made them.
    public static AudioManager AudioManager { get; internal set; } = null!;
    public static DeviceManager DeviceManager { get; internal set; } = null!;
    public static EffectManager EffectManager { get; internal set; } = null!;
    public static WebRequestManager WebRequestManager { get; internal set; } = null!;
    public static UIManager UIManager { get; internal set; } = null!;
    public static BattleManager BattleManager { get; internal set; } = null!;
    public static MapObjectManager MapObjectManager { get; internal set; } = null!;
    public static RemoteCfgManager RemoteCfgManager { get; internal set; } = null!;
    public static BattleAIManager BattleAIManager { get; internal set; } = null!;
    public static BoxManager BoxManager { get; internal set; } = null!;
    public static MainUIPosManager MainUIPosManager { get; internal set; } = null!;
    public static BattleGuideManager BattleGuideManager { get; internal set; } = null!;
    public static ABTestManager ABTestManager { get; internal set; } = null!;
    public static HttpManager HttpManager { get; internal set; } = null!;
    public static PatchManager PatchManager { get; internal set; } = null!;
    public static ConfigManager ConfigManager { get; internal set; } = null!;
    public static SDKManager SDKManager { get; internal set; } = null!;
    public static GameDataManager GameDataManager { get; internal set; } = null!;

    /// <summary>The player accepted the terms; start-up waits for it.</summary>
    public static bool ArgeePrivacyPolicy { get; set; }
    public static bool IsUILogoShowing { get; set; }

    /// <summary>Seconds since 1970, UTC and local.</summary>
    public static ulong ServerTime => SyncSystem.UtcTimeStamp;
    public static long LocalTime => SyncSystem.CurrentTimeZoneTimeStamp;

    static string? _gameVersion;
    /// <summary>
    /// Built at first use and then kept, so Setting.config must be loaded by then. With 1, 4 and 2
    /// it gives "v1.4.2".
    /// </summary>
    public static string gameVersion => _gameVersion ??= DisplayVersion($"{Setting.config.app_major}.{Setting.config.app_minor}.{Setting.config.app_mini}");

    /// <summary>Three numbers, whatever the version has.</summary>
    internal static string DisplayVersion(string version) => "v" + string.Join(".", version.Split('.').Concat(["0", "0"]).Take(3));

    /// <summary>The logo screen calls this when it is over.</summary>
    public static void Create() => new SceneObject("Global").AddComponent<Global>();

    /// <summary>
    /// Focus changes can arrive from here on, but isAllInited holds them back until the managers
    /// exist.
    /// </summary>
    protected override void Created()
    {
        Object.KeepAcrossScenes();
        GameWindow.FocusChanged += OnApplicationFocus;
        SetLoadingStep(ELoadingStep.Begin);
        Run(StartUp());
    }

    protected override void Updated()
    {
        // Frames run while StartUp is still waiting, so either manager can be null here.
        GameDataManager?.OnUpdate(Clock.Delta);
        MainUIPosManager?.OnUpdate(Clock.Delta);
        // Asks again only while the connecting notice is up, so that it goes away soon after the
        // player has set the clock.
        if (UIConnecting.IsShowing && Clock.UnscaledTime >= nextTimeCheck) CheckTime();
    }

    protected override void Destroyed()
    {
        // The event belongs to GameWindow, which outlives this object and would go on calling it.
        GameWindow.FocusChanged -= OnApplicationFocus;
        foreach (var manager in managers)
        {
            // One that fails must not keep the progress, which comes last, from being saved.
            try { manager.UnInitialize(); }
            catch (Exception e) { Log.Error($"{manager.GetType().Name}: {e.Message}"); }
        }
        managers.Clear();
    }

    // ---- the window is minimised, or back

    internal void OnApplicationFocus(bool focus)
    {
        if (!isAllInited) return;
        if (focus)
        {
            SDKManager.ClearNotify();
            // The player may have changed the device's clock while the game was away.
            CheckTime();
            // Without an earlier loss of focus there is no time away to report, so the managers
            // are not called.
            if (lastLoseFocusTime is not { } lost) return;
            // Lost at 12:00:00 and back at 12:01:30 gives 90 seconds.
            foreach (var manager in managers) manager.OnAppFocus(true, (float)(Now - lost).TotalSeconds);
            return;
        }
        lastLoseFocusTime = Now;
        foreach (var manager in managers) manager.OnAppFocus(false, 0);
    }

    /// <summary>
    /// Goes through SyncSystem.Source, so a clock that tests put there also decides the time away.
    /// </summary>
    static DateTime Now => SyncSystem.Source.GetUtcNow().UtcDateTime;

    const float TimeCheckInterval = 3;

    /// <summary>The game goes on at once. Only a clock that a time server calls wrong stops it, until it is set.</summary>
    void CheckTime()
    {
        // Set before the request, so that Updated does not ask again in every frame while the
        // answer is on its way.
        nextTimeCheck = Clock.UnscaledTime + TimeCheckInterval;
        GameDataManager.SetSaveState(true);
        // The answer may come before this call returns, as it does when the check is switched off.
        SyncSystem.SyncServerTime(static state =>
        {
            // Only TimeError brings up the notice, which SyncServerTime gives for a difference of
            // more than five minutes. Any other state, even Failed, takes it down, so a missing
            // network does not stop the game.
            if (state == ESyncRemoteState.TimeError) UIConnecting.OnShow(state);
            else if (UIConnecting.IsShowing) UIConnecting.OnHide();
        });
    }

    // ---- sounds, at the player's volume

    const int ButtonSound = 3014;

    /// <summary>Every button that shows its press has this sound by itself; others, and those that repeat while they are held, ask for it.</summary>
    public static ulong PlayNormalBtnAudio() => PlayAudio(ButtonSound, false, null);

    /// <summary>
    /// Here the row's volume counts once. With 0.5 in the row and the player's volume at 0.8 the
    /// sound plays at 0.4; the overload that takes a row gives 0.2. An id without a row returns 0.
    /// </summary>
    public static ulong PlayAudio(int audioId, bool loop, SceneObject? target) =>
        ConfigManager.audioConfig.GetItem(audioId) is { } row ? PlayAudio(row.name, loop, target, row.volume, row.minDistance, row.maxDistance) : 0;

    /// <summary>Here the row's volume counts twice; the battle's sounds are set for that.</summary>
    public static ulong PlayAudio(AudioConfigItem? config, bool loop, SceneObject? target) =>
        config == null ? 0 : PlayAudio(config.name, loop, target, config.volume * config.volume, config.minDistance, config.maxDistance);

    /// <summary>
    /// The other overloads end here. The result is the id for StopAudio, or 0 if no sound was
    /// started.
    /// </summary>
    public static ulong PlayAudio(string audioName, bool loop, SceneObject? target, float volume, float minDis, float maxDis)
    {
        // Calls made before start-up has the two managers are silently dropped.
        if (string.IsNullOrWhiteSpace(audioName) || AudioManager == null || GameDataManager == null) return 0;
        volume *= GameDataManager.audioVolume;
        // A muted sound is not started at all, so turning the volume up later does not bring it
        // in, not even a looped one.
        return volume > 0 ? AudioManager.PlayAudio(audioName, loop, target, volume, minDis, maxDis) : 0;
    }

    public static void StopAudio(ulong playId) => AudioManager?.StopAudio(playId);
    /// <summary>
    /// If AudioManager is null the arguments are not evaluated. Start-up makes GameDataManager
    /// first, so it is there whenever AudioManager is.
    /// </summary>
    public static void PlayBGMusic(string musicPath) => AudioManager?.PlayBGMusic(musicPath, GameDataManager.musicVolume);
    public static void StopBGMusic() => AudioManager?.StopBGMusic();
    public static void SetBGMusicSpeed(float speed) => AudioManager?.SetBGMusicSpeed(speed);
    /// <summary>
    /// Held to the range 0 to 1. PlayAudio multiplies by the stored volume each time a sound
    /// starts.
    /// </summary>
    public static void SetAudioVolume(float volume) => GameDataManager.SetAudioVolume(Math.Clamp(volume, 0, 1), false);
    public static void SetVibrate(bool on) => GameDataManager.SetVibrate(on);

    public static void SetBGMusicVolume(float volume)
    {
        volume = Math.Clamp(volume, 0, 1);
        // Music that is already playing got its volume when it started, so the player needs the
        // new one as well as the saved data.
        AudioManager?.SetBGMusicVolume(volume);
        GameDataManager.SetMusicVolume(volume);
    }

    /// <param name="vibrateType">1 light, 2 medium, 3 heavy.</param>
    public static void Vibrate(float time, int vibrateType)
    {
        // DeviceManager is tested first because it is made after GameDataManager; once it exists,
        // the player's setting can be read.
        if (DeviceManager == null || !GameDataManager.vibrate) return;
        // Any other type does nothing.
        switch (vibrateType)
        {
            case 1: DeviceManager.LightVibrate(time); break;
            case 2: DeviceManager.MediumVibrate(time); break;
            case 3: DeviceManager.HeavyVibrate(time); break;
        }
    }

    // ---- the scene's one light

    static Light? light;
    /// <summary>
    /// The light's rotation and shadow strength as FindLight met them, for the two reset methods.
    /// Until then they are no rotation and full strength.
    /// </summary>
    static Quaternion lightPropRotation = Quaternion.Identity;
    static float ligthShadowStrength = 1;

    static void FindLight()
    {
        // Runs before the home state is entered, so the values kept are those from before the
        // battle code can change the light. Without a light the old values stay.
        light = Light.Main;
        if (light != null) (lightPropRotation, ligthShadowStrength) = (light.Object.Rotation, light.ShadowStrength);
    }

    /// <summary>
    /// Exists is asked at each call, so with no light, or one that is gone, the setters do nothing.
    /// </summary>
    public static void SetLightIntensity(float intensity) { if (light.Exists()) light.Intensity = intensity; }
    public static void SetLightRotation(Quaternion rotation) { if (light.Exists()) light.Object.Rotation = rotation; }
    /// <summary>
    /// Undoes any number of SetLightRotation calls, since those never touch the remembered value.
    /// </summary>
    public static void ResetLightRotation() => SetLightRotation(lightPropRotation);
    public static void SetLightShadow(float strength) { if (light.Exists()) light.ShadowStrength = strength; }
    public static void ResettLightShadow() => SetLightShadow(ligthShadowStrength);
}
