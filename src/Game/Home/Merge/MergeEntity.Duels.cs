/*
 * Runs the duels of a merge, driven by UpdateDuels once a frame while isMergeStart is set.
 * StartRound draws one animation and fills the open duels with pairs as far as the soldiers go.
 * Their states walk them to opposite spots, where MergeTuple.OnUpdate starts the fight once both
 * wait. The states then report through OnMergeResult, which pays winners, removes losers and opens
 * the next round when mergingPlayerTuples is empty. The last soldier goes to Complete.
 * SetDuelSpots has to run before the first round, since it makes both the duels and their spots.
 */
using Engine;

namespace Game;

// The merge: soldiers duel in pairs, round after round, until one is left; then the type levels up.
partial class MergeEntity
{
    const int CheerEffect = 46, WinEffect = 27, WinSound = 3027;

    /// <summary>One duel at a time between two soldiers.</summary>
    sealed class MergeTuple(int id)
    {
        /// <summary>
        /// Key in mergingPlayerTuples, and the value put into mergeGroupIndex, by which
        /// OnMergeResult finds the duel again.
        /// </summary>
        public readonly int id = id;
        public ShowMergePlayerEntity? player1, player2, winPlayer;
        /// <summary>
        /// Duellists who have not reported yet: 2 at the start, 0 when the duel can be closed.
        /// </summary>
        public int remainPlayerCount;

        public void StartMerge(ShowMergePlayerEntity first, ShowMergePlayerEntity second)
        {
            (player1, player2, winPlayer, remainPlayerCount) = (first, second, null, 2);
            // The winner is drawn before anybody runs; the fight only acts it out, and the result
            // state reads win to choose the ending.
            first.showProperty.win = GameRandom.Range(0, 2) != 0;
            second.showProperty.win = !first.showProperty.win;
            foreach (var soldier in (ReadOnlySpan<ShowMergePlayerEntity>)[first, second])
            {
                soldier.showProperty.mergeGroupIndex = id;
                soldier.SetNextState((int)EShowMergePlayerState.Run);
            }
        }

        /// <summary>
        /// Emptying the slot keeps OnUpdate from starting a second fight, since a winner goes back
        /// to Waite after his result.
        /// </summary>
        public void RemovePlayer(bool win, ShowMergePlayerEntity soldier)
        {
            if (player1 == soldier) player1 = null;
            if (player2 == soldier) player2 = null;
            if (win) winPlayer = soldier;
            remainPlayerCount--;
        }

        public void OnUpdate()
        {
            if (player1 is not { } first || player2 is not { } second || !Waits(first) || !Waits(second)) return;
            foreach (var soldier in (ReadOnlySpan<ShowMergePlayerEntity>)[first, second])
            {
                // The run-up ends by distance alone, so the turn may be unfinished; this completes
                // it before the fight.
                soldier.SetLocalRotation(soldier.showProperty.targetRotation);
                soldier.SetNextState((int)EShowMergePlayerState.Fight);
            }

            static bool Waits(ShowMergePlayerEntity soldier) => soldier.state.curState == (int)EShowMergePlayerState.Waite;
        }
    }

    /// <summary>
    /// Winners between two rounds. They stay on their spots and are drawn first for the next round.
    /// </summary>
    readonly Queue<ShowMergePlayerEntity> winPlayers = new(5);
    /// <summary>
    /// A round uses idlePlayerTuples; the extra duels of tempPlayerTuples are in both lists while
    /// isAddTempGroup is set.
    /// </summary>
    readonly List<MergeTuple> idlePlayerTuples = new(5), tempPlayerTuples = new(5);
    readonly Dictionary<int, MergeTuple> mergingPlayerTuples = new(5);
    /// <summary>
    /// Animations not shown yet: a round takes one out, and the list is refilled only when empty,
    /// so none repeats before the rest had their turn.
    /// </summary>
    readonly List<int> fightAnimIndex = new(10);
    PlayerInfo? playerInfo;
    bool isRoundOver = true, isTempTimeUp, isAddTempGroup;
    /// <summary>
    /// Rises by one with a soldier added and falls by one when a Recover ends; above zero it holds
    /// the duels back.
    /// </summary>
    int remainSpwanCount;

    void ClearDuels()
    {
        idlePlayers.Clear();
        totalPlayers.Clear();
        winPlayers.Clear();
        mergingPlayerTuples.Clear();
        idlePlayerTuples.Clear();
        tempPlayerTuples.Clear();
        mergeEmptyPoses.Clear();
        fightAnimIndex.Clear();
        playerInfo = null;
        isRoundOver = true;
        isTempTimeUp = isAddTempGroup = false;
        remainSpwanCount = 0;
    }

    /// <summary>The duels' spots cover half a circle; each duel also uses the spot across.</summary>
    void SetDuelSpots(int normalMergeGroup, int tempMergeGroup)
    {
        mergeEmptyPoses.Clear();
        idlePlayerTuples.Clear();
        tempPlayerTuples.Clear();
        int count = normalMergeGroup + tempMergeGroup;
        for (int i = 0; i < count; i++)
        {
            // Five duels give 0, 36, 72, 108 and 144 degrees. Spots in mergeEmptyPoses keep their
            // angle in degrees, those in emptyPoses in radians, so the two must not be mixed.
            float angle = i * MathF.PI / count;
            mergeEmptyPoses.Add(new(OnRing(GlobalConfig.MergeDistance, angle), angle * MathExtra.Rad2Deg));
            (i < normalMergeGroup ? idlePlayerTuples : tempPlayerTuples).Add(new MergeTuple(i));
        }
    }

    public void StartMerge(PlayerInfo playerInfo)
    {
        (this.playerInfo, isMergeStart) = (playerInfo, true);
        EndVisits();
    }

    /// <summary>The first round does not wait for those who are still arriving.</summary>
    public void StartMergeClick()
    {
        remainSpwanCount = 0;
        EndVisits();
    }

    void EndVisits()
    {
        Global.BattleManager.birdSystemEntity.OnExit();
        tree.OnExit();
        ExitGold(false);
    }

    public void AddTempGroup()
    {
        // Cancels a withdrawal that is still pending, so duels already added simply stay.
        isTempTimeUp = false;
        if (isAddTempGroup) return;
        isAddTempGroup = true;
        idlePlayerTuples.AddRange(tempPlayerTuples);
    }

    /// <summary>
    /// Only a flag: StartRound does the withdrawal, when no duel is running.
    /// </summary>
    public void StopTempGroup() => isTempTimeUp = true;
    public void OnSpawnComplete() => remainSpwanCount--;

    void UpdateDuels()
    {
        if (!isMergeStart || remainSpwanCount > 0) return;
        if (isRoundOver && totalPlayers.Count == 1) Complete(totalPlayers[0], totalPlayers[0].config!); // the game was left between the last duel and its end
        else if (isRoundOver) StartRound();
        else
            foreach (var duel in mergingPlayerTuples.Values) duel.OnUpdate();
    }

    void StartRound()
    {
        if (totalPlayers.Count == 2) Global.BattleManager.BattleCamera.SetCameraOffset(0, new(38.1f, 0, 0), new(0, 10, -12.5f));
        if (isTempTimeUp) WithdrawTempGroups();
        if (fightAnimIndex.Count == 0)
        {
            if (playerInfo == null) Log.Error("player info is null");
            // An unlockAnimIndex of 3 gives 3, 2, 1, 0; only a negative one leaves the list empty
            // for the fallback below.
            for (int i = playerInfo?.unlockAnimIndex ?? 0; i >= 0; i--) fightAnimIndex.Add(i);
            if (fightAnimIndex.Count == 0)
            {
                Log.Warning("no anim index unlock, please check");
                fightAnimIndex.Add(0);
            }
        }
        int drawn = GameRandom.Range(0, fightAnimIndex.Count), animation = fightAnimIndex[drawn];
        fightAnimIndex.RemoveAt(drawn);
        for (int i = idlePlayerTuples.Count - 1; i >= 0; i--) StartDuel(idlePlayerTuples[i], animation);
        isRoundOver = false;
    }

    void WithdrawTempGroups()
    {
        idlePlayerTuples.RemoveAll(tempPlayerTuples.Contains);
        while (winPlayers.TryDequeue(out var winner))
        {
            idlePlayers.Insert(0, winner);
            // The count no longer includes this winner. With five winners and three duels left it
            // reads 4, 3, 2, 1, 0 against 2, so the first two give up their spots.
            if (winPlayers.Count > idlePlayerTuples.Count - 1) FreeSpot(winner);
        }
        (isTempTimeUp, isAddTempGroup) = (false, false);
    }

    void FreeSpot(ShowMergePlayerEntity soldier) => mergeEmptyPoses.Add(new(soldier.showProperty.targetPos, soldier.showProperty.targetAngle));

    ShowMergePlayerEntity? TakeIdle()
    {
        if (idlePlayers.Count == 0) return null;
        var soldier = idlePlayers[0];
        idlePlayers.RemoveAt(0);
        return soldier;
    }

    void StartDuel(MergeTuple duel, int animation)
    {
        if (winPlayers.Count + idlePlayers.Count < 2) return;
        // The check above makes both draws succeed: without a winner there are at least two idle
        // soldiers, and without an idle one at least two winners.
        if (!winPlayers.TryDequeue(out var first)) first = TakeIdle()!;
        var second = TakeIdle();
        if (second == null)
        {
            second = winPlayers.Dequeue();
            FreeSpot(second);
        }
        var (a, b) = (first.showProperty, second.showProperty);
        // Duel ids start at 0, so an index below 0 marks one who has not duelled yet and needs a
        // spot. A former winner keeps his, and the opponent comes to him.
        if (a.mergeGroupIndex < 0 && mergeEmptyPoses.Count > 0)
        {
            int at = GameRandom.Range(0, mergeEmptyPoses.Count);
            var spot = mergeEmptyPoses[at];
            mergeEmptyPoses.RemoveAt(at);
            // The nearer one takes the spot, the other the one across.
            bool isFirstNearer = (first.position - spot.Place).Flat().LengthSquared() < (second.position - spot.Place).Flat().LengthSquared();
            var (near, far) = isFirstNearer ? (a, b) : (b, a);
            (near.targetPos, near.targetAngle) = (spot.Place, spot.Angle);
            Across(near, far);
        }
        else Across(a, b);
        foreach (var soldier in (ReadOnlySpan<ShowMergePlayerComponent>)[a, b])
        {
            soldier.showAnimIndex = animation;
            // Both look to the centre and so at each other: angle 36 gives -126, and 216 across
            // gives -306, half a turn apart.
            soldier.targetRotation = MathExtra.Euler(0, -90 - soldier.targetAngle, 0);
        }
        // Has to follow the lines above, because the run state takes its way from targetPos when
        // it is entered.
        duel.StartMerge(first, second);
        mergingPlayerTuples[duel.id] = duel;

        static void Across(ShowMergePlayerComponent one, ShowMergePlayerComponent other) =>
            (other.targetPos, other.targetAngle) = (new(-one.targetPos.X, StageHeight, -one.targetPos.Z), (one.targetAngle + 180) % 360);
    }

    /// <summary>A duellist has shown how his duel ended.</summary>
    public void OnMergeResult(bool win, ShowMergePlayerEntity soldier)
    {
        // Called once by each duellist when his result animation ends, in either order.
        if (!mergingPlayerTuples.TryGetValue(soldier.showProperty.mergeGroupIndex, out var duel) || playerInfo == null) return;
        duel.RemovePlayer(win, soldier);
        var row = soldier.config!;
        if (win) PayWin(soldier, row);
        else
        {
            RemoveSoldier(soldier);
            Global.GameDataManager.OnPlayerMerged(row.id, row.pieceId);
        }
        // Only when both have reported: if the loser is first, one soldier is left but the winner
        // has not been paid yet.
        if (totalPlayers.Count == 1 && duel.remainPlayerCount <= 0)
        {
            Complete(totalPlayers[0], row);
            return;
        }
        if (duel.remainPlayerCount > 0) return;
        mergingPlayerTuples.Remove(duel.id);
        if (duel.winPlayer is { } winner)
        {
            winner.SetNextState((int)EShowMergePlayerState.Idle);
            winPlayers.Enqueue(winner);
            Effects.Follow(WinEffect, winner.RenderObject?.Object);
        }
        // The last duel to close lets UpdateDuels start the next round.
        if (mergingPlayerTuples.Count == 0) isRoundOver = true;
    }

    void PayWin(ShowMergePlayerEntity soldier, SoldierConfigItem row)
    {
        // A champion whose loser is already gone gets this effect from Complete instead.
        if (totalPlayers.Count > 1) Effects.Follow(CheerEffect, soldier.RenderObject?.Object);
        int gold = GameDataManager.DuelGold(row, playerInfo!);
        Global.GameDataManager.AddGold(gold, true);
        Global.PlayAudio(WinSound, false, null);
        UIGameMerge.TellGold(gold);
    }

    void Complete(ShowMergePlayerEntity champion, SoldierConfigItem row)
    {
        SetAnimSpeed(1);
        champion.SetNextState((int)EShowMergePlayerState.Win);
        isMergeStart = false;
        // Losers were counted one by one in OnMergeResult, so the last soldier is counted here:
        // four soldiers make three calls there and one here.
        Global.GameDataManager.OnPlayerMerged(row.id, row.pieceId);
        bool isTop = Global.GameDataManager.OnPlayerLevelUp(row, out int addCup, out int addGold);
        UIGameMerge.TellLevelUp(row.id, isTop, addCup, addGold);
        Effects.Follow(CheerEffect, champion.RenderObject?.Object);
    }
}
