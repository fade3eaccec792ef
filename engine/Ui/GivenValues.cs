/*
 * Fills members of components from the text of a window file by reflection, and finds the methods
 * that such a file names. Set looks up the member, converts the text to its type and writes it;
 * references to other elements are put into a list of actions, which the caller has to run with
 * the window's root once all elements exist. Members that a component does not copy itself are
 * noted in its GivenValues, and Copy later transfers them to a duplicate. Text that cannot be
 * converted throws, whereas an unknown member gives false and an unknown method null.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Engine.Ui;

/// <summary>
/// The fields and properties of a component that a window file sets by name, whatever their visibility. A value that is an object or
/// a component names an element of the same window by its path.
/// </summary>
sealed class GivenValues
{
    const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.IgnoreCase;

    /// <summary>
    /// What Copy has to transfer, noted by Set.
    /// </summary>
    readonly List<MemberInfo> members = [];

    /// <summary>Also "_name" for "name", and private fields of base classes.</summary>
    static MemberInfo? Find(Type type, string name)
    {
        // Goes up class by class, because reflection on a derived type leaves out private fields
        // of its bases. The nearest class wins, and within one a writable property comes before a
        // field. Component itself is not searched.
        for (var at = type; at != null && at != typeof(Component); at = at.BaseType)
        {
            if (at.GetProperty(name, Any | BindingFlags.DeclaredOnly) is { CanWrite: true } property) return property;
            var field = at.GetField(name, Any | BindingFlags.DeclaredOnly) ?? at.GetField("_" + name, Any | BindingFlags.DeclaredOnly);
            if (field is { IsInitOnly: false }) return field;
        }
        return null;
    }

    static Type TypeOf(MemberInfo member) => member is PropertyInfo p ? p.PropertyType : ((FieldInfo)member).FieldType;
    static object? Read(MemberInfo member, object from) => member is PropertyInfo p ? p.GetValue(from) : ((FieldInfo)member).GetValue(from);

    static void Write(MemberInfo member, object into, object? value)
    {
        if (member is PropertyInfo p) p.SetValue(into, value);
        else ((FieldInfo)member).SetValue(into, value);
    }

    /// <summary>False when the component has no such value. References wait in <paramref name="later"/> until the whole window is there.</summary>
    public static bool Set(Component component, string name, string value, List<Action<SceneObject>> later)
    {
        if (Find(component.GetType(), name) is not { } member) return false;
        var type = TypeOf(member);
        // For a list its items decide whether it holds references, so a list of components waits
        // as a single component does.
        var item = ItemOf(type) ?? type;
        bool refers = item == typeof(SceneObject) || item.IsAssignableTo(typeof(Component));
        // The path is resolved only when this action runs, so a wrong one throws then and not in
        // Set.
        if (refers) later.Add(root => Write(member, component, Convert(value, type, path => Reference(component, root, path, item))));
        else Write(member, component, Convert(value, type, null));
        // The engine's own components copy their settings themselves.
        if (refers || component.GetType().Assembly != typeof(GivenValues).Assembly) (component.given ??= new()).members.Add(member);
        return true;
    }

    public void Copy(Component from, Component to, CopyMap map)
    {
        foreach (var member in members)
        {
            object? value = Read(member, from);
            // A list of reference types is rebuilt, so that source and duplicate do not share one
            // and each item goes through the map by itself.
            if (value is IList list && ItemOf(TypeOf(member)) is { IsValueType: false } item)
            {
                var copy = NewList(TypeOf(member), item, list.Count);
                for (int i = 0; i < list.Count; i++) Put(copy, i, map.Find(list[i]));
                value = copy;
            }
            Write(member, to, map.Find(value));
        }
    }

    /// <summary>What an array or a list holds; none for other types.</summary>
    static Type? ItemOf(Type type)
    {
        if (type.IsArray) return type.GetElementType();
        bool isList = type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);
        return isList ? type.GetGenericArguments()[0] : null;
    }

    /// <summary>
    /// An array has its full length from the start and a list is empty. Put therefore assigns to
    /// the one and appends to the other, and callers must go through the places in order from 0.
    /// </summary>
    static IList NewList(Type type, Type item, int count) => type.IsArray ? Array.CreateInstance(item, count) : (IList)Activator.CreateInstance(type)!;

    static void Put(IList list, int at, object? value)
    {
        if (list.IsFixedSize) list[at] = value;
        else list.Add(value);
    }

    static object Reference(Component component, SceneObject root, string path, Type type)
    {
        // The nearest meaning wins: the component's own object for ".", then a path from there,
        // then one from the root, then a search through the whole window.
        var found = (path == "." ? component.Object : component.Object.Find(path)) ?? root.Find(path) ?? root.FindDeep(path)
            ?? throw new InvalidDataException($"{component.GetType().Name} wants '{path}', which is not there");
        if (type == typeof(SceneObject)) return found;
        return found.Components.FirstOrDefault(type.IsInstanceOfType)
            ?? throw new InvalidDataException($"{component.GetType().Name} wants a {type.Name} on '{path}'");
    }

    static object? Convert(string value, Type type, Func<string, object>? reference)
    {
        // An optional value is written like a plain one.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (ItemOf(type) is { } item)
        {
            // Splits at blanks and commas alike, so "1 2,3" gives three items and no item can
            // contain either sign.
            var parts = value.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
            var list = NewList(type, item, parts.Length);
            for (int i = 0; i < parts.Length; i++) Put(list, i, Convert(parts[i], item, reference));
            return list;
        }
        // Stands behind the list branch, so that each path in a list is looked up by itself.
        if (reference != null) return reference(value);
        // A backslash followed by n in the file becomes a line break.
        if (type == typeof(string)) return value.Replace("\\n", "\n");
        if (type == typeof(float)) return Number(value);
        if (type == typeof(int)) return int.Parse(value, CultureInfo.InvariantCulture);
        if (type == typeof(bool)) return bool.Parse(value);
        if (type == typeof(Color)) return Color.TryParse(value, out var color) ? color : throw new InvalidDataException($"'{value}' is no colour");
        if (type == typeof(Vector2)) return Pair(value);
        if (type == typeof(Vector3)) { var v = Numbers(value, 3); return new Vector3(v[0], v[1], v[2]); }
        if (type == typeof(Vector4)) { var v = Numbers(value, 4); return new Vector4(v[0], v[1], v[2], v[3]); }
        if (type.IsEnum)
            return Enum.TryParse(type, value, ignoreCase: true, out object? choice) ? choice
                : throw new InvalidDataException($"'{value}' is none of {string.Join(", ", Enum.GetNames(type))}");
        if (type == typeof(Sprite)) return WindowImporter.FindSprite(value);
        if (type == typeof(Texture)) return WindowImporter.FindTexture(value);
        throw new InvalidDataException($"a {type.Name} cannot be written as text");
    }

    /// <summary>
    /// The invariant culture keeps "0.5" the same number whatever the system's language.
    /// </summary>
    public static float Number(string value) =>
        float.TryParse(value, CultureInfo.InvariantCulture, out float number) ? number : throw new InvalidDataException($"'{value}' is no number");

    public static Vector2 Pair(string value)
    {
        var v = Numbers(value, 2);
        return new(v[0], v[1]);
    }

    public static float[] Numbers(string value, int count)
    {
        var numbers = value.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // The count must match exactly: "1 2" throws where three are wanted.
        return numbers.Length == count ? [.. numbers.Select(Number)] : throw new InvalidDataException($"'{value}' should be {count} numbers");
    }

    /// <summary>What a button in a window file calls.</summary>
    public static T? Method<T>(Component from, string name) where T : Delegate
    {
        var method = FindMethod<T>(from, name);
        if (method == null) Log.Error($"{from.Object.Name}: nothing above it has a method {name}");
        return method;
    }

    /// <summary>The method of that name on the nearest component above that has one.</summary>
    public static T? FindMethod<T>(Component from, string name) where T : Delegate
    {
        // The delegate's own parameters choose the overload: Action finds a method without any,
        // Action<Vector2> one that takes a Vector2.
        var parameters = typeof(T).GetMethod("Invoke")!.GetParameters().Select(p => p.ParameterType).ToArray();
        // Begins at the component's own object, so a method there hides one of the same name
        // further up. Unlike member names, method names must match in case.
        for (var o = from.Object; o != null; o = o.Parent)
            foreach (var c in o.Components)
                if (c.GetType().GetMethod(name, Any & ~BindingFlags.IgnoreCase, parameters) is { } method) return method.CreateDelegate<T>(c);
        return null;
    }
}
