/*
 * Turns a table written as text into sheet rows, one for each computer-driven character. The text
 * has a line for each setting and a column for each character, while the sheet needs it the other
 * way round, so the getter of Rows splits the text into words and then walks it column by column.
 * The first line that is not blank settles how many characters there are; the lines below it give
 * the names of the cells and their values. Nothing is kept between calls: whoever reads Rows has
 * the text split again. A new setting therefore needs only a new line in the text, and a new
 * character a heading and one more number in every line.
 */
using System.Globalization;

namespace ContentBuilder.Design;

/// <summary>
/// Characters of computer-driven drivers, side by side. The newcomer drives in a player's first matches only; the others are drawn at random.
/// Distances suit soldiers who reach 8 to 11 units. They keep this order, or drivers dither: notice, attack, chase, flee.
/// A chance that did not come true grows by its "Add" until it does.
/// </summary>
static class AiConfig
{
    /// <summary>What stands behind the four values is for the reader.</summary>
    const string Characters = """
                                  newcomer normal collector fighter

        detectRadius                     8     10        10      11    notices others within this distance
        attackRadius                    10     12        12      14    attacks within it
        traceDis                        10     12        12      14    follows a target as far as this
        escapeDis                       14     16        18      17    flees until he is so far away

        attackHpPercent                0.3    0.4       0.5     0.3    attacks only with more health than this
        attackMinCount                   2      2         2       2    and with at least so many soldiers aboard
        attackPercent                 0.45    0.5      0.35     0.7    chance to attack
        attackPercentAdd              0.05   0.15       0.1     0.2

        tracePercent                   0.3    0.7       0.5    0.85    chance to chase
        tracePercentAdd               0.05    0.1       0.1     0.1
        tracePower                     1.5    1.2       1.3       1    goes on chasing when his power is more than so many times the target's
        traceHp                          2    1.5       1.5     1.2    or his health is

        escapeHpPercent                0.3    0.3       0.4     0.2    decides anew when his health falls below this
        escapePercent                  0.1    0.3      0.45    0.15    chance to flee
        escapePercentAdd              0.05    0.1      0.15    0.05

        perishTogetherLine             0.1    0.2      0.15    0.25    may ram others when his health is below this
        perishTogetherPercent          0.1    0.3       0.2     0.5    chance to ram
        perishTogetherPercentAdd         0    0.1       0.1     0.1

        pickRadius                      9     16        22      14    looks for free soldiers within this distance
        pickAngle                      100    110       130     100    and within this angle
        pickNumPercent                   0      0         0       0    with more of his seats taken, picking up is left to chance: 0 or 1
        pickHpPercent                    0      0         0       0    picks up only with more health than this, in points
        pickPercent                    0.2    0.6       0.9     0.4    chance to pick up
        pickPercentAdd                0.05    0.2       0.1     0.2
        quickPickRadius                 10     10        10      10    may pick up at once within this distance
        quickPickPercent               0.3    0.3       0.3     0.3    chance of that
        swapPercent                   0.05   0.05      0.05    0.05    chance to swap soldiers
        addPercent                    0.05   0.05      0.05    0.05    chance to add some

        moveToTargetHPPercent          0.7    0.5       0.7     0.4    drives up to a target only with more health than this
        moveToTargetPeoplePercent      0.6    0.5       0.6     0.5    and with more of his seats taken

        huntPercent                      0    0.3      0.15     0.5    chance to hunt the player
        huntPercentAdd                   0    0.1      0.05     0.1
        huntHpPercent                  0.8    0.6       0.7     0.5    hunts only with more health than this
        huntPeoplePercent              0.6    0.4       0.6     0.4    and with more of his seats taken

        killCount                        9      2         3       1    goes for the kill only with a crew larger by more than this
        killPercent                      0    0.2       0.1     0.3    chance of that
        killPercentAdd                   0   0.01     0.005    0.01    once a second
        killHpPercent                    1    0.5       0.6     0.4    and only with more health than this

        normalParam                      1      1         1       1    in calm times: multiplies the chance to attack, divides the one to flee
        huntParam                      1.2    1.2       1.2     1.2    the same while the player is hunted
        killingParam                   1.5    1.5       1.5     1.5    the same in the phase of killing; there he also counts his power so many times

        fixHpPercent                  0.25    0.5       0.6    0.35    repairs below this health
        randomFixHpPercent            0.4   0.75      0.85     0.6     up to this health repairs are left to chance
        randomFixPercent               0.1    0.3       0.5     0.2    chance of that
        fixEndHpPercent                0.9    0.9       0.9     0.9    stops repairing above this health
        fixPeopleCount                   1      1         1       1    repairs only with more soldiers aboard
        fixWarningRadius                12     12        12      12    begins no repair with a car within this distance
        flxBreakRadius                   7      7         7       7    a car within this distance ends a repair
        flxWarningHpPercent            0.4    0.4       0.4     0.4    and one within the warning distance, when health is below this

        autoRecoverPercent             0.5    0.5       0.5     0.5    chance to recover where nobody looks
        autoRecoverHp                   40     40        40      40    health regained then
        autoRecoverDelay                 3      3         3       3    seconds out of the picture before it

        borderCheckDis                   6      6         6       6    so near the edge of the ground he turns back
        hideRoadBarrierAngle            35     35        35      35    passes a road block that lies within this angle ahead
        hideRoadBarrierPercent         0.7    0.7       0.7     0.7    chance that he notices it in time
        stayPercent                    0.2   0.06      0.06    0.03    chance to stand by
        """;

    /// <summary>
    /// The position of a column decides the id, so the order of the headings matters: newcomer gets
    /// 1, normal 2, collector 3, fighter 4. A column put in between would shift the ids of those to
    /// its right. The headings themselves are only counted and do not reach the rows.
    /// </summary>
    public static IEnumerable<string[]> Rows
    {
        get
        {
            // Runs of spaces count as one gap, so columns may be aligned freely. Trimming also
            // removes a carriage return at the end of a line, should the source be saved with such
            // line ends, and leaves blank lines without words, so that the filter drops them. The
            // list is needed because the heading is taken by index and the other lines are read
            // again for each character.
            var lines = Characters.Split('\n')
                .Select(line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
                .Where(line => line.Length > 0)
                .ToList();
            // Each heading has to be a single word. Two words would count as two characters, and
            // the surplus one would run into the explanations: for detectRadius it would try to
            // read "notices" as a number and fail.
            return Row.Sheet(lines[0].Select((_, character) =>
            {
                // A setting's line starts with its name and the heading line does not, hence the
                // shift by one: collector is character 2 and takes word 3, which for
                // killPercentAdd is 0.005. Words after the last column are never read, so
                // explanations need no mark. A value left out moves the explanation into its place
                // and parsing throws, or the index runs past the end where there is no
                // explanation. Each value is stored as a float, counts such as attackMinCount too.
                // The invariant culture keeps the point a decimal point; under German settings
                // 0.45 would be read as 45.
                var row = new Row { ["id"] = character + 1, ["behaviorPath"] = "data/behaviours/car.prefab" };
                foreach (string[] line in lines.Skip(1)) row[line[0]] = float.Parse(line[character + 1], CultureInfo.InvariantCulture);
                return row;
            }));
        }
    }
}
