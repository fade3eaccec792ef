using System.Numerics;
using Engine;
using Engine.Ui;

namespace Framework;

/// <summary>A live 3D object in a window's raw image: a camera of its own high above the world draws it, 40 units from the next one's.</summary>
public sealed class UI3DEffect : Component
{
    const float SlotWidth = 40, Height = 9999;

    static int count;
    static readonly Queue<int> _unusedIndex = new(30);

    static UI3DEffect() => Runtime.AtReset(() =>
    {
        count = 0;
        _unusedIndex.Clear();
    });

    public bool _isOrthographic;
    public int _layer;
    Camera? _camera;
    int _index;
    RenderTarget? _renderTarget;
    SceneObject? _renderRoot, _renderObject;
    RawImage? _rawImage;
    Quaternion _localRotation = Quaternion.Identity;
    bool _autoDestroy = true;

    public Camera? GetCamera() => _camera;
    public SceneObject? GetRenderRoot() => _renderRoot;
    public RenderTarget? RenderTarget => _renderTarget;
    public SceneObject? RenderObject => _renderObject;

    protected override void Created()
    {
        _index = _unusedIndex.TryDequeue(out int free) ? free : count++;
        _rawImage = GetComponent<RawImage>();
        Object.SetLayer(31);
    }

    void Initialize()
    {
        if (_renderRoot != null) return;
        _renderRoot = new SceneObject("ui_effect_render_object") { LocalRotation = _localRotation };
        _renderRoot.KeepAcrossScenes();
        _camera = _renderRoot.AddComponent<Camera>();
        (_camera.Orthographic, _camera.Far, _camera.Near, _camera.Order) = (_isOrthographic, 100, 0.3f, 1000);
        if (_rawImage == null) { _camera.Enabled = false; return; }
        _renderRoot.Position = new(_index * SlotWidth, Height, 0);
        var size = _rawImage.Rect.Size;
        _renderTarget?.Dispose();
        _camera.Target = _renderTarget = new RenderTarget(Math.Max(1, (int)size.X), Math.Max(1, (int)size.Y));
        _rawImage.Texture = _renderTarget;
        if (!IsActive) _renderRoot.SetActive(false);
        Tasks.AfterFrames(1, () => _camera.LayerMask = ~(1u << 31), _camera);
    }

    /// <param name="autoDestroy">The object goes with this image, or when another takes its place.</param>
    public void SetRenderObject(SceneObject? obj, Vector3 position, bool autoDestroy = true)
    {
        Initialize();
        if (obj.Exists())
        {
            obj.SetParent(_renderRoot, keepWorldPlace: false);
            obj.LocalPosition = position;
        }
        if (_autoDestroy && _renderObject.Exists() && _renderObject != obj) _renderObject.Destroy();
        (_renderObject, _autoDestroy) = (obj, autoDestroy);
        RefreshLayer();
    }

    public void SetEffectPath(string effectPath, Vector3 pos, Quaternion rotation, int layer)
    {
        Initialize();
        ResourceManager.Instance.LoadAsync(effectPath, (_, info) =>
        {
            if (!this.Exists()) { info.Release(); return; }
            if (info.Instantiate(null, this) is not { } made) return;
            SetRenderObject(made, pos);
            made.LocalRotation = rotation;
            SetLayer(layer);
        });
    }

    public void SetRotation(Quaternion rotation)
    {
        _localRotation = rotation;
        if (_renderRoot.Exists()) _renderRoot.LocalRotation = rotation;
    }

    public void SetLayer(int layer)
    {
        if (layer == _layer) return;
        _layer = layer;
        RefreshLayer();
    }

    public void RefreshLayer()
    {
        if (_camera.Exists()) _camera.LayerMask = 1u << _layer % 32;
        Util.SetGameObjectLayer(_renderObject, _layer);
    }

    public void SetOrthographic(bool value) => _isOrthographic = value;
    public void SetOrthographicCameraSize(float size) { if (_camera.Exists()) _camera.OrthographicSize = size; }
    public void SetFieldOfView(float degrees) { if (_camera.Exists()) _camera.FieldOfView = degrees; }

    public void SetRenderTexture(RenderTarget texture)
    {
        if (_rawImage.Exists()) _rawImage.Texture = texture;
        Object.SetActive(true);
    }

    public void Recycle()
    {
        if (_renderRoot.Exists()) _renderRoot.Destroy();
        (_renderRoot, _renderObject, _camera) = (null, null, null);
    }

    protected override void Activated() => Util.SetActive(_renderRoot, true);
    protected override void Deactivated() => Util.SetActive(_renderRoot, false);

    protected override void Destroyed()
    {
        _renderTarget?.Dispose();
        _renderTarget = null;
        if (!_autoDestroy && _renderObject.Exists() && _renderRoot != null && _renderObject.IsBelow(_renderRoot)) _renderObject.SetParent(null);
        Recycle();
        _rawImage = null;
        _unusedIndex.Enqueue(_index);
    }

    protected override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        (_isOrthographic, _layer) = (((UI3DEffect)source)._isOrthographic, ((UI3DEffect)source)._layer);
    }
}
