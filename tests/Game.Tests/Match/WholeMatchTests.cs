using Balance;

namespace Game.Tests.Match;

public class WholeMatchTests
{
    const int Matches = 48;

    static string Root(string folder) => File.Exists(Path.Combine(folder, "Quartzbay.slnx")) ? folder : Root(Path.GetDirectoryName(folder)!);

    /// <summary>The shipped game, played by its own drivers in every arena and at every level.</summary>
    [Fact]
    public void MatchesEndByThemselvesAndLeaveNothingBehind()
    {
        string content = Path.Combine(Root(AppContext.BaseDirectory), "build", "content");
        Assert.True(Directory.Exists(content), "the game's files are not built yet: ./test does it");
        var figures = Series.Play(content, Matches, 0, 9);
        Assert.Empty(figures.Errors);
        Assert.Equal((Matches, 0), (figures["matches"], figures["without an end"]));
        Assert.InRange(figures["seconds"] / Matches, 60, 120);
        Assert.InRange(figures["stuck"], 0, Matches / 10);
        // Whoever never picked anybody up, fought, fled, mended his car or left breaking ground would still come to an end.
        double driven = figures.Names.Where(static name => name.StartsWith("behaviour ", StringComparison.Ordinal)).Sum(name => figures[name]);
        Assert.All((string[])["PickPeople", "Attack", "Escape", "Fix", "HideBorder"], name => Assert.InRange(figures["behaviour " + name] / driven, 0.01, 0.4));
        Assert.Equal(10, figures.Names.Count(name => name.StartsWith("scene ", StringComparison.Ordinal)));
        Assert.InRange(figures["objects after all matches"], 1, figures["objects after two matches"] * 1.5);
    }
}
