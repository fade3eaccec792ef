namespace Game;

/// <summary>The player's progress.</summary>
public sealed class GameDataManager
{
    public int cup { get; set; }
    public int historyHighestCup { get; set; }
    public bool isNewPlayer { get; set; }

    // The player's groups in the A/B tests, kept with the progress.
    public int BoxABTest { get; set; }
    public int AIABTest { get; set; }
    public int BoxOutputABTest { get; set; }
    public int InsertABTest { get; set; }
}
