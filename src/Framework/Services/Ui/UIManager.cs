/*
 * Opens, refreshes and closes windows, holding at most one entry for a path in allUIPages. A path
 * goes from absent, to null while its asset loads, to a window once Open has built it, and
 * OnHideWindow makes it absent again. Initialize starts CoInitialize, which loads the root and
 * makes one parent object per layer; windows need these parents, so wait for IsInitialized before
 * showing one. Confirm questions share one window path and pass through the waitingConfirms queue,
 * so they appear one after another.
 */
using System.Collections;
using System.Numerics;
using Engine;
using Engine.Platform;
using Engine.Ui;

namespace Framework;

public enum EUIOption : byte { Undefine, Show, Refresh, Hide, Max }

/// <summary>Opens, refreshes and closes windows by their asset path.</summary>
public sealed class UIManager : Component, IManager
{
    const string RootPath = "data/ui/ui_root.prefab", ConfirmPath = "data/ui/ui_confirm.prefab";
    const float DesignRatio = 16f / 9;

    // A path without a window is one whose asset is loading.
    readonly Dictionary<string, UIBaseWindow?> allUIPages = [];
    /// <summary>
    /// Filled by CoInitialize with one stretched child of the canvas per layer; GetWindowParent
    /// reads it.
    /// </summary>
    readonly Dictionary<EUILayer, SceneObject> allLayerObjects = [];
    readonly Queue<UIParam> waitingConfirms = new();
    SceneObject? uiRoot, _uiCanvas;
    Camera? _mainCamera;
    Canvas? canvas;

    public bool IsInitialized { get; private set; }
    /// <summary>Height by width of the screen, 1 at 16:9.</summary>
    public float DisplayRaito { get; set; } = 1;
    public bool IsBigThanDesignResolution => (float)Screen.Height / Screen.Width > DesignRatio;
    public SceneObject? UiCanvas => _uiCanvas;
    public Vector2 canvasSize => canvas?.Size ?? Vector2.Zero;
    /// <summary>
    /// The camera found is kept until it no longer exists, as after a change of scene, and is then
    /// looked up again.
    /// </summary>
    public Camera? mainCamera => _mainCamera.Exists() ? _mainCamera : _mainCamera = Camera.Main;

    // ---- life

    public void Initialize()
    {
        Object.KeepAcrossScenes();
        StopTasks();
        // A screen of 1080 x 2400 gives 2.222 / 1.778 = 1.25.
        DisplayRaito = (float)Screen.Height / Screen.Width / DesignRatio;
        Run(CoInitialize());
    }

    IEnumerator CoInitialize()
    {
        bool failed = false;
        ResourceManager.Instance.LoadAsync(RootPath, (_, info) =>
        {
            uiRoot = info.Instantiate();
            failed = uiRoot == null;
        }, (_, _) => failed = true);
        // The load answers through callbacks, so this waits frame by frame for either outcome. A
        // root that loads but cannot be instantiated sets failed as well, or the loop would never
        // end.
        while (uiRoot == null)
        {
            if (failed)
            {
                // Without it nothing can ever be shown: better a plain message than a blank window for ever.
                GameWindow.FailWithout(RootPath);
                yield break;
            }
            yield return null;
        }
        uiRoot.KeepAcrossScenes();
        uiRoot.GetOrAddComponent<UIRootHelper>();
        canvas = uiRoot.GetComponentInChildren<Canvas>();
        if (canvas != null)
        {
            _uiCanvas = canvas.Object;
            // Max only marks the end and gets no object of its own.
            for (var layer = EUILayer.Layer_0; layer < EUILayer.Max; layer++)
            {
                var parent = new SceneObject("layer_object", _uiCanvas) { Layer = _uiCanvas.Layer };
                parent.AddComponent<UiRect>().Stretch();
                allLayerObjects[layer] = parent;
            }
            allUIPages.Clear();
            // The layer objects just made are among these children too; having no UIBaseWindow,
            // they are skipped. Windows that came with the root are entered under their object's
            // name and start hidden.
            foreach (var child in _uiCanvas.Children)
            {
                if (child.GetComponent<UIBaseWindow>() is not { } window) continue;
                child.SetActive(false);
                window.Enabled = false;
                if (!allUIPages.TryAdd(child.Name, window)) CLogger.Log(ELoggerLevel.Error, "UIManager CoInitialize the page name is exist {0}", child.Name);
            }
        }
        IsInitialized = true;
    }

    public void UnInitialize()
    {
        // With the entries gone, a load that ends later finds no place in Open and releases its
        // asset.
        allUIPages.Clear();
        waitingConfirms.Clear();
        if (uiRoot.Exists()) uiRoot.Destroy();
        uiRoot = null;
    }

    public void OnAppFocus(bool focus, float time)
    {
        // Only gaining the focus is passed on. Entries still loading are null and fall out at the
        // Exists check.
        if (!focus) return;
        // Over a copy: windows may show or hide others here.
        foreach (var window in allUIPages.Values.ToArray())
            if (window.Exists()) window.OnGetFocus();
    }

    // ---- windows

    public bool SendEvent(EUIOption option, string uiName, UIParam? param = null) => option switch
    {
        EUIOption.Show => OnShowWindow(uiName, param),
        EUIOption.Refresh => OnRefreshWindow(uiName, param),
        EUIOption.Hide => OnHideWindow(uiName, param),
        _ => false,
    };

    /// <summary>True when a load was started; a window that is open already is refreshed.</summary>
    public bool OnShowWindow(string uiName, UIParam? param = null)
    {
        if (allUIPages.ContainsKey(uiName))
        {
            OnRefreshWindow(uiName, param);
            return false;
        }
        // The entry must be there before the load starts, because Open accepts a result only for a
        // path whose entry is null.
        allUIPages[uiName] = null;
        ResourceManager.Instance.LoadSync(uiName, (_, info) => Open(uiName, info, param), (_, errorCode) =>
        {
            CLogger.Log(ELoggerLevel.Error, "the window {0} cannot be loaded ({1})", uiName, errorCode);
            // If the window was hidden during the load, nobody waits for it any more, so the
            // failure is logged but goes no further.
            if (!allUIPages.TryGetValue(uiName, out var window) || window != null) return;
            allUIPages.Remove(uiName);
            GameWindow.FailWithout(uiName); // who asked for it has often closed his own window, or waits for this one
        });
        return true;
    }

    void Open(string uiName, ResourceInfo info, UIParam? param)
    {
        // Drops a result that is no longer wanted. Show, Hide, Show on one path can start two
        // loads: the first to finish fills the entry, the second finds a window there and is
        // released. After Show and Hide alone there is no entry at all.
        if (!allUIPages.TryGetValue(uiName, out var open) || open != null)
        {
            info.Release();
            return;
        }
        // The layer is known only from the window component, so the object is made under the
        // canvas first and moved to its layer below.
        var made = info.Instantiate(_uiCanvas);
        if (made == null || made.GetComponent<UIBaseWindow>() is not { } window)
        {
            CLogger.Log(ELoggerLevel.Error, "{0} is no window", uiName);
            made?.Destroy();
            allUIPages.Remove(uiName);
            return;
        }
        made.GetOrAddComponent<UiRect>().Stretch();
        made.SetParent(GetWindowParent(window.layer), keepWorldPlace: false);
        // Entered before OnShow runs, so that a window which hides or refreshes itself there is
        // found.
        allUIPages[uiName] = window;
        // Set before the object becomes active, so the values are there by the time OnShow runs.
        window.SetParam(param);
        made.SetActive(true);
        window.Enabled = true;
        Guard.Call(window, static w => w.OnShow());
        Host.OnWindow(EUIOption.Show, uiName);
    }

    public bool OnRefreshWindow(string uiName, UIParam? param = null)
    {
        // A path that is unknown, still loading or inactive gives false, and the param is not kept
        // for later.
        if (!allUIPages.TryGetValue(uiName, out var window) || window is not { IsActive: true }) return false;
        window.SetParam(param);
        window.RefreshImpl();
        // The values last only for RefreshImpl; those given at opening are replaced by null here,
        // too.
        window.SetParam(null);
        return true;
    }

    /// <summary>
    /// True only when an active window was closed. For a path still loading it gives false, yet
    /// removing the entry cancels the opening.
    /// </summary>
    public bool OnHideWindow(string uiName, UIParam? param = null)
    {
        bool closed = allUIPages.TryGetValue(uiName, out var window) && window is { IsActive: true };
        if (closed)
        {
            Host.OnWindow(EUIOption.Hide, uiName);
            window!.SetParam(param);
            Guard.Call(window, static w => w.OnHide());
            window.Object.Destroy();
        }
        // Removed only after OnHide, so during that call the path still counts as showing.
        allUIPages.Remove(uiName);
        // The next question comes one frame later, and ShowWaitingConfirm checks again then, since
        // another may have been opened in the meantime.
        if (uiName == ConfirmPath && waitingConfirms.Count > 0) Tasks.AfterFrames(1, ShowWaitingConfirm, this);
        return closed;
    }

    public void CloseAll(ISet<string>? excepts = null)
    {
        // The windows whose questions wait for their turn close, too.
        if (excepts?.Contains(ConfirmPath) != true) waitingConfirms.Clear();
        // A copy of the names, as each OnHideWindow removes its entry from the dictionary.
        var names = allUIPages.Keys.ToArray();
        for (int i = names.Length - 1; i >= 0; i--)
            if (excepts?.Contains(names[i]) != true) OnHideWindow(names[i]);
    }

    /// <summary>
    /// Null means either unknown or still loading; IsViewShowing tells the two apart, being true
    /// for a path that loads.
    /// </summary>
    public UIBaseWindow? GetUIBaseWindow(string uiName) => allUIPages.GetValueOrDefault(uiName);
    public bool IsViewShowing(string name) => allUIPages.ContainsKey(name);

    /// <summary>A second question waits until the first is answered.</summary>
    public void ShowConfirm(ConfirmParam param)
    {
        if (param.content == null) return;
        // Queued even when nothing is open, which keeps the order. Asked A, B, C in a row: A is
        // taken out at once, B and C wait, and closing A brings B.
        waitingConfirms.Enqueue(UIParam.Require("param", param));
        ShowWaitingConfirm();
    }

    /// <summary>Whoever asked has gone: neither the open question nor one that waits is asked any more.</summary>
    public void DropConfirms()
    {
        // Cleared before the hide, or OnHideWindow would find a waiting question and plan to show
        // it.
        waitingConfirms.Clear();
        OnHideWindow(ConfirmPath);
    }

    void ShowWaitingConfirm()
    {
        // An entry that is still loading blocks the next question as well, so two are never under
        // way together.
        if (!allUIPages.ContainsKey(ConfirmPath) && waitingConfirms.TryDequeue(out var param)) OnShowWindow(ConfirmPath, param);
    }

    SceneObject? GetWindowParent(EUILayer layer)
    {
        if (allLayerObjects.TryGetValue(layer, out var parent)) return parent;
        CLogger.Log(ELoggerLevel.Error, "Get Window parent faield, layer = {0}", layer);
        return _uiCanvas;
    }

    // ---- places

    public bool IsObjectInViewport(Vector3 worldPos) => mainCamera?.WorldToViewport(worldPos) is { X: >= 0 and <= 1, Y: >= 0 and <= 1 };

    /// <summary>
    /// Goes from world to screen by the main camera, then from screen to the parent's local space
    /// by the canvas. Without a camera the result is zero, which looks the same as a real position
    /// at the origin.
    /// </summary>
    public Vector3 ConvertWorldPos2UIPos(Vector3 worldPos, UiRect parent)
    {
        if (mainCamera is not { } camera) return Vector3.Zero;
        var screen = camera.WorldToScreen(worldPos);
        return new(ConvertInputPos2UIPos(new(screen.X, screen.Y, 0), parent), 0);
    }

    /// <summary>
    /// The Z of the input is ignored.
    /// </summary>
    public Vector2 ConvertInputPos2UIPos(Vector3 inputPos, UiRect parent)
    {
        if (canvas == null || !parent.Exists()) return Vector2.Zero;
        var local = parent.Object.ToLocal(canvas.ScreenToWorld(new(inputPos.X, inputPos.Y)));
        return new(local.X, local.Y);
    }
}

/// <summary>Says whether the design is scaled by the window's width or height; the canvas itself fits both.</summary>
public sealed class UIRootHelper : Component
{
    /// <summary>0 by width, 1 by height.</summary>
    public float matchWidthOrHeight { get; private set; }

    protected override void Created() => Init();

    public void Init()
    {
        // For a 9:16 design, a 1080 x 2400 screen has 2.22 > 1.78 and gives 0; an equal ratio
        // gives 1. The value is not followed afterwards: call Init again when the screen changes.
        matchWidthOrHeight = (float)Screen.Height / Screen.Width > Canvas.DesignSize.Y / Canvas.DesignSize.X ? 0 : 1;
    }
}
