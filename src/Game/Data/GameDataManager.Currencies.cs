/*
 * Changes the balances and tells listeners about it. The Add methods first change the balance,
 * then the spent and earned counters or the best cup count, ask for a save and call the listeners
 * last, so a listener that reads the balance sees the new one. Gold and diamond listeners hear of
 * a change even without refresh and get that flag as their argument; AddCup calls its listeners
 * just when refresh is true. GetEventProps hands the counters to analytics.
 */
using Engine;
using Framework;

namespace Game;

// Gold, diamonds and cups, who hears of changes, and the counters that analytics sends with every event.
partial class GameDataManager
{
    readonly List<Action<bool>> OnGoldChaned = [], OnDiamondChanged = [], OnCupChanged = [], OnLoginPrizeChanged = [];

    public int gold => _gameData.D;
    public int diamond => _gameData.I;
    public int cup => _gameData.G;
    /// <summary>
    /// GameData.cup can be set without raising the stored best, so the greater of the two counts.
    /// </summary>
    public int historyHighestCup => Math.Max(_gameData.Yy, _gameData.G);

    /// <param name="gold">Negative to spend; whoever spends has checked the balance.</param>
    /// <param name="refresh">False while a window counts up by itself.</param>
    public void AddGold(int gold, bool refresh)
    {
        _gameData.D = Sum(_gameData.D, gold);
        // An amount of -30 raises the spent counter by 30 and leaves the earned one alone; 0
        // changes neither.
        if (gold <= 0) _gameData.Abp = Sum(_gameData.Abp, -gold);
        else _gameData.Abq = Sum(_gameData.Abq, gold);
        SaveSoon();
        Tell(OnGoldChaned, refresh);
        if (refresh) RefreshTopBar();
    }

    public void AddDiamond(int diamond, bool refresh)
    {
        _gameData.I = Sum(_gameData.I, diamond);
        if (diamond <= 0) _gameData.Abn = Sum(_gameData.Abn, -diamond);
        else _gameData.Abo = Sum(_gameData.Abo, diamond);
        // A balance below zero is reported, not refused or corrected; checking beforehand is up to
        // the caller.
        if (_gameData.I < 0) Log.Error("AddDiamond Error, Diamond < 0");
        SaveSoon();
        Tell(OnDiamondChanged, refresh);
        if (refresh) RefreshTopBar();
    }

    /// <summary>A lost match takes no more cups than there are.</summary>
    public void AddCup(int count, bool refresh)
    {
        // With 20 cups a loss of 30 leaves 0, not -10. The best count is taken after this clamp
        // and does not fall with a loss.
        _gameData.G = Math.Max(Sum(_gameData.G, count), 0);
        _gameData.Yy = Math.Max(_gameData.Yy, _gameData.G);
        SaveSoon();
        if (!refresh) return;
        Tell(OnCupChanged, true);
        RefreshTopBar();
    }

    // A rich player stays rich: the counters stop at their limit instead of turning negative.
    static int Sum(int a, int b) => (int)Math.Clamp((long)a + b, int.MinValue, int.MaxValue);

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
        // Delegates are equal when target and method match, so passing the same method again finds
        // its entry. A callback registered twice has to be removed twice; an unknown one is
        // ignored.
        int at = listeners.LastIndexOf(callback);
        if (at >= 0) listeners.RemoveAt(at);
    }

    // Over a copy: a listener may come or go while it is told.
    static void Tell(List<Action<bool>> listeners, bool value)
    {
        if (listeners.Count == 0) return;
        // A listener removed during the round is still called in it, and one added waits for the
        // next.
        foreach (var listener in listeners.ToArray()) listener(value);
    }

    /// <summary>
    /// One call adds one to the total and one to the day's counter, whatever count is.
    /// </summary>
    public void OnBuyPlayerPiece(int count) => (_gameData.Ad, _gameData.Ae) = (_gameData.Ad + 1, _gameData.Ae + 1);
    public void OnBuyCarPiece(int count) => (_gameData.Aj, _gameData.Ak) = (_gameData.Aj + 1, _gameData.Ak + 1);
    public void OnPlayerLevelUpClick() => (_gameData.Ag, _gameData.Ah) = (_gameData.Ag + 1, _gameData.Ah + 1);
    public void OnCarLevelUpClick() => (_gameData.Al, _gameData.Am) = (_gameData.Al + 1, _gameData.Am + 1);

    public void GetEventProps(Dictionary<string, object> props)
    {
        var data = _gameData;
        int animations = 0;
        foreach (var soldier in data.C.Values) animations += soldier.K;
        // Dictionary.Add throws on a key that is already there, so props must arrive without these
        // names.
        props.Add("role_num", data.C.Count);
        props.Add("car_num", data.F.Count);
        props.Add("fte_level", data.An);
        props.Add("roleadmin_num", animations);
        props.Add("fight_num", data.U);
        props.Add("day_fight_num", data.Ab);
        props.Add("video_num", data.Rr);
        props.Add("day_video_num", data.Pp);
        props.Add("buyrolepiece_num", data.Ad);
        props.Add("day_buyrolepiece_num", data.Ae);
        props.Add("day_unlockrole_num", data.Af);
        props.Add("upgraderole_num", data.Ag);
        props.Add("day_upgraderole_num", data.Ah);
        props.Add("day_unlockroleadmin_num", data.Ai);
        props.Add("buycarpiece_num", data.Aj);
        props.Add("day_buycarpiece_num", data.Ak);
        props.Add("carupgradede_num", data.Al);
        props.Add("day_carupgrade_num", data.Am);
        props.Add("process", data.G);
        props.Add("dailydiamond_consume", data.Abn);
        props.Add("dailydiamond_get", data.Abo);
        props.Add("dailycoin_consume", data.Abp);
        props.Add("dailycoin_get", data.Abq);
    }
}
