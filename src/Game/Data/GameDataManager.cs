namespace Game;

/// <summary>The player's progress.</summary>
public sealed class GameDataManager
{
    public int cup { get; set; }
    public int historyHighestCup { get; set; }
    public bool isNewPlayer { get; set; }

    // The player's groups in the A/B tests, kept with the progress.
    public EABTest BoxABTest { get; set; }
    public EABTest AIABTest { get; set; }
    public EABTest BoxOutputABTest { get; set; }
    public EABTest InsertABTest { get; set; }
}
