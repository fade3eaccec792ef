/*
 * Drives a car along a progress bar and starts the match when it arrives. AwakeImpl calls
 * EnterGame, which picks the car and switches the battle state. The bar stands still until Begin
 * hands over the match in the static battleState; UpdateImpl then moves the car, and at the end
 * Start takes the match and the window destroys itself. If no such window exists, Begin starts the
 * match directly.
 */
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>A little car drives along the bar while the match is built; at the end the match starts. It stands outside the window manager.</summary>
public sealed class UILoadingBattle : UIWindow
{
    /// <summary>
    /// The car runs from -End to End, 538 units, so a full drive takes about 2.7 seconds.
    /// </summary>
    const float End = 269, UnitsASecond = 200, Full = 0.99f;
    const int CountText = 10063;

    static BattleStateBattle? battleState;
    static int playerTotalCnt;

    static UILoadingBattle() => Runtime.AtReset(() => battleState = null);

    SceneObject? car;
    Image? progressFront;
    Text? progressText;
    /// <summary>
    /// No real count is -1, so the first text is written even for 0.
    /// </summary>
    int shownCount = -1;

    /// <summary>The match is ready.</summary>
    public static void Begin(int playerCnt, BattleStateBattle battle)
    {
        (playerTotalCnt, battleState) = (playerCnt, battle);
        Log.Info("player cnt " + playerCnt);
        if (World.FindComponent<UILoadingBattle>() == null) Start(); // no screen to wait for
    }

    static void Start()
    {
        // The field is cleared before the call, so a match reported from within OnStartBattle
        // would not be wiped.
        var battle = battleState;
        battleState = null; // the next match has to report anew
        battle?.OnStartBattle();
    }

    /// <summary>There will be no match.</summary>
    public static void Cancel() => World.FindComponent<UILoadingBattle>()?.Remove();

    void Remove() => Object.Destroy();

    protected override void AwakeImpl()
    {
        car = Find("Car");
        progressFront = Find<Image>("Progress/Front");
        progressText = Find<Text>("Progress/ProgressText");
        if (progressFront != null) progressFront.FillAmount = 0;
        SetText("ShuiShen/Tips", TipsConfig.GetRandomTips());
        EnterGame();
    }

    static void EnterGame()
    {
        var cars = Tables.carConfig;
        // A trial car goes before the car last selected.
        int carId = Data.GetTrialCar?.Id ?? Data.lastSelectCar;
        // An older save may name a car that is gone.
        if (cars.GetItem(carId) == null) carId = Data.cars.Keys.FirstOrDefault(id => cars.GetItem(id) != null, carId);
        Global.BattleManager.UserId = carId;
        if (cars.GetItem(carId) is { } car) Global.PlayAudio(car.showAudioId, false, null);
        Global.SDKManager.SendEvent("start_fight", new() { ["car_id"] = carId });
        Global.SDKManager.SendEvent("BATTLE_ENTER", "");
        Global.SDKManager.SendEvent("BATTLE_ENTER_CUP", Tables.cupRankCofnig.GetRankConfigItem(false, -1)?.id ?? 0);
        Global.SDKManager.SendEvent("BATTLE_USECAR", carId);
        Global.MainUIPosManager.ClearPlayer();
        Global.BattleManager.ChangeState(EBattleState.Battle, null);
    }

    protected override void UpdateImpl()
    {
        if (battleState == null || car == null) return;
        // Maps the position to a share: -269 gives 0, 0 gives 0.5 and 269 gives 1.
        float x = Math.Clamp(car.LocalPosition.X + UnitsASecond * Clock.Delta, -End, End), filled = (x + End) / (2 * End);
        car.LocalPosition = car.LocalPosition with { X = x };
        if (progressFront != null) progressFront.FillAmount = filled;
        // The count follows the drive, not real arrivals, and is rounded down: half way with 20
        // players shows 10.
        int ready = (int)(filled * playerTotalCnt);
        if (ready != shownCount)
        {
            shownCount = ready;
            Util.SetText(progressText, StringHelper.Format(LanguageConfig.GetValue(CountText), ready, playerTotalCnt));
        }
        if (filled < Full) return;
        BattleManager.DelayCollection();
        BattleManager.KeepPictureUntil<UIBattleControl>();
        // Start empties battleState, so a further update before the window is gone returns early
        // and cannot start the match twice.
        Start();
        Remove();
    }
}
