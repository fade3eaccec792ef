/*
 * Nests the records of a chapter: a chapter holds missions, a mission holds enemies. Load and
 * Write of each record run the same Columns method, so the order of its Add calls is the file
 * layout, and swapping two calls or adding one changes how existing files are read.
 */
using System.Numerics;

namespace Game;

// Chapters are made by the level editor beside its maps. No match uses them yet.

public sealed class ChapterInfo : IMapRecord
{
    public Vector3 startPosition, endPosition, captainBornPosition, playerBornPosition, cameraStartPosition, cameraEndPosition, celebratePosition;
    public List<MissionInfo> missions = [];

    /// <summary>
    /// Seven vectors of 12 bytes make 84, and an empty list still takes 4 for its count: 88.
    /// </summary>
    public static int Size => 88;

    public void Columns(IMapColumns c)
    {
        c.Add(ref startPosition); c.Add(ref endPosition); c.Add(ref captainBornPosition); c.Add(ref playerBornPosition);
        c.Add(ref cameraStartPosition); c.Add(ref cameraEndPosition); c.Add(ref celebratePosition); c.Add(ref missions);
    }

    public void Load(TableReader reader) => Columns(reader);
    public void Write(TableWriter writer) => Columns(writer);
}

public struct MissionInfo() : IMapRecord
{
    public Vector3 startPosition, endPosition, captainPosition, playerPosition, cameraPosition;
    public bool hasDucker;
    public MapTransformInfo ducker; // in the file only when there is one
    public List<EnemyInfo> enemies = [];

    /// <summary>
    /// Chaining to this() runs the field initialisers first, so enemies is a list before Load fills
    /// it.
    /// </summary>
    public MissionInfo(TableReader reader) : this() => Load(reader);

    /// <summary>
    /// Five vectors (60), the flag (1) and an empty list (4); the 40 bytes of the optional ducker
    /// are left out, since this is the minimum.
    /// </summary>
    public static int Size => 65;

    public void Columns(IMapColumns c)
    {
        c.Add(ref startPosition); c.Add(ref endPosition); c.Add(ref captainPosition); c.Add(ref playerPosition); c.Add(ref cameraPosition);
        c.Add(ref hasDucker);
        // The flag must be added before this test: while loading, it has only just been read.
        if (hasDucker) ducker.Columns(c);
        c.Add(ref enemies);
    }

    public void Load(TableReader reader) => Columns(reader);
    public void Write(TableWriter writer) => Columns(writer);
}

public struct EnemyInfo : IMapRecord
{
    public int enemyId;
    public MapTransformInfo tranInfo;

    public EnemyInfo(TableReader reader) : this() => Load(reader);

    /// <summary>
    /// The id takes 4 bytes and the transform 40.
    /// </summary>
    public static int Size => 44;

    public void Columns(IMapColumns c)
    {
        c.Add(ref enemyId);
        tranInfo.Columns(c);
    }

    public void Load(TableReader reader) => Columns(reader);
    public void Write(TableWriter writer) => Columns(writer);
}
