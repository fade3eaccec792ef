using System.Numerics;
using System.Text;
using Engine;
using Engine.Platform;
using Engine.Ui;
using Framework;

namespace Game.Tests;

public class CoreTests : ShippedTest
{
    [Theory]
    [InlineData("{0}/{1}", "3/10")]
    [InlineData("{0:00}:{1:000}", "03:010")]
    [InlineData("a{{{0}}}", "a{3}")]
    [InlineData("x{2}", "x", 1)] // what came before the mistake
    public void TextsAreFormatted(string format, string text, int errors = 0)
    {
        Assert.Equal(text, StringHelper.Format(format, 3, 10));
        Assert.Equal(errors, Errors.Count(e => e.StartsWith("format = " + format)));
    }

    [Fact]
    public void TheLogCanBeSwitchedOff()
    {
        CLogger.Log(ELoggerLevel.Max, "no level");
        CLogger.SetEnable(false);
        CLogger.Log(ELoggerLevel.Error, "off");
        Log.Error("off, too");
        CLogger.SetEnable(true);
        CLogger.Log(ELoggerLevel.Error, "on {0}", 1);
        Assert.Equal(["on 1"], Errors);
    }

    sealed class Lasting : Framework.MonoSingleton<Lasting>;

    sealed class Prepared : global::MonoSingleton<Prepared>
    {
        public int Inits;
        public override void Init() => Inits++;
    }

    [Fact]
    public void ASingletonIsMadeOnceAndNeverAgain()
    {
        var stray = new SceneObject("stray", null).AddComponent<Lasting>();
        stray.Object.DestroyNow();
        var one = Lasting.Instance;
        Assert.Equal(("Lasting", true, true), (one.Object.Name, one.Object.IsKept, ReferenceEquals(one, Lasting.Instance)));
        one.Object.DestroyNow();
        Assert.Null(Lasting.Instance);
        Assert.Equal(["The singleton is destroyed"], Errors);

        var named = new SceneObject(nameof(Prepared));
        Assert.Equal((named, 1, false), (Prepared.Instance.Object, Prepared.Instance.Inits, named.IsKept));
    }

    // ---- states

    sealed class Actor : Entity;

    sealed class State(int number, List<string> log, Func<int>? next = null, bool accepts = true) : BaseState<object, Actor>
    {
        public override int actionType => number;

        public override bool TryEnter(object world, Actor actor)
        {
            log.Add("try " + number);
            return accepts;
        }

        public override void OnExit(object world, Actor actor) => log.Add("exit " + number);
        public override void Reset(object world, Actor actor) => log.Add("reset " + number);

        public override void OnEnter(object world, Actor actor)
        {
            log.Add("enter " + number);
            if (next != null) actor.SetNextState(next());
        }
        public override void OnUpdate(object world, Actor actor) => log.Add("update " + number);
    }

    sealed class Machine(params State[] states) : BaseStateMachine<object, Actor>
    {
        protected override void CreateStates() { foreach (var state in states) AddState(state); }
        public void Step(Actor actor) => Update(this, actor);
    }

    [Fact]
    public void StatesFollowEachOtherInAFixedOrder()
    {
        var log = new List<string>();
        var machine = new Machine(new(0, log), new(1, log), new(2, log, () => 1), new(3, log, accepts: false));
        machine.InitStates(4);
        var actor = new Actor();
        string Step()
        {
            log.Clear();
            machine.Step(actor);
            return string.Join(", ", log);
        }

        Assert.Equal("update 0", Step());
        actor.SetNextState(2);
        Assert.Equal("try 2, exit 0, reset 2, enter 2, try 1, exit 2, reset 1, enter 1, update 1", Step());
        actor.SetNextState(3);
        Assert.Equal("try 3, update 1", Step());
        Assert.Equal("try 3, update 1", Step());
        actor.SetForceState(1);
        Assert.Equal(("exit 1, reset 1, enter 1, update 1", 0, 0), (Step(), actor.state.nextState, actor.state.forceState));
        actor.SetNextState(9);
        Assert.Throws<KeyNotFoundException>(Step);
        Assert.Empty(Errors);
    }

    [Fact]
    public void StatesThatAskForEachOtherDoNotStopTheGame()
    {
        var log = new List<string>();
        var machine = new Machine(new(0, log), new(1, log, () => 2), new(2, log, () => 1), new(2, log));
        machine.InitStates(3);
        Assert.Equal("The state is created, please check 2", Errors.Single());
        var actor = new Actor();
        actor.SetNextState(1);
        machine.Step(actor);
        Assert.StartsWith("update", log[^1]);
        Assert.Equal(2, Errors.Count);
    }

    // ---- containers

    [Fact]
    public void NativeListsHoldWhatAListHolds()
    {
        var list = new NativeList<int>(2, 0, Allocator.Persistent);
        foreach (int i in (int[])[1, 2, 3]) list.Add(i);
        Assert.Equal((3, 6), (list.Count, list.Capacity)); // twice what was needed
        Assert.Equal((true, false, true, false), (list.Insert(0, 9), list.Insert(4, 9), list.RemoveAt(2), list.Remove(77)));
        list.AddRange(new int[5]);
        list[0] = 8;
        list[8] = 8;
        Assert.Equal((0, 0), (list[-1], list[8]));
        var copy = new NativeList<int>(list);
        list.Clear();
        Assert.Equal([8, 1, 3, 0, 0, 0, 0, 0], copy.ToArray());
        copy.AddRange(copy); // the buffer it reads from moves
        Assert.Equal((16, 8, 3), (copy.Count, copy[8], copy[10]));
        copy.Dispose();
        copy.Dispose();
        list.Dispose();
        Assert.Throws<ArgumentException>(() => new NativeList<int>(1, 0, Allocator.None));
    }

    [Theory]
    [InlineData(0, 0, -1, "length must be equal or greater than zero.")]
    [InlineData(3, 0, 0, "srcIndex is outside the range of valid indexes for the source NativeList.")]
    [InlineData(0, 2, 0, "dstIndex is outside the range of valid indexes for the destination array.")]
    [InlineData(0, 0, 4, "length is greater than the number of elements from srcIndex to the end of the source NativeArray.")]
    [InlineData(0, 0, 3, "length is greater than the number of elements from dstIndex to the end of the destination array.")]
    [InlineData(1, 0, 2, null)]
    public void CopiesStayInsideTheirLists(int from, int to, int length, string? fault)
    {
        using var disposed = new Disposed(new NativeList<int>(8, 3, Allocator.Temp));
        var target = new int[2];
        void Copy() => NativeList<int>.Copy(disposed.List, from, target, to, length);
        if (fault == null) Copy();
        else Assert.StartsWith(fault, Assert.ThrowsAny<ArgumentException>(Copy).Message);
    }

    sealed record Disposed(NativeList<int> List) : IDisposable { public void Dispose() => List.Dispose(); }

    [Fact]
    public void PooledObjectsComeBackInTurn()
    {
        var seen = new List<StringBuilder>();
        var pool = new Pool<StringBuilder>(2, requireCallback: seen.Add, returnCallback: b => b.Clear());
        var (a, b) = (pool.Require().Append('a'), pool.Require());
        pool.Return(a);
        pool.Return(b);
        Assert.Equal((true, true, 0), (ReferenceEquals(a, pool.Require()), ReferenceEquals(b, pool.Require()), a.Length));
        Assert.Equal(4, seen.Count);
    }

    [Fact]
    public void SmallValuesSurviveTheProgram()
    {
        StorageUtil.InitToken();
        var list = new ValueList<StringValueItem>("names", EProtoValueType.String);
        list.Add(new("车"), save: false);
        list.Add(new("b"), save: true);
        Assert.False(list.RemoveAt(0, save: false));
        _ = new IntValueItem("number", 5) { data = -7 };
        _ = new FloatValueItem("part", 0.5f);
        Runtime.Reset();
        Folders.User = Folder;

        StorageUtil.InitToken();
        Assert.Equal(["车", "b"], new ValueList<StringValueItem>("names", EProtoValueType.String).data.Select(item => item.data));
        Assert.Equal((-7, 0.5f), (new IntValueItem("number", 1).data, new FloatValueItem("part", 9).data));
        Assert.DoesNotContain("-7", Preferences.GetText("number"));
        Preferences.Set("names", "AAAA");
        Assert.Empty(new ValueList<StringValueItem>("names", EProtoValueType.String).data);

        var bytes = new byte[100];
        LocalStorage.Initialize();
        LocalStorage.SaveData(new Dictionary<string, int> { ["车"] = 3 }, ref bytes, out int length);
        Assert.Equal(3, LocalStorage.ReadData<Dictionary<string, int>>(bytes, length)!["车"]);
    }

    [Fact]
    public void APreferenceWithoutAValueIsNone()
    {
        File.WriteAllText(Path.Combine(Folder, "preferences.json"), """{"installation":null,"kept":"1"}""");
        Assert.Equal((false, "other", 1), (Preferences.Has("installation"), Preferences.GetText("installation", "other"), Preferences.GetInt("kept")));
    }

    // ---- bytes and texts

    [Theory]
    [InlineData("QUJD", "ABC")]
    [InlineData("QU I=\n", "AB")]
    [InlineData("Q\tQ==", "A")]
    [InlineData("", "")]
    [InlineData("QUJDQUJD", null)] // has no room
    [InlineData("QQ=", "FromBase64Decode the char array length is invalid")]
    [InlineData("QQQ", "FromBase64Decode the char array length is invalid")]
    [InlineData("Q===", "FromBase64ComputeResultLength the padding is invalid 3")]
    [InlineData("Q*QQ", "FromBase64Decode decode failed")]
    [InlineData("QQ=A", "FromBase64Decode '=' is not ok at places other than the end")]
    public void Base64IsReadIntoABuffer(string text, string? result)
    {
        var buffer = new byte[] { 9, 9, 9, 9 };
        int Read() => RapidBitConverter.FromBase64String(text, ref buffer);
        if (result is { Length: > 3 }) Assert.Equal(result, Assert.Throws<FormatException>(() => Read()).Message);
        else
        {
            Assert.Equal(result?.Length ?? -1, Read());
            if (result != null) Assert.Equal(result.PadRight(4, '\0'), Encoding.ASCII.GetString(buffer));
        }
    }

    [Fact]
    public void ScrambledBytesComeBack()
    {
        var plain = Enumerable.Range(0, 300).Select(i => (byte)(i * 7)).ToArray();
        byte[] data = [.. plain], key = [3, 200, 77];
        Util.E1(data, 299, key);
        Assert.NotEqual(plain, data);
        Util.D1(data, 299, key);
        Assert.Equal(plain, data);
        Util.E2(data);
        Assert.Equal(data[5] ^ plain[5], data[133] ^ plain[133]);
        Util.D2(data);
        Assert.Equal(plain, data);
        Assert.Equal((-5, int.MinValue), (Util.D3(Util.E3(-5)), Util.D3(Util.E3(int.MinValue))));
        Assert.Throws<ArgumentException>(() => Util.E1(data, 1, []));
    }

    [Fact]
    public void TimesAndRecordsBecomeTexts()
    {
        Assert.Equal(("25:01:01", "01:01"), (Util.FormatTime(90061), Util.FormatTimeToMinutes(3661)));
        Assert.Equal(("59:59", "01:00:00"), (Util.FormatTimeCheckHour(3599), Util.FormatTimeCheckHour(3600)));
        Assert.Equal(86400, Util.CaculateTimeStamp(Util.TimeStampToDateTime(86400)));
        Assert.Equal(("{}", "{\"a\":\"\\\"x\\\" 车\"}"), (Util.DictionaryToJson([]), Util.DictionaryToJson(new() { ["a"] = "\"x\" 车" })));
        Assert.Equal([1.5f, 0, 2], Util.ConverStrToFloatArr("1.5;x,,2", ';', ','));
        Assert.Equal((5, 0), (Util.Clamp(5, 10, 0), Util.Clamp(-1, 10, 0)));
        Assert.Equal(
            (2539596699u, 57497211u, 2539596699u),
            (NativeTool.LowerPathToHash("ABC"), NativeTool.NormalPathToHash("ABC"), Util.Path2Hash("abc")));
    }

    [Fact]
    public void BuildSettingsKeepTheirPlacesInTheFile()
    {
        Setting.config = null!;
        Folders.Shipped = Folder;
        Assert.Equal(Setting.SETTING_CONFIG_PATH, Path.Combine("builtin", "client.bytes"));
        string file = Path.Combine(Folder, Setting.SETTING_CONFIG_PATH);
        var written = new SettingConfig
        {
            enableLog = false, channelId = 1001, app_mini = 9, remoteUrl = "https://车", viewPoint = 2.5f, editRecord = true,
        };
        Util.WriteFile(file, Setting.ToFile(written));
        Assert.Equal(38 + 1 + 11, new FileInfo(file).Length);
        Setting.LoadConfig();
        var c = Setting.config;
        Assert.Equivalent(new
        {
            enableLog = false, channelId = 1001, app_mini = 9, remoteUrl = "https://车", viewPoint = 2.5f, editRecord = true,
            // the others keep their defaults
            useBundle = true, enableFPS = true, debugPlayerLevel = 1,
        }, c);
        Setting.SetPackageInfo(2, "1.x.3", isTest: false);
        Setting.config = null!;
        Setting.LoadConfig();
        c = Setting.config;
        Assert.Equivalent(new { channelId = 2, app_major = 1, app_minor = 0, app_mini = 3, editRecord = false, openNetCheck = true }, c);
    }

    [Fact]
    public void OnePulseAtATime()
    {
        var pulses = new List<(int, int)>();
        void Feel(int milliseconds, int strength) => pulses.Add((milliseconds, strength));
        DeviceManager.Pulse += Feel;
        var device = new SceneObject("device").AddComponent<DeviceManager>();
        for (int i = 0; i < 18; i++)
        {
            device.LightVibrate(0.1f);
            device.HeavyVibrate(0.1f);
            Runtime.Step();
        }
        DeviceManager.Pulse -= Feel;
        Assert.Equal([(100, 1), (100, 1)], pulses);
    }

    // ---- places and shapes

    [Fact]
    public void AnObjectIsSetBackWhereverItHangs()
    {
        var parent = new SceneObject("parent") { Position = new(1, 2, 3), LocalEuler = new(0, 90, 0) };
        var child = new SceneObject("child", parent) { LocalPosition = Vector3.One, LocalEuler = new(30, 0, 0), LocalScale = new(2) };
        child.ResetTranform();
        Assert.Equal((new Vector3(1, 2, 3), Vector3.One), (child.Position, child.LocalScale));
        child.LocalEuler = new(30, 0, 0);
        child.Reset(worldPositionStay: false);
        Assert.Equal((null, Vector3.Zero, Quaternion.Identity), (child.Parent, child.Position, child.Rotation));
        Assert.True(new Vector4(0, 10, 5, -5).Contains(new(0, 99, -5)));
        Assert.False(new Vector4(0, 10, 5, -5).Contains(new(5, 0, 6)));
        Assert.True(Vector2.Distance(new(-1, 1), Vector2.One.V2RotateAround(Vector2.Zero, 180)) < 1e-5f);
    }

    [Fact]
    public void AButtonThatIsOffIsGreyWithAllItHolds()
    {
        Util.InitGreyMaterial("grey");
        var panel = new SceneObject("panel");
        var button = new SceneObject("button", panel).AddComponent<Button>();
        var frame = new SceneObject("frame", button.Object);
        Graphic[] parts = [button.Object.AddComponent<Image>(), new SceneObject("text", frame).AddComponent<Text>()];
        int clicks = 0;
        Util.AddButtonClickEventListener(panel, "button", () => clicks++);
        Util.SetButtonEnable(button, false);
        Assert.True(!button.Interactable && parts.All(part => part.Material?.Shader == "grey"));
        Util.SetButtonEnable(button, true);
        Assert.True(button.Interactable && parts.All(part => part.Material == null));
        button.OnPointerClick(default!);
        Util.AddButtonClickEventListener(button, null, clear: true);
        button.OnPointerClick(default!);
        Assert.Equal(1, clicks);

        Assert.Null(Util.AddButtonClickEventListener(panel, "none", null));
        Assert.Equal("Can not find button none", Errors[^1]);
    }

    [Fact]
    public void RectanglesArePacked()
    {
        var packer = new RectPacker(100, 100);
        Assert.Equal(new PackRect(0, 0, 60, 60), packer.Insert(60, 60, FreeRectChoiceHeuristic.RectBestAreaFit));
        Assert.Equal((0, 0.36f), (packer.Insert(50, 50, FreeRectChoiceHeuristic.RectBestAreaFit).height, packer.Occupancy()));
        var left = new List<PackRect> { new(0, 0, 100, 30), new(0, 0, 50, 50), new(0, 0, 40, 50) };
        var placed = new List<PackRect>();
        packer.Insert(left, placed, FreeRectChoiceHeuristic.RectContactPointRule);
        Assert.Equal((2, 1), (placed.Count, left.Count));

        var two = new PackRect[] { new(0, 0, 30, 30), new(0, 0, 30, 30) };
        Assert.Equal([new(0, 0, 30 / 64f, 30 / 64f), new(0, 0.5f, 30 / 64f, 30 / 64f)], RectPacker.Pack(two, 64, 64, 2, 1024, out var size)!);
        Assert.Equal(new Vector2(64), size);
        Assert.Null(RectPacker.Pack(two, 64, 64, 2, 32, out _));
        Assert.Equal(64, RectPacker.Pack(two, 0, 0, 0, 1024, out size)!.Length * size.X / 2);
    }

    [Fact]
    public void ACircleGrowsFromItsMiddle()
    {
        var o = new SceneObject("circle");
        var circle = o.AddComponent<ProceduralCircleMesh>();
        circle.InitMesh(new Material("unlit"), 4, Color.White, Color.Clear);
        circle.UpdateRadius(1, 2);
        var mesh = o.GetComponent<MeshRenderer>()!.Mesh!;
        Assert.Equal([0, 7, 1, 7, 8, 1, 1, 8, 2], mesh.Triangles[^9..]);
        Assert.Equal((9, new Vector3(0, 0, 2)), (mesh.Vertices.Length, mesh.Vertices[2]));
        Assert.True(Vector3.Distance(new(2, 0, 0), mesh.Vertices[4]) < 1e-5f);
    }
}
