/*
 * Gives readable names to lettered fields of the partial classes for boxes, rewards and player
 * data. The properties keep no state of their own: reads and writes go straight to the fields,
 * with EBoxSource cast to and from int.
 */
namespace Game;

/// <summary>
/// Stored as a number, so changing the order changes what stored values mean.
/// </summary>
public enum EBoxSource { None, Battle, Dig, Cup, DuckMaster, Online, Offline, Hang_up }

/// <summary>A treasure box. An empty one has the id -1; one without time left is ready to open.</summary>
public sealed partial class BoxInfo
{
    public int BoxId { get => A; set => A = value; }
    public float Countdown { get => B; set => B = value; }
    public EBoxSource Source { get => (EBoxSource)C; set => C = (int)value; }

    public static BoxInfo Empty() => new() { A = -1, B = -1 };

    internal void Set(int id, float seconds, EBoxSource source) => (A, B, C) = (id, seconds, (int)source);
}

public sealed partial class RewardInfo
{
    public int id => A;
    public bool isReceive { get => B; set => B = value; }
}

public sealed partial class GameData
{
    public int cup { get => G; set => G = value; }
    public int historyHighestCup { get => Yy; set => Yy = value; }
    public int gold { get => D; set => D = value; }
    public int diamond { get => I; set => I = value; }
}
