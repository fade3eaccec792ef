/*
 * Leads from the offer of a trial drive to the start of the battle. OnShow checks the car and
 * fills in texts and model; OnAccept goes straight to CarTrialStart when the trial is free of ads,
 * or else through Breaks.Offer; CarTrialStart records the drive and starts the battle. The carId
 * field links these steps, and -1 in it means that there is no car to drive.
 */
using Engine;
using Engine.Ui;
using Framework;
using SDK;

namespace Game;

/// <summary>One battle in a car that the player does not own. Enough of them win it.</summary>
public sealed class UIGameCarTrial : UIGameLoadModelWindow
{
    const string Offer = "VIDEO_CAR_TRIAL";

    int carId = -1, grade;
    bool isAdFree;
    Text? text1, text4;
    SceneObject? contentObject, touchBlock, closeBtn;
    Image? bg;
    RawImage? rawImage;
    Button? adBtn;

    public static void Open(int carId) => Show(DefineUIName.UI_GAME_CAR_TRIAL, UIParam.Require("carId", carId));

    protected override void AwakeImpl()
    {
        OnClick("contentObject/closeBtn", OnClose);
        OnClick("contentObject/adBtn", OnAccept);
    }

    public override void OnShow()
    {
        UIConfirm.MoveIn(contentObject, bg, closeBtn, touchBlock);
        if (!TryGetParam("carId", out carId) || Tables.carConfig.GetItem(carId) is not { } row)
        {
            // An id without a configuration row may have been stored by the test above; -1 makes
            // OnAccept do nothing.
            carId = -1;
            Util.SetActive(closeBtn, true);
            return;
        }
        grade = row.propId - PropConfigItem.BlueKey + 1; // as its key: blue, golden, purple
        Report("show");
        isAdFree = Data.IsAdFreeTrial;
        if (isAdFree && adBtn is { Object.ChildCount: > 0 }) adBtn.Object.GetChild(0).SetActive(false);
        Util.SetText(text1, StringHelper.Format(LanguageConfig.GetValue(10072), row.unlockCount, LanguageConfig.GetValue(row.name)));
        Util.SetText(text4, StringHelper.Format("{0}/{1}", Data.GetCarTrialCount(carId), row.unlockCount));
        Util.SetBehaviourEnable(rawImage, false);
        UIGameCarBase.ShowCar(this, row, rawImage?.GetComponent<UI3DEffect>(), rawImage);
        Data.ClearCarTrialConditions();
    }

    /// <summary>
    /// The number sent is that of the drive on offer: with 2 on record it is 3. The finish report
    /// comes before CarTrialStart adds to the count, so show, click and finish of one drive agree.
    /// </summary>
    void Report(string what) => Breaks.Report(what, Offer, ("car_id", carId), ("carad_id", Data.GetCarTrialCount(carId) + 1), ("carlevel_id", grade));

    void OnClose() => UIConfirm.MoveOut(contentObject, bg, touchBlock, static () => Hide(DefineUIName.UI_GAME_CAR_TRIAL));

    void OnAccept()
    {
        if (carId < 0) return;
        if (isAdFree)
        {
            CarTrialStart();
            return;
        }
        Report("click");
        Breaks.Offer(null, AdsPosType.Pos1, Offer, () =>
        {
            Global.SDKManager.SendEvent(Offer, carId);
            Report("finish");
            CarTrialStart();
        });
    }

    void CarTrialStart()
    {
        OnClose();
        Data.SetTrialCar(carId);
        // The drive is counted here, before the battle begins, not at its end.
        Data.AddCarTrialCount(carId);
        Data.ClearCarTrialConditions();
        foreach (string window in (string[])[DefineUIName.UI_GUIDE, DefineUIName.UI_GAME_BOXREWARDS, DefineUIName.UI_GAME_GACHA])
            Hide(window);
        Data.ISDuckMasterFreeTrial = false;
        UIMain.StartBattle();
    }
}
