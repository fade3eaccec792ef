using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

// The small picture of the next box, or of the old man who digs for one.
partial class UIMain
{
    static readonly Vector3 BoxPlace = new(0, -3, 9);

    BoxInfo? _curBox;
    bool _isOpened;

    static bool IsReady(BoxInfo box) => box.Countdown <= 0;

    public void CheckBoxState()
    {
        Util.SetActive(_box, "Progress", !Data.isBoxEmpty);
        (_curBox, _isOpened) = (null, false);
        if (Data.isBoxEmpty)
        {
            if (Tables.soldierConfig.GetItem(Digger) is not { } digger || !_box.Exists()) return;
            bool hasBox = Data.PendingBox is { BoxId: > 0 };
            LoadOldManModel(_box, digger, false, default, hasBox ? "idle_5" : "digging", hasBox ? ShowWithBox : ShowDigging);
            return;
        }
        foreach (var box in Data.boxDatas)
        {
            if (IsReady(box)) _curBox = box;
            else
            {
                _curBox ??= box;
                break;
            }
        }
        if (_curBox == null || Tables.boxConfig.GetItem(_curBox.BoxId) is not { } row) return;
        _isOpened = IsReady(_curBox);
        LoadBoxModel(_box, row, BoxPlace, DefineAnimName.BoxIdle[_isOpened ? 3 : 2], null);
        ShowBoxProgress(row);
    }

    void ShowBoxProgress(BoxConfigItem row) { if (_boxFillAmount != null) _boxFillAmount.FillAmount = Math.Clamp((row.time - _curBox!.Countdown) / row.time, 0, 1); }

    void UpdateBox()
    {
        if (_curBox == null || _checkBoxInterval <= 1) return;
        _checkBoxInterval = 0;
        if (Tables.boxConfig.GetItem(_curBox.BoxId) is not { } row) return;
        ShowBoxProgress(row);
        if (_isOpened || !IsReady(_curBox)) return;
        _isOpened = true;
        LoadBoxModel(_box, row, BoxPlace, DefineAnimName.BoxOpen, null);
    }

    public void LoadOldManModel(SceneObject parent, SoldierConfigItem config, bool cache, Vector3 position, string animName, Action<BasePlayerRenderObject> onLoad)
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
        if (Util.GetComponentInChild<UI3DEffect>(_box) is not { } view) return null;
        view.SetRenderObject(digger.Object, place);
        digger.Object.LocalEuler = new(0, 180, 0);
        Util.SetBehaviourEnable(view.GetComponent<RawImage>(), true);
        return view;
    }

    void ShowDigging(BasePlayerRenderObject digger) => ShowDigger(digger, new(0, -2.5f, 9));

    void ShowWithBox(BasePlayerRenderObject digger)
    {
        if (Tables.boxConfig.GetItem(Data.PendingBox.BoxId) is { } row) LoadBoxModel(_box, row, default, DefineAnimName.BoxIdle[0], digger);
        ShowDigger(digger, new(0, -3.5f, 9))?.SetOrthographicCameraSize(7);
    }
}
