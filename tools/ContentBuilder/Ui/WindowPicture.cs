using Engine;
using Engine.Platform;
using Engine.Ui;
using Framework;

namespace ContentBuilder.Ui;

/// <summary>Shows a window as it was built, without its class's behaviour, and saves a picture: for whoever designs it.</summary>
public static class WindowPicture
{
    /// <param name="clip">A clip of the window's root to play first.</param>
    public static void Save(ContentFolders folders, string window, string file, string? clip)
    {
        Folders.Shipped = folders.Output;
        GameWindow.Open(window, 720, 1280);
        string data = Path.Combine(folders.Output, "data");
        foreach (string atlas in Directory.GetFiles(data, "atlas-*.bundle")) Bundle.Open(atlas);
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Background = Color.Parse("#6FBF5A");
        var canvas = new SceneObject("canvas");
        canvas.AddComponent<Canvas>();
        var template = ((Prefab)Bundle.Open(Path.Combine(data, Builder.BundleName($"data/ui/{window}.prefab"))).Main!).Template;
        foreach (var behaviour in template.GetComponentsInChildren<UIBaseWindow>()) behaviour.Destroy();
        var shown = template.Copy(canvas);
        shown.SetActive(true);
        if (clip != null) shown.GetComponent<ClipPlayer>()?.Play(clip);
        Runtime.Steps(150);
        GameWindow.DrawOnce();
        GameWindow.DrawTo(file);
    }
}
