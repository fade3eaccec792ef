using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

// The small picture of the next box, or of the old man who digs for one.
partial class UIMain
{
    static readonly Vector3 BoxPlace = new(0, -3, 9);

    BoxInfo? curBox;
    bool isOpened;

    static bool IsReady(BoxInfo box) => box.Countdown <= 0;

    public void CheckBoxState()
    {
        Util.SetActive(this.box, "Progress", !Data.isBoxEmpty);
        (curBox, isOpened) = (null, false);
        if (Data.isBoxEmpty)
        {
            if (Tables.soldierConfig.GetItem(Digger) is not { } digger || !this.box.Exists()) return;
            bool hasBox = Data.PendingBox is { BoxId: > 0 };
            LoadOldManModel(this.box, digger, false, default, hasBox ? "idle_5" : "digging", hasBox ? ShowWithBox : ShowDigging);
            return;
        }
        foreach (var box in Data.boxDatas)
        {
            if (IsReady(box)) curBox = box;
            else
            {
                curBox ??= box;
                break;
            }
        }
        if (curBox == null || Tables.boxConfig.GetItem(curBox.BoxId) is not { } row) return;
        isOpened = IsReady(curBox);
        LoadBoxModel(this.box, row, BoxPlace, DefineAnimName.BoxIdle[isOpened ? 3 : 2], null);
        ShowBoxProgress(row);
    }

    void ShowBoxProgress(BoxConfigItem row)
    {
        if (boxFillAmount != null) boxFillAmount.FillAmount = Math.Clamp((row.time - curBox!.Countdown) / row.time, 0, 1);
    }

    void UpdateBox()
    {
        if (curBox == null || checkBoxInterval <= 1) return;
        checkBoxInterval = 0;
        if (Tables.boxConfig.GetItem(curBox.BoxId) is not { } row) return;
        ShowBoxProgress(row);
        if (isOpened || !IsReady(curBox)) return;
        isOpened = true;
        LoadBoxModel(box, row, BoxPlace, DefineAnimName.BoxOpen, null);
    }

    public void LoadOldManModel(SceneObject parent, SoldierConfigItem config, bool cache, Vector3 position, string animName,
        Action<BasePlayerRenderObject> onLoad)
    {
        Util.SetBehaviourEnable(Util.GetComponentInChild<RawImage>(parent), false);
        if (Util.GetComponentInChild<UI3DEffect>(parent) == null) return;
        var digger = new ShowMergePlayerEntity(config);
        digger.SetLocalScale(0.5f);
        LoadModel<ShowPlayerRenderObject>(digger, _ =>
        {
            digger.ForcePlayAnim(animName, true);
            if (digger.RenderObject is BasePlayerRenderObject view) onLoad(view);
        }, cache, EEntityType.Player);
    }

    UI3DEffect? ShowDigger(BasePlayerRenderObject digger, Vector3 place)
    {
        if (Util.GetComponentInChild<UI3DEffect>(box) is not { } view) return null;
        view.SetRenderObject(digger.Object, place);
        digger.Object.LocalEuler = new(0, 180, 0);
        Util.SetBehaviourEnable(view.GetComponent<RawImage>(), true);
        return view;
    }

    void ShowDigging(BasePlayerRenderObject digger) => ShowDigger(digger, new(0, -2.5f, 9));

    void ShowWithBox(BasePlayerRenderObject digger)
    {
        if (Tables.boxConfig.GetItem(Data.PendingBox.BoxId) is { } row) LoadBoxModel(box, row, default, DefineAnimName.BoxIdle[0], digger);
        ShowDigger(digger, new(0, -3.5f, 9))?.SetOrthographicCameraSize(7);
    }
}
