/*
 * Drives the bottom panel from gathering pieces, through the start of a merge, to the offer of an
 * additional pair. RefreshSelectState picks the state from the owned pieces and from how far the
 * merge has come, and OnEnterPlayerState is the one place where panels are switched. A new piece
 * passes through GainPiece and Advance until there are enough; OnStartMergeClicked then starts the
 * merge and, after a short blank pause, offers the pair for diamonds or for a break. Either
 * payment ends in SpeedUpMerge. Prices and the pending pause are shared fields, so they must be
 * renewed or stopped when another type is chosen.
 */
using System.Collections;
using System.Numerics;
using Engine;
using Engine.Ui;
using Framework;
using SDK;

namespace Game;

// The panel at the bottom: gather soldiers, start the merge, speed it up.
partial class UIGameMerge
{
    /// <summary>
    /// The values are indexes into playerStatePanels and Max is its length, so new states belong
    /// before Max. None and ENotOption have no panel: entering them blanks the whole area.
    /// </summary>
    public enum ESelectPlayerState { None, EPrepareMerge, EGather, EBuyGroup, EAdGroup, ENotOption, Max }

    const string RestOfPieces = "VIDEO_BUY_REST_Player_PIECES", ExtraGroup = "VIDEO_PLAYER_LEVELUP";
    const int PressEffect = 44, GroupEffect = 45, StartSound = 3001;
    const int ManyPurchases = 14, SomePurchases = 4;
    /// <summary>
    /// Used twice: before the merge button appears after the last piece, and as the blank pause
    /// before the offer.
    /// </summary>
    const float delaytime = 0.1f;

    readonly SceneObject?[] playerStatePanels = new SceneObject?[(int)ESelectPlayerState.Max];
    ESelectPlayerState selectPlayerState;
    SceneObject? tip, ad_getall, gather, watchButton;
    /// <summary>
    /// The running pause of WaiteEnterState, or null. Whoever changes the state for another reason
    /// stops it first, or its late entry would overwrite the new panel.
    /// </summary>
    GameTask? pendingState;
    /// <summary>
    /// A piecePrice of 0 means that nothing is for sale, and OnBuyPiecesClicked then ignores the
    /// press. buycount starts again at 0 with each choice of a type.
    /// </summary>
    int piecePrice, buyGroupCost, buycount;
    /// <summary>
    /// Set by RefreshGroup together with the button's icon, so that a press does what the button
    /// shows.
    /// </summary>
    bool ISuseDiamond;

    void BindStates()
    {
        var states = Find("panel_bottom/panel_states");
        playerStatePanels[(int)ESelectPlayerState.EPrepareMerge] = Find(states, "state_level_up");
        playerStatePanels[(int)ESelectPlayerState.EGather] = Find(states, "state_gather");
        playerStatePanels[(int)ESelectPlayerState.EBuyGroup] = Find(states, "state_buy_group");
        playerStatePanels[(int)ESelectPlayerState.EAdGroup] = Find(states, "state_ad_group");
        gather = playerStatePanels[(int)ESelectPlayerState.EGather];
        (tip, ad_getall, watchButton) =
            (Find(gather, "tip"), Find(gather, "ad_getall"), Find(states, "state_ad_group/btn_watch"));
        OnClick("panel_bottom/panel_states/state_level_up", () => OnStartMergeClicked(true));
        OnClick("panel_bottom/panel_states/state_gather/ad_getall", GetAllpreces);
        OnClick("panel_bottom/panel_states/state_buy_group/btn_buy", OnBuyGroupClicked);
        OnClick("panel_bottom/panel_states/state_ad_group/btn_watch", OnWatchGroupAdClicked);
        // The conditions are lambdas because gold, diamonds and both prices change after this
        // binding.
        OnBuy("panel_bottom/panel_states/state_gather/btn_buy", PressEffect, () => Data.gold >= piecePrice, OnBuyPiecesClicked);
        SetPressEffect("panel_bottom/panel_states/state_buy_group/btn_buy", GroupEffect, () => Data.diamond >= buyGroupCost);
        SetPressEffect("panel_bottom/panel_states/state_ad_group/btn_watch", GroupEffect, () => Data.diamond >= buyGroupCost);
    }

    // ---- which state

    void RefreshSelectState(PlayerInfo info, int owned)
    {
        // The price of the type chosen before must not survive; only RefreshGather sets a new one.
        piecePrice = 0;
        if (!info.isMerging)
        {
            Util.SetActive(monitor_, false);
            // With 10 pieces still needed, 9 owned lead to gathering and 10 to the merge button.
            OnEnterPlayerState(owned < info.remainNeedPieces ? ESelectPlayerState.EGather : ESelectPlayerState.EPrepareMerge);
            return;
        }
        if (info.unlockAnimRemainTime <= 0) Util.SetActive(monitor_, true);
        if (!info.isAddSpeed)
        {
            // The merge runs without its additional pair, so it is started again in the scene and
            // the offer is repeated.
            OnStartMergeClicked(false);
            return;
        }
        // The pair was paid for earlier; it is put back without a new offer.
        Room.AddMergeTemp();
        Room.StartMerge(info);
        OnEnterPlayerState(ESelectPlayerState.ENotOption);
    }

    public void OnEnterPlayerState(ESelectPlayerState state)
    {
        Global.PlayBGMusic(selectPlayerInfo is { isMerging: true } ? DefineAudioName.GAME_PLAYER_MERGE_MERGE : DefineAudioName.GAME_PLAYER_MERGE_NORMAL);
        // While the bird's box is in the scene the merge button is withheld; GoOnAfterBox asks for
        // it again.
        selectPlayerState = state == ESelectPlayerState.EPrepareMerge && Room.birdSystemEntity.boxEntity != null ? ESelectPlayerState.ENotOption : state;
        for (int i = 0; i < playerStatePanels.Length; i++) playerStatePanels[i]?.SetActive(i == (int)selectPlayerState);
        if (selectPlayerState == ESelectPlayerState.EGather) RefreshGather();
        else if (selectPlayerState is ESelectPlayerState.EBuyGroup or ESelectPlayerState.EAdGroup) RefreshGroupCost();
        Util.SetActive(players, "img_no_option", false);
        // Comes last because it compares the diamonds with buyGroupCost, which RefreshGroupCost
        // may just have changed.
        RefreshGroup();
    }

    /// <summary>The panels are blank for a moment, so that a new button is not pressed by accident.</summary>
    void WaiteEnterState(float time, ESelectPlayerState next)
    {
        // Of two pauses only the later may finish.
        pendingState?.Stop();
        pendingState = Run(Enter());

        IEnumerator Enter()
        {
            OnEnterPlayerState(ESelectPlayerState.None);
            yield return Wait.Seconds(time);
            OnEnterPlayerState(next);
            // Reported only when the offer is really visible, not when the pause was stopped
            // before.
            if (next == ESelectPlayerState.EAdGroup) SendGroupOffer("show");
            pendingState = null;
        }
    }

    // ---- gathering

    void RefreshGather()
    {
        if (selectPlayerInfo is not { } info || SelectedType is not { } row || gather == null) return;
        int owned = Pieces(row);
        bool canBuy = info.level >= GlobalConfig.MergeBuyPiecesLevel;
        Util.SetActive(gather, "btn_buy", canBuy);
        Util.SetActive(gather, "panel_count", canBuy);
        Util.SetText(gather, "panel_count/txt_count", StringHelper.Format("{0}/{1}", owned, info.remainNeedPieces));
        // Below the level for buying, the method ends before a price is set, so piecePrice keeps
        // the 0 from RefreshSelectState.
        if (!canBuy) return;
        Util.SetText(gather, "panel_count/txt_2", LanguageConfig.GetValue(info.level < GlobalConfig.PlayerMaxLevel ? 20065 : 20076));
        piecePrice = GameDataManager.PiecePrice(row, info.level);
        Util.SetText(gather, "btn_buy/txt_money", piecePrice.ToString());
        if (!Data.GetGuideStatus(EGuideType.FirstBuyPlayer1Piece) && info.Id == 1 && Data.gold >= piecePrice)
            UIGuide.Open(guide => guide.PointAt(Find(gather, "btn_buy"), Vector3.UnitY));
    }

    /// <summary>
    /// Too little gold leads to a refusal and perhaps to the offer of all missing soldiers at once.
    /// Otherwise the gold is taken first, then the piece is given, and Advance refreshes the panel.
    /// </summary>
    void OnBuyPiecesClicked()
    {
        if (selectPlayerInfo is not { } info || SelectedType is not { } row || piecePrice <= 0 || selectPlayerState != ESelectPlayerState.EGather) return;
        if (Data.gold < piecePrice)
        {
            Refuse("金币不足!!!", WaysToGold);
            Util.SetActive(tip, false); // the offer comes to its place
            Data.AddGold(0, true);
            // The offer needs somebody on the stage already and a break left. If it is visible, it
            // is not reported as shown a second time.
            if (SoldiersInScene == 0 || !Breaks.AreLeft || ad_getall is null or { ActiveSelf: true }) return;
            ad_getall.SetActive(true);
            SendRestOffer("show");
            return;
        }
        Data.AddGold(-piecePrice, true);
        Report("buy_role_piece", ("role_id", info.Id), ("role_level", info.level));
        Global.SDKManager.SendEvent("PLAYER_BUY_PIECE", $"{info.Id}_{info.level}");
        if (!Data.GetGuideStatus(EGuideType.FirstBuyPlayer1Piece)) Hide(DefineUIName.UI_GUIDE);
        Data.SetGuideStatus(EGuideType.FirstBuyPlayer1Piece, true);
        GainPiece(row);
        buycount++;
        // The hint can appear from the fifth purchase on, if the gold left pays for five more.
        // When it is visible at the fifteenth or later, TipBuyPlayer retires it for good.
        if (!Data.TipBuyPlayer && buycount > ManyPurchases && tip is { ActiveSelf: true })
        {
            Data.TipBuyPlayer = true;
            Util.SetActive(tip, false);
        }
        // The multiplication is done in long: at a price of 500,000,000 five pieces would exceed
        // an int.
        if (!Data.TipBuyPlayer && buycount > SomePurchases && Data.gold >= 5 * (long)piecePrice) Util.SetActive(tip, true);
    }

    /// <summary>
    /// Gives a piece without asking for payment, which is the caller's part. The piece is booked
    /// before the soldier is added, because Advance counts the pieces.
    /// </summary>
    void GainPiece(SoldierConfigItem row)
    {
        Data.AddProp(row.pieceId, 1);
        Data.OnBuyPlayerPiece(1);
        OnBuyPlayerPieces();
    }

    /// <summary>A piece more: a soldier more on the stage.</summary>
    void OnBuyPlayerPieces()
    {
        if (selectPlayerInfo is not { } info) return;
        Room.AddMergePlayers(info.Id, 1);
        Advance(delaytime);
    }

    /// <summary>The scene has brought a soldier of its own.</summary>
    public void AddPlayer() => Advance(0);

    /// <summary>
    /// With pieces still missing, entering EGather again refreshes count and price. Otherwise the
    /// buy button goes at once, so no surplus piece can be bought during the delay.
    /// </summary>
    void Advance(float delay)
    {
        if (selectPlayerInfo is not { } info) return;
        Util.SetActive(monitor_, false);
        if (Pieces(SelectedType) < info.remainNeedPieces)
        {
            OnEnterPlayerState(ESelectPlayerState.EGather);
            return;
        }
        playerList?.RefreshList();
        Util.SetActive(gather, "btn_buy", false);
        Util.SetActive(gather, "panel_count", false);
        Run(Prepare());

        IEnumerator Prepare()
        {
            if (delay > 0) yield return Wait.Seconds(delay);
            // During the delay another type may have been chosen or the merge begun; the button
            // would then belong to the wrong moment.
            if (selectPlayerInfo == info && !info.isMerging) OnEnterPlayerState(ESelectPlayerState.EPrepareMerge);
        }
    }

    /// <summary>
    /// Withdraws the offer once the gold exceeds the price times the limit: at 100 and a limit of
    /// 10 it stays at 1000 and goes at 1001.
    /// </summary>
    void UpdateGoldenough()
    {
        if (ad_getall is { ActiveSelf: true } && piecePrice * (long)GlobalConfig.MergeAllPiecesLimit < Data.gold) ad_getall.SetActive(false);
    }

    /// <summary>
    /// Counts soldiers on the stage, not pieces owned.
    /// </summary>
    static int MissingSoldiers => MergeEntity.MostSoldiers - SoldiersInScene;

    /// <summary>
    /// The level reported is the one being gathered for: a soldier at level 3 is sent as 4.
    /// </summary>
    void SendRestOffer(string what) =>
        Breaks.Report(what, RestOfPieces, ("role_id", selectPlayerInfo?.Id ?? 0), ("rolelevel", (selectPlayerInfo?.level ?? 0) + 1),
            ("piecenum", MissingSoldiers));

    void GetAllpreces()
    {
        Util.SetActive(ad_getall, false);
        SendRestOffer("click");
        Watch(AdsPosType.Pos0, RestOfPieces, () =>
        {
            Global.SDKManager.SendEvent(RestOfPieces, "");
            SendRestOffer("finish");
            if (SelectedType is not { } row) return;
            // MissingSoldiers is read once at the start; read on each turn it would shrink with
            // every arrival and the loop would end too early.
            for (int i = MissingSoldiers; i > 0; i--) GainPiece(row);
        }, () => SendRestOffer("fail"));
    }

    // ---- merging

    /// <param name="clicked">Else a merge goes on that had begun before.</param>
    void OnStartMergeClicked(bool clicked)
    {
        Global.PlayAudio(StartSound, false, null);
        if (selectPlayerInfo is not { } info) return;
        Report("click_ui", ("ui_id", 9));
        Data.OnPlayerLevelUpClick();
        Room.StartMerge(info);
        if (clicked) Room.ClickStartMerge();
        // Set before the pause begins, since OnEnterPlayerState chooses the music by it and
        // Advance checks it.
        info.isMerging = true;
        // The two offers take turns: breaks until the count reaches its limit, then diamonds once.
        // A purchase with diamonds on the buy panel keeps the diamond offer until a break is
        // finished or the window closes. Too few diamonds lead to the break panel in any case.
        bool isBreaksTurn = Data.buyMergeGroupAdCount < GlobalConfig.MergeGroupShowAdCount && !Data.isUseDiamondBuyMergeGroup;
        bool offersBreak = isBreaksTurn || Data.diamond < buyGroupCost;
        if (offersBreak) Data.AddMergeGroupAdCount();
        else Data.ResetMergeGroupAdCount();
        if (info.unlockAnimRemainTime <= 0) Util.SetActive(monitor_, true);
        WaiteEnterState(delaytime, offersBreak ? ESelectPlayerState.EAdGroup : ESelectPlayerState.EBuyGroup);
        Util.SetActive(Tip_block, false);
    }

    // ---- another pair duels at the same time

    void SendGroupOffer(string what) => Breaks.Report(what, ExtraGroup, ("role_id", selectPlayerInfo?.Id ?? 0));

    void RefreshGroupCost()
    {
        buyGroupCost = Data.MergeGroupPrice(selectPlayerInfo?.Id ?? 0);
        foreach (string button in (string[])["state_buy_group/btn_buy", "state_ad_group/btn_watch"])
            SetActive($"panel_bottom/panel_states/{button}/free", buyGroupCost == 0);
        SetText("panel_bottom/panel_states/state_buy_group/btn_buy/txt_money", buyGroupCost.ToString());
    }

    /// <summary>Who has the diamonds pays with them; the others take a break.</summary>
    void RefreshGroup()
    {
        // A price of 0 passes even with no diamonds, so a free pair takes the diamond way and
        // needs no break.
        ISuseDiamond = Data.diamond >= buyGroupCost;
        Util.SetActive(watchButton, ISuseDiamond || Breaks.AreLeft);
        var (atlas, icon, price) = ISuseDiamond
            ? (DefineAtlasName.ICON_UI_MAIN, "icon_zuanshi", buyGroupCost.ToString()) : ("data/atlas/ui.png", "video", "x1");
        Util.SetSprite(atlas, Find<Image>(watchButton, "img_adordiamond"), icon);
        Util.SetText(watchButton, "Text", price);
    }

    /// <summary>
    /// isAddSpeed stays with the soldier type, so RefreshSelectState can restore the pair when he
    /// is chosen again. The pause is stopped so that it does not bring the offer back.
    /// </summary>
    void SpeedUpMerge()
    {
        Room.AddMergeTemp();
        if (selectPlayerInfo != null) selectPlayerInfo.isAddSpeed = true;
        Util.SetActive(blink_text, true);
        pendingState?.Stop();
        OnEnterPlayerState(ESelectPlayerState.ENotOption);
    }

    /// <summary>
    /// Checks the diamonds at the press itself, and callers must stop on false: nothing was taken
    /// then.
    /// </summary>
    bool PayGroup()
    {
        if (Data.diamond < buyGroupCost)
        {
            Refuse("钻石不足!!!", WaysToDiamonds);
            return false;
        }
        Data.AddDiamond(-buyGroupCost, true);
        return true;
    }

    void OnBuyGroupClicked()
    {
        if (!PayGroup()) return;
        Data.isUseDiamondBuyMergeGroup = true;
        SpeedUpMerge();
    }

    /// <summary>
    /// One button with two meanings, by ISuseDiamond. The lambda keeps info, so the result goes to
    /// the type it was begun for, even if another is chosen meanwhile.
    /// </summary>
    void OnWatchGroupAdClicked()
    {
        if (selectPlayerInfo is not { } info) return;
        if (ISuseDiamond)
        {
            OnBuyGroupByDiamond(info);
            return;
        }
        Report("accelerate_role", ("role_id", info.Id), ("role_level", info.level), ("getaway_id", 2));
        SendGroupOffer("click");
        Watch(AdsPosType.Pos1, ExtraGroup, () =>
        {
            Global.SDKManager.SendEvent(ExtraGroup, info.Id);
            SendGroupOffer("finish");
            OnBuyGroupAdResult(info);
        });
    }

    void OnBuyGroupByDiamond(PlayerInfo info)
    {
        if (!PayGroup()) return;
        Report("accelerate_role", ("role_id", info.Id), ("role_level", info.level), ("getaway_id", 1));
        Data.OnMergeGroupPaid(info.Id);
        SpeedUpMerge();
    }

    void OnBuyGroupAdResult(PlayerInfo info)
    {
        Data.ResetMergeGroupAdCount();
        Data.isUseDiamondBuyMergeGroup = false;
        // If another type is chosen by now, only the mark is set, and the pair appears when this
        // one is chosen again. If his merge has ended, the mark stays false.
        if (selectPlayerInfo == info && info.isMerging) SpeedUpMerge();
        else info.isAddSpeed = info.isMerging;
    }
}
