using Engine;

namespace Game;

public sealed class AiConfig(string path = "data/configs/aiconfig.bytes") : Table<AiConfigItem>(path)
{
    /// <summary>
    /// The profile of a computer-driven car: the first row in a newcomer's matches, else any of the others
    /// (the first again when there are no others).
    /// </summary>
    public AiConfigItem? GetRandomItem(bool isNewPlayerMatch)
    {
        if (dataLst.Count == 0) return null;
        bool isFirst = isNewPlayerMatch || dataLst.Count == 1;
        return dataLst[isFirst ? 0 : GameRandom.Range(1, dataLst.Count)];
    }
}

public sealed class AiConfigItem : ConfigItem
{
    // id: profile id; row order matters, not id
    public float detectRadius; // radius of noticing targets
    public float attackRadius; // attack distance
    public float attackHpPercent; // attacks only above this own health fraction
    public float attackPercent; // base chance to attack
    public float attackPercentAdd; // step of attack chance
    public int attackMinCount; // fewest soldiers aboard for attacking
    public float pickRadius; // search radius for free soldiers
    public float pickAngle; // search angle, degrees
    public int pickNumPercent; // with more than this fraction of the seats taken, picking up is left to chance; a whole number: 0 or 1
    public float pickHpPercent; // picks up only above this own health, in points
    public float pickPercent; // base chance to pick up
    public float pickPercentAdd; // step of pick-up chance
    public float quickPickRadius; // radius of immediate pick-up
    public float quickPickPercent; // chance of immediate pick-up
    public float swapPercent; // chance to swap soldiers
    public float addPercent; // chance to add soldiers
    public int killCount; // crew lead needed before going for the kill
    public float killPercent; // base chance to go for the kill
    public float killHpPercent; // own health needed for the kill
    public float killPercentAdd; // step of kill chance, once per second
    public float tracePercent; // base chance to chase
    public float tracePercentAdd; // step of chase chance
    public float traceDis; // distance used while chasing
    public float tracePower; // chases when own power > target power × this
    public float traceHp; // or when own health > target health × this
    public float escapeHpPercent; // escapes from rivals with less health than this, in points; a new decision when the own fraction falls below it
    public float escapePercent; // base chance to escape
    public float escapePercentAdd; // step of escape chance
    public float escapeDis; // escape distance
    public float perishTogetherLine; // health below which ramming is considered
    public float perishTogetherPercent; // base chance to ram
    public float perishTogetherPercentAdd; // step of ram chance
    [Positive] public float normalParam; // calm phase: the attack chance is multiplied and the escape chance divided by it
    [Positive] public float huntParam; // the same while hunting the player
    [Positive] public float killingParam; // factor on own power in killing phase
    public float huntPercent; // base chance to hunt
    public float huntPercentAdd; // step of hunt chance
    public float huntHpPercent; // own health needed to move to hunt
    public float huntPeoplePercent; // own crew fraction needed to move to hunt
    public float moveToTargetHPPercent; // own health needed to move to target
    public float moveToTargetPeoplePercent; // own crew fraction needed to move to target
    public float borderCheckDis; // margin counting as near the shrinking edge
    public float fixWarningRadius; // no repair starts with a car within this radius
    public float flxWarningHpPercent; // repair breaks off there below this own health
    public float flxBreakRadius; // car within this radius always breaks repair
    public float fixEndHpPercent; // repair ends above this health
    public float autoRecoverPercent; // chance of self recovery
    public float autoRecoverHp; // health regained then
    public float autoRecoverDelay; // seconds out of camera view before self recovery
    public float randomFixHpPercent; // between fixHpPercent and this: repairs by randomFixPercent
    public float randomFixPercent; // chance of that repair
    public float fixHpPercent; // below this health the car repairs
    public int fixPeopleCount; // repairs only with more soldiers aboard than this
    public float hideRoadBarrierAngle; // barrier ahead within this angle: considers hiding
    public float hideRoadBarrierPercent; // chance to hide at such a barrier
    public float stayPercent; // chance to stand by
    public string behaviorPath = ""; // asset path of the behaviour tree object

    protected override void Columns(IColumns c)
    {
        c.Add(ref detectRadius); c.Add(ref attackRadius); c.Add(ref attackHpPercent); c.Add(ref attackPercent);
        c.Add(ref attackPercentAdd); c.Add(ref attackMinCount); c.Add(ref pickRadius); c.Add(ref pickAngle);
        c.Add(ref pickNumPercent); c.Add(ref pickHpPercent); c.Add(ref pickPercent); c.Add(ref pickPercentAdd);
        c.Add(ref quickPickRadius); c.Add(ref quickPickPercent); c.Add(ref swapPercent); c.Add(ref addPercent);
        c.Add(ref killCount); c.Add(ref killPercent); c.Add(ref killHpPercent); c.Add(ref killPercentAdd);
        c.Add(ref tracePercent); c.Add(ref tracePercentAdd); c.Add(ref traceDis); c.Add(ref tracePower); c.Add(ref traceHp);
        c.Add(ref escapeHpPercent); c.Add(ref escapePercent); c.Add(ref escapePercentAdd); c.Add(ref escapeDis);
        c.Add(ref perishTogetherLine); c.Add(ref perishTogetherPercent); c.Add(ref perishTogetherPercentAdd);
        c.Add(ref normalParam); c.Add(ref huntParam); c.Add(ref killingParam); c.Add(ref huntPercent); c.Add(ref huntPercentAdd);
        c.Add(ref huntHpPercent); c.Add(ref huntPeoplePercent); c.Add(ref moveToTargetHPPercent);
        c.Add(ref moveToTargetPeoplePercent); c.Add(ref borderCheckDis); c.Add(ref fixWarningRadius);
        c.Add(ref flxWarningHpPercent); c.Add(ref flxBreakRadius); c.Add(ref fixEndHpPercent); c.Add(ref autoRecoverPercent);
        c.Add(ref autoRecoverHp); c.Add(ref autoRecoverDelay); c.Add(ref randomFixHpPercent); c.Add(ref randomFixPercent);
        c.Add(ref fixHpPercent); c.Add(ref fixPeopleCount); c.Add(ref hideRoadBarrierAngle); c.Add(ref hideRoadBarrierPercent);
        c.Add(ref stayPercent); c.Add(ref behaviorPath);
    }
}
