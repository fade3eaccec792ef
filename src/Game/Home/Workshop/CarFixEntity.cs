/*
 * Runs the room where the chosen car stands and is mended, either by a normal crew or by a wild
 * one for a short show. StartFix may come before the car has loaded, so the wish is kept in
 * levelUp and OnCarLoadedComplete carries it out. A frame needs PreUpdate before OnUpdate, because
 * PreUpdate stores the time step that OnUpdate spends on breaks and on the show. When the show
 * runs out, the room marks the car's data and falls back to the normal crew. One crew hides while
 * the other works; changing the car, stopping or leaving clears both.
 */
using Engine;
using Framework;

namespace Game;

/// <summary>The workshop: the chosen car, and mechanics who mend it at their leisure, or wildly for a few paid seconds.</summary>
public sealed class CarFixEntity : HomeRoom
{
    const int Mechanic = 98, WildMechanic = 99, ArrivalEffect = 22;
    const float FirstBreak = 8, PartyLight = 0.5f;
    internal const float DayLight = 0.8f;
    const string Party = "data/effects/garage_party.prefab";

    static readonly System.Numerics.Vector3 carPlace = new(0, 0, -0.8f), floor = new(0, 0.96f, -0.5f);

    readonly CarLevelUpComponent levelUp = new();
    /// <summary>
    /// normalPlayers and speedFixPlayers are the two crews. normalFixPlayers holds those of the
    /// normal crew who are at work just now: breaks shrink it and a recall refills it.
    /// </summary>
    readonly List<ShowFixPlayerEntity> normalPlayers = new(10), normalFixPlayers = new(10), speedFixPlayers = new(12);
    float animation_speed = 1, nextBreak;
    EffectItem? party;

    public readonly List<ShowFixPlayerEntity> totalPlayers = new(20);
    public ShowCarEntity? car { get; private set; }
    public bool isNormalState => levelUp.isNormalState;
    public float GetAnimRemainTime() => levelUp.addSpeedRemainTime;

    public override void OnEnter() => levelUp.Reset();

    public override void OnExit()
    {
        RemoveCar();
        levelUp.Reset();
    }

    void RemoveCar()
    {
        car?.OnDisappear();
        car = null;
        ClearPlayers();
    }

    /// <summary>
    /// The earlier repair is forgotten first, so the new car stands idle until StartFix is called
    /// again. An unknown id leaves the place empty, with the old car already gone.
    /// </summary>
    public void CreateCarEntity(int carId, SceneObject refGo)
    {
        (levelUp.isLoaded, levelUp.isStart, levelUp.isNormalState, levelUp.addSpeedRemainTime) = (false, false, false, 0);
        RemoveCar();
        if (Global.ConfigManager.carConfig.GetItem(carId) is not { } row) return;
        car = new ShowCarEntity(refGo);
        car.SetEntityId(++levelUp.entityId);
        car.SetPosition(carPlace);
        car.Initialize(row);
        // Set before the load is asked for, so that a load that ends at once is heard too.
        car.SetResourceLoadCallback(OnCarLoadedComplete);
        car.LoadResource<ShowCarRenderObject>(EEntityType.Car);
    }

    void OnCarLoadedComplete(BaseEntity loaded)
    {
        // A load may end after another car was chosen; the latecomer is ignored.
        if (loaded != car) return;
        levelUp.modelIndex = 0;
        car.SwitchCarModel(0);
        levelUp.isLoaded = true;
        // Makes up for a StartFix that came during the load. Without one the car just stands in
        // its show animation.
        if (!levelUp.isStart) car.ForcePlayAnim("show_1", false);
        else if (levelUp.isNormalState) EnterNormalState();
        else EnterAddSpeedState(true);
    }

    // ---- two ways of mending

    public void StartFix(bool normal, bool crossFade)
    {
        levelUp.isStart = true;
        if (normal) EnterNormalState();
        else EnterAddSpeedState(crossFade);
    }

    public void StopFix()
    {
        (levelUp.isStart, levelUp.isNormalState, levelUp.addSpeedRemainTime) = (false, false, 0);
        // The crews are cleared here, not hidden, so the next start makes them anew.
        ClearPlayers();
        if (!levelUp.isLoaded) return;
        car?.ResetCarParent(car.GetNormalPositionInfo(levelUp.modelIndex)?.carParent);
        car?.ForcePlayAnim("show_1", true);
    }

    public void EnterNormalState()
    {
        Global.PlayBGMusic(DefineAudioName.GAME_CAR_FIX_FIXING);
        // Set before the check below, because OnCarLoadedComplete reads it to pick the way of
        // mending.
        levelUp.isNormalState = true;
        if (!levelUp.isLoaded || car == null) return; // begins when the car has come
        levelUp.addSpeedRemainTime = 0;
        EndParty();
        Send(speedFixPlayers, EShowFixPlayerState.Hidden);
        Employ(normalPlayers, Mechanic, car.GetNormalPositionInfo(levelUp.modelIndex));
        normalFixPlayers.Clear();
        normalFixPlayers.AddRange(normalPlayers);
        nextBreak = FirstBreak;
        car.ForcePlayAnim(DefineAnimName.ShowFixCarNormal, true);
    }

    public void EnterAddSpeedState(bool crossFade)
    {
        Global.PlayBGMusic(DefineAudioName.GAME_CAR_FIX_SPEED);
        levelUp.isNormalState = false;
        if (!levelUp.isLoaded || car == null) return;
        levelUp.addSpeedRemainTime = GlobalConfig.FixCarAddSpeedTime;
        // A party that is set also means that the light is dimmed: entering twice adds no second
        // effect, and EndParty undoes both together.
        if (party == null)
        {
            party = Global.EffectManager.AddEffect(Party, floor, DefineLayer.Effect);
            party.SetUseYZero(false);
            Global.SetLightIntensity(PartyLight);
        }
        Send(normalPlayers, EShowFixPlayerState.Hidden);
        Employ(speedFixPlayers, WildMechanic, car.GetSpecialPositionInfo(levelUp.modelIndex));
        car.ForcePlayAnim(DefineAnimName.ShowFixCarSpecial, crossFade);
    }

    /// <summary>
    /// The speed also drives the countdown in OnUpdate, so faster play ends the show sooner. The
    /// normal crew keeps its own tempo.
    /// </summary>
    public void SetAnimSpeed(float speed)
    {
        animation_speed = speed;
        car?.SetAnimatorSpeed(speed);
        foreach (var player in speedFixPlayers) player.SetAnimatorSpeed(speed);
    }

    public override void PreUpdate()
    {
        if (!levelUp.isStart) return;
        levelUp.frame++;
        levelUp.deltaTime = Clock.Delta;
    }

    public override void OnUpdate()
    {
        HomeTouch.Check(totalPlayers);
        if (levelUp.isNormalState) TakeBreaks();
        if (!levelUp.isStart || levelUp.addSpeedRemainTime <= 0 || car == null) return;
        // At speed 5 a frame of 0.02 s takes 0.1 s off the show. The time stays 0 in the normal
        // state and while the car loads, so the guard above keeps the ending from running then.
        levelUp.addSpeedRemainTime -= levelUp.deltaTime * animation_speed;
        if (levelUp.addSpeedRemainTime > 0) return;
        if (Global.GameDataManager.GetCar(car.baseComponent.carConfig!.id) is { } info)
        {
            info.isAddSpeed = false;
            // A repair with no more time left than one show is marked finished; a longer one goes
            // on with the normal crew.
            if (info.remainTime <= GlobalConfig.FixCarAddSpeedTime) info.fixFinish = true;
        }
        SetAnimSpeed(1);
        EnterNormalState();
    }

    // ---- the mechanics

    /// <summary>The crew of a layout is made once; later it only comes back.</summary>
    void Employ(List<ShowFixPlayerEntity> crew, int soldier, ShowCarEntity.ShowEntityPositionInfo? layout)
    {
        // Without a layout or a config row the car keeps its parent and no crew comes.
        if (layout == null || Global.ConfigManager.soldierConfig.GetItem(soldier) is not { } row) return;
        car!.ResetCarParent(layout.carParent);
        if (crew.Count > 0) Send(crew, EShowFixPlayerState.Work);
        else
            foreach (var (work, places) in layout.playerParents)
                foreach (var place in places)
                {
                    var player = new ShowFixPlayerEntity(row, place, work);
                    player.SetEntityId(++levelUp.entityId);
                    player.SetNextState((int)EShowFixPlayerState.Work);
                    player.LoadResource<BattlePlayerRenderObject>(EEntityType.Player);
                    crew.Add(player);
                    totalPlayers.Add(player);
                }
        foreach (var player in crew) Effects.Show(ArrivalEffect, player.parent.Position);
    }

    static void Send(List<ShowFixPlayerEntity> crew, EShowFixPlayerState state) { foreach (var player in crew) player.SetNextState((int)state); }

    void EndParty()
    {
        if (party == null) return;
        Global.SetLightIntensity(DayLight);
        Global.EffectManager.RemoveEffect(party);
        party = null;
    }

    void ClearPlayers()
    {
        EndParty();
        for (int i = totalPlayers.Count - 1; i >= 0; i--) totalPlayers[i].OnDisappear();
        totalPlayers.Clear();
        normalPlayers.Clear();
        normalFixPlayers.Clear();
        speedFixPlayers.Clear();
    }

    /// <summary>One after the other slacks off; when only a few are left at work, all remember why they are here.</summary>
    void TakeBreaks()
    {
        if (normalPlayers.Count == 0) return;
        nextBreak -= levelUp.deltaTime;
        if (nextBreak > 0) return;
        nextBreak = GameRandom.Range(3f, 7f);
        // With 6 mechanics, one slacks off at 6, 5 and 4 workers; at 3 the test fails and the
        // whole crew is sent back to work. The half is rounded down, so 5 mechanics go down to 2.
        if (normalFixPlayers.Count > normalPlayers.Count / 2)
        {
            SwitchPlayerTouchFish(1);
            return;
        }
        normalFixPlayers.Clear();
        normalFixPlayers.AddRange(normalPlayers);
        Send(normalPlayers, EShowFixPlayerState.Work);
    }

    /// <summary>Some who should work slack off.</summary>
    public void SwitchPlayerTouchFish(int count)
    {
        if (!levelUp.isNormalState) return;
        // Min keeps the loop within those who are at work. Whoever is picked leaves the list, so
        // he cannot be picked twice before the next recall.
        for (int left = Math.Min(count, normalFixPlayers.Count); left > 0; left--)
        {
            int at = GameRandom.Range(0, normalFixPlayers.Count);
            normalFixPlayers[at].SetNextState((int)EShowFixPlayerState.Idle);
            normalFixPlayers.RemoveAt(at);
        }
    }
}
