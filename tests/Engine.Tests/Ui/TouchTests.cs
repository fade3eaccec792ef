/*
 * Drives the user interface through its input and checks who hears it: buttons, scroll lists,
 * masks, text fields and a dropdown. A test builds a window from XML with Show, takes window
 * pixels from PlaceOf, then presses, moves and releases through UiInput or queues wheel, key and
 * text events on the platform. Input is followed by Runtime steps before its effect is checked,
 * and longer runs of steps let swings and animations settle. Canvas, screen size and Tap come from
 * UiTest.
 */
using System.Numerics;
using Engine.Ui;
using SDL;

namespace Engine.Tests.Ui;

public sealed class TouchTests : UiTest
{
    /// <summary>
    /// With the list centred in the window its upper edge lies at 200, so "cut", 600 below the top
    /// of the content, falls at 200 - 600 = -400. That is outside the 400 high view and just where
    /// "below" stands.
    /// </summary>
    const string List = """
        <window>
          <scroll name="list" size="400 400">
            <rect name="content" anchor="top" pivot="0.5 1" size="400 1000">
              <button name="shown" anchor="top" at="0 -100" size="300 100" />
              <button name="cut" anchor="top" at="0 -600" size="300 100" />
            </rect>
          </scroll>
          <button name="below" at="0 -400" size="400 100" />
        </window>
        """;

    /// <summary>
    /// Taps the place where the button stands, whoever may lie there, and counts only what this
    /// button reports. 0 therefore means that the touch was cut off or went to somebody else. The
    /// handler stays on the button afterwards.
    /// </summary>
    static int Clicks(SceneObject button)
    {
        int clicks = 0;
        button.GetComponent<Button>()!.Clicked.Add(() => clicks++);
        Tap(button);
        return clicks;
    }

    [Fact]
    public void OnlyWhatTheListShowsCanBePressed()
    {
        var window = Show(List);
        Assert.Equal(1, Clicks(window.FindDeep("shown")!));
        Assert.Equal(0, Clicks(window.FindDeep("cut")!));
        // The tap at "cut" landed in the same place, but "below" gets its counting handler only
        // now, so that earlier touch can't add to this 1.
        Assert.Equal(1, Clicks(window.FindDeep("below")!));
    }

    [Fact]
    public void AListSwingsBackBehindItsEndAndADragIsNoClick()
    {
        var window = Show(List);
        var (button, list) = (window.FindDeep("shown")!, window.Find("list")!.GetComponent<ScrollView>()!);
        int clicks = 0, moves = 0;
        button.GetComponent<Button>()!.Clicked.Add(() => clicks++);
        list.Moved.Add(_ => moves++);
        // Read once before the drag, because the button moves away with the content.
        var at = PlaceOf(button);
        UiInput.Press(at);
        Runtime.Step();
        // Ten steps of 20 pull the finger 200 down, while the content was already at its upper
        // end. Only 50 is demanded below, which leaves room for a pull that weakens beyond the
        // end.
        for (int i = 1; i <= 10; i++)
        {
            UiInput.Move(at - new Vector2(0, i * 20));
            Runtime.Step();
        }
        Assert.True(list.Content.AnchoredPosition.Y < -50, "the content follows the finger beyond its end");
        // The finger goes back to where it pressed, so comparing the places of press and release
        // alone would make this a click.
        UiInput.Release(at);
        Runtime.Steps(120);
        Assert.Equal(0, list.Content.AnchoredPosition.Y, 0.01f);
        Assert.Equal(0, clicks);
        // One report for each dragged step would make ten, so the swing back has to report its
        // moves too.
        Assert.True(moves > 10);
    }

    [Fact]
    public void TheWheelTurnedDownShowsWhatLiesBelow()
    {
        var window = Show(List);
        var list = window.Find("list")!.GetComponent<ScrollView>()!;
        // The wheel event carries an amount but no place, so the pointer must be over the list
        // first.
        UiInput.Move(PlaceOf(window.FindDeep("shown")!));
        // Waits 120 steps after the event, so that the position is read once the list has had time
        // to glide.
        void Turn(float amount)
        {
            Platform.Input.Add(new(Platform.InputKind.Wheel, Amount: amount));
            Runtime.Steps(120);
        }
        Turn(-1);
        float below = list.Content.AnchoredPosition.Y;
        // Content of 1000 in a view of 400 can move 1000 - 400 = 600 at most.
        Assert.InRange(below, 100, 600);
        // Half a turn the other way must take back a part of the way, neither nothing nor the
        // whole.
        Turn(0.5f);
        Assert.InRange(list.Content.AnchoredPosition.Y, 1, below - 1);
    }

    [Fact]
    public void TouchesPassTheHoleOfAnInvertedMaskOnly()
    {
        // The veil of 3000 by 5000 covers the whole canvas of 1080 by 1920. The hole of 240 by 140
        // lies round "wanted", which needs 200 by 100, and leaves "other" covered.
        var window = Show("""
            <window><button name="wanted" at="0 300" size="200 100" /><button name="other" at="0 -300" size="200 100" />
              <mask name="hole" inverted="true" at="0 300" size="240 140"><image name="veil" size="3000 5000" /></mask></window>
            """);
        Assert.Equal(1, Clicks(window.Find("wanted")!));
        Assert.Equal(0, Clicks(window.Find("other")!));
    }

    [Fact]
    public void AButtonThatHasNotPoppedUpYetTakesNoTouchElsewhere()
    {
        // A scale of 0 leaves no area to hit and can't be inverted to bring a touch into the
        // button's own space, so a careless hit test could take touches anywhere.
        var window = Show("""<window><button name="below" at="0 300" size="200 100" /><button name="coming" size="200 100" scale="0" /></window>""");
        Assert.Equal(1, Clicks(window.Find("below")!));
        Assert.Equal(0, Clicks(window.Find("coming")!));
    }

    // A window's button closes it; "next" appears in its place, at once or later; "other" stands elsewhere. A click is a time in seconds and a place.
    [Theory]
    [InlineData("a double click", 0, "0 here, 0.15 here", "close")]
    [InlineData("impatient, until he pauses", 0, "0 here, 0.4 here, 0.8 here, 1.2 here, 1.6 here, 2.3 here", "close next")]
    [InlineData("impatient while nothing is there yet", 1, "0 here, 0.4 here, 0.8 here, 1.2 here, 1.6 here", "close")]
    [InlineData("impatient while the old picture stands", 1, "0 here, 0.4 unheard, 0.8 unheard, 1.2 here", "close")]
    [InlineData("patient", 0, "0 here, 0.7 here", "close next")]
    [InlineData("waits for a button that he knows will come", 1, "0 here, 0.8 here, 1.1 here", "close next")]
    [InlineData("at once elsewhere, and back", 0, "0 here, 0.1 other, 0.2 here", "close other next")]
    [InlineData("the same button many times", 0, "0 other, 0.1 other, 0.2 other, 0.3 other, 0.7 other", "other other other other other")]
    public void AnImpatientClickSparesWhatHasComeInTheMeantime(string player, float comes, string clicks, string heard)
    {
        // Clicks 0.4 apart on one place spare the newcomer, a pause of 0.7 frees it, and so does a
        // click elsewhere. A pause counts even if its click hits nothing: after 0 and 0.8 the
        // click at 1.1 is heard. A button that was there from the start hears clicks 0.1 apart.
        var window = Show("""
            <window>
              <button name="next" size="400 200" />
              <button name="other" at="0 500" size="400 200" />
              <button name="close" size="100 100" />
            </window>
            """);
        List<string> hears = [];
        foreach (var button in window.GetComponentsInChildren<Button>()) button.Clicked.Add(() => hears.Add(button.Object.Name));
        // "close" and "next" both stand in the middle of the window, so "here" means either of
        // them. The places are kept as points because "close" is destroyed by its first click.
        var (here, other, next) = (PlaceOf(window), PlaceOf(window.Find("other")!), window.Find("next")!);
        window.Find("close")!.GetComponent<Button>()!.Clicked.Add(() => window.Find("close")!.Destroy());
        next.SetActive(false);
        float start = Clock.UnscaledTime;
        // The thousandth absorbs rounding in the summed clock, which could otherwise cost one more
        // step.
        void WaitUntil(float time) { while (Clock.UnscaledTime - start < time - 0.001f) Runtime.Step(); }
        foreach (string[] click in clicks.Split(", ").Select(static click => click.Split(' ')))
        {
            float time = float.Parse(click[0], System.Globalization.CultureInfo.InvariantCulture);
            // Comes before the wait, so "next" appears right after the previous click and not
            // exactly at its time. With 1 and clicks at 0.8 and 1.2 it stands there from shortly
            // after 0.8.
            if (time >= comes) next.SetActive(true);
            WaitUntil(time);
            // An unheard click only calls ClicksOn: no press, no release, and none of the two
            // steps that Tap takes.
            if (click[1] == "unheard") UiInput.ClicksOn(here);
            else Tap(click[1] == "here" ? here : other);
        }
        Assert.True(heard == string.Join(' ', hears), $"{player}: {string.Join(' ', hears)}");
    }

    [Fact]
    public void AButtonGivesWayAndComesBackToItsOwnSize()
    {
        var button = Show("""<window><button name="b" size="200 100" scale="2" /></window>""").Find("b")!;
        // Three presses follow each other before the button has recovered. If one took the
        // shrunken size for the button's own, the scale would end below 2.
        for (int press = 0; press < 3; press++)
        {
            UiInput.Press(PlaceOf(button));
            Runtime.Steps(2);
            Assert.True(button.LocalScale.X < 2);
            // Pressed again before it has come back.
            UiInput.Release(PlaceOf(button));
            Runtime.Steps(3);
        }
        Runtime.Steps(20);
        Assert.Equal(2, button.LocalScale.X, 0.001f);
    }

    /// <summary>
    /// One counter serves down, up and click, so a whole tap adds 3 and a missing or doubled call
    /// shows in the sum.
    /// </summary>
    sealed class Counter : Component, IPointerDown, IPointerUp, IPointerClick
    {
        public int Calls;
        public void OnPointerDown(PointerEvent e) => Calls++;
        public void OnPointerUp(PointerEvent e) => Calls++;
        public void OnPointerClick(PointerEvent e) => Calls++;
    }

    [Fact]
    public void AllComponentsOfTheNearestListenerHearATouchAndNobodyAbove()
    {
        var window = Show("""
            <window>
              <rect name="outer" size="500 500">
                <button name="b" size="200 100"><image name="icon" size="50 50" /></button>
              </rect>
            </window>
            """);
        var (outer, own) = (window.Find("outer")!.AddComponent<Counter>(), window.Find("outer/b")!.AddComponent<Counter>());
        int clicks = 0;
        own.GetComponent<Button>()!.Clicked.Add(() => clicks++);
        Tap(window.Find("outer/b/icon")!);
        // The icon hears nothing itself, so the tap climbs to "b", where both the Button (1 click)
        // and the Counter (3 calls) get it. It stops there, hence 0 for "outer".
        Assert.Equal((1, 3, 0), (clicks, own.Calls, outer.Calls));
    }

    [Fact]
    public void TypedTextGoesToTheFieldThatWasTapped()
    {
        var field = Show<TextField>("""<field size="400 100" maxlength="3"><text name="text" /><text name="placeholder">名字</text></field>""");
        string ended = "";
        field.EditEnded.Add(text => ended = text);
        Tap(field.Object);
        // Four characters meet a limit of three, so 头 is dropped. Left then puts the caret between
        // 火 and 车, and Backspace takes 火, which leaves 小车.
        foreach (char c in "小火车头") Platform.Input.Add(new(Platform.InputKind.Text, Rune: c));
        Platform.Input.Add(new(Platform.InputKind.Key, Key: Platform.Key.Left));
        Platform.Input.Add(new(Platform.InputKind.Key, Key: Platform.Key.Backspace));
        Runtime.Step();
        Assert.Equal("小车", field.Content);
        // A tap in front of the first character puts the caret there; brackets would act as tags.
        Tap(PlaceOf(field.Object) - new Vector2(150, 0));
        foreach (char c in "<大") Platform.Input.Add(new(Platform.InputKind.Text, Rune: c));
        Runtime.Step();
        // A tap in the corner, outside the field, ends the editing and so fills "ended".
        Tap(new Vector2(5, 5));
        Assert.Equal("大小车", ended);
        field.Content = "小";
        Tap(PlaceOf(field.Object) - new Vector2(150, 0)); // the first tap goes on behind what stands there
        Platform.Input.Add(new(Platform.InputKind.Text, Rune: '车'));
        Runtime.Step();
        Assert.Equal("小车", field.Content);
        // The field is being edited now, so this tap does move the caret to the front, and the
        // next one has to bring it back behind 车.
        Tap(PlaceOf(field.Object) - new Vector2(150, 0));
        Tap(PlaceOf(field.Object) + new Vector2(150, 0)); // behind the last one
        Platform.Input.Add(new(Platform.InputKind.Text, Rune: '头'));
        Runtime.Step();
        Assert.Equal("小车头", field.Content);
    }

    [Fact]
    public void AComposedWordIsShownAtTheCaretAndItsKeysSpareTheName()
    {
        var field = Show<TextField>("""<field size="400 100"><text name="text" /></field>""");
        var label = field.Object.Find("text")!.GetComponent<Text>()!;
        field.Content = "小头";
        field.Focus();
        // What the system tells, and what is seen and kept then.
        (string Told, string Shown, string Content)[] events =
        [
            ("key Left", "小头", "小头"),
            ("composes hu", "小hu头", "小头"),
            ("key Backspace", "小hu头", "小头"), // some systems tell of it although it was for the word
            ("composes h", "小h头", "小头"),
            ("key Return", "小h头", "小头"),
            ("composes ", "小头", "小头"),
            ("text 火车", "小火车头", "小火车头"),
            ("key Backspace", "小火头", "小火头"),
            ("composes h", "小火h头", "小火头"),
        ];
        // Left puts the caret between 小 and 头, where the unfinished word is shown without entering
        // Content. Keys are ignored until an empty composition ends the word, and after the text
        // has arrived Backspace works again and takes 车.
        foreach (var (told, shown, content) in events)
        {
            Tell(told);
            Runtime.Step();
            // The event is part of both tuples only so that a failure names the step.
            Assert.Equal((told, shown, content), (told, label.Content, field.Content));
        }
        // However he leaves the field, the unfinished word goes.
        foreach (Action leave in (Action[])[field.Blur, () => field.Object.SetActive(false)])
        {
            field.Focus();
            Tell("composes h");
            Runtime.Step();
            leave();
            // Needed after the second way of leaving, which switches the field off; after Blur the
            // field is active anyway.
            field.Object.SetActive(true);
            Assert.Equal("小火头", label.Content);
        }

        // Splits at the first space, so "composes " gives an empty text. The bytes end with a
        // zero, as SDL's C strings do, and are pinned only while Hear runs, so the pointer is not
        // valid after that.
        static unsafe void Tell(string told)
        {
            var (kind, what) = (told[..told.IndexOf(' ')], told[(told.IndexOf(' ') + 1)..]);
            fixed (byte* text = System.Text.Encoding.UTF8.GetBytes(what + '\0'))
                Platform.Events.Hear(kind switch
                {
                    "key" => new() { key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = KeyOf(what) } },
                    "text" => new() { text = new() { type = SDL_EventType.SDL_EVENT_TEXT_INPUT, text = text } },
                    _ => new() { edit = new() { type = SDL_EventType.SDL_EVENT_TEXT_EDITING, text = text } },
                });
        }

        // "Left" becomes SDLK_LEFT; a name that SDL's enum lacks throws.
        static SDL_Keycode KeyOf(string name) => Enum.Parse<SDL_Keycode>("SDLK_" + name.ToUpperInvariant());
    }

    [Fact]
    public void ADropDownListTakesTheTappedOption()
    {
        var choice = Show<Dropdown>("""<dropdown size="400 100"><text name="text" /></dropdown>""");
        choice.Options.AddRange(["一", "二", "三"]);
        Tap(choice.Object);
        // The first tap opened the list, whose entries are objects named after their options;
        // before it there would be nothing to find.
        Tap(World.Find("三")!);
        Assert.Equal(2, choice.Value);
        Assert.Equal("三", choice.Object.GetComponentInChildren<Text>()!.Content);
        // The open list is given two more steps to go before it is looked for.
        Runtime.Steps(2);
        Assert.Null(World.Find("options"));
    }
}
