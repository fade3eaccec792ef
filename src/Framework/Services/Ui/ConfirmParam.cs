using System.Numerics;
using Engine;
using Engine.Ui;

namespace Framework;

/// <summary>What the shared two-button dialog says and does. What is left out keeps the dialog's own look.</summary>
public record struct ConfirmParam
{
    public string? content, title;
    public string? orangeConfirmContent, orangeConfirmDescription;
    public float orangeContentLineSpacing;
    public Action? orangeConfirmCallback;
    public string? blueConfirmContent, blueConfirmDescription;
    public float blueDescSpacing, blueContentLineSpacing;
    public Action? blueConfirmCallback, cancelCallback;
    public bool hideBlue, hideOrange;
    public float blueWidth, orangeWidth, blueHeight, orangeHeight;
    public bool showRawImage;
    public RenderObjectInfo renderObjectInfo;
    public Image? showImage;
    public bool isBlueAdIcon, isOrangeAdIcon;
    /// <summary>A press only blocks further touches; whoever asked closes the dialog.</summary>
    public bool lateClose;

    /// <summary>A 3D object in the dialog and how it is framed.</summary>
    public record struct RenderObjectInfo
    {
        public SceneObject? renderObject;
        public Vector3 position;
        public Vector2 size;
        public Vector3 rotation, scale;
        public bool isPerspective;
        public float fieldofView;
        public Vector3 cameraRotation;
        public bool showShadow;
        public Vector2 shadowSize, shadowPosition;
    }
}
