/*
 * Fills a question box from one ConfirmParam, slides it in, and passes the player's choice to the
 * matching callback. OnShow starts the movement, then sets texts, buttons and the optional picture
 * or 3D object; the click handlers all end in Answer, which normally slides the box out and hides
 * it. The param field carries the callbacks from OnShow to the clicks. MoveIn and MoveOut are
 * static and keep no state, so UIGetKey moves its own board with them.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>The one question box: up to two large buttons, and room for a picture. The answer goes to the asker's callbacks.</summary>
public sealed class UIConfirm : UIWindow
{
    /// <summary>
    /// These replace only null; an empty text is shown as it is.
    /// </summary>
    const string DefaultTitle = "重要提示", DefaultButton = "我知道了";
    const float Dim = 200 / 255f, Time = 0.3f, PlainHeight = 150;

    Text? title, content, orangeConfirmContent, orangeConfirmDescription, blueConfirmContent, blueConfirmDescription;
    SceneObject? orangeButton, blueButton, orangeAdIcon, blueAdIcon, contentObject, touchBlock, closeBtn, imageObject, blueContent;
    Image? bg, showImage, shadow;
    RawImage? showRawImage;
    ConfirmParam param;

    public override void OnShow()
    {
        MoveIn(contentObject, bg, closeBtn, touchBlock);
        // Without a "param" the board still comes in, but no text, button or picture is set.
        if (!TryGetParam("param", out param)) return;
        Util.SetText(title, param.title ?? DefaultTitle);
        Util.SetText(content, param.content ?? "");
        ShowButton(orangeButton, orangeConfirmContent, orangeConfirmDescription, orangeAdIcon, param.hideOrange,
            param.orangeConfirmContent, param.orangeConfirmDescription, param.orangeContentLineSpacing, param.isOrangeAdIcon,
            new(param.orangeWidth, param.orangeHeight));
        ShowButton(blueButton, blueConfirmContent, blueConfirmDescription, blueAdIcon, param.hideBlue,
            param.blueConfirmContent, param.blueConfirmDescription, param.blueContentLineSpacing, param.isBlueAdIcon,
            new(param.blueWidth, param.blueHeight));
        if (blueContent?.GetComponent<LinearLayout>() is { } lines) lines.Spacing = param.blueDescSpacing;

        Util.SetActive(imageObject, param.showImage != null || param.showRawImage);
        Util.SetActive(showImage, param.showImage != null);
        // Has to come before ShowObject, which does nothing while the raw image is inactive.
        Util.SetActive(showRawImage, param.showRawImage);
        var info = param.renderObjectInfo;
        bool hasObject = param.showRawImage && info.renderObject.Exists();
        // Set ahead of the return below, so that a box without an object also gets its shadow
        // switched off.
        Util.SetActive(shadow, hasObject && info.showShadow);
        if (!hasObject) return;
        ShowObject(info);
        if (shadow != null && info.showShadow) (shadow.Rect.Size, shadow.Object.LocalPosition) = (info.shadowSize, new(info.shadowPosition, 0));
    }

    /// <summary>The screen darkens, then the board comes; until it has arrived nothing can be pressed.</summary>
    internal static void MoveIn(SceneObject? board, Image? veil, SceneObject? closeBtn, SceneObject? touchBlock)
    {
        Util.SetActive(touchBlock, true);
        veil.SetAlpha(0);
        veil?.FadeTo(Dim, Time);
        // The delay lets the veil finish first: with Time at 0.3 the board sets off at 0.3 and
        // arrives at 0.6 seconds. It starts from wherever it lies, which after MoveOut is 2000
        // above its place.
        board?.LocalMoveTo(Vector3.Zero, Time).Delay(Time).Ease(Ease.OutBack).OnComplete(() =>
        {
            Util.SetActive(closeBtn, true);
            Util.SetActive(touchBlock, false);
        });
    }

    internal static void MoveOut(SceneObject? board, Image? veil, SceneObject? touchBlock, Action gone)
    {
        Util.SetActive(touchBlock, true);
        veil?.FadeTo(0, Time);
        // Ends a MoveIn that is still under way, which would pull the board the other way. The
        // callback hangs on the board's tween, so with a null board it is never called.
        board?.StopTweens();
        board?.LocalMoveTo(new(0, 2000, 0), Time).Ease(Ease.InBack).OnComplete(gone);
    }

    static void ShowButton(SceneObject? button, Text? text, Text? description, SceneObject? adIcon, bool hidden, string? says, string? explains,
        float lineSpacing, bool hasAd, Vector2 size)
    {
        Util.SetActive(button, !hidden);
        Util.SetText(text, says ?? DefaultButton);
        // Zero counts as not given, as it does for the size below: a size of (0, 200) keeps the
        // present width and sets only the height.
        if (text != null) text.LineSpacing = lineSpacing == 0 ? 1 : lineSpacing;
        Util.SetText(description, explains ?? "");
        Util.SetActive(description, explains != null);
        Util.SetActive(adIcon, hasAd);
        if (button?.GetComponent<UiRect>() is not { } rect) return;
        if (button.GetComponent<LinearLayout>() is { } layout) layout.ChildAlign = hasAd ? TextAlign.MiddleLeft : TextAlign.MiddleCenter;
        // A higher button carries a higher icon.
        if (hasAd && size.Y > PlainHeight && adIcon?.GetComponent<UiRect>() is { } icon) icon.Height += size.Y - PlainHeight;
        rect.Size = new(size.X == 0 ? rect.Width : size.X, size.Y == 0 ? rect.Height : size.Y);
    }

    /// <summary>
    /// Exchanges only the object on display, taken from a parameter of its own; texts, buttons and
    /// shadow stay as OnShow left them.
    /// </summary>
    public override void RefreshImpl() { if (TryGetParam("renderObjectInfo", out ConfirmParam.RenderObjectInfo info)) ShowObject(info); }

    void ShowObject(in ConfirmParam.RenderObjectInfo info)
    {
        if (showRawImage is not { Object.ActiveSelf: true } picture || picture.GetComponent<UI3DEffect>() is not { } view || !info.renderObject.Exists())
            return;
        picture.Rect.Size = info.size;
        picture.Object.LocalScale = info.scale;
        view.SetOrthographic(!info.isPerspective);
        info.renderObject.LocalEuler = info.rotation;
        view.SetRenderObject(info.renderObject, info.position);
        view.SetRotation(MathExtra.Euler(info.cameraRotation));
        // A field of view means nothing to an orthographic camera, so it is set only for
        // perspective.
        if (info.isPerspective) view.SetFieldOfView(info.fieldofView);
    }

    // ---- answers

    void OnOrangeConfirmClick() => Answer(param.orangeConfirmCallback, param.lateClose);
    void OnBlueConfirmClick() => Answer(param.blueConfirmCallback, param.lateClose);
    void OnCancelClick() => Answer(param.cancelCallback, false);

    /// <summary>
    /// The callback runs at once, while the board is still leaving; the window is hidden only when
    /// that move ends. With staysOpen the board remains and touches stay blocked, so hiding the
    /// window is left to the asker.
    /// </summary>
    void Answer(Action? callback, bool staysOpen)
    {
        if (staysOpen) Util.SetActive(touchBlock, true);
        else MoveOut(contentObject, bg, touchBlock, static () => Hide(DefineUIName.UI_CONFIRM));
        callback?.Invoke();
    }
}
