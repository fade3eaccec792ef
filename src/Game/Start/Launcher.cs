using System.Numerics;
using Engine;
using Engine.Platform;
using Framework;

namespace Game;

/// <summary>The first thing that runs: applies the build's settings and shows the logo, which leads on to <see cref="Global"/>.</summary>
public sealed class Launcher : Component
{
    const string StartCount = "StartCount";

    /// <summary>What is there before any content: the camera, the light and this.</summary>
    public static void OpenFirstScene()
    {
        var camera = new SceneObject("Main Camera");
        camera.KeepAcrossScenes();
        camera.AddComponent<Camera>();
        camera.AddComponent<FollowCamera>();
        var light = new SceneObject("Directional Light") { Forward = new Vector3(0.55f, -1.15f, 0.45f) };
        light.KeepAcrossScenes();
        light.AddComponent<Light>();
        var ears = new SceneObject("Audio Listener");
        ears.KeepAcrossScenes();
        ears.AddComponent<AudioListener>();
        ears.AddComponent<FollowListener>();
        new SceneObject("Launcher").AddComponent<Launcher>();
    }

    protected override void Created()
    {
        Object.KeepAcrossScenes();
        try { Setting.LoadConfig(); }
        catch (Exception e) when (e is IOException or FormatException)
        {
            GameWindow.FailWithout(Setting.SETTING_CONFIG_PATH);
            return;
        }
        InitGameSetting();
        if (BuiltIn.Open("ui/ui_panel_logo") != null) return;
        Log.Error("the logo screen is missing: the game starts without it");
        UILoadingBoot.Open();
        UILoadingBoot.Begin();
        Global.Create();
    }

    void InitGameSetting()
    {
        CLogger.SetEnable(Setting.config.enableLog || Setting.config.enableConsole);
        GameWindow.RunsInBackground = Setting.config.runInBackground;
        if (Setting.config.enableFPS) Object.GetOrAddComponent<FPSGUI>();
        CreateStartAdFile();
    }

    /// <summary>Marks the first start, and leaves a file at every later one.</summary>
    public static void CreateStartAdFile()
    {
        if (Preferences.GetInt(StartCount) <= 0)
        {
            Preferences.Set(StartCount, 1);
            return;
        }
        try { File.WriteAllText(Path.Combine(Folders.User, "StartAdEnable"), "1"); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warning(e.Message); } // a full disk must not stop the game
    }
}
