using System.Numerics;
using Game;

namespace ContentBuilder.Design;

static class CarConfig
{
    const float Scale = 1.15f;

    public static IEnumerable<string[]> Rows => Row.Sheet(Cars.All.Select(car =>
    {
        float side = car.Width / 2, end = car.Length / 2;
        var seats = Seats(car).ToList();
        return new Row
        {
            ["id"] = car.Id,
            ["carType"] = car.Type,
            ["carGroup"] = car.Class,
            ["icon"] = car.Model,
            ["name"] = car.Text,
            ["desc"] = car.Text + 1,
            ["skillTips"] = car.Text + 2,
            ["unlockDesc"] = car.Text + 3,

            // It looks whole above the first share of its health, battered above the second, nearly a wreck below that.
            ["carModelId"] = Enumerable.Range(1, 3).Select(stage => ModelConfig.Car(car.Id, stage)),
            ["hpPercent"] = (float[])[0.66f, 0.33f, 0],

            ["scale"] = Scale,
            ["bubbleScale"] = 2.1f,
            ["mass"] = car.Mass,
            ["carHeight"] = 1.3f,
            ["warningTime"] = 0.8f,

            // Places on and round the car: x to its left, y up, z forward.
            ["standPos"] = seats,
            ["fixPos"] = FixPoints(car),
            ["burningPos"] = (Vector3[])[new(0, 1, end - 0.5f), new(side, 0.8f, -0.3f), new(-side, 0.8f, 0.3f), new(0, 1, 0.4f - end)],
            ["checkPos"] = (Vector3[])
            [
                new(0, 0.5f, end), new(0, 0.5f, -end),
                new(side, 0.5f, end), new(-side, 0.5f, end),
                new(side, 0.5f, -end), new(-side, 0.5f, -end),
            ],
            ["carSmokePos"] = new Vector3(0, 0.3f, -end - 0.1f),
            ["seatPivot"] = new Vector3(0, 0.8f, seats.Average(seat => seat.Z)),
            ["centerPivot"] = Vector3.Zero,
            ["colliderCenter"] = new Vector3(0, 0.75f, 0),
            ["colliderSize"] = new Vector3(car.Width + 0.3f, 1.5f, car.Length),

            // Soldiers on the ground touch this box well before the body pushes them.
            ["pickCenter"] = new Vector3(0, 0.7f, 0),
            ["pickSize"] = new Vector3(2 * car.PickRim / Scale, 1.4f, 2 * car.PickRim / Scale),

            ["detectPos"] = new Vector3(0, 0.5f, end + 1.6f),
            ["detectRadius"] = 2.2f,
            ["pickPriority"] = Soldiers.All.OrderBy(soldier => soldier.Wanted).Select(soldier => soldier.Id),
            ["eid"] = car.Equipment > 0 ? [car.Equipment] : Array.Empty<int>(),
            ["attackAnimDelay"] = 0.4f,
            ["starUpgrade"] = (int[])[1, 2, 3, 4, 5, 6, 7],
            ["comboId"] = 1,
            ["showId"] = car.Id,
            ["audioId"] = 4100 + car.Id,
            ["stopAudioId"] = 4200 + car.Id,
            ["showAudioId"] = 4300 + car.Id,

            // 30 pieces make a level. Together they cost 1,800 gold at level 1 and 15 % more each level:
            // what helpers bring in a break is never worth much more than a victory.
            ["pieceId"] = 2000 + car.Id,
            ["pieceCount"] = 30,
            ["piecePrice"] = 60,
            ["expandRate"] = 1.15f,
            ["rewardGoldRate"] = 8,
            ["maxLvlRwardGold"] = (int[])[0, 0],
            ["maxLvlRwardDiamond"] = (int[])[5, 10],

            ["propId"] = car.Key,
            ["unlockCount"] = car.Trials,
            ["nameColor"] = car.NameColor,
            ["bgColor"] = Paint.Pale(car.NameColor),
            ["backgroundTexture"] = $"car_bg_{Math.Max(1, car.Key - 3000)}",
        };
    }));

    /// <summary>Rows of seats on the deck behind the windscreen.</summary>
    static IEnumerable<Vector3> Seats(CarKind car)
    {
        int[] rows = car.Seats switch
        {
            4 => [2, 2],
            5 => [2, 1, 2],
            6 => [2, 2, 2],
            7 => [2, 3, 2],
            8 => [2, 2, 2, 2],
            _ => [3, 3, 3],
        };
        float front = car.Length / 2 - 1.25f, back = 0.45f - car.Length / 2;
        for (int row = 0; row < rows.Length; row++)
            for (int seat = 0; seat < rows[row]; seat++)
                yield return new(
                    (seat - (rows[row] - 1) / 2f) * (rows[row] == 3 ? -0.4f : -0.52f),
                    0.8f,
                    front + (back - front) * row / (rows.Length - 1));
    }

    /// <summary>Places on the ground on both sides of the car, where the crew hammers; the ninth man stands behind it.</summary>
    static IEnumerable<Vector3> FixPoints(CarKind car)
    {
        int pairs = car.Seats / 2;
        for (int i = 0; i < car.Seats; i++)
            yield return i == pairs * 2
                ? new(0, 0, -car.Length / 2 - 0.7f)
                : new((car.Width / 2 + 0.75f) * (i % 2 == 0 ? 1 : -1), 0, car.Length * 0.4f - car.Length * 0.8f * (i / 2) / (pairs - 1));
    }
}

/// <summary>
/// A repair takes 30 s at level 1 and a quarter more each level: 4 minutes at level 10, 35 minutes at 20, 5.4 hours at 30.
/// Playing 45 minutes a day brings the main car to level 10 on day 2, 20 on day 11, 30 in the fourth week.
/// </summary>
static class CarLevelConfig
{
    public static IEnumerable<string[]> Rows => Row.Sheet(
        from car in Cars.All
        from level in Growth.Levels
        let isBat = car.Type == ECarType.Bat
        select new Row
        {
            ["id"] = car.Id * 1000 + level,
            ["hp"] = MathF.Round(car.Hp * Growth.Health(level)),
            ["power"] = 20 * Growth.Strength(level),
            ["viewPortsize"] = 0.6f,

            ["moveSpeed"] = car.Speed * Growth.Pace(level),
            ["startSpeed"] = car.Start * Growth.Pace(level),
            ["stopSpeed"] = 18f,
            ["rotateSpeed"] = car.Turn * Growth.Pace(level),
            ["moveDelay"] = 0.1f,
            ["floatSpeed"] = 4f,

            ["effectDelay"] = car.EffectDelay,
            ["effectValue"] = car.EffectValue(level),
            ["fireResistance"] = car.FireResistance * Growth.Line(1, 3, level),
            ["moveResistance"] = car.MoveResistance(level),

            // its guns
            ["petHp"] = isBat ? 200 * Growth.Strength(level) : 0,
            ["petAttack"] = isBat ? Cars.GunAttack * Growth.Strength(level) : 0,
            ["petCheckRadius"] = isBat ? 9f : 0,
            ["petAttackDis"] = isBat ? 8f : 0,
            ["petAttackFrequence"] = 0.5f,
            ["petMoveSpeed"] = 1f,

            ["carSkills"] = car.Special.Skill < 0
                ? [CarSkills.Crew(car)]
                : (int[])[CarSkills.Crew(car), Levelled.Id(Levelled.Car + car.Id, 0, level)],
            ["attackBuffs"] = car.Type == ECarType.Raid ? [Buff.ThrowOut] : Array.Empty<int>(),
            ["carUpLvlTime"] = (int)(30 * Math.Pow(1.25, level - 1)),
        });
}

/// <summary>The four values that a player improves. At level 30 all four stand at 30.</summary>
static class CarShowLevelConfig
{
    // The ends of the bars: the best car at the top fills them.
    static readonly float
        fullHealth = Most(car => car.Hp * Growth.Health(Growth.Top)),
        fullSpeed = Most(car => Growth.Points * car.Speed * Growth.Pace(Growth.Top)),
        fullTurn = Most(car => car.Turn * Growth.Pace(Growth.Top));

    static float Most(Func<CarKind, float> value) => Cars.All.Max(value);
    static int Points(Special special) => special.Unit == "*" ? Growth.Points : 1;

    public static IEnumerable<string[]> Rows => Row.Sheet(
        from car in Cars.All
        from level in Growth.Levels
        let special = car.Special
        select new Row
        {
            ["id"] = car.Id * 1000 + level,
            // Each of these has an entry for health, speed, steering and what is special.
            ["attrIndexes"] = (int[])[1, 2, 3, 4],
            ["languageIds"] = (int[])[32001, 32002, 32003, special.Text],
            ["units"] = (string[])["*", "*", "*", special.Unit],
            ["values"] = (float[])
            [
                MathF.Round(car.Hp * Growth.Health(level)),
                MathF.Round(Growth.Points * car.Speed * Growth.Pace(level)),
                MathF.Round(car.Turn * Growth.Pace(level)),
                MathF.Round(Points(special) * special.Value(car, level), 1),
            ],
            ["maxValues"] = (float[])[fullHealth, fullSpeed, fullTurn, Points(special) * special.Value(car, Growth.Top)],
            ["playerIndexMap"] = (int[][])
            [
                [(int)ECarAttribute.HpMax, (int)ECarAttribute.Power],
                [(int)ECarAttribute.MoveSpeed],
                [(int)ECarAttribute.RotateSpeed, (int)ECarAttribute.StartSpeed, (int)ECarAttribute.StopSpeed],
                special.Attributes,
            ],
            ["petIndexMap"] = (int[][])[[], [], [], special.PetAttributes],
            ["playerSkillMap"] = (int[][])[[], [], [], special.Skill < 0 ? [] : [special.Skill]],
            ["petSkillMap"] = (int[][])[[], [], [], []],
        });
}

/// <summary>How the car stands in the windows: a little from above, its front to the right.</summary>
static class CarShowConfig
{
    // The rig that carries it has it turned round already.
    static readonly Vector3 turned = new(-16, -37, 12), inPicture = new(0, -3.9f, 20);

    // The fist, the roller and the banana's stem reach far forward: a little smaller, further back and up, they fit as well.
    static (float Size, Vector3 Place) Fit(ECarType car) => car switch
    {
        ECarType.Raid or ECarType.Roller => (0.84f, new(-1.3f, 0.9f, 0)),
        ECarType.Banana => (0.9f, new(-0.8f, 0, 0)),
        _ => (1, default),
    };

    public static IEnumerable<string[]> Rows => Row.Sheet(
        from car in Cars.All
        let fit = Fit(car.Type)
        select new Row
        {
            ["id"] = car.Id,
            ["carShowModel"] = 8001,
            ["scale"] = 1.2f,
            ["carModelScale"] = 1.6f,
            ["fixTime"] = 1f,

            ["onUIScale"] = 2.4f * fit.Size,
            ["onUIPos"] = inPicture + fit.Place,
            ["onUIRotation"] = turned,

            ["onUISelectScale"] = 2.6f * fit.Size,
            ["onUISelectPos"] = inPicture + fit.Place,
            ["onUISelectRotation"] = turned,

            ["onUIDetailScale"] = 3.2f * fit.Size,
            ["onUIDetailPos"] = inPicture with { Y = -4f } + fit.Place,
            ["onUIDetailRotation"] = turned,

            ["extraModelPoint"] = Array.Empty<string>(),
            ["extraModelId"] = Array.Empty<int>(),
        });
}
