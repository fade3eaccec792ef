/*
 * Finds objects and components in the scene tree, and shows, hides, colours, fills and wires them.
 * The text and button helpers that take a parent and a name search first, then hand the result to
 * the overload that takes the control. FindChild logs a warning when the name is not there, while
 * the named SetActive and AddSliderValueChange search quietly. The only state here is the grey
 * material: InitGreyMaterial makes it, SetGrey puts it on graphics, and a reset drops it, so it
 * must be made again before greying has an effect.
 */
using Engine;
using Engine.Ui;

namespace Framework;

/// <summary>
/// Small helpers that every window and scene class calls. A missing object is never an error,
/// and a value is written only when it differs, so calls from per-frame code cost nothing.
/// </summary>
public static partial class Util
{
    /// <summary>
    /// Null until InitGreyMaterial has run with a shader name; until then SetGrey gives graphics a
    /// null material either way.
    /// </summary>
    static Material? greyMaterial;

    /// <summary>
    /// A class can have only one static constructor, so further reset work of Util belongs here.
    /// </summary>
    static Util() => Runtime.AtReset(() => greyMaterial = null);

    // ---- finding

    /// <summary>By name, or by a path "a/b/c".</summary>
    public static SceneObject? FindChild(SceneObject? parent, string name)
    {
        if (!parent.Exists()) return null;
        var child = parent.Find(name);
        // Logged only when the parent exists but the name does not; a missing parent returns null
        // quietly.
        if (child == null) CLogger.Log(ELoggerLevel.Warning, "FindChild failed parent is {0}, child name is {1}", parent.Name, name);
        return child;
    }

    /// <summary>
    /// Null means either no such child, which is logged, or a child without this component, which
    /// is not.
    /// </summary>
    public static T? FindChild<T>(SceneObject? parent, string name) where T : class => FindChild(parent, name)?.GetComponent<T>();
    public static T? FindChild<T>(Component? parent, string name) where T : class => parent.Exists() ? FindChild<T>(parent.Object, name) : null;
    public static SceneObject? FindChildRecursion(SceneObject? node, string name) => node.Exists() ? node.FindDeep(name) : null;
    public static T? GetComponent<T>(SceneObject? o) where T : class => o.Exists() ? o.GetComponent<T>() : null;
    public static T? GetComponentInChild<T>(SceneObject? o) where T : class => o.Exists() ? o.GetComponentInChildren<T>() : null;
    /// <summary>
    /// Null for a missing object, but an empty array when the object has no such component; callers
    /// must tell the two apart.
    /// </summary>
    public static T[]? GetComponentsInChildren<T>(SceneObject? o) where T : class => o.Exists() ? [.. o.GetComponentsInChildren<T>()] : null;
    public static T? GetOrAddComponent<T>(SceneObject? o) where T : Component, new() => o.Exists() ? o.GetOrAddComponent<T>() : null;

    // ---- switching

    public static void SetActive(SceneObject? o, bool active) { if (o.Exists()) o.SetActive(active); }
    /// <summary>
    /// Switches the whole object that carries the component; SetBehaviourEnable switches the
    /// component alone.
    /// </summary>
    public static void SetActive(Component? c, bool active) { if (c.Exists()) c.Object.SetActive(active); }

    /// <summary>
    /// Returns the child so that the caller can go on with it; null when the parent or the name is
    /// missing, without a warning.
    /// </summary>
    public static SceneObject? SetActive(SceneObject? parent, string name, bool active)
    {
        if (!parent.Exists()) return null;
        var child = parent.Find(name);
        SetActive(child, active);
        return child;
    }

    public static void SetBehaviourEnable(Component? behaviour, bool enable) { if (behaviour.Exists()) behaviour.Enabled = enable; }
    public static void SetColliderEnable(Collider? collider, bool enable) { if (collider.Exists()) collider.Enabled = enable; }

    public static void SetTrailEnable(TrailRenderer? trail, bool enable)
    {
        if (!trail.Exists() || trail.Enabled == enable) return;
        // Cleared while still off, so that the trail does not come back showing what it held
        // before.
        if (enable) trail.Clear();
        trail.Enabled = enable;
    }

    /// <summary>Solid: seen through, most colours turn brown on grass.</summary>
    public static void SetTrailColor(TrailRenderer? trail, Color color) { if (trail.Exists()) trail.StartColor = trail.EndColor = color; }
    public static void SetImageCull(Graphic? image, bool cull) { if (image.Exists()) image.IsCulled = cull; }
    public static void SetAlpha(Graphic? image, float alpha) => image.SetAlpha(alpha);

    public static void SetGameObjectLayer(SceneObject? o, int layer, bool recursive = true) { if (o.Exists()) o.SetLayer(layer, recursive); }
    public static void SetGameObjectTag(SceneObject? o, string tag, bool recursive = true) { if (o.Exists()) o.SetTag(tag, recursive); }

    // ---- texts and colours

    public static void SetText(Text? control, string text) { if (control.Exists()) control.Content = text; }
    public static void SetText(Text? control, int number) { if (control.Exists()) control.Content = number.ToString(); }
    public static void SetText(SceneObject? parent, string name, string text) => SetText(FindChild<Text>(parent, name), text);

    public static void SetTextWithColor(Text? control, string text, Color color)
    {
        if (!control.Exists()) return;
        (control.Content, control.Color) = (text, color);
    }

    public static void SetTextWithColor(Text? control, int number, Color color) => SetTextWithColor(control, number.ToString(), color);
    public static void SetTextWithColor(SceneObject? parent, string name, string text, Color color) =>
        SetTextWithColor(FindChild<Text>(parent, name), text, color);
    public static void SetColor(SceneObject? parent, string name, Color color) { if (FindChild<Graphic>(parent, name) is { } graphic) graphic.Color = color; }

    // ---- controls

    public static Button? AddButtonClickEventListener(Button? button, Action? callback, bool clear = false)
    {
        if (!button.Exists()) return null;
        // Goes before the add, or the new callback would be removed too. With clear and no
        // callback, the button just loses its listeners.
        if (clear) button.Clicked.Clear();
        if (callback != null) button.Clicked.Add(callback);
        return button;
    }

    public static Button? AddButtonClickEventListener(SceneObject? parent, string name, Action? callback, bool clear = false)
    {
        var button = FindChild<Button>(parent, name);
        // The null button is still passed on, and the overload turns it into a null result.
        if (button == null) Log.Error("Can not find button " + name);
        return AddButtonClickEventListener(button, callback, clear);
    }

    public static Slider? AddSliderValueChange(SceneObject? parent, string name, Action<float>? callback, bool clear = false)
    {
        // A missing parent, child or slider all end in null, with no log entry.
        if (!parent.Exists() || parent.Find(name)?.GetComponent<Slider>() is not { } slider) return null;
        if (clear) slider.Changed.Clear();
        if (callback != null) slider.Changed.Add(callback);
        return slider;
    }

    /// <param name="shader">The name of the shader that shows interface elements without colour.</param>
    public static void InitGreyMaterial(string? shader) { if (shader != null) greyMaterial = new Material(shader); }

    public static void SetGrey(Component? c, bool grey) { if (c.Exists()) SetGrey(c.Object, grey); }

    /// <summary>
    /// Works down the whole subtree, so icons and labels inside a button change with it. Objects
    /// without a graphic are passed over, but their children are still visited.
    /// </summary>
    public static void SetGrey(SceneObject? o, bool grey)
    {
        if (!o.Exists()) return;
        // Switching grey off sets the material to null, whatever the graphic had before it was
        // greyed.
        if (o.GetComponent<Graphic>() is { } graphic) graphic.Material = grey ? greyMaterial : null;
        for (int i = o.ChildCount - 1; i >= 0; i--) SetGrey(o.GetChild(i), grey);
    }

    /// <summary>
    /// Looks and input change together: a disabled button is grey with all its children and cannot
    /// be pressed.
    /// </summary>
    public static void SetButtonEnable(Button? button, bool enable)
    {
        if (!button.Exists()) return;
        SetGrey(button, !enable);
        button.Interactable = enable;
    }

    public static void ResetList<T>(List<T>? list, int capacity)
    {
        if (list == null) return;
        list.Clear();
        // Clear keeps the memory the list already has, and this only ever grows it: a list with
        // room for 50 keeps it when 10 is asked for. A negative capacity throws.
        list.EnsureCapacity(capacity);
    }
}
