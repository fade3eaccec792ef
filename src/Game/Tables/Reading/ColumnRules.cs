namespace Game;

// What a column must hold. The content builder refuses tables that break these rules; the running game never looks at them.

/// <summary>Every number is the id of a row in another table; 0 and below stand for none.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class LinkAttribute<TTable> : Attribute, ILink where TTable : IBaseConfig
{
    public Type Table => typeof(TTable);
    public int Entry { get; init; } = -1;
}

public interface ILink
{
    Type Table { get; }

    /// <summary>In a list of lists, which entry of each inner list is the id; -1 for all.</summary>
    int Entry { get; }
}

/// <summary>The text is part of an asset path; an empty one stands for none. Texts that begin with "data/" are always checked.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AssetAttribute(string path) : Attribute
{
    public string Path { get; } = path;
}

/// <summary>The text names a sprite of an atlas.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SpriteAttribute : Attribute;

/// <summary>The text names a sound clip.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SoundAttribute : Attribute;

/// <summary>Greater than 0, and so is every entry of a list: something is divided by it, or would never end.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class PositiveAttribute : Attribute;

/// <summary>A lower and an upper bound.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class BoundsAttribute : Attribute;

[AttributeUsage(AttributeTargets.Field)]
public sealed class AtLeastAttribute(int entries) : Attribute
{
    public int Entries { get; } = entries;
}
