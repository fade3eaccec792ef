namespace Game;

/// <summary>The old man who digs for boxes.</summary>
public sealed partial class ShowBoxOldManPlayerEntity(SoldierConfigItem scfg) : ShowBoxPlayerEntity(scfg);
