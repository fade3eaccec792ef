/*
 * Builds a whole match for a test and offers the steps to drive it. Start sets up managers and
 * tables, ships the arena's data with the models asked for, waits for the arena and prepares the
 * battle. From then on time passes only when a test calls Tick or TickUntil. The Add helpers and
 * Fire put cars, soldiers, things and bullets into World, so they must come after Start.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game.Tests;

/// <summary>A match with the game's real tables and only the models that a test asks for; nobody drives by himself.</summary>
public abstract class MatchTest : ShippedTest
{
    /// <summary>
    /// The same number picks the scene whose files are shipped and the arena that is opened, so the
    /// two cannot drift apart.
    /// </summary>
    const int Arena = 1;
    /// <summary>
    /// Looked up at each use, so after another Start it is the new match; before the first there is
    /// none.
    /// </summary>
    protected static BattleEntity World => Global.BattleManager.BattleEntity!;

    /// <param name="models">Recipes under models, as "cars/raid_1".</param>
    protected static void Start(params string[] models) => Start(hasGround: false, models);

    protected static void Start(bool hasGround, params string[] models) => Start(hasGround, new MapInfo(), models);

    protected static void Start(bool hasGround, MapInfo info, params string[] models)
    {
        (Global.ConfigManager, Global.GameDataManager, teams) = (new ConfigManager(), new GameDataManager(), 0);
        Setting.config = new SettingConfig();
        // A fixed seed gives each match the same run of random numbers.
        GameRandom.Seed(3);
        LoadDesign();
        Balance.Arena.AddManagers(new SceneObject("Global")).Initialize();
        Global.EffectManager.Initialize();
        Global.MapObjectManager.Initialize();
        Global.BattleManager.BattleCamera.Init();
        AttributeSystem.Init();
        BattleCommonData.LoadData();

        var scene = Tables.sceneConfig.GetItem(Arena)!;
        string ground = scene.model!.resource;
        var map = new TableWriter();
        info.Write(map);
        List<string> shapes = [.. models.Select(static model => $"data/models/{model}.prefab")];
        // A model's controller is named in its table row, not in the test's list, and has to be
        // shipped with it.
        var moves = Tables.modelConfig.dataLst.Where(row => shapes.Contains(row.resource)).Select(static row => row.battleController);
        // Distinct keeps a path that several rows share from being packed twice, and rows without
        // a controller have an empty path to drop. The map goes in as bytes, as the game reads it.
        Ship([
            hasGround ? Pack(Made[ground]) : PackNothing(ground),
            new Parcel("bytes", scene.dataPath, [("bytes", map.ToArray())]),
            .. shapes.Concat(moves).Distinct().Where(static path => path.Length > 0).Select(static path => Pack(Made[path])),
        ]);
        bool isThere = false;
        Global.BattleManager.OnInitHome(Arena, true, (_, _) => isThere = true);
        // The arena loads over several steps and only the callback tells when it is there;
        // PrepareBattle has to wait for that.
        StepUntil(() => isThere);
        World.PrepareBattle();
    }

    protected static void Tick(int count = 1)
    {
        for (int i = 0; i < count; i++)
        {
            Runtime.Step();
            Global.BattleManager.UpdateBattleStates();
        }
    }

    /// <summary>
    /// Asks before each tick and once more at the end, so the condition may be called again after
    /// it was true. It fails after 3000 ticks.
    /// </summary>
    protected static void TickUntil(Func<bool> done)
    {
        for (int i = 0; i < 3000 && !done(); i++) Tick();
        Assert.True(done());
    }

    /// <summary>The ground, forty units to each side, loses ten of them on one side every second: so many times.</summary>
    protected static void LetGroundBreak(int cuts)
    {
        World.map.Reset();
        // With one length of 10 and a delta of 1, three cuts take 10, 11 and 12.
        World.map.SetUp(new SceneConfigItem
        {
            gameMapWidth = 40, gameMapHeight = 40, scaleTime = 1, scaleLengths = [10], scaleLengthDelta = 1, sliceCount = cuts,
        });
    }

    /// <summary>
    /// Start sets this back to 0 and AddCar counts up before use, so the first car gets team 1 and
    /// 0 stays free for a test to give.
    /// </summary>
    static int teams;

    /// <summary>A car of a team of its own.</summary>
    protected static CarEntity AddCar(ECarType type, Vector3 at = default, float turn = 0)
    {
        // CreateEnemyCarEntity is given no position, so the place is laid into remainPosInfos
        // beforehand for it to take.
        World.map.remainPosInfos.Add(new MapTransformInfo { pos = at, scale = Vector3.One, rot = MathExtra.AngleAxis(turn, Vector3.UnitY) });
        int id = Tables.carConfig.dataLst.Find(row => row.CarType == type)!.id;
        var car = World.CreateEnemyCarEntity(false, id, ++teams, AttributeSystem.DefaultCarInfos, AttributeSystem.DefaultPlayerInfos)!;
        // Each car costs one tick, which counts where a test measures time.
        Tick();
        return car;
    }

    /// <summary>Seats a soldier of that type.</summary>
    protected static BattlePlayerEntity AddSoldier(CarEntity car, ESoldierType type)
    {
        car.AddPeopleToCar(World, IdOf(type), -1);
        // AddPeopleToCar's result is not used; the newest soldier is the last in the list.
        return World.totalPlayerLst[^1];
    }

    /// <summary>A soldier outside all cars.</summary>
    protected static BattlePlayerEntity AddOnFoot(ESoldierType type, Vector3 at, EBattlePlayerState state = EBattlePlayerState.IdleOnLand) =>
        World.CreatePeopleEntity(IdOf(type), at, 1, Quaternion.Identity, (int)state)!;

    protected static int IdOf(ESoldierType type) => Tables.soldierConfig.dataLst.Find(row => row.SoldierType == type)!.id;

    /// <summary>
    /// Searches by group, not by id, and takes the first row; an unknown group gives null in spite
    /// of the mark.
    /// </summary>
    protected static BuffConfigItem BuffOf(int group) => Tables.buffConfig.dataLst.Find(row => row.groupId == group)!;

    /// <summary>A thing that stands about, by the name of its model under props.</summary>
    protected static ItemEntity AddItem(string model, Vector3 at = default, bool isLoose = false)
    {
        // The slash makes the whole file name count: "rock" finds "/rock.prefab" but no name that
        // merely ends in rock.
        bool IsShownBy(ItemConfigItem row) => Tables.modelConfig.GetItem(row.modelId)?.resource.EndsWith($"/{model}.prefab") == true;
        var place = new MapTransformInfo { pos = at, scale = Vector3.One, rot = Quaternion.Identity };
        return World.CreateItemEntity(Tables.itemConfig.dataLst.Find(IsShownBy)!, new MapItemInfo { initRigidbody = isLoose, transformInfo = place }, 1);
    }

    /// <param name="weapon">101 is an orange, 104 a shell, 105 an egg.</param>
    /// <param name="target">Whom it is meant for; 0 is nobody.</param>
    protected static BulletItemEntity Fire(
        int weapon, float damage, Vector3 from, Vector3 to, int speed, CarEntity by, ulong target = 0, Action? arrives = null)
    {
        // Drops the three arguments for tests that only ask whether the bullet arrived; without an
        // action the bullet gets null.
        Action<ulong, BattleEntity, FlyItemEntity>? arrived = arrives == null ? null : (_, _, _) => arrives();
        return World.CreateBulletEntity(weapon, damage, from, to, 1, speed, 0, false, default, 0, target, by.entityId, arrived)!;
    }
}
