/*
 * Feeds the table builder small sources, and the game's own design too, and checks what it reads,
 * what it refuses and in which words. Build writes the sources into a temporary content folder and
 * returns a TableSet on it; asking that set for the Bytes of a table is what brings faults to
 * light, as a ContentException. Some tests look at the rows in the set's Tables instead. The last
 * test takes a map from its scene through the writer and back through the game's reader.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using ContentBuilder;
using ContentBuilder.Tables;

namespace Game.Tests.Content;

public class TableBuildTests : GameTest
{
    /// <summary>
    /// Each test gets a folder of its own, as the test runner creates the class anew for each one,
    /// and Dispose removes it.
    /// </summary>
    readonly DirectoryInfo root = Directory.CreateTempSubdirectory();

    public override void Dispose()
    {
        root.Delete(recursive: true);
        base.Dispose();
    }

    /// <summary>
    /// Takes pairs of a path below the content folder and the text to put there. Broken rows are no
    /// trouble yet at this point.
    /// </summary>
    TableSet Build(params (string File, string Text)[] sources)
    {
        foreach (var (file, text) in sources)
        {
            string path = Path.Combine(root.FullName, "content", file);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, text);
        }
        return new TableSet(new ContentFolders(root.FullName));
    }

    [Fact]
    public void RowsAreWrittenAsTheirAuthorsWroteThem()
    {
        // The sources mix what authors may write: comment lines, an empty last line, both kinds of
        // line ends, quoted cells with commas, and texts spread over two files.
        var built = Build(
            ("tables/CarConfig.csv", """
                id,icon,scale,standPos,hpPercent,nameColor,colliderSize,lockBlack
                # the first car
                7,taxi,1.5,[1 2 3,4 5 6],"[0.5,0]",#ff8000,1 2 3,true

                """),
            ("tables/BuffConfig.csv", "id,modifyValue,debuff\r\n1,[],false\r\n"),
            ("tables/SoldierConfig.csv", "id,wid\n1,[[1,2],[],[3]]"),
            ("texts/LanguageConfig.csv", "id,text\n1,\"快,\"\"上车\"\"!\"\n2,两\\n行"),
            ("texts/LanguageConfig.more.csv", "id,text\n3,[{0}]个"),
            ("texts/SensitiveConfig.txt", "# words\nBad Word\n坏人\n"));
        Fill(Tables.carConfig, [.. built.Tables.carConfig.dataLst]);

        var car = Tables.carConfig.GetItem(7)!;
        // Two groups of three numbers in standPos make two seats. The file has no column for mass,
        // so that stays 0.
        Assert.Equal(
            ("taxi", 1.5f, 2, new Vector3(4, 5, 6), new Vector3(1, 2, 3), true, 0),
            (car.icon, car.scale, car.SeatCount, car.standPos[1], car.colliderSize, car.lockBlack, car.mass));
        Assert.Equal([0.5f, 0], car.hpPercent);
        // In #ff8000 the red ff is 255 / 255 = 1, and the green 80 is 128 / 255.
        Assert.Equal((1, 128 / 255f), (car.nameColor.R, car.nameColor.G));
        Assert.Equal([[1, 2], [], [3]], built.Tables.soldierConfig.GetItem(1)!.wid);
        // Doubled quotes become one, a typed \n becomes a line break, and brackets in a text
        // column are not taken for a list. The rows of the second file follow those of the first.
        Assert.Equal(["快,\"上车\"!", "两\n行", "[{0}]个"], built.Tables.languageConfig.dataLst.Select(row => row.text));
        // The list says "Bad Word", so neither case nor the space between the words may matter.
        Assert.True(built.Tables.sensitiveConfig.HasSensitiveWords("a BADWORD"));
    }

    /// <summary>
    /// The whole message is compared, so a row must yield exactly the faults named, in this order
    /// and parted by line breaks.
    /// </summary>
    [Theory]
    [InlineData("PropConfig", "id,propType\n3,many", "PropConfig row 3, propType: 'many' is no whole number")]
    [InlineData("PropConfig", "id,colour\n3,4", "PropConfig: no column is called 'colour'")]
    [InlineData("PropConfig", "id,icon\n3,a\n3,b", "PropConfig row 3, id: is there twice")]
    [InlineData("PropConfig", "id,nameID\n3,12", "PropConfig row 3, nameID: 12 names no row of LanguageConfig (12)")]
    [InlineData("BoxConfig", "id,time,digTime,goldMin,goldMax\n5,5,0,9,8",
        "BoxConfig row 5, digTime: 0 must be above 0\n"
        + "BoxConfig row 5, goldMin: 9 is above its upper bound 8")]
    [InlineData("HandupBOXConfig", "id,birdtime,charaAttackCD\n1001,[5],[2,1]",
        "HandupBOXConfig row 1001, birdtime: [5] needs a lower and an upper bound\n"
        + "HandupBOXConfig row 1001, charaAttackCD: [2,1] is the wrong way round")]
    [InlineData("AiLevelConfig", "id,attackResetDelay\n0,1\n2,1", "AiLevelConfig row 1, id: 1 is missing: levels run from 0 without gaps")]
    [InlineData("ChannelConfig", "id,game_id\n0,77",
        "ChannelConfig row 0: ids and keys of outside services belong into ChannelConfig.local.csv, which is never published")]
    public void BrokenTablesAreRefused(string table, string rows, string faults)
    {
        // There is one text, with id 1, so the nameID 12 in one of the rows points nowhere.
        var built = Build(($"tables/{table}.csv", rows), ("texts/LanguageConfig.csv", "id,text\n1,车"));
        var refused = Assert.Throws<ContentException>(() => built.Bytes($"data/configs/{table.ToLowerInvariant()}.bytes"));
        Assert.Equal(faults, refused.Message);
    }

    [Fact]
    public void TablesMustFitEachOther()
    {
        // The id of a level is the car's id times 1000 plus the level. Car 1 gets levels 1 to 30
        // without 7; 2001 is the first level of car 2, and 9001 would need a car 9.
        var firstCar = Enumerable.Range(1, 30).Where(level => level != 7).Select(level => $"{1000 + level},100,5");
        string[] levels = [.. firstCar, "2001,0,5", "9001,100,5"];
        // Car 1 carries the faults: no fixPos for its one seat, an hpPercent that doesn't end with
        // 0, no equipment, and a pickPriority without soldier 1. Car 2 has one fixPos for one
        // seat, which shows that the rule accepts a fitting row.
        var built = Build(
            ("tables/SoldierConfig.csv", "id,soldierKind\n1,1\n96,0"),
            ("tables/CarConfig.csv",
                "id,carType,pickPriority,hpPercent,carModelId,standPos,fixPos\n"
                + "1,3,[96],[0.5],[1],[0 0 0],[]\n"
                + "2,0,[1],[0],[1],[0 0 0],[0 0 0]"),
            ("tables/CarLevelConfig.csv", $"id,hp,moveSpeed\n{string.Join('\n', levels)}"),
            ("tables/GlobalConfig.csv", "id,floatData\n1003,0\n2001,50\n2002,10"));

        // A table can have several faults at once and the message holds them together, so the
        // checks below look for parts of it.
        string Faults(string table) => Assert.Throws<ContentException>(() => built.Bytes($"data/configs/{table}.bytes")).Message;
        Assert.Contains("CarConfig row 1, fixPos: 0 points are too few for 1 seats", Faults("carconfig"));
        Assert.Contains("CarConfig row 1, hpPercent: [0.5] must fall and end with 0", Faults("carconfig"));
        Assert.Contains("CarConfig row 1, pickPriority: [1] are missing", Faults("carconfig"));
        Assert.Contains("CarConfig row 1, eid: [] must name the equipment of a Raid car", Faults("carconfig"));
        Assert.DoesNotContain("CarConfig row 2, fixPos", Faults("carconfig"));
        Assert.Contains("CarLevelConfig row 1007, id: 1007 is missing: 1 has no level 7", Faults("carlevelconfig"));
        Assert.Contains("CarLevelConfig row 9001, id: 9001 belongs to nobody", Faults("carlevelconfig"));
        Assert.Contains("CarLevelConfig row 2001, hp, moveSpeed: [0,5] must be above 0", Faults("carlevelconfig"));
        Assert.Contains("GlobalConfig row 1003, floatData: 0 must be above 0", Faults("globalconfig"));
        Assert.Contains("GlobalConfig row 2002, floatData: 10 to 50 (row 2001) must be a range below 0", Faults("globalconfig"));
    }

    [Fact]
    public void NothingInTheGamesDesignIsBroken()
    {
        var design = new TableSet(Sources);
        // Goes on after a table that fails, so one run reports each broken table of the design.
        Assert.All(design.Paths, path => design.Bytes(path));
    }

    /// <summary>What the windows promise about cups and keys is what the cup road, the calendar and the chests hold.</summary>
    [Fact]
    public void PromisesNameTheNumbersOfTheTables()
    {
        var design = new TableSet(Sources);
        // Makes every table first, so the numbers compared below come from tables that have passed
        // their own checks.
        foreach (string path in design.Paths) design.Bytes(path);
        var tables = design.Tables;
        string Text(int id) => tables.languageConfig.GetItem(id)!.text;
        // The numbers in the text must be these, in this order and with no others; a further
        // number anywhere in the wording fails.
        void Names(int text, params int[] numbers) =>
            Assert.Equal(numbers, Regex.Matches(Text(text), @"\d+").Select(found => int.Parse(found.Value)));

        foreach (var reward in tables.cupRewardConfig.dataLst)
        {
            if (reward.RewardType == ERankRewardType.Car) Names(tables.carConfig.GetItem(reward.rewardId)!.unlockDesc, reward.cupCount);
            if (reward.RewardType == ERankRewardType.Player) Assert.Equal(reward.cupCount, tables.soldierConfig.GetItem(reward.rewardId)!.unlockCondition);
        }
        var calendar = tables.globalConfig.GetFloatArr(3099);
        // The first entry of the calendar belongs to day 2, hence the + 2: a key found at places 0
        // and 3 is given on days 2 and 5.
        int[] Days(int key) => [.. Enumerable.Range(0, calendar.Count).Where(i => (int)calendar[i] == key).Select(i => i + 2)];
        // Exactly one key may have a third value above 0, and the last check wants it to be 3003,
        // the one whose days text 30105 names.
        var lucky = tables.globalConfig.GetIntArr(3003).Single(key => key[2] > 0);
        Names(30075, Days(3001));
        Names(30105, [.. Days(3003), 5, lucky[3]]);
        Assert.Equal(3003, lucky[0]);
    }

    [Fact]
    public void TheVariantOfTheAiLevelsIsTheTableItself()
    {
        var built = Build(("tables/AiLevelConfig.csv", "id,attackResetDelay\n0,1"));
        // Both paths are made from the one source, so the bytes must be the same.
        Assert.Equal(built.Bytes("data/configs/ailevelconfig.bytes"), built.Bytes("data/configs/aiLevelConfig_3.bytes"));
    }

    [Fact]
    public void LocalSettingsReplaceShippedRows()
    {
        // The local file has the same id 0, so its row takes the place of the shipped one and a
        // single row remains. The game_id is allowed there, while the shipped table is refused for
        // it.
        var built = Build(("tables/ChannelConfig.csv", "id,channelMark\n0,main"), ("tables/ChannelConfig.local.csv", "id,channelMark,game_id\n0,main,77"));
        built.Bytes("data/configs/channelconfig.bytes");
        Assert.Equal("77", Assert.Single(built.Tables.channelConfig.dataLst).game_id);
    }

    [Fact]
    public void MapsComeFromTheirScene()
    {
        var map = MapStep.Read(XElement.Parse("""
            <scene>
              <map texture="data/textures/props.png">
                <spawn x="1" z="-2" angle="90" />
                <item id="3" x="4" y="1" z="5" scale="2" loose="true" uv="0 0.5 0.5 0.5" />
                <loop>0 0, 1 0, 1 1</loop>
                <line>-1 0, 1.5 2</line>
              </map>
            </scene>
            """), "arena.xml");
        // Writes the map and reads it back with the game's own loader, so both must agree on the
        // order of the fields.
        var file = new TableWriter();
        map.Write(file);
        var read = new MapInfo();
        read.Load(new TableReader(file.ToArray()));

        // The spawn names neither y nor scale, so they become 0 and 1.
        Assert.Equal((new Vector3(1, 0, -2), Vector3.One), (read.robotPos[0].pos, read.robotPos[0].scale));
        var item = read.items[0];
        // The single scale of 2 holds for all three axes.
        Assert.Equal(
            (3, true, new Vector3(2), new Vector4(0, 0.5f, 0.5f, 0.5f)),
            (item.itemId, item.initRigidbody, item.transformInfo.scale, item.uv));
        // The loop ends up in normalPaths and the line in continuePaths. Their points are pairs of
        // x and z, so "1.5 2" becomes (1.5, 0, 2).
        Assert.Equal((3, new Vector3(1.5f, 0, 2)), (read.normalPaths[0].Count, read.continuePaths[0][1]));

        var refused = Assert.Throws<ContentException>(() => MapStep.Read(XElement.Parse("<scene><map><spawn x='1' z='up'/></map></scene>"), "arena.xml"));
        // Spawns are counted from 1 in the message, so that an author can find the faulty one in
        // the scene.
        Assert.Equal("arena.xml: spawn 1: 'up' is no number", refused.Message);
    }
}
