/*
 * Renders a 3D object into a texture shown by a RawImage. Created reserves a slot number, and
 * Initialize builds the root, camera and render target on first use, called by SetRenderObject and
 * SetEffectPath. The root is no child of the image, so activation and destruction are passed on to
 * it by hand. Destroyed takes the rig down and gives the slot back for the next effect.
 */
using System.Numerics;
using Engine;
using Engine.Ui;

namespace Framework;

/// <summary>A live 3D object in a window's raw image: a camera of its own high above the world draws it, 40 units from the next one's.</summary>
public sealed class UI3DEffect : Component
{
    const float SlotWidth = 40, Height = 9999;

    static int count;
    static readonly Queue<int> unusedIndex = new(30);

    /// <summary>
    /// The slot numbers are static and outlive the components, so a reset has to start them again
    /// from 0.
    /// </summary>
    static UI3DEffect() => Runtime.AtReset(() =>
    {
        count = 0;
        unusedIndex.Clear();
    });

    public bool _isOrthographic;
    public int _layer;
    Camera? camera;
    int index;
    RenderTarget? _renderTarget;
    SceneObject? renderRoot, _renderObject;
    RawImage? rawImage;
    Quaternion localRotation = Quaternion.Identity;
    bool autoDestroy = true;

    public Camera? GetCamera() => camera;
    public SceneObject? GetRenderRoot() => renderRoot;
    public RenderTarget? RenderTarget => _renderTarget;
    public SceneObject? RenderObject => _renderObject;

    protected override void Created()
    {
        // Freed slots go first: with 0, 1 and 2 taken and 1 given back, the next effect gets 1,
        // and only after that 3.
        index = unusedIndex.TryDequeue(out int free) ? free : count++;
        rawImage = GetComponent<RawImage>();
        Object.SetLayer(Camera.HiddenLayer);
    }

    void Initialize()
    {
        if (renderRoot != null) return;
        // Takes over a rotation that SetRotation stored before the root existed.
        renderRoot = new SceneObject("ui_effect_render_object") { LocalRotation = localRotation };
        renderRoot.KeepAcrossScenes();
        camera = renderRoot.AddComponent<Camera>();
        (camera.Orthographic, camera.Far, camera.Near, camera.Order) = (_isOrthographic, 100, 0.3f, 1000);
        // Without a raw image there is nowhere to show the picture, so the camera stays off and
        // gets neither a place nor a target.
        if (rawImage == null) { camera.Enabled = false; return; }
        // Slot 2, for example, lies at x = 80.
        renderRoot.Position = new(index * SlotWidth, Height, 0);
        var size = rawImage.Rect.Size;
        _renderTarget?.Dispose();
        // A rectangle not laid out yet may have size 0; the target is then 1 by 1 pixel.
        camera.Target = _renderTarget = new RenderTarget(Math.Max(1, (int)size.X), Math.Max(1, (int)size.Y));
        rawImage.Texture = _renderTarget;
        if (!IsActive) renderRoot.SetActive(false);
        Tasks.AfterFrames(1, () => camera.LayerMask = ~(1u << Camera.HiddenLayer), camera);
    }

    /// <param name="autoDestroy">The object goes with this image, or when another takes its place.</param>
    public void SetRenderObject(SceneObject? obj, Vector3 position, bool autoDestroy = true)
    {
        Initialize();
        if (obj.Exists())
        {
            obj.SetParent(renderRoot, keepWorldPlace: false);
            obj.LocalPosition = position;
        }
        // The flag of the previous call decides about the previous object, so this comes before
        // both fields are overwritten. Passing the same object again does not destroy it.
        if (this.autoDestroy && _renderObject.Exists() && _renderObject != obj) _renderObject.Destroy();
        (_renderObject, this.autoDestroy) = (obj, autoDestroy);
        RefreshLayer();
    }

    public void SetEffectPath(string effectPath, Vector3 pos, Quaternion rotation, int layer)
    {
        Initialize();
        ResourceManager.Instance.LoadAsync(effectPath, (_, info) =>
        {
            // The image may have gone while the asset was loading; the reference is then given
            // back unused.
            if (!this.Exists()) { info.Release(); return; }
            if (info.Instantiate(null, this) is not { } made) return;
            SetRenderObject(made, pos);
            made.LocalRotation = rotation;
            SetLayer(layer);
        });
    }

    public void SetRotation(Quaternion rotation)
    {
        localRotation = rotation;
        if (renderRoot.Exists()) renderRoot.LocalRotation = rotation;
    }

    public void SetLayer(int layer)
    {
        // Skipping is enough for a new object too, since SetRenderObject has already applied the
        // current layer to it.
        if (layer == _layer) return;
        _layer = layer;
        RefreshLayer();
    }

    public void RefreshLayer()
    {
        // One bit for one layer: layer 5 gives a mask of 32.
        if (camera.Exists()) camera.LayerMask = 1u << (_layer % 32);
        Util.SetGameObjectLayer(_renderObject, _layer);
    }

    /// <summary>
    /// Read only when Initialize makes a camera, so it has to be set before the first object. The
    /// two setters below work the other way round and do nothing until there is a camera.
    /// </summary>
    public void SetOrthographic(bool value) => _isOrthographic = value;
    public void SetOrthographicCameraSize(float size) { if (camera.Exists()) camera.OrthographicSize = size; }
    public void SetFieldOfView(float degrees) { if (camera.Exists()) camera.FieldOfView = degrees; }

    public void SetRenderTexture(RenderTarget texture)
    {
        if (rawImage.Exists()) rawImage.Texture = texture;
        Object.SetActive(true);
    }

    /// <summary>
    /// Keeps the slot and the render target; the next SetRenderObject builds a new rig in the same
    /// place and replaces the target.
    /// </summary>
    public void Recycle()
    {
        if (renderRoot.Exists()) renderRoot.Destroy();
        (renderRoot, _renderObject, camera) = (null, null, null);
    }

    protected override void Activated() => Util.SetActive(renderRoot, true);
    protected override void Deactivated() => Util.SetActive(renderRoot, false);

    protected override void Destroyed()
    {
        _renderTarget?.Dispose();
        _renderTarget = null;
        // Moved out from under the root before Recycle destroys it, so an object handed in with
        // autoDestroy false outlives the image.
        if (!autoDestroy && _renderObject.Exists() && renderRoot != null && _renderObject.IsBelow(renderRoot)) _renderObject.SetParent(null);
        Recycle();
        rawImage = null;
        unusedIndex.Enqueue(index);
    }

    protected override void CopySettings(Component source, CopyMap map)
    {
        base.CopySettings(source, map);
        (_isOrthographic, _layer) = (((UI3DEffect)source)._isOrthographic, ((UI3DEffect)source)._layer);
    }
}
