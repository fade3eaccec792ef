/*
 * Checks the lookups on configuration tables without loading files: each test puts rows straight
 * into the shared tables with Fill and then asks for values. Fill replaces a table's rows, so
 * calling it again within a test changes the case, and calling it without rows empties the table.
 * Much of the checking concerns the edges, such as empty tables, unknown ids, arrays that are too
 * short and values exactly on a threshold. Code in play reads these results without further
 * checks, so the fallbacks matter as much as the hits.
 */
using Engine;

namespace Game.Tests.Tables;

public class LookUpTests : GameTest
{
    [Fact]
    public void ParametersAreReadByNameAndByNumber()
    {
        Fill(Tables.globalConfig,
            Parameter(1001, 0.03f), Parameter(1537, 5), Parameter(3034, -7), Parameter(3050, [2, 1, 3]), Parameter(3061, [0.5f, 0.1f]),
            Parameter(3010, 0));

        // The half of -7 is expected as -3, so the division drops the fraction towards zero.
        Assert.Equal(
            (0.03f, 5, 5, -3),
            (GlobalConfig.SpeedLoadParam, GlobalConfig.DailyGachaTotal, GlobalConfig.GachaLimit, GlobalConfig.FixCarAddSpeedTimeHalf));
        // The three values of 3050 are default, minimum and maximum, in that order.
        Assert.Equal((2, 1, 3), (GlobalConfig.DefaultViewPoint, GlobalConfig.ViewPointMin, GlobalConfig.ViewPointMax));
        Assert.Equal((0.5f, 0.1f), (GlobalConfig.AIDefaultDamageParam, GlobalConfig.AIDefaultDamageParamAdd));
        Assert.Equal((9, 8f), (Tables.globalConfig.GetIntValue(77, 9), Tables.globalConfig.GetFloatValue(77, 8)));
        // Unknown ids share one empty array, while 3010 exists and has its own array even though
        // its value is 0.
        Assert.Same(Tables.globalConfig.GetIntArr(77), Tables.globalConfig.GetIntArr(78));
        Assert.NotSame(Tables.globalConfig.GetFloatArr(77), Tables.globalConfig.GetFloatArr(3010));
        // Asking for an unknown id is normal and must not be reported as an error.
        Assert.Empty(Errors);
    }

    [Fact]
    public void ParametersThatAreTooShortCountAsZero()
    {
        // The maximum is the third value of 3050 and is absent here; 3061 is absent as a whole.
        // Both read as zero, but unlike the lookups by number above they are reported.
        Fill(Tables.globalConfig, Parameter(3050, [2]));
        Assert.Equal((2, 0, 0), (GlobalConfig.DefaultViewPoint, GlobalConfig.ViewPointMax, GlobalConfig.AIDefaultDamageParam));
        Assert.Equal(5, Errors.Count);
    }

    [Theory]
    [InlineData(-5, 1, 1)]
    [InlineData(0, 1, 2)]
    [InlineData(99, 1, 2)]
    [InlineData(100, 2, 3)]
    [InlineData(250, 3, null)]
    [InlineData(900, 3, null)]
    public void CupsLeadToARank(int cups, int rank, int? next)
    {
        Ranks();
        Assert.Equal(rank, Tables.cupRankCofnig.GetRankConfigItem(false, cups)!.id);
        Assert.Equal(next, Tables.cupRankCofnig.GetRankConfigItem(true, cups)?.id);
    }

    [Fact]
    public void EnemiesFollowThePlayersRank()
    {
        Ranks();
        var ranks = Tables.cupRankCofnig;
        Global.GameDataManager.AddCup(260, false);
        // Leaves 120 cups with a highest count of 260, so the highest rank is 3 while the present
        // one is 2.
        Global.GameDataManager.AddCup(-140, false);
        Assert.Equal(3, ranks.GetHighestRankConfigItem(false, -1)!.id);
        // With false the levels come from the present rank's row, 4 and 5; with true they come
        // from the row of rank 1, where a missing second level counts as 1.
        Assert.Equal((4, 5), (ranks.GetLevelforCup(0, false), ranks.GetLevelforCup(1, false)));
        Assert.Equal((2, 1), (ranks.GetLevelforCup(0, true), ranks.GetLevelforCup(1, true))); // the first row gives only one level

        // Empties the table: there is no rank to find, and the level falls back to 1.
        Fill(ranks);
        Assert.Null(ranks.GetRankConfigItem(false, -1));
        Assert.Equal(1, ranks.GetLevelforCup(0, true));
    }

    /// <summary>
    /// The rows are given out of cup order, so a lookup that trusts the order given here would
    /// fail.
    /// </summary>
    static void Ranks() => Fill(Tables.cupRankCofnig,
        new() { id = 3, rankId = 3, cupCount = 250 },
        new() { id = 1, rankId = 1, enemyLevel = [2] },
        new() { id = 2, rankId = 2, cupCount = 100, enemyLevel = [4, 5], sceneID = 8 });

    [Fact]
    public void RewardsAreFoundByCupsAndNamed()
    {
        Ranks();
        Fill(Tables.languageConfig, new() { id = 10, text = "铁箱" }, new() { id = 11, text = "码头" });
        Fill(Tables.boxConfig, new BoxConfigItem { id = 4, name = 10 });
        Fill(Tables.sceneConfig, new SceneConfigItem { id = 8, textID = 11 });
        var rewards = Tables.cupRewardConfig;
        // Thresholds are 120, 50, 130 and 140, again unsorted.
        Fill(rewards,
            CupReward(1, cups: 120, ERankRewardType.Box, what: 4),
            CupReward(2, cups: 50, ERankRewardType.Gold, count: 300),
            CupReward(3, cups: 130, ERankRewardType.RankIcon, what: 2),
            CupReward(4, cups: 140, ERankRewardType.Car, what: 99));

        // The last reward is the highest threshold at or below the cups: 119 still gives the one
        // at 50, and 120 gives its own.
        Assert.Equal([null, 2, 2, 1], ((int[])[49, 50, 119, 120]).Select(cups => rewards.GetLastRewardConfig(cups)?.id));
        // The next reward lies strictly above the cups, so 50 leads to the one at 120 and 140
        // leads to none.
        Assert.Equal([2, 1, null], ((int[])[49, 50, 140]).Select(cups => rewards.GetNextRewardConfig(cups)?.id));
        // Names are followed through other tables: box 4 to text 10, and rank 2 through scene 8 to
        // text 11. Gold puts its count after the word, and the unknown car 99 gives an empty name.
        Assert.Equal(["铁箱", "金币300", "码头", ""], rewards.dataLst.Select(reward => reward.GetRewardName()));
    }

    [Fact]
    public void PointsDependOnBothGroupsAndTheSide()
    {
        var table = Tables.svPointConfig;
        // The row id joins both groups, own times 10000 plus other, so 3 and 4 give 30004 and the
        // reverse is a different row.
        Fill(table, new() { id = 30004, data = [5, -2], type = 1 }, new() { id = 40003, data = [0.5f], type = 2 });
        float Add(int own, int other, EPointGroup side) => table.GetPointValueAdd(own, other, side, 80);
        // The side picks the value: the first for Enemy, the second for Self, and 0 for a side
        // that is neither.
        Assert.Equal((5, -2, 0), (Add(3, 4, EPointGroup.Enemy), Add(3, 4, EPointGroup.Self), Add(3, 4, (EPointGroup)7)));
        // Type 2 is a share of the base points, 0.5 of 80 being 40, while type 1 above is added as
        // it stands. A missing second value or a missing row gives 0.
        Assert.Equal((40, 0, 0), (Add(4, 3, EPointGroup.Enemy), Add(4, 3, EPointGroup.Self), Add(9, 9, EPointGroup.Enemy)));
    }

    [Fact]
    public void ComputerDrivenCarsGetAProfileAndAName()
    {
        Assert.Null(Tables.aiConfig.GetRandomItem(false));
        Assert.Equal("", Tables.randomNameConfig.GetRandomName());

        Fill(Tables.aiConfig, new AiConfigItem { id = 7 });
        Fill(Tables.randomNameConfig, new RandomNameConfigItem { id = 1 });
        // With a single row, even a call with false has to return it.
        Assert.Equal(7, Tables.aiConfig.GetRandomItem(false)!.id);
        Assert.Equal("", Tables.randomNameConfig.GetRandomName());

        Fill(Tables.aiConfig, new() { id = 7 }, new() { id = 8 }, new() { id = 9 });
        Fill(Tables.randomNameConfig, new RandomNameConfigItem { id = 1, names = ["阿飞"] });
        // With more rows, false leaves out the first and true returns it. Fifty draws make it
        // practically certain that both remaining ids turn up.
        Assert.Equal([8, 9], Enumerable.Range(0, 50).Select(_ => Tables.aiConfig.GetRandomItem(false)!.id).Distinct().Order());
        Assert.Equal(7, Tables.aiConfig.GetRandomItem(true)!.id);
        Assert.Equal("阿飞", Tables.randomNameConfig.GetRandomName());
    }

    [Fact]
    public void MissingTextsAreEmpty()
    {
        Assert.Equal(("", "", ""), (LanguageConfig.GetValue(1), TipsConfig.GetRandomTips(), TipsConfig.GetValueAtIndex(-1)));
        Fill(Tables.tipsConfig, new TipsConfigItem { id = 9, text = "换车先看座位" });
        // The one tip has index 0 and id 9, so index 1 and id 1 both miss and give an empty text.
        Assert.Equal(("换车先看座位", "", ""), (TipsConfig.GetRandomTips(), TipsConfig.GetValueAtIndex(1), TipsConfig.GetValue(1)));
    }

    [Fact]
    public void BuffValuesAreFixedOrDrawn()
    {
        // No value counts as 0, one value is fixed, and two are the bounds of a draw that may
        // include both ends.
        Assert.Equal((0, 5), (new BuffConfigItem().GetModifyValue(), new BuffConfigItem { modifyValue = [5] }.GetModifyValue()));
        var drawn = new BuffConfigItem { modifyValue = [2, 4], continueType = (int)EBuffContinueType.Fixed, continueParam = 3 };
        Assert.All(Enumerable.Range(0, 20), _ => Assert.InRange(drawn.GetModifyValue(), 2, 4));
        // The parameter is a duration only for continue type 1; the Fixed type reports -1 even
        // though its parameter is 3.
        Assert.Equal((-1, 3), (drawn.continueTime, new BuffConfigItem { continueType = 1, continueParam = 3 }.continueTime));
    }

    [Fact]
    public void WeaponsKnowTheirTargetsAndTheirTurn()
    {
        // Weapon 2 has two angles instead of three, and is expected to stay unturned rather than
        // fail.
        Fill(Tables.weaponConfig, new() { id = 1, damageTargetType = [2, 2, 4], rotation = [0, 90, 0] }, new() { id = 2, rotation = [0, 90] });
        var weapon = Tables.weaponConfig.GetItem(1)!;
        Assert.Equal((true, false), (weapon.CanMakeDamage(EDamageTargetType.Car), weapon.CanMakeDamage(EDamageTargetType.People)));
        Assert.Equal(MathExtra.Euler(0, 90, 0), weapon.localRotation);
        Assert.True(Tables.weaponConfig.GetItem(2)!.localRotation.IsIdentity);
    }

    [Fact]
    public void BattleBoundsComeFromParameters()
    {
        float Bullet(int kind, float damage) => BattleCommonData.ClampBulletDamage(kind, damage);
        float Car(int attribute, float change) => BattleCommonData.ClampCarAttribute(attribute, change);
        // Before LoadData the upper bound is still 0, so even 50 is cut to nothing; the same call
        // gives 50 afterwards.
        Assert.Equal(0, Car(3, 50));
        BattleCommonData.LoadData(); // the parameters' file is missing
        Assert.Equal((0, 50), (Bullet(1, -5), Bullet(1, 50)));
        Fill(Tables.globalConfig, Parameter(2001, -1f), Parameter(2002, -90f));
        // The bounds are taken from the parameters when LoadData runs, so it is called again after
        // the table changes.
        BattleCommonData.LoadData();
        // Kind 1 is now held between -90 and -1: -500 rises to -90 and 3 falls to -1. Kind 6 has
        // no such bounds here and passes 7 through.
        Assert.Equal((-90, -1, 7), (Bullet(1, -500), Bullet(1, 3), Bullet(6, 7)));
        // Attribute 3 may not go below 0, while attributes 0 and 18 let -5 through.
        Assert.Equal((0, 50, -5, -5), (Car(3, -5), Car(3, 50), Car(0, -5), Car(18, -5)));
    }
}
