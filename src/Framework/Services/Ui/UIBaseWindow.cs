using System.Collections;
using Engine;
using Engine.Ui;

namespace Framework;

public enum EUILayer : byte { Layer_0, Layer_1, Layer_2, Layer_3, Max }

/// <summary>
/// Base of every window. Its life: AwakeImpl, InitStaticLanguage, OnEnableImpl, OnShow, StartImpl, RefreshImpl, then UpdateImpl each step,
/// OnHide, OnDisableImpl, OnDestroyImpl.
/// </summary>
public abstract class UIBaseWindow : Component
{
    UIParam? uiParam;
    ClipPlayer? animation;

    /// <summary>False during the first half second, so that a double tap does not press what has just appeared.</summary>
    public bool CanClick { get; private set; }

    protected EUILayer _layer;
    public EUILayer layer => _layer;

    public virtual string UIName => "";
    protected abstract void AwakeImpl();
    protected virtual void InitStaticLanguage() { }
    public virtual void RefreshImpl() { }
    protected abstract void StartImpl();
    protected abstract void OnDestroyImpl();
    protected virtual void OnEnableImpl() { }
    protected virtual void OnDisableImpl() { }
    protected virtual void UpdateImpl() { }
    public virtual void OnGetFocus() { }
    public abstract void OnShow();
    public abstract void OnHide();

    protected override void Created()
    {
        Run(GuardClicks());
        AwakeImpl();
        InitStaticLanguage();
        animation = GetComponent<ClipPlayer>();
    }

    IEnumerator GuardClicks()
    {
        CanClick = false;
        yield return Wait.Seconds(0.5f);
        CanClick = true;
    }

    protected override void Started()
    {
        StartImpl();
        RefreshImpl();
    }

    protected override void Activated() => OnEnableImpl();
    protected override void Deactivated() => OnDisableImpl();
    protected override void Updated() => UpdateImpl();

    protected override void Destroyed()
    {
        CanClick = false;
        OnDestroyImpl();
    }

    public void SetParam(UIParam? param) => uiParam = param;
    protected bool HasParam => uiParam != null;

    public bool TryGetParam<T>(string paramName, out T result)
    {
        result = default!;
        return uiParam != null && uiParam.Get(paramName, out result);
    }

    public void PlayAnimation(string name) => animation?.Play(name);

    /// <summary>A task that ends when the load has answered; a failed load answers with nothing, and a window that has gone is not asked.</summary>
    public IEnumerator LoadResource(string path, Action<ResourceInfo?>? callback)
    {
        bool done = false;
        ResourceManager.Instance.LoadSync(path, (_, info) =>
        {
            done = true;
            if (callback != null && this.Exists()) callback(info);
            else info.Release();
        }, (_, _) =>
        {
            done = true;
            if (this.Exists()) callback?.Invoke(null);
        });
        while (!done) yield return null;
    }

    /// <summary>Without the wanted picture the asset's own shows.</summary>
    public void SetTexture(RawImage? rawImage, string? texturePath) => Util.SetTexture(rawImage, texturePath, () => rawImage.SetAlpha(1));

    protected override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        _layer = ((UIBaseWindow)source)._layer;
    }
}
