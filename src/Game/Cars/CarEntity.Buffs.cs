/*
 * Sorts buffs by whom they are for: those for the car go to BuffSystem, those for soldiers and
 * pets go to the crew aboard and into runtime.buffCache, from which AppendCachedBuffs serves
 * whoever comes later. OnBuffEnable, OnBuffEffect and OnBuffDisable turn a buff's start, effect
 * and end into car states, fires, a bubble and other effects. What a start creates is kept here
 * until the matching end: fires in a queue, kill effects by buff id, the bubble for reuse.
 * ShowCountdown compares with what it last told the health bar and speaks up on a change.
 */
using System.Numerics;
using Engine;
using Framework;

namespace Game;

// Buffs on the car, and those that it passes on to its crew and their pets, now and later.
partial class CarEntity
{
    /// <summary>
    /// Oldest first: GetFirePos points the crew to the head of the queue, and the end of a burning
    /// buff removes that same head. 10 is a starting capacity, not a limit.
    /// </summary>
    readonly Queue<FirePoint> burningEffects = new(10);
    readonly Dictionary<int, EffectItem> buffEffects = [];
    /// <summary>
    /// Goes up with each attempt to light a fire and is taken modulo the number of points: with 3
    /// points, fires 1 to 4 burn at points 0, 1, 2 and 0.
    /// </summary>
    int burningIndex;
    (int Text, int Seconds) shownCountdown;
    BubbleRenderObject? bubbleRenderObject;

    /// <summary>Fires that nobody puts out yet.</summary>
    public int FireCount { get; set; }
    public SceneObject? GetFirePos() => burningEffects.TryPeek(out var fire) ? fire.Point : null;

    static bool Matches(BuffConfigItem row, EEffectGroup group) => row.EffectGroup == group || row.EffectGroup == EEffectGroup.All;

    /// <summary>
    /// Unknown ids and dead cars are ignored. Buffs for the car return from the switch; all others
    /// reach the cache, even a pet buff whose group fits neither case and so reaches no pet now.
    /// </summary>
    public void AddBuff(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param)
    {
        if (IsDead || Tables.buffConfig.GetItem(buffId) is not { } row) return;
        switch (row.BuffEffectTarget)
        {
            case EBuffEffectTarget.Car:
                // Invincibility keeps off debuffs for the car itself; those for crew and pets
                // don't pass this test.
                bool isKeptOff = row.debuff && IsInvincible;
                if (!isKeptOff && BattleUnitHelper.Accepts(row, group, config!.immuBuffs, config.carGroup))
                    BuffSystem.AddBuff(world, sender, this, buffId, param);
                return;
            // The row's own group is passed on, so that Matches holds in the called method; the
            // cache keeps the caller's group.
            case EBuffEffectTarget.People: AddBuffToPlayers(world, sender, buffId, row.EffectGroup, param); break;
            case EBuffEffectTarget.Pet when row.EffectGroup == EEffectGroup.SelfGroup: AddBuffToPets(world, sender, buffId, row.EffectGroup, param); break;
            case EBuffEffectTarget.Pet when row.EffectGroup == EEffectGroup.Self: AddBuffToPet(world, sender, buffId, row.EffectGroup, param); break;
        }
        if (!runtime.buffCache.TryGetValue(row.BuffEffectTarget, out var cached)) runtime.buffCache.Add(row.BuffEffectTarget, cached = []);
        cached.Add(new(buffId, sender, group, param));
    }

    public void AddBuffToCar(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param) => AddBuff(world, sender, buffId, group, param);

    /// <summary>
    /// Unlike AddBuff it caches nothing, so it reaches whoever is aboard now and no later boarder.
    /// </summary>
    public void AddBuffToPlayers(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param)
    {
        if (Tables.buffConfig.GetItem(buffId) is not { BuffEffectTarget: EBuffEffectTarget.People } row || !Matches(row, group)) return;
        for (int i = 0; i < People.Length; i++) Soldier(world, i)?.AddBuff(world, sender, buffId, group, param);
    }

    public void AddBuffToPets(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param)
    {
        if (Tables.buffConfig.GetItem(buffId) is not { BuffEffectTarget: EBuffEffectTarget.Pet } row || !Matches(row, group)) return;
        for (int i = 0; i < People.Length; i++) Soldier(world, i)?.AddBuffToPet(world, sender, buffId, group, param);
    }

    /// <summary>For pets of the car itself.</summary>
    protected virtual void AddBuffToPet(BattleEntity world, ulong sender, int buffId, EEffectGroup group, int param) { }

    public void AppendCachedBuffs(BattleEntity world, IBattleUnit unit, EBuffEffectTarget kind)
    {
        if (!runtime.buffCache.TryGetValue(kind, out var cached)) return;
        // AddBuff on the unit must not add to this same list: a foreach over a List throws once
        // the list changes.
        foreach (var held in cached) unit.AddBuff(world, held.senderId, held.buffId, held.effectGroup, held.source);
    }

    public void RemoveBuffs(BattleEntity world, ulong sender, int buffId) => BuffSystem.RemoveBuff(world, sender, this, buffId, true);

    public void OnBuffEnable(BuffConfigItem row, ulong sender, int param)
    {
        switch (row.groupId)
        {
            case DefineBuffGroup.CAR_SPEED_DOWN or DefineBuffGroup.CAR_BANANA_SPEED_DOWN:
                UIHpBars.TellSlowness(entityId);
                break;
            case DefineBuffGroup.CAR_BURNING: LightFire(row); break;
            case DefineBuffGroup.CAR_FLOATING:
                if (World is { } world)
                {
                    // UpdatePeopleState returns before its own check while the car floats, so a
                    // running repair has to be ended here.
                    StopFix(world);
                    FreezePeople(world, true);
                }
                SetNextState(ECarState.FloatStart);
                // The first value is the bubble's model id; 0 is used when the row has none.
                LoadBubble(row.modifyValue.Count > 0 ? (int)row.modifyValue[0] : 0);
                break;
            case CrewKillBuff or CarKillBuff or RepairKillBuff: ShowKillEffect(row); break;
        }
    }

    static EffectItem? Follow(int effectId, SceneObject? point, float scale) => point.Exists() ? Effects.Follow(effectId, point, scale: scale) : null;

    void LightFire(BuffConfigItem row)
    {
        if (BurningPoints.Length == 0) return;
        var point = BurningPoints[burningIndex++ % BurningPoints.Length];
        if (Follow(row.effectId, point, GameRandom.Range(0.8f, 1.3f)) is { } effect) burningEffects.Enqueue(new(point!, effect));
        FireCount = burningEffects.Count;
    }

    void ShowKillEffect(BuffConfigItem row)
    {
        CLogger.Log(ELoggerLevel.Log, "buff enable {0}", row.id);
        // One effect a buff id: enabling the same buff again adds nothing.
        if (buffEffects.ContainsKey(row.id) || Follow(row.effectId, CenterPivot, config!.bubbleScale) is not { } effect) return;
        CLogger.Log(ELoggerLevel.Log, "buff effect {0}", row.id);
        effect.SetUseRotation(row.id == CarKillBuff);
        buffEffects.Add(row.id, effect);
    }

    public void OnBuffEffect(BuffConfigItem row, ulong sender, int param)
    {
        if (IsDead || World is not { } world) return;
        if (row.groupId == DefineBuffGroup.PET_STING)
        {
            ThrowSomeOff(world, row);
            SetNextState(ECarState.HitAway);
        }
        else if (row.groupId == DefineBuffGroup.CAR_BITE) SetNextState(ECarState.BeHit);
    }

    /// <summary>At least one of the crew, and at most the sting's share of all seats.</summary>
    void ThrowSomeOff(BattleEntity world, BuffConfigItem sting)
    {
        var taken = intListBuffer;
        taken.Clear();
        foreach (var seat in People) if (seat.PeoplEntityId != 0) taken.Add(seat.Index);
        if (taken.Count == 0) return;
        // With 4 seats, a share of 0.5 and a draw of 0.3, 1.2 is rounded up to 2. A draw of 0 is
        // raised to 1, and no more go than are aboard. The return above matters: Math.Clamp throws
        // when its maximum is below its minimum.
        int count = Math.Clamp((int)MathF.Ceiling(GameRandom.Range(0, sting.GetModifyValue()) * People.Length), 1, taken.Count);
        Span<int> drawn = stackalloc int[count];
        for (int i = 0; i < count; i++)
        {
            int at = GameRandom.Range(0, taken.Count);
            drawn[i] = taken[at];
            taken.RemoveAt(at);
        }
        foreach (int seat in drawn) OnRemovePeopleFromSeat(seat, world, explodes: false); // only now: going may use the list
    }

    public void OnBuffDisable(BuffConfigItem row, ulong sender, int param)
    {
        switch (row.groupId)
        {
            case DefineBuffGroup.CAR_FLOATING:
                SetNextState(ECarState.FloatEnd);
                if (World is { } world)
                {
                    // Before the maker is removed: FreezePeople reaches only seated soldiers, and
                    // he would stay frozen once off his seat.
                    FreezePeople(world, false);
                    // The sender flies off if he belongs to this very car; a sender from elsewhere
                    // is left alone.
                    if (world.GetPlayerEntity(sender) is { } maker && maker.ownerId == entityId) OnRemovePeopleFromCar(sender, (int)EBattlePlayerState.FlyAway);
                }
                if (bubbleRenderObject.Exists())
                {
                    bubbleRenderObject.HideBubble();
                    bubbleRenderObject.Object.SetActive(false);
                }
                break;
            case DefineBuffGroup.CAR_BURNING:
                if (burningEffects.TryDequeue(out var fire)) Global.EffectManager?.RemoveEffect(fire.EffectItem);
                FireCount = burningEffects.Count;
                break;
            case CrewKillBuff or CarKillBuff or RepairKillBuff:
                // Remove gives false when the effect is gone already, as after the call from
                // OnPeopleDownCar, and then nothing happens.
                if (buffEffects.Remove(row.id, out var effect)) Global.EffectManager?.RemoveEffect(effect);
                break;
        }
    }

    /// <summary>The seconds left of what a kill has brought, on the health bar. There is room for one: the car's repair comes first.</summary>
    void ShowCountdown(BattleEntity world)
    {
        if (Global.UIManager == null) return;
        const int quickHands = 90014, mending = 90012;
        var (text, left) = (mending, BuffSystem.TimeLeft(this, RepairKillBuff));
        if (left <= 0)
        {
            text = quickHands;
            // The crew shares one display: the longest time left among the soldiers counts.
            for (int i = 0; i < People.Length; i++)
                if (Soldier(world, i) is { } soldier) left = MathF.Max(left, BuffSystem.TimeLeft(soldier, CrewKillBuff));
        }
        // Rounded up: 2.1 seconds show as 3, and the pair changes about once a second, which keeps
        // the health bar from being told each time.
        var countdown = left > 0 ? (text, (int)MathF.Ceiling(left)) : default;
        if (countdown == shownCountdown) return;
        shownCountdown = countdown;
        UIHpBars.TellBuff(entityId, left > 0 ? StringHelper.Format(LanguageConfig.GetValue(text), shownCountdown.Seconds) : "");
    }

    void FreezePeople(BattleEntity world, bool freeze)
    {
        for (int i = 0; i < People.Length; i++)
            if (Soldier(world, i) is { } soldier) soldier.runtime.isFreezed = freeze;
    }

    void LoadBubble(int modelId)
    {
        if (bubbleRenderObject.Exists())
        {
            bubbleRenderObject.Object.SetActive(true);
            bubbleRenderObject.ShowBubble();
            return;
        }
        if (_renderObject == null || Tables.modelConfig.GetItem(modelId) is not { resource.Length: > 0 } row) return;
        ResourceManager.Instance.LoadAsync(row.resource, (_, info) =>
        {
            // Loading takes time: the view or the pivot may be gone, or another load may have made
            // the bubble. The asset is then released.
            if (_renderObject == null || !BubblePivot.Exists() || bubbleRenderObject != null)
            {
                info.Release();
                return;
            }
            if (info.Instantiate(BubblePivot) is not { } made) return;
            (made.LocalPosition, made.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
            bubbleRenderObject = made.GetOrAddComponent<BubbleRenderObject>();
            bubbleRenderObject.Initialize(row, config!.bubbleScale);
            // A model that is loaded already comes inside this call, before the buff itself counts.
            made.SetActive(IsInvincible || IsAskedInto(ECarState.FloatStart));
        });
    }
}
