using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.IO.Hashing;
using System.Reflection;
using System.Reflection.Emit;
using System.Text;

namespace ContentBuilder;

/// <summary>
/// A number that changes with the code that a recipe reaches and with the values that it was given; not with comments, and not with
/// the recipes beside it.
/// </summary>
public static class CodeStamp
{
    /// <param name="Text">The instructions, with names in place of the numbers that change from build to build.</param>
    sealed record Body(byte[] Text, IReadOnlyList<MethodBase> Calls);

    const BindingFlags OfInstances = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    static readonly Dictionary<short, OpCode> codes =
        typeof(OpCodes).GetFields().Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => code.Value);
    static readonly ConcurrentDictionary<MethodBase, Body> bodies = new();

    // These list all recipes. An asset says itself which of them it uses.
    static readonly Type[] catalogs = [typeof(Toys.ModelCatalog), typeof(SoundKit.Catalog)];
    static readonly Assembly[] own = [typeof(CodeStamp).Assembly, typeof(Engine.Runtime).Assembly];

    /// <param name="make">Only its code counts.</param>
    /// <param name="recipe">Texts, numbers, functions, and whatever is made of them.</param>
    public static ulong Of(Delegate make, object? recipe)
    {
        var hash = new XxHash64();
        var methods = new List<MethodBase> { make.Method };
        AddValue(recipe, hash, methods, new(ReferenceEqualityComparer.Instance));
        var seen = methods.ToHashSet();
        for (int i = 0; i < methods.Count; i++)
        {
            var body = bodies.GetOrAdd(methods[i], Read);
            hash.Append(body.Text);
            foreach (var called in body.Calls)
                if (seen.Add(called)) methods.Add(called);
        }
        return hash.GetCurrentHashAsUInt64();
    }

    static void AddValue(object? value, XxHash64 hash, List<MethodBase> methods, HashSet<object> seen)
    {
        if (value is null or string or IConvertible)
        {
            hash.Append(Encoding.UTF8.GetBytes(Convert.ToString(value, CultureInfo.InvariantCulture) + "\n"));
            return;
        }
        if (!value.GetType().IsValueType && !seen.Add(value)) return;
        if (value is Delegate function)
        {
            methods.Add(function.Method);
            if (function.Target != null) AddValue(function.Target, hash, methods, seen);
        }
        else if (value is IEnumerable list)
            foreach (object? item in list) AddValue(item, hash, methods, seen);
        else
            foreach (var field in value.GetType().GetFields(OfInstances)) AddValue(field.GetValue(value), hash, methods, seen);
    }

    static Body Read(MethodBase method)
    {
        var text = new MemoryStream();
        var calls = new List<MethodBase>();
        byte[] code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        var typeArguments = method.DeclaringType?.GetGenericArguments();
        var arguments = method.IsGenericMethod ? method.GetGenericArguments() : null;
        for (int at = 0; at < code.Length;)
        {
            int start = at;
            const int ofTwoBytes = 0xFE;
            short number = code[at++];
            if (number == ofTwoBytes) number = (short)(ofTwoBytes << 8 | code[at++]);
            var instruction = codes[number];
            int size = instruction.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + (4 * BitConverter.ToInt32(code, at)),
                _ => 4,
            };
            string? name = instruction.OperandType switch
            {
                OperandType.InlineString => method.Module.ResolveString(BitConverter.ToInt32(code, at)),
                OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineType or OperandType.InlineTok =>
                    Use(method.Module.ResolveMember(BitConverter.ToInt32(code, at), typeArguments, arguments)!, instruction, calls),
                OperandType.InlineSig => "",
                _ => null,
            };
            text.Write(code, start, name == null ? at - start + size : at - start);
            if (name != null) text.Write(Encoding.UTF8.GetBytes(name + "\n"));
            at += size;
        }
        return new(text.ToArray(), calls);
    }

    /// <summary>Returns the name of what an instruction mentions, and notes what code can run through it.</summary>
    static string Use(MemberInfo member, OpCode instruction, List<MethodBase> calls)
    {
        var type = member as Type ?? member.DeclaringType;
        if (type != null && own.Contains(type.Assembly) && !type.ContainsGenericParameters)
        {
            if (member is MethodBase method) calls.Add(method);
            if (member is not Type && type.TypeInitializer is { } first && !catalogs.Contains(type)) calls.Add(first);
            // Nobody can tell from here which of these is called through a base or an interface.
            if (instruction == OpCodes.Newobj)
                calls.AddRange(type.GetMethods(OfInstances | BindingFlags.DeclaredOnly).Where(m => m.IsVirtual));
        }
        // The compiler numbers the names that it makes up, so they change with their neighbours; their code is followed all the same.
        return type?.Name == "<PrivateImplementationDetails>" ? member.Name
            : $"{Given(type?.ToString())} {Given(member is MethodBase ? member.ToString() : member.Name)}";

        static string Given(string? name) => name == null || name.Contains('<') ? "" : name;
    }
}
