using Engine;
using Framework;
using Game;

namespace Balance;

/// <summary>The real game with its real content, but without windows: only what a match needs.</summary>
public sealed class Arena
{
    readonly BattleManager manager;

    public Arena(int seed)
    {
        Runtime.Reset();
        Beside.Awaited = static _ => true; // loading takes the same number of steps each time
        GameRandom.Seed(seed);
        Setting.config = new SettingConfig();
        var root = new SceneObject("Global");
        root.KeepAcrossScenes();
        ResourceManager.Instance.LoadResourceItemInfo(null);
        Global.ConfigManager = root.AddComponent<ConfigManager>();
        Global.ConfigManager.Initialize();
        Wait(() => Global.ConfigManager.IsInitialized);
        manager = AddManagers(root);
        Global.UIManager.Initialize();
        Wait(() => Global.UIManager.IsInitialized);
        Global.EffectManager.Initialize();
        Global.GameDataManager = new GameDataManager();
        manager.Initialize();
        Global.MapObjectManager.Initialize();
        manager.BattleCamera.Init();
        Global.GameDataManager.Initialize();
        Global.GameDataManager.Load();
        Global.GameDataManager.SetSaveState(false);
        AttributeSystem.Init();
        BattleCommonAudio.LoadAudio();
        BattleCommonData.LoadData();
    }

    /// <summary>All that a game without a screen needs, for tests too. Who asks for them initializes them.</summary>
    public static BattleManager AddManagers(SceneObject root)
    {
        root.AddComponent<Camera>();
        Global.UIManager = root.AddComponent<UIManager>();
        Global.EffectManager = root.AddComponent<EffectManager>();
        Global.SDKManager = root.AddComponent<SDKManager>();
        Global.MapObjectManager = root.AddComponent<MapObjectManager>();
        Global.RemoteCfgManager = root.AddComponent<RemoteCfgManager>();
        Global.BattleAIManager = new BattleAIManager();
        Global.BattleGuideManager = new BattleGuideManager();
        Global.MainUIPosManager = new MainUIPosManager();
        Global.BoxManager = new BoxManager();
        return Global.BattleManager = root.AddComponent<BattleManager>();
    }

    public static void Wait(Func<bool> done)
    {
        for (int i = 0; !done(); i++)
        {
            if (i > 20_000) throw new TimeoutException("the game does not get ready");
            Runtime.Step();
        }
    }

    /// <summary>Builds a match as the game does, and waits until everybody can be seen.</summary>
    public BattleEntity Open(int cups, int level)
    {
        var data = Global.GameDataManager;
        // Level 0 is a newcomer's match: hardly any cups, gentle drivers.
        data.NewerMatchCount = level == 0 ? GlobalConfig.NewerProtectTime : -1;
        data.BattleTotalTime = level == 0 ? 0 : GlobalConfig.NewerProtectMatchNum + 1;
        if (level == 0) cups = GameRandom.Range(0, 60);
        data.AddCup(cups - data.cup, false);
        // His rivals drive what they do by then, not what the match before has unlocked.
        data.UnlockedAICars.Clear();
        var steps = Global.ConfigManager.aiCarUnlockConfig.dataLst.Where(row => row.unLockCup < cups);
        data.UnlockedAICars.Add(steps.SelectMany(row => row.unlockID).Distinct());
        var soldiers = Global.ConfigManager.soldierConfig.dataLst.FindAll(row => row.SoldierKind != ESoldierKind.None);
        foreach (var row in soldiers)
            if (!data.players.ContainsKey(row.id)) data.AddPlayer(row.id);
        // The kinds that a player has won by then.
        manager.RandomPeoples([.. soldiers.Where(row => row.unlockCondition <= cups).Select(row => row.id)]);
        // His car and crew have kept up with the others.
        int strength = Global.ConfigManager.cupRankCofnig.GetLevelforCup(0, false);
        foreach (var soldier in data.players.Values) SetLevels(strength, soldier.FightLevels, soldier.PetLevels, soldier.SkillLevels, soldier.PetSkillLevels);
        if (data.CurrentSelectedCar is { } car)
        {
            (car.AILevel, car.OpponentLevel) = (level, 0);
            SetLevels(strength, car.FightLevels, car.PetLevels, car.SkillLevels, car.PetSkillLevels);
        }
        return Enter();
    }

    /// <summary>A match with the player's progress as it is.</summary>
    public BattleEntity OpenOwn()
    {
        var data = Global.GameDataManager;
        manager.RandomPeoples([.. data.players.Keys]);
        manager.UserId = data.GetTrialCar?.Id ?? data.lastSelectCar;
        return Enter();
    }

    BattleEntity Enter()
    {
        foreach (var lesson in (int[])[1, 2, 3, 4, 5, 6]) Global.GameDataManager.AddBattleGuideAction((EBattleGuideType)lesson);
        manager.ChangeState(EBattleState.Battle, null);
        Wait(() => manager.BattleEntity is { runtime.isStart: true });
        var world = manager.BattleEntity!;
        Wait(() => world.totalCarLst.TrueForAll(IsReady) && world.totalPlayerLst.TrueForAll(soldier => soldier.RenderObject != null));
        world.runtime.isRunLogic = true;
        return world;

        static bool IsReady(CarEntity car) => car.RenderObject != null && (car.runtime.isUser || car.AIBaseBehavior != null);
    }

    static void SetLevels(int level, IList<int> fight, IList<int> pets, IDictionary<int, int> skills, IDictionary<int, int> petSkills)
    {
        for (int i = 0; i < fight.Count; i++) fight[i] = level;
        for (int i = 0; i < pets.Count; i++) pets[i] = level;
        foreach (int skill in skills.Keys.ToArray()) skills[skill] = level;
        foreach (int skill in petSkills.Keys.ToArray()) petSkills[skill] = level;
    }

    public void Close()
    {
        Global.UIManager.CloseAll(); // else the next match would open the result of this one
        manager.ChangeState(EBattleState.None, null);
    }
}
