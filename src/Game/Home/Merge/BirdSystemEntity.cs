/*
 * Brings visitors to the merge scene for the soldiers to attack: a bird that may carry a box, and
 * a banana tree. HangupTarget holds what both share: arrival, health, gold per blow and the hit
 * animation. BirdSystemEntity and BananaTreeSystemEntity each admit one visitor at a time, pass
 * frames on to it and clear it away. Blows come in through StartAttack; the one that uses up the
 * health calls OnDead, where the bird drops its box and the tree makes way for the next. The UI
 * follows through the GameRespones callbacks.
 */
using System.Numerics;
using Engine;

namespace Game;

/// <summary>A visitor of the merge scene that the soldiers attack. Hits may pay a little gold.</summary>
public abstract class HangupTarget(SoldierConfigItem scfg) : ShowBoxPlayerEntity(scfg)
{
    const int GoldEffect = 49;
    const string Enter = "spawn", Idle = "idle_1", Hurt = "hit";

    /// <summary>
    /// hasArrived opens the way for blows once the entry animation is over; mayShowHit limits how
    /// often a hit is played.
    /// </summary>
    bool hasArrived, mayShowHit = true;

    /// <summary>
    /// surplusHP is the health left, HP the full health and ac what one blow takes.
    /// </summary>
    public float surplusHP, HP = 100, ac = 10, animSpeed = 1;
    public List<float> AttackPause = [2, 3];
    /// <summary>
    /// Set by Arrive; neither StartAttack nor OnDead may run before it.
    /// </summary>
    protected MergeEntity merge = null!;
    protected float goldChance, gold;
    protected abstract Vector3 GoldPlace { get; }

    /// <summary>Health left, as a fraction.</summary>
    public float GetBloodPre() => HP > 0 ? Math.Clamp(surplusHP / HP, 0, 1) : 0;

    /// <summary>
    /// Subclasses set health and damage before calling this. Gold per paying blow is goldBase *
    /// level / 5, kept within 1 and 30: with a base of 2, level 10 gives 4, level 1 gives 0.4 and
    /// so 1, and level 100 gives 40 and so 30.
    /// </summary>
    protected void Arrive(MergeEntity merge, float goldRate, float goldBase, int level)
    {
        (this.merge, goldChance, gold) = (merge, goldRate, Math.Clamp(goldBase * level / 5, 1, 30));
        SetLocalScale(config!.scale);
        SetLocalRotation(config.modelRotation);
        SetPosition(config.modelPosOffset);
        SetResourceLoadCallback(_ =>
        {
            ReplayAnim(Enter);
            OnArriving();
        });
        LoadResource<ShowPlayerRenderObject>(EEntityType.Player);
    }

    protected virtual void OnArriving() { }

    public void OnUpdate()
    {
        // Nothing happens until the model is loaded and its current animation has run out.
        if (RenderObject == null || !IsAnimCompleted()) return;
        if (anim.stateName == Enter)
        {
            hasArrived = true;
            GameRespones.UpdateHp?.Invoke();
            GameRespones.ShowHpBar?.Invoke(true);
        }
        // Entry and hit both lead back to idle; idle itself matches neither and is left alone.
        if (anim.stateName is Enter or Hurt) ForcePlayAnim(Idle, anim.stateName == Hurt);
    }

    /// <summary>One blow of one soldier; until the visitor has arrived it does nothing.</summary>
    public void StartAttack()
    {
        // Blows after death are ignored as well, so OnDead runs once per visitor.
        if (!hasArrived || surplusHP <= 0) return;
        surplusHP -= ac;
        GameRespones.UpdateHp?.Invoke();
        // The draw comes before the check for death, so the last blow can pay too. The amount is
        // cut to a whole number, 4.8 to 4, and the lower limit of 1 keeps it from becoming 0.
        if (GameRandom.Value <= goldChance)
        {
            UIGameTop.Current?.ShowAddGold((int)gold);
            Global.GameDataManager.AddGold((int)gold, true);
            Effects.Show(GoldEffect, GoldPlace, turn: MathExtra.Euler(270, 0, 0));
        }
        if (surplusHP <= 0)
        {
            OnDead();
            return;
        }
        if (!mayShowHit) return;
        // A blow at 0 plays its hit at 1; one at 0.3 costs health but plays nothing, and from 0.5
        // on the next hit may be planned. The model and health are tested again when it is due, as
        // the visitor may be gone by then.
        mayShowHit = false;
        merge.After(0.5f, () => mayShowHit = true);
        merge.After(1, () => { if (RenderObject != null && surplusHP > 0) ForcePlayAnim(Hurt, true); });
    }

    protected virtual void OnDead()
    {
        GameRespones.ShowHpBar?.Invoke(false);
        merge.StopAttack();
    }
}

/// <summary>A bird carries a box over the merge scene while the player cannot afford the missing pieces.</summary>
public sealed class BirdSystemEntity : HomeRoom
{
    /// <summary>The one soldier type whose merge scene a bird visits. It has no coin.</summary>
    public const int SoldierType = 1;
    const int BirdActor = 300, TopBox = 5;

    public BirdEntity? birdEntity { get; private set; }
    public BoxEntity? boxEntity { get; internal set; }
    public MergeEntity? merge { get; private set; }

    /// <summary>False when the bird does not come.</summary>
    public bool OnEnter(MergeEntity merge, HandupBOXConfigItem row)
    {
        this.merge = merge;
        var (data, tables) = (Global.GameDataManager, Global.ConfigManager);
        // While a bird is here, or its box is still unopened, no second one is let in.
        if (birdEntity != null || boxEntity != null || data.GetPlayer(SoldierType) is not { } soldier
            || tables.soldierConfig.GetItem(SoldierType) is not { } type || tables.soldierConfig.GetItem(BirdActor) is not { } actor) return false;
        // A negative count lets the bird come without the look at the player's gold; the increase
        // below brings later visits under that rule.
        if (soldier.InScenetimes >= 0)
        {
            // With 10 pieces needed, 6 owned and a price of 50, the missing 4 cost 200, so the
            // bird comes only below 200 gold.
            long price = GameDataManager.PiecePrice(type, soldier.level), missing = soldier.remainNeedPieces - data.GetPropCount(type.pieceId);
            if (data.gold >= price * missing) return false;
        }
        soldier.InScenetimes++;
        GameRespones.ShowAddSpeedUI?.Invoke(true);
        GameRespones.ShowHpBar?.Invoke(false);
        birdEntity = new BirdEntity(actor, this, TopBox);
        birdEntity.SetParmas(merge, row, soldier);
        return true;
    }

    public override void OnExit()
    {
        birdEntity?.OnDisappear();
        boxEntity?.OnDisappear();
        (birdEntity, boxEntity) = (null, null);
    }

    public void Update()
    {
        if (birdEntity == null) return;
        birdEntity.OnUpdate();
        GameRespones.UpdateHp?.Invoke();
    }

    /// <summary>The box was opened or given up: the next bird may come.</summary>
    public void GetBoxReward()
    {
        // Both fields must be empty before the next bird is asked for, because OnEnter refuses
        // while either is set.
        OnExit();
        GameRespones.ShowBox?.Invoke(false);
        if (merge != null) Global.BattleManager.BirdOnEnter(SoldierType, merge);
    }

    internal void FlyAway()
    {
        // Only the bird is cleared; boxEntity stays until GetBoxReward or OnExit removes it.
        birdEntity?.OnDisappear();
        birdEntity = null;
        // Without a box the next one need not wait until it is opened.
        if (boxEntity == null && merge != null) Global.BattleManager.BirdOnEnter(SoldierType, merge);
    }
}

public sealed class BirdEntity(SoldierConfigItem scfg, BirdSystemEntity system, int boxType) : HangupTarget(scfg)
{
    const string Claw = "weapon_r", Falling = "fall";
    const int FeatherEffect = 43;

    protected override Vector3 GoldPlace => new(-0.336f, 5, 0.563f);

    public void SetParmas(MergeEntity merge, HandupBOXConfigItem row, PlayerInfo soldier)
    {
        // Health rises in steps: levels below 10 use stage 0, levels 10 to 19 use 9, and higher
        // ones 19.
        int level = soldier.level, stage = level switch { < 10 => 0, < 20 => 9, _ => 19 };
        // With birdhp 100, hpRate 1 and both other rates 0.1, stage 9 gives 100 * (1 + 1.9 * 1.9)
        // = 461. Stage 0 uses birdhp alone, without hpRate.
        HP = stage == 0 ? row.birdhp : row.birdhp * (row.hpRate + (1 + row.animSpeedRate * stage) * (1 + row.damageRate * stage));
        // Damage and speed grow with every level and not by stage; at level 1 the rates add
        // nothing.
        ac = row.charaDamage * (1 + row.damageRate * (level - 1));
        // A bird that left wounded goes on with the health kept by SaveHp; 0 means there is none
        // to go on with.
        surplusHP = merge.Birdlasthp > 0 ? merge.Birdlasthp : HP;
        animSpeed = 1 + row.animSpeedRate * (level - 1);
        if (row.charaAttackCD.Count >= 2) AttackPause = row.charaAttackCD;
        Arrive(merge, row.goldRate, row.gold, level);
        Global.BattleManager.SetMergeAnimSpeed(animSpeed);
    }

    /// <summary>For its next visit.</summary>
    public void SaveHp() => merge.Birdlasthp = surplusHP;

    protected override void OnArriving()
    {
        merge.ShowSceneTipBird(true);
        if (!Breaks.AreLeft) return; // nobody could take its box today; blows still pay
        // Stored before the model is loaded, so the box already counts as present for OnEnter and
        // FlyAway.
        var box = system.boxEntity = new BoxEntity(boxType);
        box.SetResourceLoadCallback(_ =>
        {
            // Either model may be gone by the time the box has loaded; then it is neither attached
            // nor counted.
            if (box.RenderObject is not { } view || RenderObject is not { } bird) return;
            view.Object.SetParent(bird.Object.FindDeep(Claw) ?? bird.Object, keepWorldPlace: false);
            (view.Object.LocalPosition, view.Object.LocalScale) = (Vector3.Zero, new(0.8f));
            box.ForcePlayAnim("idle_1", true);
            Global.GameDataManager.Birdtimes++;
            ADEvent.PLAYER_HANG_UP_START(Global.GameDataManager.Birdtimes, merge.curplayerid);
        });
        box.LoadResource<BoxRenderObject>(EEntityType.Box);
    }

    protected override void OnDead()
    {
        base.OnDead();
        Effects.Show(FeatherEffect, new(0, 5.5f, 0), 0.8f);
        if (system.boxEntity is { RenderObject: { } view } box)
        {
            // Taken off the bird first, so that the box stays in the scene when FlyAway removes
            // its carrier.
            view.Object.SetParent(null);
            view.Object.Rotation = MathExtra.Euler(0, 180, 0);
            box.ForcePlayAnim(Falling, false);
            Global.GameDataManager.Hanguptimes++;
            ADEvent.PLAYER_HANG_UP_FINISH(Global.GameDataManager.Hanguptimes, merge.curplayerid);
            view.Object.MoveTo(view.Object.Position with { Y = 1 }, 0.4f).Ease(Ease.InBack);
            // Copied now, because curplayerid is read from merge and may differ once the delay is
            // over. The delay of 1.1 outlasts the fall of 0.4.
            int soldier = merge.curplayerid, id = boxType;
            merge.After(1.1f, () =>
            {
                GameRespones.ShowBoxPanel?.Invoke(true, soldier, id);
                GameRespones.ShowBox?.Invoke(true);
            });
        }
        // Health and speed are reset before FlyAway, which may ask for the next bird at once: that
        // one reads Birdlasthp and sets its own speed.
        merge.Birdlasthp = 0;
        GameRespones.ShowAddSpeedUI?.Invoke(false);
        Global.BattleManager.SetMergeAnimSpeed(1);
        merge.ShowSceneTipBird(false);
        system.FlyAway();
    }
}

/// <summary>A banana tree grows on the merge stage of its soldier type; it falls after ten blows that count.</summary>
public sealed class BananaTreeSystemEntity
{
    const int TreeActor = 301;

    public TreeEntity? treeEntity { get; private set; }

    public bool OnEnter(MergeEntity merge, HandupDiamondConfigItem row, int id)
    {
        if (treeEntity != null || Global.ConfigManager.soldierConfig.GetItem(TreeActor) is not { } actor) return false;
        treeEntity = new TreeEntity(actor, this);
        // A soldier the player does not have counts as level 1, which matters only for the gold.
        treeEntity.SetParams(merge, row, Global.GameDataManager.GetPlayer(id)?.level ?? 1);
        return true;
    }

    public void Update() => treeEntity?.OnUpdate();

    public void OnExit()
    {
        if (treeEntity == null) return;
        treeEntity.OnDisappear();
        treeEntity = null;
        GameRespones.ShowHpBar?.Invoke(false);
    }
}

public sealed class TreeEntity(SoldierConfigItem scfg, BananaTreeSystemEntity system) : HangupTarget(scfg)
{
    const int FallEffect = 42;

    protected override Vector3 GoldPlace => new(0, 2.5f, 0);

    public void SetParams(MergeEntity merge, HandupDiamondConfigItem row, int level)
    {
        // HP and ac keep their defaults of 100 and 10, so ten blows after arrival bring the tree
        // down at any level.
        surplusHP = HP;
        if (row.charaAttackCD.Count >= 2) AttackPause = row.charaAttackCD;
        Arrive(merge, row.goldRate, row.gold, level);
    }

    protected override void OnDead()
    {
        base.OnDead();
        Effects.Show(FallEffect, new(0, 3, 0));
        // The tree must be cleared before OnEnterTree, since OnEnter refuses while treeEntity is
        // set.
        system.OnExit();
        merge.AddGoldEntity();
        merge.OnEnterTree();
    }
}
