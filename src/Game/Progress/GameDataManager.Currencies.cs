/*
 * Changes the gold, diamonds and cups in gameData and passes the news on. AddGold, AddDiamond and
 * AddCup keep one order: the balance first, then the counters or record that go with it, then
 * SaveSoon, and last the listeners and the top bar, so a listener reads the finished balance. A
 * listener joins with a callback and leaves by handing in the same one. GetEventProps copies the
 * counters kept here, with others from gameData, into the dictionary of an event.
 */
using Engine;
using Framework;

namespace Game;

// Gold, diamonds and cups, who hears of changes, and the counters that analytics sends with every event.
partial class GameDataManager
{
    /// <summary>
    /// For gold and diamonds the bool is the refresh argument of the Add call; AddCup tells its
    /// listeners only with true.
    /// </summary>
    readonly List<Action<bool>> OnGoldChaned = [], OnDiamondChanged = [], OnCupChanged = [], OnLoginPrizeChanged = [];

    public int gold => gameData.gold;
    public int diamond => gameData.diamond;
    public int cup => gameData.cup;
    /// <summary>
    /// The larger of the two, so the answer is never below the cups held now, even where the stored
    /// record lags behind.
    /// </summary>
    public int historyHighestCup => Math.Max(gameData.historyHighestCup, gameData.cup);

    /// <param name="gold">Negative to spend; whoever spends has checked the balance.</param>
    /// <param name="refresh">False while a window counts up by itself.</param>
    public void AddGold(int gold, bool refresh)
    {
        // Sum adds as long and then clamps: 2147483647 plus 5 stays 2147483647 instead of wrapping
        // round.
        gameData.gold = Sum(gameData.gold, gold);
        // The counter takes the positive amount: -50 lowers the balance by 50 and adds 50 here.
        // Zero comes this way too and changes nothing.
        if (gold <= 0) gameData.GoldSpentToday = Sum(gameData.GoldSpentToday, -gold);
        else gameData.GoldGainedToday = Sum(gameData.GoldGainedToday, gold);
        SaveSoon();
        // Listeners hear of it either way and get the flag; only the top bar waits, for a later
        // refresh or for ShowMoney.
        Tell(OnGoldChaned, refresh);
        if (refresh) RefreshTopBar();
    }

    public void AddDiamond(int diamond, bool refresh)
    {
        gameData.diamond = Sum(gameData.diamond, diamond);
        if (diamond <= 0) gameData.DiamondsSpentToday = Sum(gameData.DiamondsSpentToday, -diamond);
        else gameData.DiamondsGainedToday = Sum(gameData.DiamondsGainedToday, diamond);
        // A negative balance is logged but kept and saved, so the check must come before the call.
        if (gameData.diamond < 0) Log.Error("AddDiamond Error, Diamond < 0");
        SaveSoon();
        Tell(OnDiamondChanged, refresh);
        if (refresh) RefreshTopBar();
    }

    /// <summary>A lost match takes no more cups than there are.</summary>
    public void AddCup(int count, bool refresh)
    {
        // With 10 cups, a count of -25 gives -15, which is lifted to 0.
        gameData.cup = Math.Max(Sum(gameData.cup, count), 0);
        gameData.historyHighestCup = Math.Max(gameData.historyHighestCup, gameData.cup);
        SaveSoon();
        // Cup listeners hear nothing of a silent change, unlike those of gold and diamonds.
        if (!refresh) return;
        Tell(OnCupChanged, true);
        RefreshTopBar();
    }

    // A rich player stays rich: the counters stop at their limit instead of turning negative.
    static int Sum(int a, int b) => (int)Math.Clamp((long)a + b, int.MinValue, int.MaxValue);

    /// <summary>For what was paid in silence, when no window counts it up.</summary>
    public void ShowMoney()
    {
        Tell(OnGoldChaned, true);
        Tell(OnDiamondChanged, true);
        RefreshTopBar();
    }

    /// <summary>
    /// Does nothing while there is no UIManager, so a balance can change before the interface
    /// exists.
    /// </summary>
    static void RefreshTopBar() => Global.UIManager?.SendEvent(EUIOption.Refresh, DefineUIName.UI_GAME_TOP);

    public void RegisterOnGoldChangedCallback(Action<bool> callback) => OnGoldChaned.Add(callback);
    public void UnRegisterOnGoldChangedCallback(Action<bool> callback) => RemoveLast(OnGoldChaned, callback);
    public void RegisterOnDiamondChangedCallback(Action<bool> callback) => OnDiamondChanged.Add(callback);
    public void UnRegisterOnDiamondCallback(Action<bool> callback) => RemoveLast(OnDiamondChanged, callback);
    public void RegisterCupChangedCallback(Action<bool> callback) => OnCupChanged.Add(callback);
    public void UnRegisterCupChangedCallback(Action<bool> callback) => RemoveLast(OnCupChanged, callback);
    public void RegisterOnLoginPrizeChangedCallback(Action<bool> callback) => OnLoginPrizeChanged.Add(callback);
    public void UnRegisterOnLoginPrizeChangedCallback(Action<bool> callback) => RemoveLast(OnLoginPrizeChanged, callback);

    static void RemoveLast(List<Action<bool>> listeners, Action<bool> callback)
    {
        // A callback registered twice loses only its latest entry, and one not in the list is
        // ignored. Delegates are equal by target and method, so a lambda has to be kept in a
        // variable to be found again.
        int at = listeners.LastIndexOf(callback);
        if (at >= 0) listeners.RemoveAt(at);
    }

    // Over a copy: a listener may come or go while it is told.
    static void Tell(List<Action<bool>> listeners, bool value)
    {
        if (listeners.Count == 0) return;
        // A listener removed during the round is still called in it; one added waits for the next.
        foreach (var listener in listeners.ToArray()) listener(value);
    }

    // Purchases count, not the pieces that they bring.

    public void OnBuyPlayerPiece(int count)
    {
        gameData.SoldierPieceBuys++;
        gameData.SoldierPieceBuysToday++;
    }

    public void OnBuyCarPiece(int count)
    {
        gameData.CarPieceBuys++;
        gameData.CarPieceBuysToday++;
    }

    public void OnPlayerLevelUpClick()
    {
        gameData.SoldierLevelUps++;
        gameData.SoldierLevelUpsToday++;
    }

    public void OnCarLevelUpClick()
    {
        gameData.CarLevelUps++;
        gameData.CarLevelUpsToday++;
    }

    public void GetEventProps(Dictionary<string, object> props)
    {
        var data = gameData;
        int animations = 0;
        // Adds up unlockAnimIndex over the soldiers, so indexes of 2, 0 and 3 are sent as 5.
        foreach (var soldier in data.Soldiers.Values) animations += soldier.unlockAnimIndex;
        // Add throws on a key that is already there, so props must come without any of these
        // names.
        props.Add("role_num", data.Soldiers.Count);
        props.Add("car_num", data.Cars.Count);
        props.Add("fte_level", data.GuideProgress);
        props.Add("roleadmin_num", animations);
        props.Add("fight_num", data.Matches);
        props.Add("day_fight_num", data.MatchesToday);
        props.Add("video_num", data.BreaksTotal);
        props.Add("day_video_num", data.BreaksToday);
        props.Add("buyrolepiece_num", data.SoldierPieceBuys);
        props.Add("day_buyrolepiece_num", data.SoldierPieceBuysToday);
        props.Add("day_unlockrole_num", data.SoldiersWonToday);
        props.Add("upgraderole_num", data.SoldierLevelUps);
        props.Add("day_upgraderole_num", data.SoldierLevelUpsToday);
        props.Add("day_unlockroleadmin_num", data.AnimationsWonToday);
        props.Add("buycarpiece_num", data.CarPieceBuys);
        props.Add("day_buycarpiece_num", data.CarPieceBuysToday);
        props.Add("carupgradede_num", data.CarLevelUps);
        props.Add("day_carupgrade_num", data.CarLevelUpsToday);
        props.Add("process", data.cup);
        props.Add("dailydiamond_consume", data.DiamondsSpentToday);
        props.Add("dailydiamond_get", data.DiamondsGainedToday);
        props.Add("dailycoin_consume", data.GoldSpentToday);
        props.Add("dailycoin_get", data.GoldGainedToday);
    }
}
