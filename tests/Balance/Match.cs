/*
 * Plays a match with the player steered by a habit, from the opened world to its last car, the end
 * of the countdown or 240 seconds. Play repeats one order in each step: steer, advance the game,
 * check the rules, then go through the living cars. Watch follows a car that lives and Bury books
 * one that has died, from what Watch last noted about it in seen. The alive list shrinks with each
 * death, so its length gives the player's place. The results go into the figures handed in, where
 * the names that Play, Watch and Bury build are the keys a report looks up.
 */
using System.Numerics;
using Engine;
using Game;

namespace Balance;

/// <summary>Plays one match to its end and adds up what happened.</summary>
public sealed class Match(BattleEntity world, int level, Figures figures, Habit habit = Habit.Careful)
{
    /// <summary>
    /// Steps are sixtieths of a second: 120 steps stuck are 2 s, 30 steps of pushing half a second,
    /// and the rules are checked four times a second.
    /// </summary>
    const int MostSeconds = 240, StuckSteps = 120, PushSteps = 30, RuleSteps = 15, RocksLoaded = 60;
    /// <summary>Who does not come this far pushes; so far from his bumper is a rock at most, and the middle of another car.</summary>
    const float PushedWay = 0.4f, Touching = 1, CarsTouch = 2.7f;
    /// <summary>So many soldiers of a kind are a crew whose worth is measured. Every car has seats for them.</summary>
    public const int Friends = 4;

    /// <summary>
    /// What is remembered of one car from step to step. Bury needs it, because by then the car is
    /// dead and Watch no longer updates it.
    /// </summary>
    sealed class Seen
    {
        /// <summary>
        /// Place is where the car was last seen alive. Anchor and PushedFrom are the spots from
        /// which the two tests for standing still measure; they move along as soon as the car gets
        /// away.
        /// </summary>
        public Vector3 Place, Anchor, PushedFrom;
        public EAIBehavior Behaviour;
        public int Still, Pushed;
        /// <summary>
        /// Seconds without a break on ground about to fall; back to 0 once the car leaves it.
        /// </summary>
        public float OnBreakingGround;
        public bool IsReported;
        /// <summary>What the crew consisted of at first; 0 when it was mixed.</summary>
        public int Kind;
    }

    readonly Dictionary<CarEntity, Seen> seen = [];
    /// <summary>
    /// A copy of the world's list, so removing the dead here leaves the world's own list as it is.
    /// </summary>
    readonly List<CarEntity> alive = [.. world.totalCarLst];
    readonly List<Collider> rocks = [];
    readonly AiSight eyes = new();
    readonly Rules rules = new(world);
    /// <summary>
    /// After the first broken rule the check stops, so a match counts once at most, however long
    /// the fault lasts.
    /// </summary>
    bool isRuleBroken;

    /// <summary>
    /// Returns the length of the match in game seconds.
    /// </summary>
    public float Play()
    {
        var own = BattleEntity.Self!;
        int cars = alive.Count, playerPlace = 0, attacks = 0, kills = 0, stars = 0;
        float countdown = world.runtime.countDown, time = 0, lastTwo = 0;
        foreach (var car in alive)
        {
            seen[car] = new Seen { Place = car.position, Anchor = car.position, Kind = KindOf(car) };
            if (car == own) continue;
            figures.Add($"cars {car.config!.id}", 1);
            if (seen[car].Kind > 0) figures.Add($"crews {seen[car].Kind}", 1);
        }
        // Ends when one car or none is left, when the countdown is used up, or after 240 * 60 =
        // 14400 steps. Only the last of these is booked as "without an end".
        for (int step = 0; step < MostSeconds * 60 && alive.Count > 1 && countdown > 0; step++)
        {
            if (step == RocksLoaded) LookForRocks();
            if (!own.IsDead)
            {
                Hand.Steer(habit, world, own);
                if (habit != Habit.Quitter) eyes.SteerClear(world, own); // a player sees rocks, too
            }
            Runtime.Step();
            time += Clock.Delta;
            // Read only while the player lives, so after his death the last values before it
            // remain.
            if (!own.IsDead) (kills, stars) = (world.statsData.playerKillNum, own.match.starNum);
            if (step % RuleSteps == 0 && !isRuleBroken && rules.FindBroken() is { } fault)
            {
                isRuleBroken = true;
                figures.Add("broken rules", 1);
                Console.WriteLine($"ERROR after {time:0} s in arena {world.runtime.sceneId}: {fault}");
            }
            // The countdown runs only while the game says it is due. Until then lastTwo follows
            // the time, so it ends up as the moment from which the clock ran.
            if (BattleStateBattle.IsClockDue(world.runtime, alive.Count)) countdown -= Clock.Delta;
            else lastTwo = time;
            // Backwards, because RemoveAt moves the later cars down and a forward loop would skip
            // one.
            for (int i = alive.Count - 1; i >= 0; i--)
            {
                var car = alive[i];
                if (car.IsDead)
                {
                    Bury(car);
                    // Taken before the removal, so the player counts himself: dying as one of five
                    // gives place 5.
                    if (car == own) playerPlace = alive.Count;
                    alive.RemoveAt(i);
                }
                else attacks += Watch(car, own);
            }
        }
        figures.Add("seconds until two were left", lastTwo);
        figures.Add($"player's kills {kills}", 1);
        figures.Add($"player's stars by kills {kills}", stars);
        if (alive.Count > 1) figures.Add("ended by the clock", 1);
        if (alive.Count > 1 && alive[0].match.starNum == alive[1].match.starNum) figures.Add("ended by the clock with equal stars", 1);
        if (alive.Count > 0)
        {
            // The order by stars decides a match that the clock ended. The list also holds cars no
            // longer alive, so the winner is the first in it that still lives.
            world.SortCarListByStar();
            var winner = world.totalCarLst.Find(alive.Contains) ?? alive[0];
            if (winner != own) figures.Add($"wins {winner.config!.id}", 1);
            if (winner != own && seen[winner].Kind > 0) figures.Add($"crews' wins {seen[winner].Kind}", 1);
            // Still 0 means the player survived. His place is then his rank by stars among the
            // living: index 0 gives place 1.
            if (playerPlace == 0) playerPlace = world.totalCarLst.FindAll(alive.Contains).IndexOf(own) + 1;
            foreach (var seat in winner.People)
                if (world.GetPlayerEntity(seat.PeoplEntityId) is { } soldier) figures.Add($"winners' soldiers {soldier.SoldierConfig!.id}", 1);
        }
        if (alive.Count > 1 && countdown > 0) figures.Add("without an end", 1);
        figures.Add("matches", 1);
        figures.Add("seconds", time);
        // Exactly 45 s and exactly 120 s both belong to the middle group.
        figures.Add(time < 45 ? "shorter than 45 s" : time > 120 ? "longer than 120 s" : "45 to 120 s", 1);
        figures.Add($"level {level} matches", 1);
        figures.Add($"level {level} seconds", time);
        figures.Add($"level {level} attacks on the player", attacks);
        figures.Add($"level {level} player's places", playerPlace);
        if (playerPlace == 1) figures.Add($"level {level} player first", 1);
        if (playerPlace > 1 && !own.IsDead) figures.Add($"level {level} player beaten on stars", 1);
        if (playerPlace >= 4) figures.Add($"level {level} player fourth or worse", 1);
        return time;
    }

    /// <summary>A player who only drives in circles, picks up soldiers and leaves ground that is about to fall.</summary>
    public static void Drive(BattleEntity world, CarEntity own)
    {
        // The cross product runs along a circle round the middle, the second term pulls inwards,
        // and UnitX gives a direction in the very middle, where the others are zero. At (10, 0, 0)
        // this is (0, 0, 10) - (3, 0, 0) + (1, 0, 0) = (-2, 0, 10).
        var way = Vector3.Cross(own.position.Flat(), Vector3.UnitY) - own.position.Flat() * 0.3f + Vector3.UnitX;
        // Squared, like the distances compared with it. It shrinks with each soldier found, so the
        // nearest within 12 units wins.
        float nearest = 12 * 12;
        if (own.HaveEmptySeat)
            foreach (var soldier in world.totalPlayerLst)
            {
                float distance = (soldier.position - own.position).Flat().LengthSquared();
                if (!soldier.CanPickUp || distance >= nearest || !world.IsInSide(soldier.position, 3)) continue;
                (nearest, way) = (distance, soldier.position - own.position);
            }
        // Comes last, so that getting back to the middle overrules a soldier worth fetching.
        if (!world.IsInSide(own.position, 4) || world.IsInSlicingArea(own.position)) way = -own.position;
        own.input.touched = true;
        own.input.moveDir = new Vector2(way.X, way.Z).Normalized();
    }

    /// <summary>
    /// Looks at the first four seats; a seat without a soldier counts as kind 0. Kinds 7, 7, 7, 7
    /// give 7, but 7, 7, 7 and an empty seat give two different values and so 0.
    /// </summary>
    int KindOf(CarEntity car)
    {
        var crew = car.People.Take(Friends).Select(seat => world.GetPlayerEntity(seat.PeoplEntityId));
        var kinds = crew.Select(soldier => soldier?.SoldierConfig!.id ?? 0).Distinct().ToList();
        return kinds.Count == 1 ? kinds[0] : 0;
    }

    /// <summary>
    /// Books one step of a living car and returns 1 if it has just begun to attack the player,
    /// otherwise 0. For the player's own car only the place and the time on breaking ground are
    /// kept.
    /// </summary>
    int Watch(CarEntity car, CarEntity own)
    {
        var was = seen[car];
        was.Place = car.position;
        was.OnBreakingGround = world.IsInSlicingArea(car.position) ? was.OnBreakingGround + Clock.Delta : 0;
        if (car == own) return 0;
        var now = car.ai.curAiBehavior;
        figures.Add("behaviour " + now, Clock.Delta);
        // Only the change into Attack counts, not each step of it. This must be worked out before
        // Behaviour is overwritten below.
        int attack = now == EAIBehavior.Attack && was.Behaviour != now && car.ai.target == own.entityId ? 1 : 0;
        was.Behaviour = now;
        // The driver wants to move and may, yet is less than about 0.7 units from the anchor (the
        // root of 0.5).
        bool pushes = car.input.touched && car.IsIn(ECarState.Move) && (car.position - was.Anchor).Flat().LengthSquared() < 0.5f;
        // Getting away starts the count anew and allows another report, so each spell of being
        // stuck counts once, at its 121st step.
        if (!pushes) (was.Still, was.Anchor, was.IsReported) = (0, car.position, false);
        else if (++was.Still > StuckSteps && !was.IsReported)
        {
            was.IsReported = true;
            figures.Add("stuck", 1);
            figures.Add("stuck in " + now, 1);
        }
        // The same idea with a shorter way and a shorter time, and with its own starting spot, as
        // the two tests start anew at different moments.
        bool isHeld = car.input.touched && car.IsIn(ECarState.Move) && (car.position - was.PushedFrom).Flat().Length() <= PushedWay;
        if (!isHeld) (was.Pushed, was.PushedFrom) = (0, car.position);
        else if (++was.Pushed > PushSteps && PushesRock(car))
        {
            // From here the count cannot reach PushSteps again within a match; only getting away
            // sets it back to 0.
            was.Pushed = int.MinValue; // counted once
            figures.Add("pushed a rock", 1);
        }
        return attack;
    }

    /// <summary>
    /// Collects the colliders on the Item layer that are heavier than HeavyMass, and tells the
    /// player's eyes about each, so that SteerClear can avoid them.
    /// </summary>
    void LookForRocks()
    {
        var props = World.Roots.SelectMany(o => o.GetComponentsInChildren<Collider>(false)).Where(c => c.Layer == DefineLayer.Item);
        rocks.AddRange(props.Where(prop => AIBaseBehavior.MassOf(prop) > AIBaseBehavior.HeavyMass));
        rocks.ForEach(eyes.Notice);
    }

    /// <summary>With the stick towards it: who turns on the spot is on his way out. And no other car is what holds him.</summary>
    bool PushesRock(CarEntity car)
    {
        var stick = new Vector3(car.input.moveDir.X, 0, car.input.moveDir.Y);
        // The middle of the front edge: half the scaled length ahead of the car's centre.
        var bumper = car.position + car.forward * (car.config!.colliderSize.Z * car.config.scale / 2);
        return rocks.Exists(IsAhead) && !alive.Exists(other => other != car && Gap(other.position) < CarsTouch);

        // A rock may have gone since it was collected, so that is asked first. The angle is
        // measured from the car's centre: a rock straight ahead counts, one at 90 degrees to the
        // stick does not.
        bool IsAhead(Collider rock) => rock.Exists() && Gap(rock.Nearest(bumper)) < Touching
            && MathExtra.Angle(stick, (rock.Nearest(car.position) - car.position).Flat()) < 60;

        float Gap(Vector3 place) => (place - bumper).Flat().Length();
    }

    /// <summary>
    /// Books a death. A fall is told by the last place seen alive, and it takes precedence over a
    /// killer: a car that was shot at and then fell is a death by falling.
    /// </summary>
    void Bury(CarEntity car)
    {
        bool fell = !world.IsInSide(seen[car].Place);
        if (car.runtime.isUser && fell) figures.Add($"level {level} player fell", 1);
        figures.Add("deaths", 1);
        // More than 3 s on breaking ground was time enough to leave it.
        if (fell && seen[car].OnBreakingGround > 3) figures.Add("avoidable falls", 1);
        if (fell) figures.Add("fell in " + seen[car].Behaviour, 1);
        var killer = world.GetCarEntity(car.runtime.killer);
        figures.Add("death by " + (fell ? "falling" : killer == null ? "other things" : killer.config!.id), 1);
    }
}
