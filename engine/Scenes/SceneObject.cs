using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Engine;

/// <summary>A named place in the scene with children and components. Its place, rotation and scale are in SceneObject.Placement.cs.</summary>
public sealed partial class SceneObject
{
    readonly List<SceneObject> children = [];
    readonly List<Component> components = [];
    SceneObject? parent;
    bool activeSelf = true, isActive;
    internal bool isBeingBuilt;
    internal int rootSlot = -1;

    public string Name;
    public int Layer;
    public string Tag = "";

    /// <summary>A template lives outside the scene: its components never run, it is only copied.</summary>
    public bool IsTemplate { get; }

    /// <summary>True from the moment the removal was asked for; the object really goes at the end of the step.</summary>
    public bool IsDestroyed { get; private set; }

    /// <summary>Survives scene changes, with all its children.</summary>
    public bool IsKept { get; private set; }

    public SceneObject? Parent => parent;
    public IReadOnlyList<SceneObject> Children => children;
    public int ChildCount => children.Count;
    public IReadOnlyList<Component> Components => components;
    public SceneObject Root => parent == null ? this : parent.Root;

    public SceneObject(string name = "object", SceneObject? parent = null, bool template = false)
    {
        Name = name;
        IsTemplate = template || parent is { IsTemplate: true };
        if (parent != null)
        {
            this.parent = parent;
            parent.children.Add(this);
            isBeingBuilt = parent.isBeingBuilt;
        }
        else if (!IsTemplate) World.AddRoot(this);
        isActive = !IsTemplate && (parent == null || parent.isActive);
    }

    /// <summary>Own switch; the object is active only when all its parents are, too.</summary>
    public bool ActiveSelf
    {
        get => activeSelf;
        set
        {
            if (activeSelf == value) return;
            activeSelf = value;
            RefreshActive();
        }
    }

    /// <summary>Switched on, together with all its parents.</summary>
    public bool IsActive => isActive;

    public void SetActive(bool active) => ActiveSelf = active;

    /// <summary>An element of the interface that comes, goes or changes its order makes its neighbours move.</summary>
    void LayOutAnew() { if (poser is Ui.UiRect) Ui.UiRect.Changes++; }

    void RefreshActive()
    {
        LayOutAnew();
        bool now = activeSelf && !IsTemplate && !IsDestroyed && (parent == null || parent.isActive);
        if (now == isActive) return;
        isActive = now;
        for (int i = 0; i < components.Count; i++) components[i].Refresh();
        for (int i = 0; i < children.Count; i++) children[i].RefreshActive();
    }

    // ---- components

    public T AddComponent<T>() where T : Component, new() => (T)AddComponent(new T());

    /// <summary>Adds a component that was made elsewhere; its creation hook runs inside this call.</summary>
    public Component AddComponent(Component component)
    {
        component.Attach(this);
        components.Add(component);
        component.Refresh();
        return component;
    }

    public T? GetComponent<T>() where T : class
    {
        foreach (var c in components)
            if (c is T found && !c.IsDestroyed) return found;
        return null;
    }

    public T GetOrAddComponent<T>() where T : Component, new() => GetComponent<T>() ?? AddComponent<T>();

    /// <summary>The first of a kind in this object and its descendants, itself first.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = true) where T : class
    {
        if (!includeInactive && !isActive) return null;
        if (GetComponent<T>() is { } own) return own;
        foreach (var child in children)
            if (child.GetComponentInChildren<T>(includeInactive) is { } found) return found;
        return null;
    }

    public T? GetComponentInParent<T>() where T : class
    {
        for (var o = this; o != null; o = o.parent)
            if (o.GetComponent<T>() is { } found) return found;
        return null;
    }

    public List<T> GetComponentsInChildren<T>(bool includeInactive = true) where T : class
    {
        var found = new List<T>();
        GetComponentsInChildren(found, includeInactive);
        return found;
    }

    public void GetComponentsInChildren<T>(List<T> into, bool includeInactive = true) where T : class
    {
        if (!includeInactive && !isActive) return;
        foreach (var c in components)
            if (c is T match && !c.IsDestroyed) into.Add(match);
        foreach (var child in children) child.GetComponentsInChildren(into, includeInactive);
    }

    internal void Detach(Component component) => components.Remove(component);

    // ---- the tree

    public SceneObject GetChild(int index) => children[index];

    /// <summary>A child by name or by a path "a/b/c", inactive ones too.</summary>
    public SceneObject? Find(string path)
    {
        var at = this;
        foreach (var part in path.AsSpan().Split('/'))
        {
            var name = path.AsSpan(part);
            if (at.FindChild(name) is not { } next) return null;
            at = next;
        }
        return at;
    }

    SceneObject? FindChild(ReadOnlySpan<char> name)
    {
        foreach (var child in children)
            if (name.SequenceEqual(child.Name) && !child.IsDestroyed) return child;
        return null;
    }

    /// <summary>The first object with exactly this name in the whole subtree, itself first, children in order.</summary>
    public SceneObject? FindDeep(string name)
    {
        if (IsDestroyed) return null;
        if (Name == name) return this;
        foreach (var child in children)
            if (child.FindDeep(name) is { } found) return found;
        return null;
    }

    public bool IsBelow(SceneObject ancestor)
    {
        for (var o = this; o != null; o = o.parent)
            if (o == ancestor) return true;
        return false;
    }

    /// <summary>Moves the object in the tree, keeping either its place in the world or its local values.</summary>
    public void SetParent(SceneObject? newParent, bool keepWorldPlace = true)
    {
        if (newParent == parent || IsDestroyed) return;
        if (newParent != null && newParent.IsBelow(this))
            throw new InvalidOperationException($"{Name} cannot become a child of its own descendant {newParent.Name}");
        var (position, rotation, scale) = keepWorldPlace ? (Position, Rotation, WorldScale) : default;
        if (parent != null) parent.children.Remove(this);
        else World.RemoveRoot(this);
        parent = newParent;
        if (newParent != null) newParent.children.Add(this);
        else World.AddRoot(this);
        moved = true;
        if (keepWorldPlace)
        {
            WorldScale = scale;
            Rotation = rotation;
            Position = position;
        }
        RefreshActive();
    }

    public int ChildIndex
    {
        get => parent?.children.IndexOf(this) ?? 0;
        set
        {
            if (parent == null) return;
            parent.children.Remove(this);
            parent.children.Insert(Math.Clamp(value, 0, parent.children.Count), this);
            LayOutAnew();
        }
    }

    public void MakeLastChild() => ChildIndex = int.MaxValue;
    public void MakeFirstChild() => ChildIndex = 0;

    public void KeepAcrossScenes() => IsKept = true;

    public void SetLayer(int layer, bool withDescendants = true)
    {
        Layer = layer;
        if (withDescendants)
            foreach (var child in children) child.SetLayer(layer);
    }

    public void SetTag(string tag, bool withDescendants = true)
    {
        Tag = tag;
        if (withDescendants)
            foreach (var child in children) child.SetTag(tag);
    }

    // ---- copies

    /// <summary>A copy with all children, components and their settings; creation hooks run inside the call, with the whole subtree there.</summary>
    public SceneObject Copy(SceneObject? under = null, Vector3? at = null)
    {
        var map = new CopyMap();
        var copy = CopyTree(this, under, map, under is { IsTemplate: true });
        CopyComponentSettings(this, map);
        if (at is { } place) copy.LocalPosition = place;
        copy.EndBuild();
        return copy;
    }

    static SceneObject CopyTree(SceneObject from, SceneObject? under, CopyMap map, bool asTemplate)
    {
        var copy = new SceneObject(from.Name, under, asTemplate) { Layer = from.Layer, Tag = from.Tag, isBeingBuilt = true };
        copy.activeSelf = from.activeSelf;
        copy.isActive = copy.isActive && copy.activeSelf;
        copy.localPosition = from.localPosition;
        copy.localRotation = from.localRotation;
        copy.localScale = from.localScale;
        map.Add(from, copy);
        foreach (var c in from.components)
        {
            if (c.IsDestroyed) continue;
            var twin = c.type.Make();
            twin.Attach(copy);
            copy.components.Add(twin);
            map.Add(c, twin);
        }
        foreach (var child in from.children)
            if (!child.IsDestroyed) CopyTree(child, copy, map, asTemplate);
        return copy;
    }

    static void CopyComponentSettings(SceneObject from, CopyMap map)
    {
        foreach (var c in from.components)
            if (!c.IsDestroyed) map.Find(c)!.CopySettings(c, map);
        foreach (var child in from.children)
            if (!child.IsDestroyed) CopyComponentSettings(child, map);
    }

    /// <summary>Ends the building of a tree: from here on its hooks run, parents before children.</summary>
    internal void EndBuild()
    {
        ClearBuilding();
        RunHooks();
    }

    void ClearBuilding()
    {
        isBeingBuilt = false;
        foreach (var child in children) child.ClearBuilding();
    }

    void RunHooks()
    {
        if (!isActive) return;
        for (int i = 0; i < components.Count; i++) components[i].Refresh();
        for (int i = 0; i < children.Count; i++) children[i].RunHooks();
    }

    // ---- the end

    public void Destroy() => World.DestroyLater(this);
    public void Destroy(float seconds) => Tasks.After(seconds, Destroy, this);

    /// <summary>Removes the object on the spot, with its hooks.</summary>
    public void DestroyNow()
    {
        MarkDestroyed();
        FinishDestroy();
    }

    internal void MarkDestroyed()
    {
        if (IsDestroyed) return;
        IsDestroyed = true;
        LayOutAnew();
        foreach (var c in components) c.MarkDestroyed();
        foreach (var child in children) child.MarkDestroyed();
    }

    internal void FinishDestroy()
    {
        if (parent != null) parent.children.Remove(this);
        else if (!IsTemplate) World.RemoveRoot(this);
        End();
    }

    void End()
    {
        isActive = false;
        for (int i = 0; i < components.Count; i++) components[i].FinishDestroy();
        Tasks.StopAll(this);
        for (int i = 0; i < children.Count; i++) children[i].End();
        components.Clear();
        children.Clear();
        parent = null;
    }

    public override string ToString() => Name;
}

public static class Existence
{
    /// <summary>True for an object that is there and whose removal nobody has asked for. Use it wherever an object may have gone meanwhile.</summary>
    public static bool Exists([NotNullWhen(true)] this SceneObject? o) => o is { IsDestroyed: false };
    public static bool Exists([NotNullWhen(true)] this Component? c) => c is { IsDestroyed: false };
}
