/*
 * Checks UIManager and the widgets that windows are built from, by running the engine step by step
 * and comparing what it did. The constructor ships tiny window files, makes a manager and steps
 * until it is ready, so a test starts with an empty window root. Most window tests send events
 * through Show or SendEvent, let some steps pass and then look at the manager or at the diary, a
 * static list into which DiaryWindow writes its callbacks. Loading takes steps, so the number of
 * steps between a call and its check is part of what is tested. The list and widget tests build
 * scene objects by hand and need only the canvas or nothing of the windows.
 */
using System.Numerics;
using System.Text;
using Engine;
using Engine.Platform;
using Engine.Ui;
using Framework;

namespace Game.Tests;

/// <summary>Writes down what happens to it.</summary>
public class DiaryWindow : UIBaseWindow
{
    /// <summary>
    /// Shared by all diary windows, so it shows the order of calls but not which window wrote them.
    /// Being static it outlives a test, which is why the constructor clears it.
    /// </summary>
    public static readonly List<string> Diary = [];

    /// <summary>
    /// Adds the number only while the window holds a parameter "n". So "show 1" proves which
    /// request's parameters arrived, and a plain "awake" that none were there yet.
    /// </summary>
    protected void Note(string what) => Diary.Add(TryGetParam("n", out int n) ? $"{what} {n}" : what);
    protected override void AwakeImpl() => Note("awake");
    protected override void InitStaticLanguage() => Note("language");
    protected override void OnEnableImpl() => Note("enable");
    protected override void StartImpl() => Note("start");
    public override void RefreshImpl() => Note("refresh");
    public override void OnShow() => Note("show");
    public override void OnHide() => Note("hide");
    protected override void OnDisableImpl() => Note("disable");
    protected override void OnDestroyImpl() => Note("destroy");
    /// <summary>
    /// Hides B from inside the manager's OnAppFocus call, so the set of open windows changes while
    /// that call is still at work.
    /// </summary>
    public override void OnGetFocus() => Global.UIManager.SendEvent(EUIOption.Hide, "data/ui/ui_b.prefab");
}

/// <summary>
/// Fails in its first callback, after its file has loaded well. This is a different failure from a
/// file that is missing or is no window.
/// </summary>
public sealed class FaultyWindow : DiaryWindow
{
    protected override void AwakeImpl() => throw new InvalidOperationException("a window's mistake");
}

public class WindowTests : ShippedTest
{
    /// <summary>
    /// The letters stand for layers as well: A is shipped on Layer_2 and B on Layer_1. Table is a
    /// real asset of another kind, for tests that need a path that exists but holds no window or
    /// picture.
    /// </summary>
    const string A = "data/ui/ui_a.prefab", B = "data/ui/ui_b.prefab", Faulty = "data/ui/ui_faulty.prefab";
    const string Confirm = "data/ui/ui_confirm.prefab", Setting = "data/ui/ui_setting.prefab", Table = "data/configs/a.bytes";

    static UIManager Manager => Global.UIManager;
    static List<string> Diary => DiaryWindow.Diary;

    public WindowTests()
    {
        // The window files name their classes as text, so the classes of this assembly must be
        // known before a window is loaded.
        KnownTypes.Register(typeof(DiaryWindow).Assembly);
        (Screen.Width, Screen.Height) = (1080, 1920);
        Diary.Clear();
        static byte[] Window(string attributes) => Encoding.UTF8.GetBytes($"<window {attributes} />");
        // Must come before Initialize, which loads ui_root. The root brings the canvas that the
        // place and list tests look up. Setting and Faulty name no layer.
        Ship(
            ("bytes", Table, [1]),
            ("window", "data/ui/ui_root.prefab", "<rect><rect name=\"canvas\" class=\"Canvas\" /></rect>"u8.ToArray()),
            ("window", A, Window("class=\"DiaryWindow\" layer=\"Layer_2\"")),
            ("window", B, Window("class=\"DiaryWindow\" layer=\"Layer_1\"")),
            ("window", Confirm, Window("class=\"DiaryWindow\" layer=\"Layer_3\"")),
            ("window", Setting, Window("class=\"DiaryWindow\"")),
            ("window", Faulty, Window("class=\"FaultyWindow\"")));
        Global.UIManager = new SceneObject("ui").AddComponent<UIManager>();
        Manager.Initialize();
        // The root arrives over several steps.
        StepUntil(() => Manager.IsInitialized);
    }

    /// <summary>
    /// True only if the call began to open the window. It is false while the window is loading or
    /// open, though an open one is still refreshed with the new n.
    /// </summary>
    static bool Show(string name, int n) => Manager.SendEvent(EUIOption.Show, name, UIParam.Require("n", n));

    /// <summary>
    /// Empties the diary as it reads, so each check sees only the calls since the last one. No
    /// calls give an empty text.
    /// </summary>
    static string Read()
    {
        string text = string.Join(", ", Diary);
        Diary.Clear();
        return text;
    }

    [Fact]
    public void TheLifeOfAWindowIsAlwaysTheSame()
    {
        Assert.Equal((true, false), (Show(A, 1), Show(A, 2))); // it is loading: the second one does nothing
        // The window counts as showing from the request on, but there is no window object until
        // the load is over.
        Assert.Equal((true, false), (Manager.IsViewShowing(A), Manager.GetUIBaseWindow(A) != null));
        Runtime.Steps(2);
        // The 1 shows that the refused second request did not replace the parameters of the first.
        // They arrive after enable and before show.
        Assert.Equal("awake, language, enable, show 1", Read());
        var window = Manager.GetUIBaseWindow(A)!;
        Runtime.Step();
        // Start and the first refresh come one step after show and still see its parameters.
        Assert.Equal("start 1, refresh 1", Read());
        Assert.False(Show(A, 3));
        // The tuple reads the diary first. Once the refresh is over, the parameter is gone from
        // the window.
        Assert.Equal(("refresh 3", false), (Read(), window.TryGetParam<int>("n", out _)));
        Assert.True(Manager.SendEvent(EUIOption.Refresh, A, UIParam.Require("n", 4)));
        // Clicks are still off at this point; the 30 steps below are enough to allow them.
        Assert.Equal(("refresh 4", false), (Read(), window.CanClick));
        Runtime.Steps(30);
        Assert.True(window.CanClick);
        Assert.True(Manager.SendEvent(EUIOption.Hide, A, UIParam.Require("n", 5)));
        Assert.Equal("hide 5", Read());
        Runtime.Step();
        // Hide is told inside the call, but the object goes in the next step, with the parameter
        // of the hide still in place.
        Assert.Equal("disable 5, destroy 5", Read());
        // The window is closed now, so there is nothing to hide or refresh and both answer false.
        Assert.Equal((false, false), (Manager.SendEvent(EUIOption.Hide, A), Manager.SendEvent(EUIOption.Refresh, A)));

        // The asset is still there: now it opens inside the call.
        Assert.True(Show(A, 6));
        Assert.Equal("awake, language, enable, show 6", Read());
        Assert.Empty(Errors);
    }

    [Fact]
    public void HigherLayersAndLaterWindowsLieOnTop()
    {
        Show(A, 1);
        Show(B, 2);
        Runtime.Steps(2);
        var (a, b) = (Manager.GetUIBaseWindow(A)!.Object, Manager.GetUIBaseWindow(B)!.Object);
        // A was opened first and still lies above B, so the layer decides before the order of
        // opening. The parents are compared, not the windows themselves.
        Assert.True(a.Parent!.ChildIndex > b.Parent!.ChildIndex);
        Assert.Equal(new Vector2(1080, 1920), a.GetComponent<UiRect>()!.Size);

        // One that hides another when the game comes back.
        Manager.OnAppFocus(true, 1);
        // OnGetFocus of the diary windows hid B during the call, and A came through it unharmed.
        Assert.Equal((true, false), (Manager.IsViewShowing(A), Manager.IsViewShowing(B)));
        Show(B, 3);
        // The set names the windows to keep, not those to close.
        Manager.CloseAll(new HashSet<string> { B });
        Assert.Equal((false, true), (Manager.IsViewShowing(A), Manager.IsViewShowing(B)));
    }

    [Fact]
    public void MainWindowsAreCountedAsPages()
    {
        Global.SDKManager = new SceneObject("services").AddComponent<SDKManager>();
        Global.SDKManager.InitSdks(null, 30, "", null);
        // Both windows go through the same calls, but only Setting may leave page lines. Show 1
        // opens, show 2 merely refreshes, then come hide, show 3 and hide: true, false, true,
        // false. A fifth line would mean that A or the refresh was counted.
        foreach (string name in (string[])[Setting, A])
        {
            Show(name, 1);
            Runtime.Steps(2);
            Show(name, 2);
            Manager.SendEvent(EUIOption.Hide, name);
            Show(name, 3);
            Manager.SendEvent(EUIOption.Hide, name);
        }
        string log = Path.Combine(Folder, "events.log");
        // Sharing for reading and writing lets the log be opened while its writer still holds it.
        using var events = new StreamReader(new FileStream(log, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
        // Cuts each line one character before "time", which drops the comma and the changing time
        // and leaves text that can be compared.
        var pages = events.ReadToEnd().Split('\n').Where(line => line.Contains("\"page\"")).Select(line => line[..(line.IndexOf("\"time") - 1)]);
        const string page = "{\"page\":\"UIPanel7\",\"opened\":";
        Assert.Equal([page + "true", page + "false", page + "true", page + "false"], pages);
    }

    [Fact]
    public void PlacesOfTheSceneAreFoundInWindows()
    {
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Object.Position = new(0, 0, -10);
        var canvas = World.FindComponent<Canvas>()!.Object;
        var part = new SceneObject("part", canvas).AddComponent<UiRect>();
        part.AnchoredPosition = new(100, -200);
        // The camera looks at the origin, so that point falls on the middle of the canvas. Seen
        // from a part that stands at (100, -200), the middle is at (-100, 200).
        var place = Manager.ConvertWorldPos2UIPos(Vector3.Zero, part);
        Assert.True(Vector3.Distance(new(-100, 200, 0), place) < 0.1f, place.ToString());
        // Input counts from the lower left corner and the canvas from its middle: half of 1080 by
        // 1920 gives (-540, -960).
        var corner = Manager.ConvertInputPos2UIPos(Vector3.Zero, canvas.GetComponent<UiRect>()!);
        Assert.True(Vector2.Distance(new(-540, -960), corner) < 0.1f, corner.ToString());
        Assert.Equal((true, false), (Manager.IsObjectInViewport(Vector3.Zero), Manager.IsObjectInViewport(new(99, 0, 0))));
    }

    [Fact]
    public void AWindowThatWasHiddenBeforeItCameNeverComes()
    {
        Show(A, 1);
        // False because no window is open yet, but the call still withdraws the request.
        Assert.False(Manager.SendEvent(EUIOption.Hide, A));
        // Long enough for the load to end and for the unused prefab to be dropped again, which the
        // null below checks.
        Runtime.Steps(310);
        Assert.Equal(("", null), (Read(), Assets.Find<Prefab>(A)));
    }

    [Theory]
    [InlineData("data/ui/none.prefab", false)]
    [InlineData(Table, false)]  // no window
    [InlineData(Faulty, true)]  // can at least be closed
    public void AWindowThatFailsCanBeAskedForAgain(string name, bool isOpen)
    {
        // The second round must be accepted like the first. A failed window that stayed registered
        // as loading would make Show answer false.
        for (int i = 0; i < 2; i++)
        {
            Assert.True(Show(name, i));
            Runtime.Steps(3);
            Assert.Equal(isOpen, Manager.IsViewShowing(name));
            Manager.SendEvent(EUIOption.Hide, name);
        }
        Assert.NotEmpty(Errors);
        // Failures of other windows must not keep the manager from opening a good one.
        Show(A, 1);
        Runtime.Steps(3);
        Assert.True(Manager.IsViewShowing(A));
    }

    [Fact]
    public void AWindowGoesOnWithoutAPictureThatIsMissing()
    {
        Show(A, 1);
        Runtime.Steps(2);
        var window = Manager.GetUIBaseWindow(A)!;
        var image = new SceneObject("picture", window.Object).AddComponent<RawImage>();
        // One path has no file, the other has a file that is no picture.
        foreach (string path in (string[])["data/none.png", Table])
        {
            window.SetTexture(image, path);
            // The image is invisible while its texture loads and must come back even if the load
            // fails.
            Assert.Equal(0, image.Alpha);
            Runtime.Steps(3);
            Assert.Equal(1, image.Alpha);
        }
        var answers = new List<ResourceInfo?>();
        foreach (string path in (string[])["data/none", Table])
        {
            var loading = window.Run(window.LoadResource(path, answers.Add));
            Runtime.Steps(3);
            // The routine has to end by itself in both cases; a window that waits on it would hang
            // otherwise.
            Assert.False(loading.IsRunning);
        }
        // A missing file is answered with null, not with silence. The table is found, since
        // LoadResource takes any kind of asset.
        Assert.Equal((null, true), (answers[0], answers[1]?.Require<BytesAsset>(window) != null));
    }

    [Fact]
    public void QuestionsWaitForTheirTurn()
    {
        // A question without content opens nothing and must not hold up those that follow.
        Manager.ShowConfirm(new ConfirmParam());
        Assert.False(Manager.IsViewShowing(Confirm));
        // Null if the window is not there or has no question.
        string? Asked() => Manager.GetUIBaseWindow(Confirm) is { } window && window.TryGetParam("param", out ConfirmParam param) ? param.content : null;
        foreach (string question in (string[])["1", "2", "3"]) Manager.ShowConfirm(new ConfirmParam { content = question });
        Runtime.Steps(3);
        Assert.Equal("1", Asked());
        Manager.SendEvent(EUIOption.Hide, Confirm);
        Runtime.Steps(2);
        Assert.Equal("2", Asked());
        // Closing everything also drops question 3, which was still waiting; otherwise it would
        // open in the next steps.
        Manager.CloseAll();
        Runtime.Steps(2);
        Assert.Null(Asked());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ADamagedWindowThatIsWaitedForEndsTheGameWithAMessage(bool isWaitedFor)
    {
        // Gives Failure a text to search, as the case without a waiting window brings no failure
        // that names ui_a.
        GameWindow.Fail("");
        // Shipped files lie flat in one folder, with the slashes of their path turned into dashes.
        // The file is spoilt after shipping, so it is found but cannot be read.
        File.WriteAllText(Path.Combine(Folders.User, "data", A.Replace('/', '-')), "half a file");
        Show(A, 1);
        // The load goes on after the hide and still logs its error, but nobody needs the result,
        // so the game need not end.
        if (!isWaitedFor) Manager.SendEvent(EUIOption.Hide, A);
        StepUntil(() => Errors.Exists(static error => error.Contains("cannot be loaded")));
        Assert.Equal(isWaitedFor, GameWindow.Failure!.Contains("ui_a"));
    }

    [Fact]
    public void AWindowWhoseFileAnotherProgramHoldsForAMomentOpensAllTheSame()
    {
        // FileShare.None makes every other attempt to open the file fail while this stream lives.
        var scanner = new FileStream(Path.Combine(Folders.User, "data", A.Replace('/', '-')), FileMode.Open, FileAccess.Read, FileShare.None);
        // Fires once, after 100 milliseconds of real time, on another thread. The load must get
        // through refusals until then.
        using var ends = new Timer(_ => scanner.Dispose(), null, 100, Timeout.Infinite);
        Show(A, 1);
        StepUntil(() => Manager.GetUIBaseWindow(A) != null);
    }

    [Fact]
    public void WithoutTheWindowRootTheGameEndsWithAMessage()
    {
        Ship(("bytes", Table, [1]));
        // The first manager has to let go of the root, or the new one would find it still loaded
        // and never miss the file.
        World.FindComponent<UIManager>()!.UnInitialize();
        Runtime.Steps(310); // the root's bundle goes
        new SceneObject("ui").AddComponent<UIManager>().Initialize();
        StepUntil(() => GameWindow.Failure?.Contains("ui_root") == true);
    }

    [Fact]
    public void ParametersKeepTheirTypes()
    {
        // Names and values alternate. The later "a" wins, and a null value counts as present.
        var param = UIParam.Require("a", 1, "a", 2, "none", null);
        Assert.True(param.Get("a", out int number) && number == 2);
        Assert.True(param.Get("none", out string? text) && text == null);
        // Names are told apart by case, and a failed Get sets its result to the default.
        Assert.False(param.Get("A", out number) || number != 0);
        // Values are not converted: a stored int cannot be read as a float.
        Assert.Throws<InvalidCastException>(() => param.Get("a", out float _));
        // A name without a value spoils the whole set, so even "a" is missing. This is the one
        // error that the last line expects.
        Assert.False(UIParam.Require("a", 1, "b").ContainKey("a"));
        Assert.Equal("the param is not match", Errors.Single());
    }

    // ---- lists

    static (UIList List, List<string> Calls) MakeList(EDirection direction, int count, int items)
    {
        // Cells of 90 with a padding of 10 stand 100 apart, so a view of 300 by 500 shows three
        // columns or five rows. The calls list notes + for a cell that appears, - for one that
        // goes and = for one that is refreshed.
        var o = new SceneObject("list", World.FindComponent<Canvas>()!.Object);
        o.AddComponent<UiRect>().Size = new(300, 500);
        new SceneObject("cell", o).AddComponent<UiRect>().Size = new(90, 90);
        var list = (UIList)o.AddComponent(new UIList { moveDirection = direction, count = count, xPadding = 10, yPadding = 10 });
        var calls = new List<string>();
        list.Init("cell", items, (i, _) => calls.Add("+" + i), (i, _) => calls.Add("-" + i), (i, _) => calls.Add("=" + i), refresh: true);
        return (list, calls);
    }

    static SceneObject Content(UIList list) => list.Object.Find("Content")!;

    [Theory]
    [InlineData(EDirection.Vertical, 3, 7, 4, 100, -100)]
    [InlineData(EDirection.Horizontal, 2, 5, 3, 100, -100)]
    public void CellsStandInRowsOrColumns(EDirection direction, int count, int items, int cell, float x, float y)
    {
        // Three to a row puts cell 4 in row 1, column 1. Two to a column puts cell 3 in the same
        // place. Y grows upwards, hence -100.
        var (list, calls) = MakeList(direction, count, items);
        Assert.Equal(items, calls.Count);
        Assert.Equal(new Vector2(x, y), Content(list).Find("cell_" + cell)!.GetComponent<UiRect>()!.AnchoredPosition);
    }

    [Fact]
    public void OnlyCellsInViewHaveObjects()
    {
        var (list, calls) = MakeList(EDirection.Vertical, 1, 1000);
        string Step()
        {
            Runtime.Step();
            string text = string.Join(' ', calls);
            calls.Clear();
            return text;
        }
        Assert.Equal("+0 +1 +2 +3 +4", Step());
        var content = Content(list).GetComponent<UiRect>()!;
        // The view now covers 150 to 650: row 0 has left it, row 1 is still partly seen, and rows
        // 5 and 6 have come in.
        content.AnchoredPosition = new(0, 150);
        Assert.Equal("-0 +5 +6", Step());
        Assert.Equal(6, content.Object.ChildCount);
        list.RefreshList();
        Assert.Equal("=1 =2 =3 =4 =5 =6", Step());
        // A taller view reaches down to 750 and takes in row 7.
        list.GetComponent<UiRect>()!.Size = new(300, 600);
        Assert.Equal("+7", Step());
        list.GetComponent<UiRect>()!.Size = new(300, 500);
        // A jump puts the cell at the top, 100 for each index, but stays within the content. The
        // furthest place is 1000 * 100 - 500 = 99,500, so 998 does not reach 99,800.
        foreach (var (index, place) in new[] { (3, 300f), (998, 99_500), (-5, 0), (2000, 99_500) })
        {
            list.JumpToIndex(index);
            Assert.Equal(place, content.AnchoredPosition.Y);
        }
        // Throws away the calls that the jumps caused.
        Step();
        list.ResizeContent(3, refresh: true);
        list.JumpToRear(); // shorter than the view
        // Three cells are 300 high in a view of 500, so the rear is the top. Only the distinct +
        // calls matter here, not how the old cells left.
        Assert.Equal((0, "+0 +1 +2"), (content.AnchoredPosition.Y, string.Join(' ', Step().Split(' ').Where(call => call[0] == '+').Distinct())));
    }

    // ---- small widgets

    [Fact]
    public void AHeldButtonRepeats()
    {
        (string Holds, bool InvokeOnce, int Presses)[] hands =
        [
            ("9", false, 0),
            ("14", false, 1),
            ("30", false, 3),
            ("30", true, 1),
            ("27 14", false, 3), // the last press comes while the wait after the one before it is not over yet
        ];
        foreach (var (holds, invokeOnce, expected) in hands)
        {
            var button = new SceneObject("button").AddComponent<RepeatButton>();
            int presses = 0, releases = 0;
            button.onPress.Add(() => presses++);
            button.onRelease.Add(() => releases++);
            button.invokeOnce = invokeOnce;
            // Each number is one hold in steps. A release is told for each hold, even one too
            // short to press.
            foreach (string steps in holds.Split(' '))
            {
                button.OnPointerDown(new());
                Runtime.Steps(int.Parse(steps));
                button.OnPointerUp(new());
            }
            Assert.Equal((expected, holds.Split(' ').Length), (presses, releases));
        }
    }

    [Fact]
    public void ABarKeepsItsShapeAndASwitchItsState()
    {
        var bar = new SceneObject("bar");
        var inner = new SceneObject("inner", bar).AddComponent<UiRect>();
        var slider = bar.AddComponent<UI9ScaleSlider>();
        (slider.width, slider.progress) = (300, 0.5f);
        // Progress narrows the bar to 300 * 0.5, while the inner part keeps the full width and so
        // is not squeezed.
        Assert.Equal((150, 300), (bar.GetComponent<UiRect>()!.Width, inner.Width));
        slider.progress = 1.7f;
        Assert.Equal(1, slider.progress);

        var o = new SceneObject("toggle");
        var (on, off) = (new SceneObject("on", o), new SceneObject("off", o));
        var button = o.AddComponent<Button>();
        var toggle = o.AddComponent<UIToggle>();
        var told = new List<bool>();
        toggle.AddEventListener(told.Add);
        toggle.SetOn(true);
        // Setting the state from code tells no listener; only the click below does.
        Assert.Equal((true, false, 0), (on.IsActive, off.IsActive, told.Count));
        button.OnPointerClick(new());
        Assert.Equal((false, true), (on.IsActive, off.IsActive));
        Assert.Equal([false], told);
    }

    [Fact]
    public void WhatMovesForAttentionEndsWhereItBegan()
    {
        var o = new SceneObject("mark");
        var rect = o.AddComponent<UiRect>();
        o.AddComponent<UIScaleAction>();
        o.AddComponent(new UIShakeAction { startPos = new(5), endPos = new(25) });
        o.AddComponent<Image>();
        var fade = o.AddComponent<UIFade>();
        fade.DoFade();
        Runtime.Steps(15);
        // All three effects must be well under way, or the check for their return would prove
        // nothing.
        Assert.True(o.LocalScale.X > 1.1f && rect.AnchoredPosition.X > 15 && o.GetComponent<Image>()!.Alpha < 0.95f);
        // Switching the object off ends scaling and shaking; the fade is stopped by its own call.
        o.SetActive(false);
        fade.StopFade();
        Runtime.Steps(15);
        Assert.Equal((1, 5, 1), (o.LocalScale.X, rect.AnchoredPosition.X, o.GetComponent<Image>()!.Alpha));
        o.SetActive(true);
        // Destroyed just after being switched on again, which must log no error.
        o.Destroy();
        Runtime.Step();

        var turning = new SceneObject("arrow") { LocalEuler = new(0, 0, 30) };
        turning.AddComponent<UIRotateAction>();
        // The arrow jumps half a turn back at once, 30 + 180, and then turns to the angle it was
        // given.
        Assert.Equal(210, turning.LocalEuler.Z, 0.1f);
        Runtime.Steps(40);
        Assert.Equal(30, turning.LocalEuler.Z, 0.1f);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(2340, -105.26f)]
    [InlineData(2040, 0)]
    public void OnTallScreensTheTopMovesDown(int height, float way)
    {
        // The width stays 1080, so the two heights are about 2.17 and 1.89 times the width; only
        // the first is tall enough to move the top.
        Screen.Height = height;
        var rect = new SceneObject("top").AddComponent<UiRect>();
        rect.Object.AddComponent<IphonexAdpater>();
        Runtime.Step();
        Assert.Equal(way, rect.AnchoredPosition.Y, 0.01f);
    }

    [Fact]
    public void SpritesTakeTurns()
    {
        var image = new SceneObject("image").AddComponent<Image>();
        var sprites = new List<Sprite> { new() { Name = "1" }, new() { Name = "2" } };
        image.Object.AddComponent(new TextureAnimation { effect = sprites, interval = 2.5f / 60 });
        // Lazy: the steps run while Concat reads the names, one step for each. Reading the
        // sequence twice would run them twice.
        var shown = Enumerable.Range(0, 8).Select(_ =>
        {
            Runtime.Step();
            return image.Sprite!.Name;
        });
        // An interval lasts 2.5 steps, so changes fall after 3, then 2, then 3 steps. The half
        // step left over is carried on; dropping it would give 11122211.
        Assert.Equal("11122111", string.Concat(shown));
    }

    [Fact]
    public void AButtonThatItsFirstPressHidesThrowsItsCoinsAtTheNext()
    {
        Fill(Tables.effectConfig, new EffectConfigItem { id = 7, path = A });
        SceneObject button = new("button"), picture = new("coins", button);
        picture.SetActive(false);
        var view = picture.AddComponent(new RawImage()).AddComponent<UI3DEffect>();
        var press = button.AddComponent<UIButtonEffect>();
        press.SetEffectId(7);
        press.Play();
        // Hides the button while the effect of the first press is still loading.
        button.SetActive(false);
        StepUntil(() => !ResourceManager.Instance.IsLoading);
        button.SetActive(true);
        press.Play();
        StepUntil(() => view.RenderTarget != null);
    }

    [Fact]
    public void ViewsOf3DObjectsStandApart()
    {
        UI3DEffect Make() => new SceneObject("view", null).AddComponent(new RawImage()).AddComponent<UI3DEffect>();
        var views = new[] { Make(), Make(), Make() };
        float Place(UI3DEffect view)
        {
            view.SetRenderObject(new SceneObject("thing"), Vector3.Zero);
            return view.GetRenderRoot()!.Position.X;
        }
        // Each view takes the next free place, 40 further on, when it first shows something.
        Assert.Equal([0, 40, 80], views.Select(Place));
        var (car, soldier) = (new SceneObject("car"), new SceneObject("soldier"));
        views[1].SetRenderObject(car, new(0, 0, 5), autoDestroy: false);
        views[2].SetRenderObject(soldier, Vector3.Zero);
        Assert.Equal(new Vector3(40, 9999, 5), car.Position);
        foreach (var view in views[1..]) view.Object.Destroy();
        Runtime.Step();
        // The car outlives its view, without a parent, because of autoDestroy: false. The soldier
        // goes with its view.
        Assert.Equal((true, null, false), (car.Exists(), car.Parent, soldier.Exists()));
        // The first view still holds 0. The places 40 and 80 were given back and are used again
        // before a new one, 120, is opened.
        Assert.Equal([40, 80, 120], (float[])[Place(Make()), Place(Make()), Place(Make())]);
    }
}
