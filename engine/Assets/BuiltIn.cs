using Engine.Platform;

namespace Engine;

/// <summary>
/// What must be there before any bundle: a folder that is read at once by short name ("client", "r", "ui/ui_panel_logo"),
/// without resource list, tables or managers. It holds plain bundles and loose files.
/// </summary>
public static class BuiltIn
{
    public static string Folder => Path.Combine(Folders.Shipped, "builtin");

    /// <summary>The asset or file of that name, or none.</summary>
    public static T? Load<T>(string name) where T : class
    {
        try
        {
            string bundle = Path.Combine(Folder, name + ".bundle"), plain = Path.Combine(Folder, name + ".bytes");
            if (File.Exists(bundle)) return Bundle.Open(bundle).Main as T;
            if (File.Exists(plain)) return new BytesAsset(name, File.ReadAllBytes(plain)) as T;
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException) { Log.Error($"built-in {name}: {e.Message}"); }
        return null;
    }

    /// <summary>Shows the window of that name. Its pictures go with it.</summary>
    public static SceneObject? Open(string name)
    {
        if (Load<Prefab>(name) is not { } window) return null;
        var shown = window.Instantiate();
        shown.AddComponent<Belongings>().Window = window;
        return shown;
    }

    sealed class Belongings : Component
    {
        public Prefab? Window;
        protected internal override void Destroyed() => Window?.Dispose();
    }
}
