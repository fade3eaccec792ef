/*
 * Replaces the current scene by one loaded through ResourceManager and reports progress on the
 * way. LoadScene stops the running change and starts CoLoadScene, which releases the old resource,
 * waits for the new one, clears the world and instantiates the scene. curInfo holds the one
 * reference to the current scene's resource.
 */
using System.Collections;
using Engine;

namespace Framework;

/// <summary>Changes to another scene behind a loading bar: the first half is real, the second fills until two seconds are over.</summary>
public sealed class SceneManager : Component, IManager
{
    const float ShortestLoad = 2;

    ResourceInfo? curInfo;
    int loadNumber;

    public bool IsInitialized { get; private set; }
    public void Initialize() => IsInitialized = true;
    public void UnInitialize() => IsInitialized = false;
    public void OnAppFocus(bool focus, float time) { }

    public void LoadScene(string path, Action? onSceneLoaded, Action<float>? onProgress, Action? onHideLoading)
    {
        StopTasks();
        Run(CoLoadScene(path, onSceneLoaded, onProgress, onHideLoading));
    }

    public void ReleaseCurSceneResource()
    {
        curInfo?.Release();
        curInfo = null;
    }

    IEnumerator CoLoadScene(string path, Action? onSceneLoaded, Action<float>? onProgress, Action? onHideLoading)
    {
        yield return null;
        ReleaseCurSceneResource();
        float start = Clock.Time;
        bool done = false;
        // Stopping the task does not cancel its load. The number lets a late answer see that it
        // was overtaken and give its reference back.
        int number = ++loadNumber;
        ResourceManager.Instance.LoadAsync(path, (_, info) =>
        {
            // Another scene may be wanted by now.
            if (number == loadNumber) (curInfo, done) = (info, true);
            else info.Release();
        }, (_, _) => done = true);
        while (!done) yield return null;
        onProgress?.Invoke(0.5f);
        World.ClearScene();
        // After a failed load curInfo is still null; the error is logged and the callbacks below
        // run all the same, so the loading screen goes away.
        if (curInfo?.InstantiateNotRelease() is { } scene) curInfo.AddUser(scene);
        else CLogger.Log(ELoggerLevel.Error, "the scene {0} cannot be loaded", path);
        yield return null;
        onSceneLoaded?.Invoke();
        float elapsed = Clock.Time - start;
        while (elapsed < ShortestLoad)
        {
            elapsed += Clock.Delta;
            // Loading time counts too: at 1 second elapsed this reports 0.75, and a load of two
            // seconds or more skips the loop.
            onProgress?.Invoke(0.5f + 0.5f * elapsed / ShortestLoad);
            yield return null;
        }
        onHideLoading?.Invoke();
    }
}
