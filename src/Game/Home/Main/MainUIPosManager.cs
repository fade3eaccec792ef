/*
 * Keeps a podium with the player's car and up to nine of his soldiers behind the main window.
 * RefrehPlayer shows it, loading the podium and drawing new soldiers where needed, and HidePlayer
 * only switches it off. Podium and soldier models load independently, so Place is called from both
 * sides and takes effect once both are there. OnUpdate swaps the car when the selection changes,
 * varies the cheering and times the next redraw.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

/// <summary>A soldier of the line-up before the main window.</summary>
public sealed class MainUIPlayerEntity : PlayerBaseEntity
{
    /// <summary>No car's: weapons of a match keep the colours of its crews.</summary>
    const int LineUp = -2;

    /// <summary>
    /// The number in the name of the podium's node, "Pos_" and this value.
    /// </summary>
    public int Spot { get; init; }

    public MainUIPlayerEntity(SoldierConfigItem config) => Initialize(config);

    public override void Initialize(SoldierConfigItem? row)
    {
        base.Initialize(row);
        // Replaces the render controller with the model's battle controller; a row without a model
        // keeps what the base set.
        if (baseComponent.playerModel is { } model) render.controller = model.battleController;
    }

    public override void OnWeaponLoaded(WeaponRenderObject? weapon)
    {
        base.OnWeaponLoaded(weapon);
        if (config != null) SetWeaponColor(config.weaponColor, LineUp);
    }
}

public sealed class MainUIPlayerRenderObject : BasePlayerRenderObject;

/// <summary>Behind the main window the player's car stands on a podium, and some of his soldiers cheer before it.</summary>
public sealed class MainUIPosManager : IManager
{
    const float refreshTime = 180, Larger = 1.15f, CarSize = 0.52f, TurnSeconds = 9, FirstCheer = 4;
    const string Podium = "data/prefabs/Pos.prefab", Turntable = "Pos_car";

    // For a line-up of so many soldiers: the spot of each.
    readonly Dictionary<int, List<int>> spotsFor = [];
    readonly List<MainUIPlayerEntity> playerList = new(9);
    float sinceRefresh, nextTurn = FirstCheer;
    /// <summary>
    /// shouldRefresh waits for the next RefrehPlayer, isLoading prevents a second load of the
    /// podium, and isWanted holds from RefrehPlayer until HidePlayer.
    /// </summary>
    bool shouldRefresh, isLoading, isWanted;
    SceneObject? podium;
    ShowCarEntity? car;
    int carId;

    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        IsInitialized = true;
        // Each row serves as many soldiers as it has entries: three of them stand on spots 5, 0
        // and 8.
        int[][] spots = [[0], [6, 7], [5, 0, 8], [5, 6, 7, 8], [0, 5, 6, 7, 8], [0, 4, 5, 6, 7, 8], [0, 1, 2, 5, 6, 7, 8], [0, 1, 2, 4, 5, 6, 7, 8],
            [0, 1, 2, 3, 4, 5, 6, 7, 8]];
        foreach (var row in spots) spotsFor[row.Length] = [.. row];
    }

    public void UnInitialize() { }
    public void OnAppFocus(bool focus, float time) { }

    public void OnUpdate(float dt)
    {
        // Compared on each step, so a newly selected car appears without a call from outside, but
        // only while the podium is there to carry it.
        if (isWanted && podium.Exists() && carId != Global.GameDataManager.lastSelectCar) ShowCar(Global.GameDataManager.lastSelectCar);
        if (isWanted) TakeBreath();
        sinceRefresh += Clock.Delta;
        // After 180 seconds only the flag is set. The soldiers in view stay, and the next
        // RefrehPlayer draws others.
        if (sinceRefresh <= refreshTime) return;
        (sinceRefresh, shouldRefresh) = (0, true);
    }

    /// <summary>Most of them cheer; now and then one rests, or looks round at the car.</summary>
    void TakeBreath()
    {
        if (playerList.Count == 0) return;
        nextTurn -= Clock.Delta;
        if (nextTurn > 0) return;
        nextTurn = GameRandom.Range(0.8f, 1.6f);
        var soldier = playerList[GameRandom.Range(0, playerList.Count)];
        string mood = DefineAnimName.People_Cheer;
        // Values below 0.6 keep the cheer, the rest pick an idle animation at random.
        if (GameRandom.Value >= 0.6f) mood = DefineAnimName.People_IdleOnLand[GameRandom.Range(0, DefineAnimName.People_IdleOnLand.Length)];
        // A soldier already in that mood isn't started over.
        if (mood != soldier.anim.stateName) soldier.ForcePlayAnim(mood, true);
    }

    public void RefrehPlayer(bool forceRefresh)
    {
        isWanted = true;
        LoadPodium();
        // New soldiers are drawn on request, after the refresh time, or when there are none;
        // otherwise the same ones return.
        if (forceRefresh || shouldRefresh || playerList.Count == 0)
        {
            shouldRefresh = false;
            ClearPlayer();
            GeneratePlayer();
        }
        if (!podium.Exists()) return; // the soldiers take their places when it has come
        podium.SetActive(true);
        foreach (var soldier in playerList) soldier.ForcePlayAnim(DefineAnimName.People_Cheer, true);
        nextTurn = FirstCheer;
    }

    void LoadPodium()
    {
        // Nothing to do while the podium stands or is on its way. A failed load clears isLoading,
        // so the next RefrehPlayer tries again.
        if (podium.Exists() || isLoading) return;
        isLoading = true;
        ResourceManager.Instance.LoadSync(Podium, (_, info) =>
        {
            isLoading = false;
            podium = info.Instantiate(null, null, new Vector3(0, -0.45f, 0));
            if (podium == null) return;
            podium.KeepAcrossScenes();
            podium.LocalScale = new(Larger); // the soldiers grow with it
            // HidePlayer may have been called during the load; the podium then arrives switched
            // off.
            podium.SetActive(isWanted);
            podium.FindDeep(Turntable)?.RotateBy(new Vector3(0, 70, 0), TurnSeconds).Ease(Ease.InOutSine).Loops(-1, LoopKind.BackAndForth);
            // Takes in the soldiers whose models came first; the others are placed by their own
            // load callback.
            foreach (var soldier in playerList) Place(soldier);
        }, (_, _) =>
        {
            isLoading = false;
            Log.Error("pos is null");
        });
    }

    /// <summary>
    /// The id is noted before the row is looked up, so an id without a row isn't tried again on
    /// each step.
    /// </summary>
    void ShowCar(int id)
    {
        car?.OnDisappear();
        (car, carId) = (null, id);
        if (Global.ConfigManager.carConfig.GetItem(id) is not { } row) return;
        // The callback keeps its own reference, because the field may point to another car by the
        // time this one has loaded.
        var shown = car = new ShowCarEntity(podium!);
        shown.Initialize(row);
        shown.SetLocalScale(CarSize);
        shown.SetResourceLoadCallback(_ =>
        {
            if (shown.RenderObject is not { } view || !podium.Exists()) return;
            view.Object.SetParent(podium.FindDeep(Turntable), keepWorldPlace: false);
            shown.SwitchCarModel(0);
            shown.ForcePlayAnim("show_1", false);
        });
        shown.LoadResource<ShowCarRenderObject>(EEntityType.Car);
    }

    void GeneratePlayer()
    {
        var drawn = Global.BattleManager.RandomPeoples([.. Global.GameDataManager.players.Keys]);
        if (drawn.Count == 0) return;
        // Only line-ups of one to nine have spots; a larger draw is logged and leaves the podium
        // empty.
        if (!spotsFor.TryGetValue(drawn.Count, out var spots))
        {
            Log.Error("player cnt more than 9");
            return;
        }
        for (int i = 0; i < drawn.Count; i++) CreatePlayerEntity(drawn[i], spots[i], MathExtra.Euler(0, 180, 0));
    }

    void CreatePlayerEntity(int sid, int posIndex, Quaternion rotation)
    {
        // A soldier without a config row is left out, and his spot stays free.
        if (Global.ConfigManager.soldierConfig.GetItem(sid) is not { } row) return;
        var soldier = new MainUIPlayerEntity(row) { Spot = posIndex };
        soldier.SetLocalRotation(rotation);
        soldier.SetLocalScale(row.scale);
        soldier.SetNextAnimState(DefineAnimName.People_Cheer);
        soldier.SetAnimatorSpeed(GameRandom.Range(0.85f, 1.1f)); // a crowd, not a drill
        soldier.SetResourceLoadCallback(_ => Place(soldier));
        playerList.Add(soldier);
        soldier.LoadResource<MainUIPlayerRenderObject>(EEntityType.Player);
    }

    /// <summary>Models that are faster than the podium wait for it out of sight.</summary>
    void Place(MainUIPlayerEntity soldier)
    {
        // When the podium arrives first, the model is still missing here, and the load callback
        // calls again later.
        if (soldier.RenderObject is not { } view) return;
        var spot = podium.Exists() ? podium.FindDeep("Pos_" + soldier.Spot) : null;
        view.Object.SetActive(spot != null);
        if (spot == null) return;
        view.Object.SetParent(spot, keepWorldPlace: false);
        soldier.SetNextAnimState(DefineAnimName.People_Cheer);
        soldier.PlayNextAnim(true);
    }

    public void ClearPlayer()
    {
        foreach (var soldier in playerList)
            if (soldier.RenderObject is { } view) view.Object.Destroy();
            else soldier.OnDisappear(); // its model is still on the way
        playerList.Clear();
    }

    /// <summary>
    /// Soldiers and car hang on the podium, so switching it off hides them too and keeps them for
    /// the next showing.
    /// </summary>
    public void HidePlayer()
    {
        isWanted = false;
        Util.SetActive(podium, false);
    }

    /// <summary>A touched soldier leaps and says something; the car honks.</summary>
    public void OnTouch(Vector2 screenPoint)
    {
        // Soldiers come before the car, which has twice the usual reach, 0.12 of the screen's
        // height.
        if (HomeTouch.Find(playerList, screenPoint) is { } soldier) Leap(soldier, soldier.config!.showAudioId, 0.6f, 360);
        else if (car != null && HomeTouch.Find([car], screenPoint, 0.12f) != null) Leap(car, car.baseComponent.carConfig!.showAudioId, 0.35f, 0);
    }

    static void Leap(BaseEntity entity, int sound, float height, float spin)
    {
        var view = entity.RenderObject!.Object;
        Global.PlayAudio(sound, false, null);
        // Ends a leap still under way, so that two don't move the model at once.
        Tween.StopAll(view);
        Tween.Run(view, 0.5f, t =>
        {
            // A parabola that is 0 at both ends and reaches the full height at t = 0.5: 4 * 0.6 *
            // 0.25 = 0.6. Place and turn are computed from fixed bases, so an interrupted leap
            // leaves no offset, and a spin of 360 ends where it began.
            view.LocalPosition = new(0, 4 * height * t * (1 - t), 0);
            view.LocalRotation = entity.transform.localRotation * MathExtra.Euler(0, spin * t, 0);
        }).Ease(Ease.Linear);
    }

    public void RandomAudio()
    {
        // Silent while there are no soldiers.
        if (playerList.Count > 0 && playerList[GameRandom.Range(0, playerList.Count)].config is { } row) Global.PlayAudio(row.showAudioId, false, null);
    }
}
