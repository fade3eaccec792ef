/*
 * Holds the choice of a soldier type, the list of types and the sequence after a finished merge.
 * SelectPlayer is the centre: it changes selectPlayerInfo, tells the scene how many soldiers to
 * show and has the panels of the other parts refreshed. The scene answers through the static Tell
 * methods, whose named values RefreshImpl unpacks to start LevelUp or to queue gold. LevelUp runs
 * for over two seconds, and the player may choose again meanwhile, so it works with the id it was
 * given and compares it with the current choice. Binding happens once in AwakeImpl, while OnShow
 * puts everything back to its start.
 */
using System.Collections;
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;

namespace Game;

/// <summary>
/// The window over the merge scene: the player chooses a soldier type, gathers soldiers of it and lets them duel for its next level.
/// Here: the list, the chosen type and what follows a merge.
/// </summary>
public sealed partial class UIGameMerge : UIRoomWindow
{
    /// <summary>
    /// Seconds of unscaled time that must pass between two changes of type, so the pause does not
    /// depend on the speed of the game.
    /// </summary>
    const float SelectPause = 1;
    const int ListRest = 4;

    Text? txtSelectPlayerLevel, txtSelectPlayerName;
    SceneObject? selectPlayerModel, panel_box, monitor_, players;
    UIList? playerList;
    List<SoldierConfigItem> playerConfigList = [];
    /// <summary>
    /// Null until a type was chosen successfully. All of the window works on it, and delayed steps
    /// compare with it to find out whether their soldier is still the chosen one.
    /// </summary>
    PlayerInfo? selectPlayerInfo;
    float nextSelectPlayerTime;

    /// <summary>
    /// Read from the room at each use and possibly null, in which case SoldiersInScene gives 0.
    /// </summary>
    static MergeEntity? Merge => Room.mergeEntity;
    static int SoldiersInScene => Merge?.showPlayerCount ?? 0;
    /// <summary>
    /// Looked up anew each time, so it follows the choice by itself. Null without a choice or
    /// without a row in the table.
    /// </summary>
    SoldierConfigItem? SelectedType => selectPlayerInfo == null ? null : Tables.soldierConfig.GetItem(selectPlayerInfo.Id);

    public override Text? cups { get => Top?._txtCup; set { } }
    public override Vector3 GetCupPos() => Top?._cupIcon?.Position ?? default;

    /// <summary>
    /// The arguments alternate between a name and its value; the names must match those that
    /// RefreshImpl asks for.
    /// </summary>
    static void Tell(params object?[] given) => Refresh(DefineUIName.UI_GAME_MERGE, new UIParam(given));
    public static void TellGold(int gold) => Tell("addMergeGold", gold);
    /// <param name="isTop">He was at the top: gold in place of a level.</param>
    public static void TellLevelUp(int playerId, bool isTop, int cups, int gold) =>
        Tell("levelUp", isTop, "playerId", playerId, "addCup", cups, "addGold", gold);

    /// <summary>
    /// The players panel comes first because the lookups below search inside it.
    /// </summary>
    protected override void AwakeImpl()
    {
        players = Find("panel_bottom/panel_players");
        (panel_box, monitor_) = (Find("panel_box"), Find("monitor_img"));
        txtSelectPlayerLevel = Find<Text>(players, "panel_cur_player/img_level/txt_level");
        txtSelectPlayerName = Find<Text>(players, "panel_cur_player/btn_view/txt_player_name");
        selectPlayerModel = Find(players, "panel_cur_player/raw_player");
        playerList = Find<UIList>(players, "panel_player_list");
        OnClick("panel_bottom/btn_close", OnCloseClicked);
        OnClick("panel_bottom/panel_players/panel_cur_player/btn_view", OnViewClicked);
        BindStates();
        BindIdle();
    }

    protected override void OnDestroyImpl() => Unsubscribe();

    public override void OnShow()
    {
        // Comes before the list and the scrolling, as both read selectPlayerInfo to find the
        // chosen row.
        SelectPlayer(Data.lastSelectPlayer, false, false);
        playerConfigList = Tables.soldierConfig.levelUpLst;
        playerList?.Init("player_item", playerConfigList.Count, OnPlayerShow, null, OnPlayerRefresh, true);
        Util.SetActive(tip, false);
        buycount = 0;
        // Reaches this window's own handler too, which BindIdle has subscribed.
        GameRespones.ShowMerge?.Invoke();
        Run(ScrollToSelected());
        ShowHpBar(false);
        Util.SetActive(boxButton, false);
        Util.SetActive(panel_box, false);
        Util.SetActive(Tip_block, false);
    }

    /// <summary>
    /// The row is found before the wait, so a choice made during the 0.3 seconds does not change
    /// the target. With 20 rows, indexes 17 to 19 jump to the end and 16 is jumped to directly.
    /// </summary>
    IEnumerator ScrollToSelected()
    {
        int index = playerConfigList.FindLastIndex(row => row.id == selectPlayerInfo?.Id);
        yield return Wait.Seconds(0.3f);
        if (index > playerConfigList.Count - ListRest) playerList?.JumpToRear();
        else if (index >= 0) playerList?.JumpToIndex(index);
    }

    /// <summary>
    /// Breaks and diamond purchases are counted per visit, so the turns of the offers begin anew at
    /// the next opening.
    /// </summary>
    public override void OnHide()
    {
        base.OnHide();
        Hide(DefineUIName.UI_GUIDE);
        Data.ResetUnlockAnimAdCount();
        Data.ResetMergeGroupAdCount();
        (Data.isUseDiamondUnlockAnim, Data.isUseDiamondBuyMergeGroup) = (false, false);
    }

    void OnCloseClicked()
    {
        if (!CanClick) return;
        // Taps may have sped up the scene, and that must not last beyond this window.
        Room.SetMergeAnimSpeed(1);
        GoHome(DefineUIName.UI_GAME_MERGE);
    }

    void OnViewClicked()
    {
        if (selectPlayerInfo == null) return;
        UIGamePlayerInfo.Open(DefineUIName.UI_GAME_PLAYER_INFO, selectPlayerInfo.Id);
        Global.SDKManager.SendEvent("PLAYER_VIEW", "");
    }

    // ---- choosing a type

    static int Pieces(SoldierConfigItem? row) => row == null ? 0 : Data.GetPropCount(row.pieceId);

    /// <summary>
    /// A type the player does not own opens the lock window and leaves the former choice in place.
    /// Choosing the same type again changes nothing in the scene, and a change within the pause
    /// after the last one is ignored.
    /// </summary>
    public void SelectPlayer(int playerId, bool destroyMaterials, bool playAudio)
    {
        RestartTips();
        buycount = 0;
        Util.SetActive(tip, false);
        Util.SetActive(ad_getall, false);
        Util.SetActive(Tip_block, false);
        var info = Data.GetPlayer(playerId);
        buyGroupCost = Data.MergeGroupPrice(playerId);
        if (info == null)
        {
            UIGamePlayerInfo.Open(DefineUIName.UI_GAME_PLAYER_LOCK, playerId);
            return;
        }
        if (info != selectPlayerInfo)
        {
            if (Clock.UnscaledTime >= nextSelectPlayerTime && Tables.soldierConfig.GetItem(playerId) is { } row)
            {
                nextSelectPlayerTime = Clock.UnscaledTime + SelectPause;
                // The pause belongs to the former type; left running, it would put his offer on
                // the new one's panel.
                pendingState?.Stop();
                (selectPlayerInfo, Data.lastSelectPlayer) = (info, playerId);
                int owned = Pieces(row);
                // No more soldiers than the merge needs: 12 pieces with 10 needed bring 10 to the
                // stage. RefreshSelectState below gets the full 12 and only compares.
                Room.ChangeMergePlayer(playerId, destroyMaterials, Math.Min(owned, info.remainNeedPieces));
                ShowSelected(row, info);
                RefreshSelectState(info, owned);
                playerList?.RefreshList();
                if (playAudio) Global.PlayAudio(row.showAudioId, false, null);
                // Who left while a soldier at the top was being paid has a point of his, but nothing to spend it on.
                if (info.remainSkillPoint > 0 && UIGamePlayerInfo.CanGrow(info)) UIGamePlayerInfo.Open(DefineUIName.UI_GAME_PLAYER_LEVELUP, playerId);
            }
            ResetSpeed();
            Util.SetActive(blink_text, selectPlayerInfo is { isMerging: true, isAddSpeed: true }); // also when the tap came too soon
            Util.SetActive(blinkhangup_text, false);
        }
        GiveFirstPieces();
    }

    /// <summary>
    /// Scene and counter go back together; otherwise the next tap would leap from the old count.
    /// </summary>
    void ResetSpeed()
    {
        Room.SetMergeAnimSpeed(1);
        speed_count = 1;
    }

    /// <summary>The first time that another type than the first is shown it brings two soldiers along.</summary>
    void GiveFirstPieces()
    {
        // With no choice or with the first type the flag stays unset, so the gift waits for a
        // later choice.
        if (Data.FirsttoMergeui || SelectedType is not { id: >= 2 } row) return;
        Data.FirsttoMergeui = true;
        for (int i = 0; i < 2; i++) GainPiece(row);
    }

    /// <summary>
    /// Also restarts the display of the dance, through RefreshUnlockAnim.
    /// </summary>
    void ShowSelected(SoldierConfigItem row, PlayerInfo info)
    {
        Util.SetText(txtSelectPlayerLevel, info.level);
        Util.SetText(txtSelectPlayerName, LanguageConfig.GetValue(row.name));
        LoadModel(selectPlayerModel, row, new(-0.6f, -9, 23.7f), 12.4f, "show_2");
        RefreshUnlockAnim(info);
    }

    // ---- the list

    SoldierConfigItem? At(int index)
    {
        // Gives null for an index outside the list, and the callers then leave the cell as it is.
        if (index >= 0 && index < playerConfigList.Count) return playerConfigList[index];
        CLogger.Log(ELoggerLevel.Error, "UIGameMerge OnPlayerShow the index is out of range index = {0}", index);
        return null;
    }

    /// <summary>
    /// Sets only what can change; click and model are added by OnPlayerShow, so RefreshList does
    /// not load models again.
    /// </summary>
    void OnPlayerRefresh(int index, SceneObject cell)
    {
        if (At(index) is not { } row) return;
        var info = Data.GetPlayer(row.id);
        Util.SetActive(cell, "panel_unlock", info != null);
        Util.SetActive(cell, "panel_lock", info == null);
        // Without the first test a locked type would look selected while nothing is chosen, since
        // both sides would be null.
        Util.SetActive(cell, "selected", info != null && info == selectPlayerInfo);
        if (info == null) return;
        Util.SetText(cell, "panel_unlock/txt_level", info.level.ToString());
        Util.SetActive(cell, "panel_unlock/img_full", Pieces(row) >= row.pieceCount || info.isMerging);
    }

    void OnPlayerShow(int index, SceneObject cell)
    {
        OnPlayerRefresh(index, cell);
        if (At(index) is not { } row) return;
        OnClick(cell, "btn_select", () => SelectPlayer(row.id, false, true));
        LoadModel(Find(cell, "raw_player"), row, new(-0.3f, -3.9f, 14), 6.8f, "show_1");
    }

    /// <summary>A newer soldier in the same picture takes the place of the older one.</summary>
    void LoadModel(SceneObject? picture, SoldierConfigItem row, Vector3 place, float size, string animation, Action<EntityRenderObject>? loaded = null)
    {
        if (Util.GetComponent<UI3DEffect>(picture) is not { } view || Util.GetComponent<RawImage>(picture) is not { } image) return;
        // Hidden until the new model is in place, so the picture does not show the former soldier
        // meanwhile.
        image.Enabled = false;
        var soldier = new ShowMergePlayerEntity(row);
        LoadModel<ShowPlayerRenderObject>(soldier, _ =>
        {
            soldier.ForcePlayAnim(animation, true);
            // Loading may end after the view has gone.
            if (soldier.RenderObject is not { } model || !view.Exists()) return;
            view.SetRenderObject(model.Object, place);
            (model.Object.LocalRotation, model.Object.LocalScale) = (MathExtra.Euler(0, 195, 0), new(size));
            image.Enabled = true;
            // Called last because PutBoxBeside copies the parent and the position that were set
            // just above.
            loaded?.Invoke(model);
        }, false, EEntityType.Player);
    }

    /// <summary>Some soldier type has enough pieces for a merge.</summary>
    public static bool CheckPeopleWaitMerge() => Tables.soldierConfig.levelUpLst.Exists(static row => Pieces(row) >= row.pieceCount);

    // ---- what the scene tells

    public override void RefreshImpl()
    {
        // Both values are needed to begin; cups and gold may be absent. Gold from a running merge
        // is looked for separately below.
        if (TryGetParam("levelUp", out bool isTop) && TryGetParam("playerId", out int playerId))
        {
            TryGetParam("addCup", out int cupCount);
            TryGetParam("addGold", out int goldCount);
            Run(LevelUp(playerId, isTop, cupCount, goldCount));
        }
        if (TryGetParam("addMergeGold", out int gold) && gold > 0) Top?.ShowAddGoldQueue(gold);
    }

    /// <summary>
    /// The steps are timed: controls off at once, rewards after 1.2 seconds, the level-up window a
    /// second later, then the next round of gathering. The rewards are only animated here, not
    /// booked.
    /// </summary>
    IEnumerator LevelUp(int playerId, bool isTop, int cupCount, int goldCount)
    {
        Util.SetActive(blink_text, false); // nobody is left to hurry, nor to pay helpers for
        if (selectPlayerInfo?.Id == playerId)
        {
            pendingState?.Stop();
            OnEnterPlayerState(ESelectPlayerState.ENotOption);
        }
        yield return Wait.Seconds(1.2f);
        List<GameReward> rewards = [];
        if (cupCount > 0) rewards.Add(new(ERankRewardType.Cup, 1, cupCount));
        if (goldCount > 0) rewards.Add(new(ERankRewardType.Gold, 1, goldCount));
        if (rewards.Count > 0) AddRewardWithAnimation(rewards, CountCounters);
        yield return Wait.Seconds(1);
        var soldier = Data.GetPlayer(playerId);
        if (isTop && soldier != null && !UIGamePlayerInfo.CanGrow(soldier)) soldier.remainSkillPoint = 0; // the gold is his prize
        else if (soldier is { remainSkillPoint: > 0 }) UIGamePlayerLevelUp.Open(playerId, isTop); // else he was chosen again and has grown already
        // After the level-up, whoever is chosen now, taps count from the normal speed again.
        ResetSpeed();
        // The rest renews the stage and the panels of this soldier, which would be wrong under
        // another one.
        if (selectPlayerInfo?.Id != playerId || SelectedType is not { } row) yield break;
        // Counted only now, after the waits, so pieces gained meanwhile are included.
        int owned = Pieces(row);
        Room.OnPlayerLevelUp(playerId, Math.Min(owned, selectPlayerInfo.remainNeedPieces));
        RefreshSelectState(selectPlayerInfo, owned);
        RefreshUnlockAnim(selectPlayerInfo);
        playerList?.RefreshList();
        Util.SetText(txtSelectPlayerLevel, selectPlayerInfo.level);
    }

    /// <summary>Merges bring cups, too.</summary>
    void CountCounters(AnimationInfo info)
    {
        // Every reward gets the common treatment, and cups then go on: the counter runs to the
        // total in Data, which must therefore be booked before the cups land.
        OnRewardLanded(info);
        if (info.reward.rewardType != ERankRewardType.Cup) return;
        CountTo(cups, Data.cup, 0.7f);
        Top?.ShowAddCup(info.reward.rewardCount);
    }
}
