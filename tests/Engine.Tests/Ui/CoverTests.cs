/*
 * Tests when UiPainter.HidesScene reports that the interface covers the whole window. Each test
 * shows an XML layout with UiTest's Show, may then change the window, and asks for the result.
 */
using Engine.Platform;
using Engine.Ui;

namespace Engine.Tests.Ui;

/// <summary>What lies behind a whole window of one colour is not drawn.</summary>
public class CoverTests : UiTest
{
    /// <summary>
    /// The tag is left open so that the rows below can add attributes and close it themselves.
    /// </summary>
    const string Curtain = """<image name="curtain" anchor="stretch" color="#3A2BB4" """;

    /// <summary>
    /// Covering takes an active, unturned, unmasked image that reaches all edges with opaque
    /// colours. Reaching beyond the window is fine, but a gap of one unit or one translucent end of
    /// a gradient is enough to fail.
    /// </summary>
    [Theory]
    [InlineData(Curtain + "/>", true)]
    [InlineData(Curtain + """bottomcolor="#7D97FF" offset="-400 -400 -400 -400" />""", true)]
    [InlineData(Curtain + """bottomcolor="#7D97FF80" />""", false)]
    [InlineData(Curtain + """offset="0 1 0 0" />""", false)]
    [InlineData(Curtain + """offset="-400 -400 -400 -400" turn="5" />""", false)]
    [InlineData(Curtain + """active="false" />""", false)]
    [InlineData("""<image anchor="stretch" color="#2B23508C" />""", false)]
    [InlineData("<mask anchor=\"stretch\">" + Curtain + "/></mask>", false)]
    public void OnlyAWholeWindowOfOneColourHidesTheScene(string xml, bool hides)
    {
        Show($"""<rect anchor="stretch">{xml}</rect>""");
        Assert.Equal(hides, UiPainter.HidesScene());
    }

    [Fact]
    public void ASceneIsSeenAsSoonAsItsCurtainFades()
    {
        var window = Show($"""<rect anchor="stretch">{Curtain}/></rect>""");
        Assert.True(UiPainter.HidesScene());
        // Even a fade of one hundredth lets the scene through, and no step is needed for the
        // answer to change.
        window.GetOrAddComponent<CanvasGroup>().Alpha = 0.99f;
        Assert.False(UiPainter.HidesScene());
    }

    [Theory]
    [InlineData(1137, 653)]
    [InlineData(270, 502)]
    [InlineData(961, 1700)]
    public void ACurtainHidesTheSceneInAWindowOfAnyShape(int width, int height)
    {
        Show($"""<rect anchor="stretch">{Curtain}/></rect>""");
        (Screen.Width, Screen.Height) = (width, height);
        Runtime.Step();
        Assert.True(UiPainter.HidesScene());
    }
}
