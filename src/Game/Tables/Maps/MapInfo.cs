using System.Numerics;
using System.Runtime.CompilerServices;

namespace Game;

/// <summary>What the records of map files hold beyond the columns of tables.</summary>
public interface IMapColumns : IColumns
{
    void Add(ref Quaternion value, [CallerArgumentExpression(nameof(value))] string name = "");
    void Add(ref Vector4 value, [CallerArgumentExpression(nameof(value))] string name = "");
    void Add(ref List<List<Vector3>> value, [CallerArgumentExpression(nameof(value))] string name = "");
    void Add<T>(ref List<T> value, [CallerArgumentExpression(nameof(value))] string name = "") where T : IMapRecord, new();
}

public interface ILoader
{
    void Load(TableReader reader);
}

public interface IWriter
{
    void Write(TableWriter writer);
}

public interface IMapRecord : ILoader, IWriter
{
    /// <summary>The fewest bytes that it takes.</summary>
    static abstract int Size { get; }

    void Columns(IMapColumns c);
}

/// <summary>What the level editor placed in a scene.</summary>
public sealed class MapInfo : IMapRecord
{
    public Vector3 mapScale = Vector3.One; // as the editor saw it; not applied
    public Quaternion mapRotation = Quaternion.Identity; // as the editor saw it; not applied
    public List<MapTransformInfo> robotPos = []; // where cars start, one car each
    public List<MapItemInfo> items = []; // props
    public string texturePath = ""; // one texture for all props; blank for none
    public List<List<Vector3>> normalPaths = []; // guide loops of the computer-driven cars, closed
    public List<List<Vector3>> continuePaths = []; // open guide lines, two or more points each

    public static int Size => 45;

    public void Columns(IMapColumns c)
    {
        c.Add(ref mapScale); c.Add(ref mapRotation); c.Add(ref robotPos); c.Add(ref items);
        c.Add(ref texturePath); c.Add(ref normalPaths); c.Add(ref continuePaths);
    }

    public void Load(TableReader reader) => Columns(reader);
    public void Write(TableWriter writer) => Columns(writer);
}

public struct MapTransformInfo() : IMapRecord
{
    public Vector3 pos;
    public Vector3 scale = Vector3.One;
    public Quaternion rot = Quaternion.Identity;

    public MapTransformInfo(TableReader reader) : this() => Load(reader);

    public static int Size => 40;

    public void Columns(IMapColumns c)
    {
        c.Add(ref pos); c.Add(ref scale); c.Add(ref rot);
    }

    public void Load(TableReader reader) => Columns(reader);
    public void Write(TableWriter writer) => Columns(writer);
}

public struct MapItemInfo() : IMapRecord
{
    public int itemId; // ItemConfig
    public bool initRigidbody; // starts with its physics body active
    public MapTransformInfo transformInfo = new();
    public Vector4 uv; // the part of the shared texture that it shows: x, y, width, height

    public MapItemInfo(TableReader reader) : this() => Load(reader);

    public static int Size => 61;

    public void Columns(IMapColumns c)
    {
        c.Add(ref itemId); c.Add(ref initRigidbody);
        transformInfo.Columns(c);
        c.Add(ref uv);
    }

    public void Load(TableReader reader) => Columns(reader);
    public void Write(TableWriter writer) => Columns(writer);
}
