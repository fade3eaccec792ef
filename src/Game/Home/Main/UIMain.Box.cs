/*
 * Keeps the small 3D picture of the box on the home screen in step with the data. CheckBoxState
 * chooses what to show: the digger when no box is owned, otherwise the box from ShownBox with its
 * progress bar. UpdateBox then refreshes the bar and plays the opening once the countdown ends.
 * Both share curBox and isOpened, which CheckBoxState resets on each call.
 */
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

    /// <summary>The last of those that are ready, or else the one that counts down.</summary>
    static BoxInfo? ShownBox()
    {
        // The search ends at the first box that is not ready. Ready, ready, counting gives the
        // second; counting in first place gives that one; an empty list gives null.
        BoxInfo? shown = null;
        foreach (var owned in Data.boxDatas)
        {
            if (!owned.IsReady) return shown ?? owned;
            shown = owned;
        }
        return shown;
    }

    public void CheckBoxState()
    {
        Util.SetActive(box, "Progress", !Data.isBoxEmpty);
        (curBox, isOpened) = (null, false);
        if (Data.isBoxEmpty)
        {
            if (Tables.soldierConfig.GetItem(Digger) is not { } digger || !box.Exists()) return;
            bool hasBox = Data.PendingBox is { BoxId: > 0 };
            LoadOldManModel(box, digger, false, default, hasBox ? "idle_5" : "digging", hasBox ? ShowWithBox : ShowDigging);
            return;
        }
        curBox = ShownBox();
        if (curBox == null || Tables.boxConfig.GetItem(curBox.BoxId) is not { } row) return;
        // Remembers that the box was drawn as ready, so that UpdateBox plays the opening animation
        // only for one that becomes ready later.
        isOpened = curBox.IsReady;
        LoadBoxModel(box, row, BoxPlace, DefineAnimName.BoxIdle[isOpened ? 3 : 2], null);
        ShowBoxProgress(row);
    }

    void ShowBoxProgress(BoxConfigItem row)
    {
        // A full countdown gives 0 and a finished one 1; the clamp catches a countdown outside
        // that range. The caller must have set curBox.
        if (boxFillAmount != null) boxFillAmount.FillAmount = Math.Clamp((row.time - curBox!.Countdown) / row.time, 0, 1);
    }

    void UpdateBox()
    {
        // Does its work only when more than 1 has gathered in sinceBoxCheck, not on every call.
        if (curBox == null || sinceBoxCheck <= 1) return;
        sinceBoxCheck = 0;
        if (Tables.boxConfig.GetItem(curBox.BoxId) is not { } row) return;
        ShowBoxProgress(row);
        if (isOpened || !curBox.IsReady) return;
        isOpened = true;
        LoadBoxModel(box, row, BoxPlace, DefineAnimName.BoxOpen, null);
    }

    public void LoadOldManModel(SceneObject parent, SoldierConfigItem config, bool cache, Vector3 position, string animName,
        Action<BasePlayerRenderObject> onLoad)
    {
        // The image is off while the model loads; ShowDigger turns it on again once there is
        // something to show.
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
        // Chosen by CheckBoxState only when the pending box has an id above 0; the id is read
        // again here, after the digger has loaded.
        if (Tables.boxConfig.GetItem(Data.PendingBox.BoxId) is { } row) LoadBoxModel(box, row, default, DefineAnimName.BoxIdle[0], digger);
        ShowDigger(digger, new(0, -3.5f, 9))?.SetOrthographicCameraSize(7);
    }
}
