using Engine;
using Engine.Platform;
using Engine.Ui;
using Framework;
using SDK;

namespace Game;

/// <summary>For developers: changes the player's state and the build's switches. Nothing of it is there in a normal build.</summary>
public sealed class UIGM : UIWindow
{
    Dropdown? kind;
    TextField? amount;

    static SettingConfig Config => Setting.config;

    protected override void AwakeImpl()
    {
        kind = Find<Dropdown>("Container/AddNum/Dropdown");
        amount = Find<TextField>("Container/AddNum/InputField");
        if (kind is { Options.Count: 0 }) kind.Options.AddRange(["Gold", "Diamond"]);

        On("AddGold", () => Data.AddGold(10_000, true));
        On("AddDiamond", () => Data.AddDiamond(1_000, true));
        On("AddCups", () => Data.AddCup(50, true));
        On("AddOneCups", () => Data.AddCup(1, true));
        On("AddNum/AddNum", OnAddNumClick);
        On("ClearGold", () => Data.AddGold(-Data.gold, true));
        On("ClearDiamond", () => Data.AddDiamond(-Data.diamond, true));
        On("allCar", static () => Tables.carConfig.dataLst.ForEach(static car => Data.AddCar(car.id, false)));
        On("allPeople", static () => Tables.soldierConfig.levelUpLst.ForEach(static soldier => Data.AddPlayer(soldier.id)));
        for (int box = 1; box <= 5; box++)
        {
            int id = box;
            On("addBox" + id, () => Data.AddNewBox(id, EBoxSource.Battle));
        }
        On("printBoxInfo", OnPrintBoxInfo);
        On("timeAdd1", static () => Data.AddTime(60));
        On("timeAdd2", static () => Data.AddTime(600));
        On("timeAdd3", static () => Data.AddTime(10));
        On("PrintTime", PrintTime);
        On("ResetDay", static () =>
        {
            ResetDuckCd();
            (Data.DuckMasterCount, Data.DailyWatchAdsTimes) = (0, 0);
        });
        On("ResetDuckCd", ResetDuckCd);
        On("AddVideoCount", static () => Data.DailyWatchAdsTimes++);
        On("AttackPower", static () => Config.attackPower += 2);
        On("ClearAttackPower", static () => Config.attackPower = 1);
        Switch("closeAd", "Show Ads", "Close Ads", static () => Config.closeAd, static on => Config.closeAd = on);
        Switch("closeTimeCheck", "Local Time", "Check Time", static () => Config.openNetCheck,
            static on => SyncSystem.isOpenServerCheck = Config.openNetCheck = on);
        Switch("showHP", "Hide Hp", "Show Hp", static () => Config.showHpBar, static on => Config.showHpBar = on);
        Switch("showHandle", "Hide Handle", "Show Handle", static () => Config.showHandle, static on => Config.showHandle = on);
        Switch("showBattleUI", "Hide BattleUI", "Show BattleUI", static () => Config.showBattleUI, static on => Config.showBattleUI = on);
        On("GetRemoteAPK", static () => GameWindow.OpenAddress(GUtil.GetBuildConfig()?.testBuild ?? ""));
        OnClick("Close", static () => Hide(DefineUIName.UI_GM));
    }

    void On(string button, Action command) => OnClick("Container/" + button, command);

    void Switch(string button, string whileOn, string whileOff, Func<bool> get, Action<bool> set)
    {
        void Label() => SetText($"Container/{button}/Text", get() ? whileOn : whileOff);
        Label();
        On(button, () =>
        {
            set(!get());
            Label();
        });
    }

    void OnAddNumClick()
    {
        if (!int.TryParse(amount?.Content, out int number) || number == 0) return;
        if (kind?.Value == 1) Data.AddDiamond(number, true);
        else Data.AddGold(number, true);
    }

    static void ResetDuckCd() => Data.DuckMasterTime -= (int)GlobalConfig.GachaCD;

    static void OnPrintBoxInfo()
    {
        string text = "";
        foreach (var (name, box) in new[] { ("Pending", Data.PendingBox), ("Online", Data.OnlineBox), ("Diging", Data.DiggingBox) })
            if (box != null) text += $"{name} Box id: {box.BoxId} time: {box.Countdown:F2} source:{box.Source}\n";
        Log.Error(text);
    }

    static void PrintTime()
    {
        long zone = Global.LocalTime - (long)Global.ServerTime;
        DateTime Local(long stamp) => Util.TimeStampToDateTime(stamp + zone);
        Log.Error($"Last Offline time: {Local(Data.lastOfflineTime)}\nLast Assign time: {Local(Data.lastAssignTime)}\n" +
            $"now time : {Util.TimeStampToDateTime(Global.LocalTime)}\nLoginTimeStamp date : {Util.TimeStampToDateTime(Data.LoginTimeStamp).Date}\n" +
            $"LoginDayCount : {Data.LoginDayCount}\nLoginPrizeGotCount : {Data.LoginPrizeGotCount}\n" +
            $"Duck Master time: {Local(Data.DuckMasterTime)} count:{Data.DuckMasterCount}\nAds Limit: count:{Data.DailyWatchAdsTimes}\n");
    }
}
