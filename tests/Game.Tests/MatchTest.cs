using System.Numerics;
using Engine;
using Framework;

namespace Game.Tests;

/// <summary>A match with the game's real tables and only the models that a test asks for; nobody drives by himself.</summary>
public abstract class MatchTest : ShippedTest
{
    const int Arena = 1;
    protected static BattleEntity World => Global.BattleManager.BattleEntity!;

    /// <param name="models">Recipes under models, as "cars/raid_1".</param>
    protected static void Start(params string[] models) => Start(hasGround: false, models);

    protected static void Start(bool hasGround, params string[] models) => Start(hasGround, new MapInfo(), models);

    protected static void Start(bool hasGround, MapInfo info, params string[] models)
    {
        (Global.ConfigManager, Global.GameDataManager, teams) = (new ConfigManager(), new GameDataManager(), 0);
        Setting.config = new SettingConfig();
        GameRandom.Seed(3);
        LoadDesign();
        Balance.Arena.AddManagers(new SceneObject("Global")).Initialize();
        Global.EffectManager.Initialize();
        Global.MapObjectManager.Initialize();
        Global.BattleManager.BattleCamera.Init();
        AttributeSystem.Init();
        BattleCommonData.LoadData();

        var scene = Tables.sceneConfig.GetItem(Arena)!;
        var map = new TableWriter();
        info.Write(map);
        Ship([
            hasGround ? Make(scene.model!.resource) : ("window", scene.model!.resource, [("window.xml", "<window/>"u8.ToArray())]), ("bytes", scene.dataPath, [("bytes", map.ToArray())]),
            .. models.Select(PathOf).Concat(Tables.modelConfig.dataLst.Where(row => models.Select(PathOf).Contains(row.resource) && row.battleController.Length > 0).Select(row => row.battleController)).Distinct().Select(Make),
        ]);
        bool isThere = false;
        Global.BattleManager.OnInitHome(Arena, true, (_, _) => isThere = true);
        StepUntil(() => isThere);
        World.PrepareBattle();
    }

    static string PathOf(string model) => $"data/models/{model}.prefab";

    static (string, string, IReadOnlyList<(string, byte[])>) Make(string path) => (Made[path].Kind, path, Made[path].Make());

    protected static void Tick(int count = 1)
    {
        for (int i = 0; i < count; i++)
        {
            Runtime.Step();
            Global.BattleManager.UpdateBattleStates();
        }
    }

    protected static void TickUntil(Func<bool> done)
    {
        for (int i = 0; i < 3000 && !done(); i++) Tick();
        Assert.True(done());
    }

    static int teams;

    /// <summary>A car of a team of its own.</summary>
    protected static CarEntity AddCar(ECarType type, Vector3 at = default, float turn = 0)
    {
        World.map.remainPosInfos.Add(new MapTransformInfo { pos = at, scale = Vector3.One, rot = MathExtra.AngleAxis(turn, Vector3.UnitY) });
        var car = World.CreateEnemyCarEntity(false, Tables.carConfig.dataLst.Find(row => row.CarType == type)!.id, ++teams, AttributeSystem.DefaultCarInfos, AttributeSystem.DefaultPlayerInfos)!;
        Tick();
        return car;
    }

    /// <summary>Seats a soldier of that type.</summary>
    protected static BattlePlayerEntity AddSoldier(CarEntity car, ESoldierType type)
    {
        car.AddPeopleToCar(World, Tables.soldierConfig.dataLst.Find(row => row.SoldierType == type)!.id, -1);
        return World.totalPlayerLst[^1];
    }
}
