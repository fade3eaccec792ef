namespace Game;

/// <summary>The cave where boxes are dug out and opened.</summary>
public sealed partial class BoxCaveEntity : HomeRoom;
