namespace Game;

public enum EBoxSource { None, Battle, Dig, Cup, DuckMaster, Online, Offline, Hang_up }

/// <summary>A treasure box. An empty one has the id -1; one without time left is ready to open.</summary>
public sealed partial class BoxInfo
{
    public EBoxSource Source { get => (EBoxSource)SourceNumber; set => SourceNumber = (int)value; }
    public bool IsEmpty => BoxId == -1;
    public bool IsReady => Countdown <= 0;

    public static BoxInfo Empty() => new() { BoxId = -1, Countdown = -1 };

    /// <summary>Analytics tells boxes of matches from dug ones; all others are one kind to it.</summary>
    internal static int ReportedSource(EBoxSource source) => source is EBoxSource.Battle or EBoxSource.Dig ? (int)source : 3;

    internal void Set(int id, float seconds, EBoxSource source) => (BoxId, Countdown, SourceNumber) = (id, seconds, (int)source);
}
