/*
 * Carries out the buffs of players, cars and pets. Adding a buff merely queues a request on the
 * target; the unit's next step advances what is running, starts what was requested and ends what
 * has expired. Expiry and removal share one ending, which takes the buff out of the unit's records
 * before undoing it. Since a buff's step can end others or empty the unit, the loops run backwards
 * and check their index again.
 */
using Engine;
using Framework;

namespace Game;

/// <summary>Turns requests into buffs, lets them run and ends them, once a tick for every living unit.</summary>
public static class BuffSystem
{
    /// <summary>
    /// Request lists that units have done with, kept for reuse instead of being disposed. They come
    /// back with their old entries, and AddBuff clears one when it takes it out.
    /// </summary>
    static readonly Queue<NativeList<BuffTrigger>> freeRequests = new(10);

    /// <summary>Only units call this, after they have checked the request.</summary>
    public static void AddBuff(BattleEntity world, ulong trigger, IBattleUnit target, int buffId, int param)
    {
        // Requests for a unit without buffs or for an unknown id are dropped silently.
        if (target.buff is not { } held || Global.ConfigManager.buffConfig.GetItem(buffId) == null) return;
        if (!held.addBuffIds.TryGetValue(buffId, out var requests))
        {
            if (freeRequests.TryDequeue(out requests)) requests.Clear();
            else requests = new(5, 0, Allocator.Persistent);
        }
        requests.Add(new(trigger, param));
        // The list is a struct, so the changed copy has to go back into the dictionary.
        held.addBuffIds[buffId] = requests;
    }

    /// <summary>
    /// The order matters for requests between units: what a player's buff asks of a car can start
    /// in the same tick, what a car's buff asks of a player waits for the next.
    /// </summary>
    public static void Update(BattleEntity world)
    {
        Update(world, world.totalPlayerLst);
        Update(world, world.totalCarLst);
        Update(world, world.totalPetLst);
    }

    static void Update<T>(BattleEntity world, List<T> units) where T : BaseEntity, IBattleUnit
    {
        for (int i = units.Count - 1; i >= 0; i--)
        {
            if (i >= units.Count) continue; // the step of one may take several away
            var unit = units[i];
            // A fault stays with its unit and the others still get their step, unless
            // Guard.Rethrow lets it through.
            try { Update(world, unit); }
            catch (Exception fault) when (!Guard.Rethrow) { world.OnFault(unit, fault); }
        }
    }

    /// <summary>
    /// Running buffs step before new ones start, so a new one loses no time in its first tick.
    /// Expiry comes last: a buff of the Once kind starts and ends within the same step. Dead units
    /// are passed over, and their buffs neither run nor end here.
    /// </summary>
    static void Update(BattleEntity world, IBattleUnit unit)
    {
        if (unit.IsDead || unit.buff is not { } held) return;
        if (held.running.Count == 0 && held.addBuffIds.Count == 0) return;
        for (int i = held.running.Count - 1; i >= 0; i--)
        {
            if (i >= held.running.Count) continue;
            var buff = held.running[i];
            // A buff that throws stays, unless the world judges that it fails for good.
            try { buff.OnUpdate(world, unit); }
            catch (Exception fault) when (!Guard.Rethrow) { if (world.FailsForGood(buff, fault)) End(world, unit, held, buff); }
        }
        ApplyRequests(world, unit, held);
        for (int i = held.running.Count - 1; i >= 0; i--)
            if (i < held.running.Count && held.running[i] is { IsExpired: true } expired) End(world, unit, held, expired);
    }

    static void ApplyRequests(BattleEntity world, IBattleUnit unit, BuffComponent held)
    {
        if (held.addBuffIds.Count == 0) return;
        // Buffs may ask for others while they start: those wait for the next step.
        Span<int> ids = stackalloc int[held.addBuffIds.Count];
        // A copy of the keys, because starting a buff may add requests, and a dictionary can't be
        // changed while it is being enumerated.
        CopyKeys(held, ids);
        foreach (int id in ids)
        {
            // Taken out before anything starts, so a request for the same id made meanwhile opens
            // a fresh entry and isn't lost. The id may already be gone if an earlier start dropped
            // the requests.
            if (!held.addBuffIds.Remove(id, out var requests)) continue;
            // Goes from the newest request to the oldest: with two for a new AddTime buff, the
            // later one creates it and the earlier one refills it.
            if (Global.ConfigManager.buffConfig.GetItem(id) is { } row)
                for (int i = requests.Count - 1; i >= 0; i--) Apply(world, unit, held, row, requests[i]);
            freeRequests.Enqueue(requests);
        }
    }

    /// <summary>
    /// The span must have room for all keys; both callers size it by the dictionary's count.
    /// </summary>
    static void CopyKeys(BuffComponent held, Span<int> ids)
    {
        int count = 0;
        foreach (int id in held.addBuffIds.Keys) ids[count++] = id;
    }

    static void Apply(BattleEntity world, IBattleUnit unit, BuffComponent held, BuffConfigItem row, BuffTrigger request)
    {
        var instances = held.Instances(row);
        // Only Alone lets several instances of one id stand side by side. Otherwise a second
        // request strengthens the first instance, refills its time or, for any other append type,
        // does nothing.
        if (instances.Count > 0 && row.AppendType != EBuffAppendType.Alone)
        {
            if (row.AppendType == EBuffAppendType.AddValue) instances[0].ExtendValue(world, unit, request.trigger);
            else if (row.AppendType == EBuffAppendType.AddTime)
                instances[0].ExtendTime(row.buffContinueType == EBuffContinueType.Time ? row.continueParam : -1, request.trigger);
            return;
        }
        if (BaseBuff.CreateBuff(row, request) is not { } buff) return;
        buff.OnEnable(world, unit, true);
        held.Instances(row).Add(buff); // looked up again: its start may have made the unit lose all that it held
        held.Take(buff);
        if (Log.Enabled) CLogger.Log(ELoggerLevel.Log, "Add Buff {0}", row.id);
        if (row.sourceBuff != 0) ChangeByOthers(unit, held, row, buff);
    }

    /// <summary>Buffs that change others do so with one that comes later, too.</summary>
    static void ChangeByOthers(IBattleUnit unit, BuffComponent held, BuffConfigItem row, BaseBuff buff)
    {
        // The source is looked up as a group, so buffs of different ids within it can act on the
        // newcomer.
        if (!held.buffs.TryGetValue(row.sourceBuff, out var sources)) return;
        foreach (var list in sources.Values)
            for (int i = list.Count - 1; i >= 0; i--)
                if (list[i].config is { BuffType: EBuffType.EffectToBuff } effect && effect.targetBuff == row.sourceBuff) buff.EffectByBuff(effect, unit);
    }

    /// <summary>
    /// The records go first, so that whatever OnDisable sets off no longer finds this buff and
    /// can't end it twice. A buff without a row was never filed by group, and its OnDisable, which
    /// needs the row, is skipped.
    /// </summary>
    static void End(BattleEntity world, IBattleUnit unit, BuffComponent held, BaseBuff buff)
    {
        if (buff.config is { } row) held.Instances(row).Remove(buff);
        held.Drop(buff);
        if (buff.config != null) buff.OnDisable(world, unit);
    }

    // ---- taking buffs away

    /// <summary>Takes away what one source gave: a buff id, or every id for one below 0.</summary>
    public static void RemoveBuff(BattleEntity world, ulong trigger, IBattleUnit target, int buffId, bool removeAll)
    {
        // Waiting requests are searched before running buffs. Without removeAll the first match
        // ends the search: if a source has one request waiting and one buff running, just the
        // request goes.
        if (target.buff is not { } held) return;
        Span<int> ids = stackalloc int[held.addBuffIds.Count];
        CopyKeys(held, ids);
        foreach (int id in ids)
        {
            if (!IsMeant(id)) continue;
            var requests = held.addBuffIds[id];
            for (int i = requests.Count - 1; i >= 0; i--)
            {
                if (requests[i].trigger != trigger) continue;
                requests.RemoveAt(i);
                held.addBuffIds[id] = requests; // a struct: the shorter one has to be put back
                if (!removeAll) return;
            }
        }
        for (int i = held.running.Count - 1; i >= 0; i--)
        {
            if (i >= held.running.Count) continue;
            var buff = held.running[i];
            if (buff.trigger != trigger || !IsMeant(buff.config?.id)) continue;
            End(world, target, held, buff);
            if (!removeAll) return;
        }

        bool IsMeant(int? id) => buffId < 0 || id == buffId;
    }

    /// <summary>Takes away everything harmful, or everything helpful, and whatever was asked for.</summary>
    public static void RemoveBuff(BattleEntity world, IBattleUnit target, bool debuff)
    {
        if (target.buff is not { } held) return;
        DropRequests(held);
        for (int i = held.running.Count - 1; i >= 0; i--)
            if (i < held.running.Count && held.running[i] is { } buff && buff.config?.debuff == debuff) End(world, target, held, buff);
    }

    public static void RemoveAllBuff(BattleEntity world, IBattleUnit target)
    {
        if (target.buff is not { } held) return;
        DropRequests(held);
        for (int i = held.running.Count - 1; i >= 0; i--)
            if (i < held.running.Count) End(world, target, held, held.running[i]);
        // Ending the buffs leaves empty lists behind; this drops them with their groups, which is
        // why Apply has to look its list up again.
        held.buffs.Clear();
    }

    /// <summary>
    /// Returns the lists to the pool without disposing them, so they must leave the unit's
    /// dictionary in the same go.
    /// </summary>
    static void DropRequests(BuffComponent held)
    {
        foreach (var requests in held.addBuffIds.Values) freeRequests.Enqueue(requests);
        held.addBuffIds.Clear();
    }

    // ---- questions: what was asked for but has not begun does not count

    public static bool HasBuff(IBattleUnit unit, int buffId) =>
        Global.ConfigManager.buffConfig.GetItem(buffId) is { } row && unit.buff is { } held && held.buffs.TryGetValue(row.groupId, out var group)
            && group.TryGetValue(buffId, out var list) && list.Count > 0;

    /// <summary>Seconds; 0 without the buff.</summary>
    public static float TimeLeft(IBattleUnit unit, int buffId)
    {
        // The longest of several instances counts. An untimed buff has no time left to report, so
        // 0 doesn't prove that the buff is absent.
        float left = 0;
        if (unit.buff is { } held)
            foreach (var buff in held.running)
                if (buff.config?.id == buffId) left = MathF.Max(left, buff.remainTime);
        return left;
    }

    public static bool HasBuffGroup(IBattleUnit unit, int groupId)
    {
        if (unit.buff is not { } held || !held.buffs.TryGetValue(groupId, out var group)) return false;
        // A group outlives its buffs as a set of empty lists, so finding it isn't enough.
        foreach (var list in group.Values)
            if (list.Count > 0) return true;
        return false;
    }
}
