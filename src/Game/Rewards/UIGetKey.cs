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

    /// <summary>The car that the key opens; none when all its cars are his.</summary>
    public static CarConfigItem? CarOf(int key) => Tables.carConfig.dataLst.FindLast(car => car.propId == key && Data.GetCar(car.id) == null);

    /// <param name="leave">Closes the windows of the room when the player goes to the car that the key opens.</param>
    public static void Open(int key, Action leave)
    {
        var param = UIParam.Require("keyId", key);
        if (CarOf(key) is { } car) param.Push("callback", (bool goes) =>
        {
            if (!goes) return;
            leave();
            UIGameCarFix.GoTo(car.id);
        });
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
