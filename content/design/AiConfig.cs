using System.Globalization;

namespace ContentBuilder.Design;

/// <summary>
/// Characters of computer-driven drivers, side by side. The newcomer drives in a player's first matches only; the others are drawn at random.
/// Distances suit soldiers who reach 8 to 11 units. They keep this order, or drivers dither: notice, attack, chase, flee.
/// </summary>
static class AiConfig
{
    const string Characters = """
                                  newcomer normal collector fighter
        detectRadius                     8     10        10      11
        attackRadius                    10     12        12      14
        traceDis                        10     12        12      14
        escapeDis                       14     16        18      17
        attackHpPercent                0.3    0.4       0.5     0.3
        attackMinCount                   2      2         2       2
        attackPercent                 0.45    0.5      0.35     0.7
        attackPercentAdd              0.05   0.15       0.1     0.2
        tracePercent                   0.3    0.7       0.5    0.85
        tracePercentAdd               0.05    0.1       0.1     0.1
        tracePower                     1.5    1.2       1.3       1
        traceHp                          2    1.5       1.5     1.2
        escapeHpPercent                0.3    0.3       0.4     0.2
        escapePercent                  0.1    0.3      0.45    0.15
        escapePercentAdd              0.05    0.1      0.15    0.05
        perishTogetherLine             0.1    0.2      0.15    0.25
        perishTogetherPercent          0.1    0.3       0.2     0.5
        perishTogetherPercentAdd         0    0.1       0.1     0.1
        pickRadius                      9     16        22      14
        pickAngle                      100    110       130     100
        pickNumPercent                   0      0         0       0
        pickHpPercent                    0      0         0       0
        pickPercent                    0.2    0.6       0.9     0.4
        pickPercentAdd                0.05    0.2       0.1     0.2
        quickPickRadius                 10     10        10      10
        quickPickPercent               0.3    0.3       0.3     0.3
        swapPercent                   0.05   0.05      0.05    0.05
        addPercent                    0.05   0.05      0.05    0.05
        moveToTargetHPPercent          0.7    0.5       0.7     0.4
        moveToTargetPeoplePercent      0.6    0.5       0.6     0.5
        huntPercent                      0    0.3      0.15     0.5
        huntPercentAdd                   0    0.1      0.05     0.1
        huntHpPercent                  0.8    0.6       0.7     0.5
        huntPeoplePercent              0.6    0.4       0.6     0.4
        killCount                        9      2         3       1
        killPercent                      0    0.2       0.1     0.3
        killPercentAdd                   0   0.01     0.005    0.01
        killHpPercent                    1    0.5       0.6     0.4
        normalParam                      1      1         1       1
        huntParam                      1.2    1.2       1.2     1.2
        killingParam                   1.5    1.5       1.5     1.5
        fixHpPercent                  0.25    0.5       0.6    0.35
        randomFixHpPercent            0.4   0.75      0.85     0.6
        randomFixPercent               0.1    0.3       0.5     0.2
        fixEndHpPercent                0.9    0.9       0.9     0.9
        fixPeopleCount                   1      1         1       1
        fixWarningRadius                12     12        12      12
        flxBreakRadius                   7      7         7       7
        flxWarningHpPercent            0.4    0.4       0.4     0.4
        autoRecoverPercent             0.5    0.5       0.5     0.5
        autoRecoverHp                   40     40        40      40
        autoRecoverDelay                 3      3         3       3
        borderCheckDis                   6      6         6       6
        hideRoadBarrierAngle            35     35        35      35
        hideRoadBarrierPercent         0.7    0.7       0.7     0.7
        stayPercent                    0.2   0.06      0.06    0.03
        """;

    public static IEnumerable<string[]> Rows
    {
        get
        {
            var lines = Characters.Split('\n').Select(line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)).ToList();
            return Row.Sheet(lines[0].Select((_, character) =>
            {
                var row = new Row { ["id"] = character + 1, ["behaviorPath"] = "data/behaviours/car.prefab" };
                foreach (string[] line in lines.Skip(1)) row[line[0]] = float.Parse(line[character + 1], CultureInfo.InvariantCulture);
                return row;
            }));
        }
    }
}
