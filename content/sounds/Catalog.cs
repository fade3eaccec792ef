namespace SoundKit;

/// <summary>Every sound and song of the game by name.</summary>
public static class Catalog
{
    /// <summary>Short sounds; the table of sounds names them.</summary>
    public static readonly IReadOnlyList<(string Name, Func<Clip> Make)> Sounds =
        [.. Interface.All, .. Cars.All, .. Weapons.All, .. Crew.All, .. Crew.Digger, .. Shows.All];

    /// <summary>Songs, in seamless loops; the names are those that the code and the table of scenes ask for.</summary>
    public static readonly IReadOnlyList<(string Name, Func<Clip> Make)> Music =
    [
        ("home01", Home.Song01),
        ("homebox01", Cave.Song01),
        ("battle01", Battle.Song01),
        ("battle02", Battle.Song02),
        ("homecar01", Workshop.Waiting),
        ("homecar02", Workshop.Repairing),
        ("heirentaiguan", Workshop.SpedUp),
        ("homecharacter01", Merge.Waiting),
        ("homecharacter02", Merge.Running),
    ];
}
