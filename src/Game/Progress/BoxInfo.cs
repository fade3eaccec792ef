namespace Game;

public enum EBoxSource { None, Battle, Dig, Cup, DuckMaster, Online, Offline, Hang_up }

/// <summary>A treasure box. An empty one has the id -1; one without time left is ready to open.</summary>
public sealed partial class BoxInfo
{
    public EBoxSource Source { get => (EBoxSource)SourceNumber; set => SourceNumber = (int)value; }

    public static BoxInfo Empty() => new() { BoxId = -1, Countdown = -1 };

    internal void Set(int id, float seconds, EBoxSource source) => (BoxId, Countdown, SourceNumber) = (id, seconds, (int)source);
}
