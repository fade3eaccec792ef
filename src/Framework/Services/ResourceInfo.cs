using System.Numerics;
using Engine;

namespace Framework;

/// <summary>
/// One loaded bundle. Each answered request holds one count: it passes to a user when an asset is taken or copied, or is released.
/// Users are held weakly; a bundle goes 5 seconds after nobody needs it any more.
/// </summary>
/// <param name="needed">The bundles that this one has asked for; it gives them back when it goes.</param>
public sealed class ResourceInfo(Bundle? bundle, ResourceItem item, int refCount, List<ResourceInfo>? needed = null)
{
    const float Grace = 5;

    readonly Bundle? assetBundle = bundle;
    readonly ResourceItem resourceItem = item;
    readonly List<WeakReference> users = new(10);
    int _refCount = refCount;
    float lastReleaseTime;

    public object? mainAsset { get; private set; } = bundle?.Main;
    public uint[] dependencis => resourceItem.dependencis;
    public int refCount => _refCount;

    public bool isUsing => _refCount > 0 || HasUsers() || Clock.Time - lastReleaseTime < Grace;

    /// <summary>The main asset, handed over to a user; nothing when it is of another kind, and then the count is given back.</summary>
    public T? Require<T>(object? user) where T : class => Take(mainAsset as T, user);
    public T? Require<T>(object? user, string objName) where T : class => Take(assetBundle?.Get(objName) as T, user);

    T? Take<T>(T? asset, object? user) where T : class
    {
        if (asset != null) AddUserAndRelease(user);
        else if (user != null) Release();
        return asset;
    }

    /// <summary>A new scene object from the main template; without another user the object itself keeps the bundle loaded.</summary>
    public SceneObject? Instantiate(SceneObject? parent = null, object? user = null, Vector3? position = null)
    {
        var made = (mainAsset as Prefab)?.Instantiate(parent, position);
        if (made == null) Release();
        else AddUserAndRelease(user ?? made);
        return made;
    }

    public SceneObject? Instantiate(string objName)
    {
        var made = (assetBundle?.Get(objName) as Prefab)?.Instantiate();
        if (made == null) Release();
        else AddUserAndRelease(made);
        return made;
    }

    public SceneObject? InstantiateNotRelease() => (mainAsset as Prefab)?.Instantiate();

    public void AddUserAndRelease(object? user)
    {
        if (user == null) return;
        AddUser(user);
        Release();
    }

    public void AddUser(object user)
    {
        foreach (var known in users)
            if (ReferenceEquals(known.Target, user)) return;
        users.Add(new WeakReference(user));
    }

    public void RemoveUser(object user)
    {
        int at = users.FindLastIndex(u => ReferenceEquals(u.Target, user));
        if (at >= 0) users.RemoveAt(at);
    }

    public void Retain() => _refCount++;

    /// <summary>Never counts below nothing: two copies from one load must not take the bundle from a third holder.</summary>
    public void Release()
    {
        if (_refCount > 0) _refCount--;
        lastReleaseTime = Clock.Time;
    }

    public bool HasUsers()
    {
        for (int i = users.Count - 1; i >= 0; i--)
        {
            if (users[i].Target is { } user && user is not (SceneObject { IsDestroyed: true } or Component { IsDestroyed: true })) return true;
            users.RemoveAt(i);
        }
        return false;
    }

    public void Destroy()
    {
        mainAsset = null;
        foreach (var info in needed ?? []) info.Release();
        assetBundle?.Unload();
    }

    public string GetInfo() => $"ref : {_refCount} user : {(HasUsers() ? string.Join(' ', users.Select(u => u.Target?.GetType().Name)) : "")}";

    public void DebugInfo()
    {
        Log.Error("asset count " + assetBundle?.Names.Count);
        foreach (string name in assetBundle?.Names ?? []) Log.Error($"{name}   {assetBundle!.Get(name)?.GetType().FullName}");
    }
}
