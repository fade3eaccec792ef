/*
 * Tests the layout of lists, labels and stretched elements, and the measuring and breaking of
 * text. Each test shows a window from XML and reads sizes or positions, often right after a change
 * and without a step between, so the values must be up to date whenever they are read. Positions
 * in lists are those of an element's centre, with y negative downwards.
 */
using System.Numerics;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class LayoutTests : UiTest
{
    const string NestedList = """
        <window>
          <column name="list" size="400 10" fitsheight="true" spacing="10" stretcheschildren="true">
            <row name="first" fitsheight="true"><rect name="low" size="50 30" /><rect name="high" size="50 70" /></row>
            <text name="story" font="40" fitsheight="true">这是一段很长的文字，它在四百个单位宽的列表里需要三行才能写完整，所以列表也会变高。</text>
            <rect name="last" size="10 20" />
          </column>
        </window>
        """;

    /// <summary>
    /// The rows start with the parent, the last child and a grandchild, since a size read early
    /// must not be kept from a layout that is only half done.
    /// </summary>
    [Theory]
    [InlineData("list")]
    [InlineData("list/last")]
    [InlineData("list/first/high")]
    public void SizesAreRightWhicheverElementIsReadFirst(string first)
    {
        var window = Show(NestedList);
        UiRect Rect(string path) => window.Find(path)!.GetComponent<UiRect>()!;
        // The value is dropped; the read itself matters, as it makes this element the first to be
        // asked.
        _ = Rect(first).Size;

        // The row has no size of its own: the column stretches it to 400, and its highest child
        // gives it 70.
        Assert.Equal(new Vector2(400, 70), Rect("list/first").Size);
        Assert.True(Rect("list/story").Height > 100, "the text needs several lines");
        Assert.Equal(70 + 10 + Rect("list/story").Height + 10 + 20, Rect("list").Height, 0.01f);
        // The last element is 20 high, so its centre lies 10 above the lower edge of the list.
        Assert.Equal(-(Rect("list").Height - 10), Rect("list/last").AnchoredPosition.Y, 0.01f);
    }

    [Fact]
    public void AListClosesTheGapInTheStepInWhichAChildGoes()
    {
        var window = Show("""
            <window>
              <column name="list" size="100 500" spacing="10">
                <rect name="a" size="10 100" />
                <rect name="b" size="10 100" />
                <rect name="c" size="10 100" />
              </column>
            </window>
            """);
        var c = window.Find("list/c")!.GetComponent<UiRect>()!;
        // Two elements of 100, two gaps of 10 and half of c's own height: 200 + 20 + 50 = 270.
        // Each one that goes takes 110 away.
        Assert.Equal(-270, c.AnchoredPosition.Y);
        window.Find("list/a")!.SetActive(false);
        Assert.Equal(-160, c.AnchoredPosition.Y);
        window.Find("list/b")!.Destroy();
        Assert.Equal(-50, c.AnchoredPosition.Y);
        // The third value is the space at the top, which pushes c from 50 down to 80.
        window.Find("list")!.GetComponent<LinearLayout>()!.Padding = new(0, 0, 30, 0);
        Assert.Equal(-80, c.AnchoredPosition.Y);
    }

    [Fact]
    public void ALabelShrinksSoThatItsIconStaysInTheButton()
    {
        var window = Show("""
            <window><row name="button" size="200 100" childalign="middlecenter" spacing="10">
              <rect name="icon" size="60 60" /><text name="label" font="50" wraps="false" fitswidth="true" shrinkstofit="true" size="10 60">领取</text>
            </row></window>
            """);
        var label = window.Find("button/label")!.GetComponent<Text>()!;
        float free = label.Rect.Width;
        Assert.Equal(label.PreferredWidth, free, 0.1f);
        label.Content = "领取全部奖励";
        // The button is 200 wide; less the icon's 60 and the gap of 10, 130 are left. The row is
        // then full, so the icon's centre is at 30.
        Assert.Equal(130, label.Rect.Width, 0.1f);
        Assert.Equal(30, window.Find("button/icon")!.GetComponent<UiRect>()!.AnchoredPosition.X, 0.1f);
        // The shrinking must not stick: with the short text the label returns to its first width.
        label.Content = "领取";
        Assert.Equal(free, label.Rect.Width, 0.1f);
    }

    [Fact]
    public void StretchedElementsFollowTheWindow()
    {
        var panel = Show("""<window><rect name="panel" anchor="stretch" offset="10 20 30 40" /></window>""").Find("panel")!.GetComponent<UiRect>()!;
        // The offsets take 10 + 30 from the width of 1080 and 20 + 40 from the height of 1920.
        Assert.Equal(new Vector2(1040, 1860), panel.Size);
        // Wider than the design: the height decides, and there is more room at the sides.
        Platform.Screen.Width = 1920;
        Runtime.Step();
        Assert.Equal(new Vector2(1880, 1860), panel.Size);
    }

    [Fact]
    public void ColouredAndSizedPartsCountWithTheirOwnSize()
    {
        var text = Show("""<window><text name="t" font="20" size="500 50" /></window>""").Find("t")!.GetComponent<Text>()!;
        text.Content = "中中中";
        float plain = text.PreferredWidth;
        text.Content = "中<size=40>中</size><color=#ff0000>中</color>";
        // The same glyph at double size counts twice, so the line measures 1 + 2 + 1 = 4 plain
        // glyphs; the colour adds nothing.
        Assert.Equal(plain / 3 * 4, text.PreferredWidth, 0.1f);
        // Not a tag: shown as it is.
        text.Content = "a<b";
        Assert.Equal(3, text.Layout.Runes.Count);
    }

    [Fact]
    public void CentredLinesEndWithAPhrase()
    {
        var text = Show("""<window><text name="t" font="20" size="340 100" /></window>""").Find("t")!.GetComponent<Text>()!;
        text.Content = "什么水果都能当炮弹，唯独不扔榴莲，他自己也怕。";
        // About 17 glyphs of 20 fit into 340, yet the break comes after the first comma, glyph 10
        // of 23, and not where the line is full.
        Assert.Equal(10, text.Layout.Lines[0].End);
        text.Content = "没有停顿的句子就从正中间断开不必计较"; // about equally long
        // With no punctuation to break at, the 18 glyphs are split into 9 and 9.
        Assert.Equal(9, text.Layout.Lines[0].End);
    }
}
