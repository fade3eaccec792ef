using Engine;

namespace Game.Tests.Tables;

public class LookUpTests : GameTest
{
    [Fact]
    public void ParametersAreReadByNameAndByNumber()
    {
        Fill(Tables.globalConfig,
            new() { id = 1001, floatData = 0.03f }, new() { id = 1537, intData = 5 }, new() { id = 3034, intData = -7 },
            new() { id = 3050, floatArr = [2, 1, 3] }, new() { id = 3061, floatArr = [0.5f, 0.1f] }, new() { id = 3010 });

        Assert.Equal((0.03f, 5, 5, -3), (GlobalConfig.SpeedLoadParam, GlobalConfig.DailyGachaTotal, GlobalConfig.GachaLimit, GlobalConfig.FixCarAddSpeedTimeHalf));
        Assert.Equal((2, 1, 3, 0.5f, 0.1f), (GlobalConfig.DefaultViewPoint, GlobalConfig.ViewPointMin, GlobalConfig.ViewPointMax, GlobalConfig.AIDefaultDamageParam, GlobalConfig.AIDefaultDamageParamAdd));
        Assert.Equal((9, 8f), (Tables.globalConfig.GetIntValue(77, 9), Tables.globalConfig.GetFloatValue(77, 8)));
        Assert.Same(Tables.globalConfig.GetIntArr(77), Tables.globalConfig.GetIntArr(78));
        Assert.NotSame(Tables.globalConfig.GetFloatArr(77), Tables.globalConfig.GetFloatArr(3010));
        Assert.Empty(Errors);
    }

    [Fact]
    public void ParametersThatAreTooShortCountAsZero()
    {
        Fill(Tables.globalConfig, new GlobalConfigItem { id = 3050, floatArr = [2] });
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
        Global.GameDataManager.AddCup(260, false);
        Global.GameDataManager.AddCup(-140, false);
        Assert.Equal(3, Tables.cupRankCofnig.GetHighestRankConfigItem(false, -1)!.id);
        Assert.Equal((4, 5), (Tables.cupRankCofnig.GetLevelforCup(0, false), Tables.cupRankCofnig.GetLevelforCup(1, false)));
        Assert.Equal((2, 1), (Tables.cupRankCofnig.GetLevelforCup(0, true), Tables.cupRankCofnig.GetLevelforCup(1, true))); // the first row gives only one level

        Fill(Tables.cupRankCofnig);
        Assert.Null(Tables.cupRankCofnig.GetRankConfigItem(false, -1));
        Assert.Equal(1, Tables.cupRankCofnig.GetLevelforCup(0, true));
    }

    void Ranks() => Fill(Tables.cupRankCofnig,
        new() { id = 3, rankId = 3, cupCount = 250 }, new() { id = 1, rankId = 1, enemyLevel = [2] }, new() { id = 2, rankId = 2, cupCount = 100, enemyLevel = [4, 5], sceneID = 8 });

    [Fact]
    public void RewardsAreFoundByCupsAndNamed()
    {
        Ranks();
        Fill(Tables.languageConfig, new() { id = 10, text = "铁箱" }, new() { id = 11, text = "码头" });
        Fill(Tables.boxConfig, new BoxConfigItem { id = 4, name = 10 });
        Fill(Tables.sceneConfig, new SceneConfigItem { id = 8, textID = 11 });
        var rewards = Tables.cupRewardConfig;
        Fill(rewards,
            new() { id = 1, cupCount = 120, rewardType = (int)ERankRewardType.Box, rewardId = 4 }, new() { id = 2, cupCount = 50, rewardType = (int)ERankRewardType.Gold, rewardCount = 300 },
            new() { id = 3, cupCount = 130, rewardType = (int)ERankRewardType.RankIcon, rewardId = 2 }, new() { id = 4, cupCount = 140, rewardType = (int)ERankRewardType.Car, rewardId = 99 });

        int?[] last = [.. ((int[])[49, 50, 119, 120]).Select(cups => rewards.GetLastRewardConfig(cups)?.id)], next = [.. ((int[])[49, 50, 140]).Select(cups => rewards.GetNextRewardConfig(cups)?.id)];
        Assert.Equal([null, 2, 2, 1], last);
        Assert.Equal([2, 1, null], next);
        Assert.Equal(["铁箱", "金币300", "码头", ""], rewards.dataLst.Select(reward => reward.GetRewardName()));
    }

    [Fact]
    public void PointsDependOnBothGroupsAndTheSide()
    {
        var table = Tables.svPointConfig;
        Fill(table, new() { id = 30004, data = [5, -2], type = 1 }, new() { id = 40003, data = [0.5f], type = 2 });
        Assert.Equal((5, -2, 0), (table.GetPointValueAdd(3, 4, EPointGroup.Enemy, 80), table.GetPointValueAdd(3, 4, EPointGroup.Self, 80), table.GetPointValueAdd(3, 4, (EPointGroup)7, 80)));
        Assert.Equal((40, 0, 0), (table.GetPointValueAdd(4, 3, EPointGroup.Enemy, 80), table.GetPointValueAdd(4, 3, EPointGroup.Self, 80), table.GetPointValueAdd(9, 9, EPointGroup.Enemy, 80)));
    }

    [Fact]
    public void ComputerDrivenCarsGetAProfileAndAName()
    {
        Assert.Null(Tables.aiConfig.GetRandomItem(false));
        Assert.Equal("", Tables.randomNameConfig.GetRandomName());

        Fill(Tables.aiConfig, new AiConfigItem { id = 7 });
        Fill(Tables.randomNameConfig, new RandomNameConfigItem { id = 1 });
        Assert.Equal(7, Tables.aiConfig.GetRandomItem(false)!.id);
        Assert.Equal("", Tables.randomNameConfig.GetRandomName());

        Fill(Tables.aiConfig, new() { id = 7 }, new() { id = 8 }, new() { id = 9 });
        Fill(Tables.randomNameConfig, new RandomNameConfigItem { id = 1, names = ["阿飞"] });
        Assert.Equal([8, 9], Enumerable.Range(0, 50).Select(_ => Tables.aiConfig.GetRandomItem(false)!.id).Distinct().Order());
        Assert.Equal(7, Tables.aiConfig.GetRandomItem(true)!.id);
        Assert.Equal("阿飞", Tables.randomNameConfig.GetRandomName());
    }

    [Fact]
    public void MissingTextsAreEmpty()
    {
        Assert.Equal(("", "", ""), (LanguageConfig.GetValue(1), TipsConfig.GetRandomTips(), TipsConfig.GetValueAtIndex(-1)));
        Fill(Tables.tipsConfig, new TipsConfigItem { id = 9, text = "换车先看座位" });
        Assert.Equal(("换车先看座位", "", ""), (TipsConfig.GetRandomTips(), TipsConfig.GetValueAtIndex(1), TipsConfig.GetValue(1)));
    }

    [Fact]
    public void BuffValuesAreFixedOrDrawn()
    {
        Assert.Equal((0, 5), (new BuffConfigItem().GetModifyValue(), new BuffConfigItem { modifyValue = [5] }.GetModifyValue()));
        var drawn = new BuffConfigItem { modifyValue = [2, 4], continueType = (int)EBuffContinueType.Fixed, continueParam = 3 };
        Assert.All(Enumerable.Range(0, 20), _ => Assert.InRange(drawn.GetModifyValue(), 2, 4));
        Assert.Equal((-1, 3), (drawn.continueTime, new BuffConfigItem { continueType = 1, continueParam = 3 }.continueTime));
    }

    [Fact]
    public void WeaponsKnowTheirTargetsAndTheirTurn()
    {
        Fill(Tables.weaponConfig, new() { id = 1, damageTargetType = [2, 2, 4], rotation = [0, 90, 0] }, new() { id = 2, rotation = [0, 90] });
        var weapon = Tables.weaponConfig.GetItem(1)!;
        Assert.Equal((true, false), (weapon.CanMakeDamage(EDamageTargetType.Car), weapon.CanMakeDamage(EDamageTargetType.People)));
        Assert.Equal(MathExtra.Euler(0, 90, 0), weapon.localRotation);
        Assert.True(Tables.weaponConfig.GetItem(2)!.localRotation.IsIdentity);
    }

    [Fact]
    public void BattleBoundsComeFromParameters()
    {
        Assert.Equal(0, BattleCommonData.ClampCarAttribute(3, 50));
        BattleCommonData.LoadData(); // the parameters' file is missing
        Assert.Equal((0, 50), (BattleCommonData.ClampBulletDamage(1, -5), BattleCommonData.ClampBulletDamage(1, 50)));
        Fill(Tables.globalConfig, new() { id = 2001, floatData = -1 }, new() { id = 2002, floatData = -90 });
        BattleCommonData.LoadData();
        Assert.Equal((-90, -1, 7), (BattleCommonData.ClampBulletDamage(1, -500), BattleCommonData.ClampBulletDamage(1, 3), BattleCommonData.ClampBulletDamage(6, 7)));
        Assert.Equal((0, 50, -5, -5), (BattleCommonData.ClampCarAttribute(3, -5), BattleCommonData.ClampCarAttribute(3, 50), BattleCommonData.ClampCarAttribute(0, -5), BattleCommonData.ClampCarAttribute(18, -5)));
    }
}
