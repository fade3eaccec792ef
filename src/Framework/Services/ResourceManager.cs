/*
 * Loads assets by path hash, counts the references to them and frees those out of use. A request
 * goes through Load, which answers at once from loadedResources, joins the loader already working
 * on that hash, or queues a new loader. Updated drives the rest: Advance moves the running loaders
 * through their dependencies and their own bundle, TakeRequests starts the queued ones, and
 * UnloadOne drops one resource that is no longer in use. LoadResourceItemInfo has to fill the
 * lists first, since a hash without an item ends in the error callback.
 */
using Engine;

namespace Framework;

public delegate void OnResourceLoadComplete(string path, ResourceInfo info);
public delegate void OnResourceLoadError(string path, int errorCode);

/// <summary>
/// None lasts from Reset until TakeRequests picks the loader up. Max means answered, and only then
/// does Updated make the loader idle.
/// </summary>
public enum ELoaderState { None, LoadingDepdencyAsset, LoadingMainAsset, Max }

/// <summary>One load of one path hash; whoever asks for the same path meanwhile joins it.</summary>
public sealed class ResourceLoader
{
    public uint hash;
    public string path = "";
    public bool isAsync;
    /// <summary>
    /// The final refCount is handed to the ResourceInfo as its starting count: a first request and
    /// two joins give 3, so three releases are due.
    /// </summary>
    public int dependencyRemainCount, refCount;
    public ResourceItem? resourceItem;
    public ELoaderState state;
    /// <summary>
    /// Null until StartLoad, and set back to null by TakeShipped so that the next StartLoad opens
    /// the other bundle. If it is still null when the loader is answered, there was no item to
    /// read.
    /// </summary>
    internal Task<Bundle>? reading;
    internal List<ResourceInfo>? needed;
    readonly List<OnResourceLoadComplete> onLoadComplete = new(5);
    readonly List<OnResourceLoadError> onLoadError = new(5);

    public void Reset()
    {
        (hash, path, resourceItem, isAsync) = (0, "", null, false);
        state = ELoaderState.None;
        dependencyRemainCount = 0;
        refCount = 1; // whoever asks first
        (reading, needed) = (null, null);
        onLoadComplete.Clear();
        onLoadError.Clear();
    }

    public void Join(OnResourceLoadComplete? onComplete, OnResourceLoadError? onError)
    {
        if (onComplete != null) onLoadComplete.Add(onComplete);
        if (onError != null) onLoadError.Add(onError);
    }

    /// <summary>
    /// The last to join is called first. Each gets the path of the request that began the load,
    /// which is empty when that was a dependency.
    /// </summary>
    internal void OnResourceLoadComplete(ResourceInfo info)
    {
        // One that fails must not keep the others waiting.
        for (int i = onLoadComplete.Count - 1; i >= 0; i--)
            try { onLoadComplete[i](path, info); }
            catch (Exception e) when (!Guard.Rethrow) { Guard.Report(path, e); }
    }

    internal void OnResourceLoadError(int errorCode)
    {
        for (int i = onLoadError.Count - 1; i >= 0; i--)
            try { onLoadError[i](path, errorCode); }
            catch (Exception e) when (!Guard.Rethrow) { Guard.Report(path, e); }
    }

    internal void OnDependencyLoadComplete(string path, ResourceInfo info)
    {
        dependencyRemainCount--;
        (needed ??= []).Add(info);
    }

    /// <summary>
    /// A failed dependency is counted off as well, so the main asset is still loaded, only without
    /// that entry in needed.
    /// </summary>
    internal void OnDependencyLoadError(string path, int errorCode) => dependencyRemainCount--;

    /// <summary>Reading and decoding run beside the game in any case; a blocking load only waits for the end.</summary>
    internal void StartLoad() { if (resourceItem is { } item) reading ??= Bundle.OpenAsync(item.resPath, item.crc, (long)item.offset); }
}

/// <summary>Loads assets by path. A load answers inside the call when the asset is there already, else in a later step.</summary>
public sealed class ResourceManager : MonoSingleton<ResourceManager>
{
    /// <summary>Error codes: the bundle could not be read, or no list knows the path.</summary>
    const int Unreadable = -1, Unknown = -2;

    readonly Dictionary<uint, ResourceInfo> loadedResources = new(20);
    readonly Dictionary<uint, ResourceLoader> allWorkingResourceLoaders = new(20);
    readonly List<ResourceLoader> requestResourceLoaders = new(10), loadingResourceLoaders = new(10);
    readonly Queue<ResourceLoader> idleResourceLoaders = new(20);
    Dictionary<string, uint> allPathHash = [];
    Dictionary<uint, ResourceItem> allResourceItems = [], shippedItems = [];

    public bool IsInitialized { get; private set; }
    public bool IsLoading => allWorkingResourceLoaders.Count > 0;

    protected override void Created() => IsInitialized = true;

    protected override void Destroyed()
    {
        base.Destroyed();
        foreach (var info in loadedResources.Values) info.Destroy();
        loadedResources.Clear();
    }

    /// <summary>Puts the downloaded list over the built-in one.</summary>
    public void LoadResourceItemInfo(ResourceUpdateList? updateList)
    {
        string name = Path.GetFileNameWithoutExtension(DefineConstant.RESOURCE_INFO_FILE_NAME);
        try { allResourceItems = ResourceUtil.ReadResourceInfos(BuiltIn.Load<BytesAsset>(name)?.Bytes); }
        catch (Exception e) when (e is IOException or InvalidDataException) { Log.Error($"the built-in resource list cannot be read: {e.Message}"); }
        // Copies the mapping before the downloaded entries go in, so that TakeShipped can still
        // find the built-in item under the same hash.
        shippedItems = new(allResourceItems);
        foreach (var (hash, item) in updateList?.items ?? []) allResourceItems[hash] = item;
        // A built-in item that was replaced is left only in shippedItems and needs its path too.
        // An item in both lists just gets the same path twice.
        foreach (var item in allResourceItems.Values.Concat(shippedItems.Values))
        {
            string folder = item.location == ResourceLocation.Persistent ? DefineConstant.persistentBundlePath : DefineConstant.packageBundlePath;
            item.resPath = StringHelper.Format("{0}/{1}", folder, item.bundleName);
        }
        allPathHash = new Dictionary<string, uint>(allResourceItems.Count);
        IsInitialized = true;
    }

    public void LoadAsync(string path, OnResourceLoadComplete? onComplete, OnResourceLoadError? onError = null) =>
        Load(path, GetPathHash(path), true, onComplete, onError);
    public void LoadSync(string path, OnResourceLoadComplete? onComplete, OnResourceLoadError? onError = null) =>
        Load(path, GetPathHash(path), false, onComplete, onError);

    /// <summary>
    /// Each answered request holds one reference, even if it passed no callbacks, and gives it back
    /// through ReleaseResource. Joining leaves isAsync of the running loader as the first request
    /// set it.
    /// </summary>
    public void Load(string path, uint hash, bool isAsync, OnResourceLoadComplete? onComplete, OnResourceLoadError? onError)
    {
        if (loadedResources.TryGetValue(hash, out var info))
        {
            info.Retain();
            onComplete?.Invoke(path, info);
        }
        else if (allWorkingResourceLoaders.TryGetValue(hash, out var running))
        {
            running.Join(onComplete, onError);
            running.refCount++;
        }
        else
        {
            var loader = CreateLoader(hash, path, isAsync, onComplete, onError);
            allWorkingResourceLoaders.Add(hash, loader);
            requestResourceLoaders.Add(loader);
        }
    }

    public uint GetPathHash(string path)
    {
        if (!allPathHash.TryGetValue(path, out uint hash)) allPathHash[path] = hash = NativeTool.LowerPathToHash(path);
        return hash;
    }

    public ResourceItem? GetResourceItem(uint hash)
    {
        if (allResourceItems.TryGetValue(hash, out var item)) return item;
        Log.Error("get item failed " + hash);
        return null;
    }

    ResourceLoader CreateLoader(uint hash, string path, bool isAsync, OnResourceLoadComplete? onComplete, OnResourceLoadError? onError)
    {
        if (!idleResourceLoaders.TryDequeue(out var loader)) loader = new ResourceLoader();
        // A reused loader still holds the callbacks of its last load, so Reset has to come before
        // Join.
        loader.Reset();
        loader.Join(onComplete, onError);
        (loader.hash, loader.path, loader.isAsync, loader.resourceItem) = (hash, path, isAsync, GetResourceItem(hash));
        return loader;
    }

    public void ReleaseResource(ResourceInfo info) => info.Release();
    /// <summary>
    /// Has no effect while the path is still loading; the reference counted by that load stays.
    /// </summary>
    public void ReleaseResource(string path) { if (loadedResources.TryGetValue(GetPathHash(path), out var info)) info.Release(); }

    public string? GetShader(string shaderName)
    {
        if (Material.HasShader(shaderName)) return shaderName;
        Log.Error("get shader failed " + shaderName);
        return null;
    }

    protected override void Updated()
    {
        // Backwards, so that RemoveAt does not shift loaders still to be visited. A dependency
        // begun after its parent also sits behind it in the list, so the parent sees it finished
        // in the same pass.
        for (int i = loadingResourceLoaders.Count - 1; i >= 0; i--)
        {
            var loader = loadingResourceLoaders[i];
            if (!Advance(loader)) continue;
            loadingResourceLoaders.RemoveAt(i);
            // Idle only after its callbacks have run. Otherwise a callback that loads something
            // could be handed this same loader, and Reset would clear the lists being walked.
            if (loader.state == ELoaderState.Max) idleResourceLoaders.Enqueue(loader);
        }
        TakeRequests();
        UnloadOne();
    }

    void TakeRequests()
    {
        // Loading dependencies appends to this same list. The count taken here leaves those for
        // the next step, and RemoveRange then removes just the ones handled.
        int count = requestResourceLoaders.Count;
        for (int i = 0; i < count; i++)
        {
            var loader = requestResourceLoaders[i];
            loader.state = ELoaderState.LoadingDepdencyAsset;
            if (loader.resourceItem is { dependencis: { Length: > 0 } needed })
            {
                // Set before the loads, because a dependency that is already loaded answers inside
                // Load and counts itself off at once.
                loader.dependencyRemainCount = needed.Length;
                foreach (uint dependency in needed) Load("", dependency, loader.isAsync, loader.OnDependencyLoadComplete, loader.OnDependencyLoadError);
            }
            else loader.StartLoad();
            loadingResourceLoaders.Add(loader);
        }
        requestResourceLoaders.RemoveRange(0, count);
    }

    /// <summary>True when the load has been answered, or begins again.</summary>
    bool Advance(ResourceLoader loader)
    {
        // With one new dependency, an asynchronous load takes four steps at best: the first queues
        // the dependency, the second starts reading it, the third answers it and starts the main
        // bundle, the fourth answers the main load.
        if (loader.state == ELoaderState.LoadingDepdencyAsset)
        {
            if (loader.dependencyRemainCount > 0) return false;
            loader.state = ELoaderState.LoadingMainAsset;
            if (loader is { reading: null, resourceItem: not null })
            {
                loader.StartLoad();
                if (loader.isAsync) return false; // never in this step, however quick the disk is
            }
        }
        if (loader.isAsync && loader.reading is { IsCompleted: false }) return false;
        Bundle? bundle = null;
        // GetResult blocks a synchronous load until the read ends, and throws what the read threw.
        // The bundle then stays null, which leads to the shipped copy or to Unreadable.
        try { bundle = loader.reading?.GetAwaiter().GetResult(); }
        catch (Exception e) { CLogger.Log(ELoggerLevel.Error, "Load resource failed {0}", e.Message); }
        // A bundle that opens but has no main asset also falls back to the shipped copy. Where
        // there is none to take, it is accepted as it is.
        if (bundle?.Main == null && TakeShipped(loader)) return true;
        // Off the working list first: a callback may ask for the same path again.
        allWorkingResourceLoaders.Remove(loader.hash);
        loader.state = ELoaderState.Max;
        if (loader.reading == null)
        {
            CLogger.Log(ELoggerLevel.Error, "The resource item is null path = {0}", loader.path);
            loader.OnResourceLoadError(Unknown);
            return true;
        }
        if (bundle == null)
        {
            loader.OnResourceLoadError(Unreadable);
            return true;
        }
        var info = new ResourceInfo(bundle, loader.resourceItem!, loader.refCount, loader.needed);
        // Stored before the callbacks run, so a callback that asks for the same path finds it here
        // and starts no second load.
        loadedResources[loader.hash] = info;
        loader.OnResourceLoadComplete(info);
        return true;
    }

    /// <summary>What was downloaded does not open: what the game came with is asked for, and first what that needs.</summary>
    bool TakeShipped(ResourceLoader loader)
    {
        if (loader.resourceItem is not { location: ResourceLocation.Persistent } || !shippedItems.TryGetValue(loader.hash, out var shipped)) return false;
        // Later loads of this hash go straight to the shipped bundle.
        allResourceItems[loader.hash] = shipped;
        (loader.resourceItem, loader.reading) = (shipped, null);
        // The loader stays in allWorkingResourceLoaders, so new requests still join it, and its
        // state is not Max, so Updated does not make it idle while it waits here again.
        requestResourceLoaders.Add(loader);
        return true;
    }

    void UnloadOne()
    {
        // Frees at most one resource a step. Removing during the loop is fine only because the
        // method returns before the enumerator moves on.
        foreach (var (hash, info) in loadedResources)
        {
            if (info.isUsing) continue;
            loadedResources.Remove(hash);
            info.Destroy();
            return;
        }
    }
}
