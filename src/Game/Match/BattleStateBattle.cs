/*
 * Runs a match from set-up to result. Entering it loads a scene, and the callback lays out
 * positions, cars, levels and soldiers; a developer then starts at once, while others go through
 * the loading screen, which gets this state to start the match from. Once started, an update
 * refreshes the controls and, until the game is over, looks for a loss, moves the camera and looks
 * for an end. The outcome is written to the world's runtime component, whose flags also decide how
 * much of the next update still runs. Input events act on the player's living car and can give the
 * match up.
 */
using System.Numerics;
using Engine;
using Framework;
using Google.Protobuf.Collections;

namespace Game;

/// <summary>A match: builds it, ticks it, decides how it ends, and hands the player's input to his car.</summary>
public sealed class BattleStateBattle : BattleStateBase
{
    const float RefreshInterval = 0.5f;
    /// <summary>Seconds after which the clock decides among any number of cars: crews that only mend could hold out for ever.</summary>
    const float Undecided = 180;
    const float DropHeight = 10;
    /// <summary>From here the camera swoops down to the player's car.</summary>
    static readonly Vector3 FirstLook = new(0, 38, -36);

    /// <summary>
    /// One number per starting position, refilled at set-up and drawn without putting back, so that
    /// two cars don't get the same group while any are left.
    /// </summary>
    readonly List<int> groupIds = new(12);
    /// <summary>By soldier: his weight in the draw together with those before him.</summary>
    readonly List<int> weightSums = new(30);
    // All opponents of a match are equally strong and share these records.
    readonly MapField<int, CarInfo> aiCars = [];
    readonly MapField<int, PlayerInfo> aiSoldiers = [];
    float refreshDelay;
    /// <summary>The player's car stood still when he touched the screen.</summary>
    bool stood;

    static ConfigManager Tables => Global.ConfigManager;
    static GameDataManager Data => Global.GameDataManager;
    static bool IsDeveloper => Setting.config.debugAIInfo;

    public override EBattleState type => EBattleState.Battle;

    // ---- setting up

    public override void OnEnter(BattleEntity? world, BattleManager manager, Action<MapInfo?, SceneConfigItem?>? onChanged)
    {
        base.OnEnter(world, manager, onChanged);
        // Below zero, so the first update of a started match refreshes the controls without
        // waiting out the interval.
        refreshDelay = -1;
        // The scene hangs on the cups: the manager's number for a developer, the player's own
        // otherwise. Without a matching rank row it is scene 1.
        int sceneId = Tables.cupRankCofnig.GetRankConfigItem(false, IsDeveloper ? manager.CupNum : Data.cup)?.sceneID ?? 1;
        // The rest of the set-up waits for this callback. It takes both map and scene as present,
        // and a null one would throw at its first use.
        manager.OnInitHome(sceneId, true, (map, scene) =>
        {
            Global.MapObjectManager.SwichCarRootMode(false);
            manager.BattleCamera.ChangeDstOffset(ECameraState.Battle);
            Global.BattleGuideManager.OnStart(Data.FinishedGuide);
            if (scene!.sceneBgm.Count > 0) Global.PlayBGMusic(scene.sceneBgm[GameRandom.Range(0, scene.sceneBgm.Count)]);
            SetUp(manager.BattleEntity!, manager, map!, scene);
        });
    }

    void SetUp(BattleEntity world, BattleManager manager, MapInfo map, SceneConfigItem scene)
    {
        // The world's own list is emptied and refilled in place. Its length sets the number of
        // groups and the total count of the match.
        var free = world.map.remainPosInfos;
        free.Clear();
        free.AddRange(map.robotPos);
        groupIds.Clear();
        for (int group = 0; group < free.Count; group++) groupIds.Add(group);
        var runtime = world.runtime;
        (runtime.isRunLogic, runtime.isGameOver, runtime.time, runtime.totalCount) = (false, false, 0, free.Count);
        (runtime.countDown, runtime.countDownActive, runtime.countdownNum) = (scene.countdown, false, scene.countdownNum);

        // A trial lasts one match, however that ends.
        var selected = Data.CurrentSelectedCar;
        // The trial car is read here and on the next line, before SetTrialCar(0) gives it up. It
        // is the car that gets driven, yet the opponents' levels and the damage share below are
        // still worked out from the selected one.
        var carInfo = Data.GetTrialCar ?? selected;
        world.carTrial = Data.GetTrialCar != null;
        Data.SetTrialCar(0);
        float damageShare = ChooseLevel(manager, selected, out var aiLevel);
        if (aiLevel != null) Global.BattleAIManager.SetAiConfigLevel(aiLevel); // a driver's mind asks for it as soon as his car is there
        var soldiers = IsDeveloper ? AttributeSystem.DefaultPlayerInfos : Data.players;
        if (carInfo != null && world.CreateSelfCarEntity(manager.UserId, GetRandomGroupId(), carInfo, soldiers) is { } own)
        {
            // Written both as the current and as the base value, so a buff that reckons from the
            // base attribute starts from the same share.
            own.SetAttribute(ECarAttribute.DamageValue, damageShare);
            AttributeSystem.SetBaseAttribute(own, (int)ECarAttribute.DamageValue, damageShare);
            own.SetNextState((int)ECarState.Idle);
        }

        // Has to come before the opponents are made, since they are handed the level records that
        // it fills.
        SetLevels(world, selected);
        // One allowance for the whole line-up: OpponentCar counts it down by reference from call
        // to call.
        int drawsFromAll = GlobalConfig.HighLevelAILimit;
        // The count is read once, before the first opponent is made, so positions used up
        // meanwhile don't shorten the loop.
        for (int i = free.Count; i > 0; i--)
            world.CreateEnemyCarEntity(Data.IsInNewerMatch, OpponentCar(ref drawsFromAll), GetRandomGroupId(), aiCars, aiSoldiers);
        Data.CountEasyMatch();

        // The line-up at home drew the crew; without one it is drawn now.
        if (IsDeveloper) manager.RandomPeoples(Tables.soldierConfig.dataLst.ConvertAll(row => row.id));
        else if (manager.RandomIdBuffer.Count == 0) manager.RandomPeoples([.. Data.players.Keys]);
        DropSoldiers(world, manager.RandomIdBuffer, scene);

        Global.MapObjectManager.RemoveUnusedRenderObject();
        world.PrepareBattle();
        world.statsData.aiLevelCfg = aiLevel;
        if (IsDeveloper) OnStartBattle();
        else UILoadingBattle.Begin(world.totalCarLst.Count, this);
    }

    /// <summary>
    /// Takes a random group out of the list: from 0, 1, 2, 3 a draw at index 1 gives group 1 and
    /// leaves 0, 2, 3. With none left the answer is 0.
    /// </summary>
    int GetRandomGroupId()
    {
        if (groupIds.Count == 0) return 0;
        int at = GameRandom.Range(0, groupIds.Count), group = groupIds[at];
        groupIds.RemoveAt(at);
        return group;
    }

    /// <summary>How clever the opponents are, and what share of the damage the player's car takes.</summary>
    static float ChooseLevel(BattleManager manager, CarInfo? car, out AiLevelConfigItem? level)
    {
        var table = Tables.aiLevelConfig;
        if (IsDeveloper)
        {
            // A developer's chosen level counts as it stands: no rank limits, no extra and no
            // clamping of the share.
            level = table.GetItem(manager.AILevel);
            return level?.damageValue ?? 1;
        }
        // The lower of the car's and the crew's damage value; without a car, 1 stands in for the
        // car's.
        float share = MathF.Min(car?.DamageValue ?? 1, Data.PeopleDamageValue), extra = 0;
        if (Data.IsInNewerMatch) manager.AILevel = 0;
        else
        {
            int lowest = Tables.cupRankCofnig.GetRankConfigItem(false, -1)?.basicAILevel ?? 0,
                highest = table.dataLst.Count == 0 ? 0 : table.dataLst.Max(row => row.id);
            // The rank's minimum lifts the car's level, then the table's highest id caps it, so
            // the cap wins if the two disagree. With a minimum of 5 and a highest id of 10, level
            // 3 becomes 5 and level 12 becomes 10.
            manager.AILevel = Math.Min(Math.Max(car?.AILevel ?? 1, lowest), highest);
            extra = Data.DamageParam;
            Log.Info("inmap" + manager.AILevel);
        }
        level = table.GetItem(manager.AILevel);
        // The extra is added to the level's value before the share scales both: a share of 0.8, a
        // value of 1 and an extra of 0.25 give 0.8 * 1.25 = 1, which is then held within the
        // configured limits.
        return Util.Clamp(share * ((level?.damageValue ?? 1) + extra), GlobalConfig.DamageParamAddMin, GlobalConfig.DamageParamAddMax);
    }

    /// <summary>A new player meets cars like his own until others are unlocked. The newest of them comes in limited numbers.</summary>
    static int OpponentCar(ref int drawsFromAll)
    {
        if (IsDeveloper) return Tables.carConfig.dataLst[GameRandom.Range(0, Tables.carConfig.dataLst.Count)].id;
        var unlocked = Data.UnlockedAICars;
        if (unlocked.Count == 0) return GlobalConfig.DefaultCarId;
        // While the allowance lasts the whole list is open, and afterwards its last entry is left
        // out. With an allowance of 2 and four cars unlocked, two draws use indices 0 to 3 and the
        // later ones 0 to 2. A draw costs allowance whichever car comes up. A single unlocked car
        // stays open, as leaving it out would leave nothing to draw from.
        bool fromAll = drawsFromAll >= 1 || unlocked.Count < 2;
        if (fromAll) drawsFromAll--;
        return unlocked[GameRandom.Range(0, fromAll ? unlocked.Count : unlocked.Count - 1)];
    }

    /// <summary>How strong the opponents' cars and soldiers are, by the player's cups and last results.</summary>
    void SetLevels(BattleEntity world, CarInfo? selected)
    {
        var ranks = Tables.cupRankCofnig;
        int rankLevel = ranks.GetLevelforCup(0, world.carTrial), carLevel = rankLevel;
        if (!world.carTrial && selected != null)
        {
            // A selected car without an opponent level gets the rank's, and its record keeps it;
            // one that is already there wins over the rank. Only whole levels count: 0.5 is taken
            // as none, 2.7 as 2.
            if ((int)selected.OpponentLevel == 0) selected.OpponentLevel = rankLevel;
            carLevel = (int)selected.OpponentLevel;
        }
        // In a trial the soldiers have a level of their own; otherwise they share that of the
        // cars.
        int soldierLevel = world.carTrial ? ranks.GetLevelforCup(1, true) : carLevel;
        // Overrides both levels for this match but leaves the level stored in the selected car's
        // record as it is.
        if (Data.IsReduceParams) carLevel = soldierLevel = Data.EasyLevel;
        Log.Info($"opponents: rank {rankLevel}, cars {carLevel}, soldiers {soldierLevel}");

        foreach (var row in Tables.carConfig.dataLst) aiCars[row.id] = AttributeSystem.LevelledCar(row.id, carLevel);
        foreach (var row in Tables.soldierConfig.dataLst)
            if (row.SoldierKind != ESoldierKind.None) aiSoldiers[row.id] = AttributeSystem.LevelledSoldier(row.id, soldierLevel);
    }

    /// <summary>Free soldiers fall from the sky, some types more often than others.</summary>
    void DropSoldiers(BattleEntity world, List<int> soldiers, SceneConfigItem scene)
    {
        if (soldiers.Count == 0) return;
        weightSums.Clear();
        // Weights 3, 1 and 2 give the sums 3, 4 and 6. A drawn 0 to 2 then picks the first
        // soldier, 3 the second, and 4 or 5 the third. A weight of 0 repeats the sum before it and
        // so can't be picked.
        int total = 0;
        foreach (int id in soldiers)
        {
            total += scene.GetRandomPriority(id);
            weightSums.Add(total);
        }
        for (int i = 0; i < scene.peopleCount; i++)
        {
            int drawn = GameRandom.Range(0, total), at = weightSums.FindIndex(sum => sum > drawn);
            // No sum lies above the drawn number, so this drop is left out rather than indexing
            // with -1.
            if (at < 0) continue;
            world.CreatePeopleEntity(soldiers[at], world.GetPositionInMap(DropHeight), 1, MathExtra.Euler(0, GameRandom.Range(0, 360), 0),
                (int)EBattlePlayerState.Spawn);
        }
    }

    /// <summary>The loading screen is over.</summary>
    public void OnStartBattle()
    {
        if (Global.BattleManager.BattleEntity is not { } world) return;
        // Until the touch-screen guide is finished the logic stays off, though camera and controls
        // are set up all the same.
        world.runtime.isRunLogic = Global.BattleGuideManager.IsGuideEnd(EBattleGuideType.TouchScreen);
        if (BattleEntity.Self is { } own) Global.BattleManager.BattleCamera.SetCameraPosition(own.position + FirstLook);
        var ui = Global.UIManager;
        ui.SendEvent(EUIOption.Show, DefineUIName.UI_BATTLE_CONTROL);
        if (Setting.config.showHpBar) ui.SendEvent(EUIOption.Show, DefineUIName.UI_HP_BAR);
        ui.SendEvent(EUIOption.Show, DefineUIName.UI_PLAYER_INFO); // over the cars' names
        world.SetItemUseGravity(true);
    }

    // ---- running

    public override void OnUpdate(BattleEntity? world, BattleManager manager)
    {
        // A win clears isStart and so ends these updates. A loss found further down leaves it set:
        // states and refreshes go on, and just the steps after the game-over check stop.
        if (world is not { runtime.isStart: true }) return;
        manager.UpdateBattleStates();
        var runtime = world.runtime;
        refreshDelay -= runtime.deltaTime;
        if (refreshDelay <= 0)
        {
            UIBattleControl.Tell(UIBattleControlEventId.OnRefresh, world);
            refreshDelay = RefreshInterval;
        }
        if (runtime.isGameOver) return;
        // Comes before the check for an end, so a player who is dead when one car remains has lost
        // and not won.
        if (BattleEntity.Self is not { IsDead: false } own)
        {
            Lose(world);
            return;
        }
        Zoom(own, manager.BattleCamera);
        CheckEnd(world, own);
    }

    /// <summary>The faster the car, the farther the camera; sideways a little more.</summary>
    static void Zoom(CarEntity own, FollowCamera camera)
    {
        float fastest = own.GetCarSpeedMax;
        // Keeps the camera as it was instead of dividing by a top speed of 0.
        if (fastest <= 0) return;
        float speed = own.move.MoveSpeed / fastest;
        var stick = own.input.moveDir;
        // Sideways means more than three times as far across as along: (0.9, 0.2) counts, since
        // 0.9 > 0.6, and (0.9, 0.4) doesn't. At full speed the factor then reaches 1.2.
        if (own.input.touched && MathF.Abs(stick.X) > 3 * MathF.Abs(stick.Y)) speed *= 1.2f;
        camera.SetCameraFactor(own.GetAttribute(ECarAttribute.ViewPortSize) * speed + Data.BattleViewPoint - GlobalConfig.ViewPointMax);
    }

    /// <summary>
    /// With a countdownNum of 2, two cars left make the clock due at once, while five have to wait
    /// until the match has run for 180 seconds.
    /// </summary>
    internal static bool IsClockDue(BattleRuntimeComponent runtime, int cars) => cars <= runtime.countdownNum || runtime.runTime >= Undecided;

    /// <summary>
    /// A lone car wins on the spot, even during the countdown. Otherwise one update starts the
    /// countdown and later ones take time off it; the update that starts it takes none.
    /// </summary>
    static void CheckEnd(BattleEntity world, CarEntity own)
    {
        var runtime = world.runtime;
        int cars = world.totalCarLst.Count;
        if (cars == 1)
        {
            (runtime.result, runtime.rank) = (BattleRuntimeComponent.Won, 1);
            DoOnWin(world);
        }
        else if (!runtime.countDownActive)
        {
            if (!IsClockDue(runtime, cars)) return;
            runtime.countDownActive = true;
            UIBattleControl.Tell(UIBattleControlEventId.OnStartCountDown, world);
        }
        else if (runtime.countDown > 0)
        {
            runtime.countDown -= runtime.deltaTime;
            if (runtime.countDown > 0) return;
            runtime.countDown = 0;
            // The order by stars has to stand before the rank is read from it. Dead cars still in
            // the list are left out: second among the living is index 1, hence rank 2.
            world.SortCarListByStar();
            runtime.result = BattleRuntimeComponent.OutOfTime;
            runtime.rank = world.totalCarLst.FindAll(static car => !car.IsDead).IndexOf(own) + 1;
            DoOnWin(world);
        }
    }

    /// <summary>He comes after all who live on; whoever burnt before him is in the list until he has gone up in smoke.</summary>
    static void Lose(BattleEntity world)
    {
        // Three living rivals make rank 4. With none left it is still 2, because rank 1 belongs to
        // a winner.
        int rivals = world.totalCarLst.Count(static car => !car.IsDead && !car.runtime.isUser);
        world.runtime.isGameOver = true;
        (world.runtime.result, world.runtime.rank) = (BattleRuntimeComponent.Lost, Math.Max(rivals, 1) + 1);
        UIBattleControl.Tell(UIBattleControlEventId.OnGameOver, world);
    }

    /// <summary>The player's car has survived the match.</summary>
    public static void DoOnWin(BattleEntity world)
    {
        // Result and rank must be filled in before the call, since the controls are told first of
        // all.
        UIBattleControl.Tell(UIBattleControlEventId.OnGameOver, world);
        (world.runtime.isGameOver, world.runtime.isStart, world.runtime.isRunLogic) = (true, false, false);
        world.WinFreeze();
        Global.BattleManager.BattleCamera.ChangeDstOffset(ECameraState.Win);
        if (BattleEntity.Self is { IsDead: false } own)
        {
            own.OnCarWin(world);
            if (world.runtime.rank == 1) world.LeaveStageTo(own); // nobody blows up who has more stars
        }
        Global.BattleManager.UpdateSoldiers();
    }

    public override void OnLateUpdate(BattleEntity? world, BattleManager manager)
    {
        if (world == null) return;
        UIHpBars.Refresh(world.totalCarLst);
    }

    public override void OnExit(BattleEntity? world, BattleManager manager)
    {
        Global.StopBGMusic();
        Global.MapObjectManager.HideMapScaleNotice();
        // Self is static and would outlive the match; cleared, it makes late input and updates
        // find no car.
        BattleEntity.Self = null;
        world?.SetItemUseGravity(false);
    }

    // ---- input

    public override void OnEvent(BattleEntity? world, BattleManager manager, string type, Vector2 dir)
    {
        if (world == null || BattleEntity.Self is not { IsDead: false } own) return;
        switch (type)
        {
            case "startMove":
                own.input.touched = true;
                // Remembered from the start of the touch, because by the time of the tap the car
                // may already be rolling.
                stood = own.move.MoveSpeed <= CarEntity.Standstill;
                // Only a car slower than 1 gets the starting delay; a faster one moves on without
                // it.
                if (own.move.MoveSpeed < 1) own.move.MoveDelay = own.GetAttribute(ECarAttribute.MoveDelay);
                break;
            case "stopMove":
                own.input.touched = false;
                own.move.MoveDelay = -1;
                break;
            case "move":
                own.input.moveDir = dir;
                break;
            case "tap":
                if (stood) own.FreezeMove(); // a slow tap has set it in motion
                world.OnUserRemovePlayer(own, manager.BattleCamera.ScreenPosToRay(Engine.Ui.UiInput.PointerPosition));
                break;
            // Giving up counts as a loss although the car still lives. Clearing isStart ends the
            // updates as well, which a loss in battle doesn't do.
            case "game_over":
                (world.runtime.isStart, world.runtime.isRunLogic) = (false, false);
                Lose(world);
                world.WinFreeze();
                break;
        }
    }
}
