/*
 * Checks how a window's XML becomes objects: its values fill the fields of the window's class, its
 * paths become references, its calls reach methods, and mistakes are reported with their place.
 * SampleWindow is the class that the XML names, and the constructor registers its assembly so that
 * the name is found. Most tests build through Show, while the one for mistakes calls
 * WindowFile.Check directly. The last test measures that a window at rest allocates no memory.
 */
using System.Xml.Linq;
using Engine.Ui;

namespace Engine.Tests.Ui;

/// <summary>
/// The XML reaches the private fields by name; the properties only let the tests read what arrived.
/// </summary>
public sealed class SampleWindow : Component
{
    // Set by the window's file only.
#pragma warning disable CS0649, IDE0044
    SceneObject? body;
    /// <summary>
    /// Filled from the value "labels", without the underscore. Its paths are separated by spaces,
    /// so "panel/one two" gives two texts in that order.
    /// </summary>
    Text[] _labels = [];
    int level;
#pragma warning restore CS0649, IDE0044
    public int Level => level;
    public SceneObject? Body => body;
    public Text[] Labels => _labels;
    public int Closed { get; private set; }
    /// <summary>
    /// Found by the name in the button's "calls", so renaming it breaks the XML and not the build.
    /// </summary>
    public void OnCloseClick() => Closed++;
}

public sealed class WindowFileTests : UiTest
{
    static readonly string file = """
        <window class="SampleWindow" level="3" body="panel" labels="panel/one two">
          <rect name="panel"><text name="one">1</text></rect><text name="two">2</text><button name="close" at="0 500" calls="OnCloseClick" />
        </window>
        """;

    /// <summary>
    /// Runs before each test, since xUnit makes a new instance for each, and after the base
    /// constructor has set up the canvas.
    /// </summary>
    public WindowFileTests() => KnownTypes.Register(typeof(SampleWindow).Assembly);

    [Fact]
    public void EachCopyOfAWindowRefersToItsOwnElements()
    {
        var first = Show(file);
        first.Find("two")!.GetComponent<Text>()!.Content = "changed";
        // The third window is a copy of one already shown. Its references must lead into itself,
        // which Same would disprove if they still led to the first.
        foreach (var window in new[] { first, Show(file), first.Copy(Root) })
        {
            var sample = window.GetComponent<SampleWindow>()!;
            Assert.Equal(3, sample.Level);
            Assert.Same(window.Find("panel"), sample.Body);
            Assert.Equal([window.Find("panel/one"), window.Find("two")], sample.Labels.Select(label => label.Object));
        }
    }

    [Fact]
    public void AButtonCallsTheMethodOfItsWindow()
    {
        var window = Show(file);
        Tap(window.Find("close")!);
        Assert.Equal(1, window.GetComponent<SampleWindow>()!.Closed);
    }

    /// <summary>
    /// The expected text is only the start of the message, so a row may stop before a list of
    /// permitted values. It begins with the path of the faulty element: "b" inside "a" is reported
    /// as "a/b".
    /// </summary>
    [Theory]
    [InlineData("""<window><rect name="a"><image name="b" siez="10 10" /></rect></window>""", "a/b: nothing here has a value 'siez'")]
    [InlineData("""<window><image name="b" size="10" /></window>""", "b: '10' should be 2 numbers")]
    [InlineData("""<window><text name="t" align="centre" /></window>""", "t: 'centre' is none of UpperLeft")]
    [InlineData("""<window><picture /></window>""", "picture: <picture> is neither an element nor a style")]
    [InlineData("""<window class="SampelWindow" />""", "there is no class")]
    [InlineData("""<window class="SampleWindow" body="pannel"><rect name="panel" /></window>""", "SampleWindow wants 'pannel', which is not there")]
    [InlineData("""<window class="SampleWindow"><rect name="a"><button name="b" calls="OnClose" /></rect></window>""",
        "a/b: calls 'OnClose', which no class above it has")]
    [InlineData("""<window class="SampleWindow"><scroll name="s" calls="OnCloseClick" /></window>""",
        "s: calls 'OnCloseClick'")] // a scroll view hands its place over
    public void MistakesAreToldWithTheirPlace(string xml, string message) =>
        Assert.StartsWith(message, Assert.Throws<InvalidDataException>(() => WindowFile.Check(XElement.Parse(xml))).Message);

    [Theory]
    [InlineData("""anchor="stretch-top" pivot="0 1" at="10 20" size="-30 40" min="2" max="8" value="5" """)]
    [InlineData("""value="5" max="8" min="2" size="-30 40" at="10 20" pivot="0 1" anchor="stretch-top" """)]
    [InlineData("""value="5" max="8" min="2" offset="10 -20 20 -20" pivot="0 1" anchor="stretch-top" """)]
    public void TheOrderOfAnElementsValuesDoesNotCount(string values)
    {
        var slider = Show($"<window><slider name='one' {values}/></window>").Find("one")!;
        var rect = slider.GetComponent<UiRect>()!;
        // The third row gives insets instead of size and place: 10 and 20 at the sides make a
        // width of -30, and -20 twice makes a height of 40. The value 5 also has to survive being
        // read before its range of 2 to 8.
        Assert.Equal((new(10, 20), new(-30, 40), 5), (rect.AnchoredPosition, rect.SizeDelta, slider.GetComponent<Slider>()!.Value));
    }

    [Fact]
    public void AWaitingWindowAllocatesNothing()
    {
        // The column, the texts and the looping clip keep layout and animation present during the
        // measurement.
        Show("""
            <window>
              <column size="300 300"><text name="a">一二三</text><button name="b" size="50 50" /></column>
              <rect name="pulse">
                <clip name="c" first="true" loop="true"><track what="scale" keys="0:1 0.5:1.1 1:1" /></clip>
              </rect>
            </window>
            """);
        // Lets work that is done only once, such as the first layout, happen before the count
        // begins.
        Runtime.Steps(10);
        // Counts this thread alone, so what other threads allocate doesn't disturb the result.
        long before = GC.GetAllocatedBytesForCurrentThread();
        Runtime.Steps(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
