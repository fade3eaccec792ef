/*
 * Checks that a player's progress outlives the end of the process, a torn file and a change of
 * format. A test starts the game in a folder of its own, changes something or plants a save with
 * Leave, ends the run by Crash or UnInitialize, then starts again and compares. Start returns
 * false when it read a save and true for a new player. Leave and Reload go past GameDataManager
 * straight to StorageUtil, so they write and read the file itself.
 */
using System.Diagnostics;
using Framework;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Game.Tests.Progress;

public class SaveTests : ProgressTest
{
    string SaveFile => Path.Combine(Folder, "f.bytes");

    /// <summary>Puts a save there as another version left it.</summary>
    static void Leave(GameData save)
    {
        StorageUtil.InitToken();
        StorageUtil.SaveMessage(save);
        StorageUtil.CloseMessageStream();
    }

    /// <summary>
    /// A protobuf file holds numbers, not names, so a field that moved to another number would read
    /// old saves wrongly. The strings give the names in order of their numbers; a bare number, such
    /// as 6 in CarInfo, marks a gap. The space at the end keeps the last name from matching the
    /// start of a longer one.
    /// </summary>
    [Fact]
    public void FieldsKeepTheirNumbersForEver()
    {
        Assert.Equal(
            ["PlayerInfo", "CarInfo", "SettingData", "PackageInfo", "BoxInfo", "BoxData", "RewardInfo", "GameData"],
            GameReflection.Descriptor.MessageTypes.Select(type => type.Name));
        Assert.StartsWith("id b c d e f g h i j k l m n o p z ", Fields(PlayerInfo.Descriptor));
        Assert.StartsWith("id b e d f 6 g h i j k l m n o p q z ab ", Fields(CarInfo.Descriptor));
        Assert.StartsWith(
            "a b c setting d e f g h i j k l m n o p q r s t u v w x y z ri aa bb cc dd ee ff 35 hh ii jj 39 ll mm nn oo pp qq rr ss 48 49 ab 51 "
            + "ad ae af ag ah ai aj ak al am an 63 uu vv ww xx yy zz aaa aab 72 73 74 75 76 77 78 79 "
            + "aba abb abc abd abe abf abg abh abi abj abk abm abn abo abp abq abr abx abz "
            + "aca ver acb acc acd ace acf acg ach aci ack acm acn lgn lgp lgd oft ",
            Fields(GameData.Descriptor));

        // The mask of soldier levels is part of the format.
        Assert.Equal((0x7E19C35B, 1), (Util.E3(1), new PlayerInfo { MaskedLevel = 0x7E19C35B }.level));
    }

    /// <summary>New ones may join at the end.</summary>
    static string Fields(MessageDescriptor type)
    {
        // Counts from 1 to the highest number in use and writes the number itself where no field
        // has it: a = 1, b = 2 and d = 4 give "a b 3 d ".
        var numbers = Enumerable.Range(1, type.Fields.InFieldNumberOrder()[^1].FieldNumber);
        return string.Concat(numbers.Select(number => (type.FindFieldByNumber(number)?.Name ?? number.ToString()) + " "));
    }

    /// <summary>
    /// The amounts come from the parameters in the base class. With 0 cups, of the opponents' rows
    /// at -1, 30 and 99 999 cups just the first is reached, which leaves car 2.
    /// </summary>
    [Fact]
    public void ANewPlayerGetsHisStartAndKeepsIt()
    {
        Assert.True(Start());
        Assert.Equal((1500, 20, 0), (Data.gold, Data.diamond, Data.cup));
        Assert.Equal((1, 2, 2), (Data.players.Keys.Single(), Data.cars.Keys.Single(), Data.CurrentSelectedCar!.Id));
        Assert.Equal((1, 1, 3, false), (Data.LoginDayCount, Data.GetPlayer(1)!.level, Data.NewerMatchCount, Data.HasTodayPrize));
        Assert.Equal((2, EBoxSource.Offline, 0), (Data.PendingBox.BoxId, Data.PendingBox.Source, Data.offtime_gold));
        Assert.Matches("^车手[1-9][0-9][0-9]$", Data.userName);
        Assert.Equal([2], Data.UnlockedAICars);
        Play(1);
        Crash();
        string name = Data.userName;
        Assert.False(Start());
        Assert.Equal(name, Data.userName);
        Assert.Empty(Errors);
    }

    /// <summary>Each is the only thing that happens before the process ends.</summary>
    [Fact]
    public void EveryChangeIsSavedByItself()
    {
        (Action Change, Func<object> Read)[] changes =
        [
            (static () => Data.AddGold(7, false), static () => Data.gold),
            (static () => Data.AddDiamond(7, false), static () => Data.diamond),
            (static () => Data.AddCup(7, false), static () => Data.cup),
            (static () => Data.SetUserName("小车神"), static () => Data.userName),
            (static () => Data.AddProp(101, 7), static () => Data.GetPropCount(101)),
            (static () => Data.UseProp(101, 2), static () => Data.GetPropCount(101)),
            (static () => Data.AddNewBox(1, EBoxSource.Battle), static () => Data.boxCount),
            (static () => Data.OpenBox(Data.boxDatas[0]), static () => Data.boxCount),
            (static () => Data.SetPendingBoxInfo(3, EBoxSource.Dig), static () => Data.PendingBox.BoxId),
            (static () => Data.AddPlayer(2), static () => Data.players.Count),
            (static () => Data.AddCar(1, false), static () => Data.cars.Count),
            (static () => Data.OnPlayerLevelUp(Tables.soldierConfig.GetItem(1)!, out _, out _), static () => Data.GetPlayer(1)!.level),
            (static () => Data.SetGuideStatus(EGuideType.ClickBox, true), static () => Data.GetGuideStatus(EGuideType.ClickBox)),
            (static () => Data.OnBattleEnd(1, 1, 90), static () => Data.BattleTotalNum),
            (static () => Data.OnDuckFinish(), static () => Data.DuckMasterCount),
            (static () => Data.AddGoldtime = (long)Global.ServerTime + 60, static () => Data.AddGoldtime),
            (static () => Data.AddSpeedtime = (long)Global.ServerTime + 60, static () => Data.AddSpeedtime),
            (static () => Data.OnWatchAdsEnd("", default, default, default), static () => Data.DailyWatchAdsTimes),
            (static () => Data.LoginPrizeGotCount++, static () => Data.LoginPrizeGotCount),
            (static () => Data.AddCarTrialCount(6), static () => Data.GetCarTrialCount(6)),
            (static () => LearnDance(Data.GetPlayer(1)!), static () => Data.GetPlayer(1)!.unlockAnimIndex),
        ];
        Start();
        // One save goes through all rounds, so the order of the entries counts: UseProp takes from
        // the 7 that AddProp left, and OpenBox opens the box that AddNewBox put there.
        for (int i = 0; i < changes.Length; i++)
        {
            // Lets anything still unsaved go out first, so that the write after the change is owed
            // to the change alone.
            Data.OnUpdate(0);
            var before = changes[i].Read();
            changes[i].Change();
            var told = changes[i].Read();
            // A change that altered nothing would pass the comparison after the restart and prove
            // nothing. The index in the tuples names the failing entry.
            Assert.NotEqual((i, before), (i, told));
            // One update in which no time passes has to be enough to hand the change to the
            // storage.
            Data.OnUpdate(0);
            Crash();
            Start();
            Assert.Equal((i, told), (i, changes[i].Read()));
        }

        static void LearnDance(PlayerInfo soldier)
        {
            soldier.isUnlockFinish = true;
            Data.UnlockPlayerAnim(soldier);
        }
    }

    [Fact]
    public void FieldsOfOtherVersionsSurvive()
    {
        Start();
        Play(1);
        Crash();
        StorageUtil.InitToken();
        GameData save = null!;
        Assert.False(StorageUtil.LoadMessage(ref save));
        // The tag 0x9A 0x02 is 26 + 2 * 128 = 282 = 35 * 8 + 2: field 35, with a length (here 2)
        // before its content. That number is a gap in GameData, so the parser meets an unknown
        // field, which has to come through loading and saving.
        Leave(GameData.Parser.ParseFrom([.. save.ToByteArray(), 0x9A, 0x02, 0x02, 0x68, 0x69])); // number 35, text "hi"
        Start();
        Data.UnInitialize();
        Assert.Contains("hi", System.Text.Encoding.Latin1.GetString(Reload().ToByteArray()));
    }

    /// <summary>
    /// Shows what is in the file, not what the manager holds in memory. A save that cannot be read
    /// fails here and not later as a null.
    /// </summary>
    static GameData Reload()
    {
        GameData save = null!;
        Assert.False(StorageUtil.LoadMessage(ref save));
        return save;
    }

    [Theory]
    [InlineData("half written beside the old one", true)]
    [InlineData("damaged, with the one before it", true)]
    [InlineData("damaged, alone", false)]
    public void ACrashWhileWritingLeavesASave(string moment, bool isSaved)
    {
        Start();
        // Each save is finished before the next one, so f.bytes ends with 1700 gold and f.bak with
        // the 1600 before it.
        for (int i = 0; i < 2; i++)
        {
            Data.AddGold(100, false);
            Data.SaveGameData();
            StorageUtil.CloseMessageStream();
        }
        var whole = File.ReadAllBytes(SaveFile);
        string torn = moment.StartsWith("half written") ? SaveFile + ".new" : SaveFile;
        File.WriteAllBytes(torn, whole[..(whole.Length / 2)]);
        if (!isSaved) File.Delete(Path.Combine(Folder, "f.bak"));

        Assert.Equal(!isSaved, Start());
        // Half written: f.bytes is still whole, 1700. Damaged: the save before it, 1600. Damaged
        // with f.bak gone: a new player's 1500, and in that case alone the error is told and the
        // bad file set aside.
        Assert.Equal(isSaved ? moment.StartsWith("damaged") ? 1600 : 1700 : 1500, Data.gold);
        Assert.Equal(!isSaved, Errors.Contains("WARNING STORAGE ERROR!!!!!!!!!!"));
        if (!isSaved) Assert.Single(Directory.GetFiles(Folder, "f.unreadable*")); // for whoever can mend it
    }

    [Fact]
    public void OldSavesAreCompletedAndConverted()
    {
        // Row n of a map names the inner levels that follow the n-th attribute: row 0 belongs to
        // attribute 1, so shown[1] reaches FightLevels[3], and row 1 to attribute 2, so shown[2]
        // reaches FightLevels[4]. The entries 77, 99 and -1 point outside the lists and have to be
        // passed over; the counts checked below show that no list grew for them.
        Fill(Tables.soldierShowLevelConfig, new SoldierShowLevelConfigItem
        {
            id = 1001,
            attrIndexes = [1, 2, 3, 4, 77],
            playerIndexMap = [[3], [4, 99], [5]],
            petIndexMap = [[1]],
            playerSkillMap = [[-1], [0]],
            petSkillMap = [[0]],
        });
        Fill(Tables.carShowLevelConfig, new CarShowLevelConfigItem { id = 2001, attrIndexes = [0, 1, 2, 3] });
        Leave(new GameData
        {
            cup = 160,
            Soldiers = { [1] = new PlayerInfo { Id = 1, MaskedLevel = Util.E3(4), ShowLevels = { 1, 12, 5, 3, 9 } } },
            Cars =
            {
                [2] = new CarInfo { Id = 2, level = 3, ShowLevels = { 12, 10, 10, 10 } },
                [9] = new CarInfo { Id = 9 },
            },
            SelectedCar = 9,
            WorkshopCar = 44,
            DiamondsGainedToday = 7,
        });

        // 160 cups pass the reward rows up to 150 but not the one at 300. Loading therefore hands
        // over soldier 2 (30 cups) and car 1 (40 cups), but not the 1000 gold and the box at 10
        // and 20.
        Assert.False(Start());
        var soldier = Data.GetPlayer(1)!;
        var shown = soldier.ShowLevels;
        // 12, 5, 3, 9 become 30, 10, 2, 2, and three points of 4 fall on the last three.
        Assert.Equal((30, 10 + 2 + 2 + 3 * 4, 4), (shown[1], shown[2] + shown[3] + shown[4], soldier.level));
        Assert.Equal((30, shown[2], shown[3]), (soldier.FightLevels[3], soldier.FightLevels[4], soldier.FightLevels[5]));
        Assert.Equal((30, shown[2], 30), (soldier.PetLevels[1], soldier.SkillLevels[0], soldier.PetSkillLevels[0]));
        Assert.Equal((19, 20, 11), (soldier.ShowLevels.Count, soldier.FightLevels.Count, soldier.PetLevels.Count));
        Assert.Equal([30, 30, 30, 30], Data.GetCar(2)!.ShowLevels);

        // The cup road is settled: cars and soldiers come, gold and boxes had been paid.
        Assert.Equal((0, 0, true, true), (Data.gold, Data.boxCount, Data.cars.ContainsKey(1), Data.players.ContainsKey(2)));
        Assert.Equal((2, 1, 1), (Data.LastUISelectCar, Data.GetCurrTrialCar, Data.GetCar(2)!.AILevel));
        // The old save lacks these fields, which protobuf reads as 0; loading has to fill in 1, -1
        // and 1.
        Assert.Equal((1f, -1, 1), (Data.audioVolume, Data.DiggingBox.BoxId, Data.boxK));
        Assert.Equal((2, 1), (Data.lastSelectCar, Data.lastSelectPlayer)); // the car that he had chosen is in no table any more
        Data.UnInitialize();
        Assert.Equal(Data.Migrations.Length, Reload().SaveVersion);
    }

    [Fact]
    public void AFullCollectionIsSavedAndLoadedInNoTime()
    {
        var full = new GameData { SaveVersion = 0, cup = 12_000 };
        for (int id = 1; id <= 30; id++)
        {
            var soldier = full.Soldiers[id] = new PlayerInfo { Id = id, MaskedLevel = Util.E3(30) };
            var car = full.Cars[id] = new CarInfo { Id = id, level = 30 };
            for (int i = 0; i < 20; i++)
            {
                // Keeps the ids apart: 20 to 39 for the first soldier and car, 40 to 59 for the
                // second, up to 619, which makes 30 * 20 = 600 entries.
                int reward = id * 20 + i;
                (soldier.SkillLevels[i], car.SkillLevels[i]) = (30, 30);
                full.CupRoad[reward] = new RewardInfo { id = reward, isReceive = true };
            }
            car.EnsureShowAttr(CarInfo.ShowAttributes);
        }
        Leave(full);
        Assert.False(Start());
        Assert.Equal((30, 30, 30, 600), (Data.players.Count, Data.GetPlayer(30)!.level, Data.GetCar(30)!.level, Reload().CupRoad.Count));
        // Writes the save in its converted form, so that the loop below times plain loads and not
        // the conversion from version 0.
        Data.SaveGameData();
        Data.UnInitialize();

        // The best of several tries: on a busy machine any one of them may be interrupted.
        double load = double.MaxValue, save = double.MaxValue;
        for (int i = 0; i < 20; i++)
        {
            var used = Environment.CpuUsage.TotalTime;
            Start();
            load = Math.Min(load, (Environment.CpuUsage.TotalTime - used).TotalMilliseconds);
            long start = Stopwatch.GetTimestamp(); // not processor time: nor may it wait for the disk
            Data.SaveGameData();
            save = Math.Min(save, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            Data.UnInitialize();
        }
        Assert.True(load < 50 && save < 5, $"load {load:f1} ms, save {save:f2} ms");
    }
}
