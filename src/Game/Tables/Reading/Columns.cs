using System.Numerics;
using System.Runtime.CompilerServices;
using Engine;

namespace Game;

/// <summary>
/// Visits the columns of a row in file order. One visitor reads them, one writes them, one parses them from text:
/// a row names its columns once, so tables and their readers can't drift apart.
/// </summary>
public interface IColumns
{
    void Add(ref int value, [CallerArgumentExpression(nameof(value))] string name = "");
    void Add(ref float value, [CallerArgumentExpression(nameof(value))] string name = "");
    void Add(ref bool value, [CallerArgumentExpression(nameof(value))] string name = "");
    void Add(ref string value, [CallerArgumentExpression(nameof(value))] string name = "");
    void Add(ref Vector3 value, [CallerArgumentExpression(nameof(value))] string name = "");
    void Add(ref Color value, [CallerArgumentExpression(nameof(value))] string name = "");
    void Add(ref List<int> value, [CallerArgumentExpression(nameof(value))] string name = "");
    void Add(ref List<float> value, [CallerArgumentExpression(nameof(value))] string name = "");
    void Add(ref List<string> value, [CallerArgumentExpression(nameof(value))] string name = "");
    void Add(ref List<Vector3> value, [CallerArgumentExpression(nameof(value))] string name = "");
    void Add(ref List<List<int>> value, [CallerArgumentExpression(nameof(value))] string name = "");

    /// <summary>A rotation that is stored as angles in degrees.</summary>
    void Euler(ref Quaternion value, [CallerArgumentExpression(nameof(value))] string name = "");
}

/// <summary>One row of a table.</summary>
public abstract class ConfigItem
{
    public int id;

    /// <summary>Every column after the id.</summary>
    protected abstract void Columns(IColumns c);

    public void Visit(IColumns c)
    {
        c.Add(ref id);
        Columns(c);
    }

    public void Load(TableReader reader) => Visit(reader);
}
