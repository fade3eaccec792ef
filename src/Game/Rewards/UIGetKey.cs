using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>A key was won: names it, and asks whether to go and unlock its car now.</summary>
public sealed class UIGetKey : UIGameLoadModelWindow
{
    const int KeyToItem = 2758;
    const float TurnTime = 4;

    Text? content;
    RawImage? showRawImage;
    SceneObject? contentObject, closeBtn, touchBlock;
    Image? bg;
    Action<bool>? callback;

    /// <param name="answered">Hears whether the player goes to the car that the key opens; without it there is none.</param>
    public static void Open(int key, Action<bool>? answered)
    {
        var param = UIParam.Require("keyId", key);
        if (answered != null) param.Push("callback", answered);
        Show(DefineUIName.UI_GET_KEY, param);
    }

    public override void OnHide() { }

    public override void OnShow()
    {
        UIConfirm.MoveIn(contentObject, bg, closeBtn, touchBlock);
        Global.PlayAudio(DetailWindow.Fanfare, false, null);
        if (!TryGetParam("keyId", out int keyId)) return;
        Util.SetText(content, StringHelper.Format(LanguageConfig.GetValue(60038),
            LanguageConfig.GetValue(Tables.propConfig.GetItem(keyId)?.nameID ?? 0)));
        ShowKey(keyId - KeyToItem);
        // All its cars are his already: there is nowhere to go.
        if (!TryGetParam("callback", out callback)) SetText("contentObject/btn_unlock/text", 60039);
    }

    void ShowKey(int itemId)
    {
        if (Tables.itemConfig.GetItem(itemId) is not { } row || showRawImage?.GetComponent<UI3DEffect>() is not { } picture) return;
        LoadModel<ItemRenderObject>(new ItemEntity(row, DefineLayer.Default, 0, null), item =>
        {
            if (item.RenderObject is not { } view || !picture.Exists()) return;
            view.Object.LocalScale = new(0.2f);
            view.Object.RotateBy(new(0, 360, 0), TurnTime).Ease(Ease.Linear).Loops(-1);
            picture.SetRenderObject(view.Object, new(0, -4, 40));
        }, false, EEntityType.Item);
    }

    public void OnUnlockClick() => OnClose(true);
    public void OnCancelClick() => OnClose(false);

    void OnClose(bool goes)
    {
        UIConfirm.MoveOut(contentObject, bg, touchBlock, () =>
        {
            Hide(DefineUIName.UI_GET_KEY);
            callback?.Invoke(goes);
        });
    }
}
