using Engine;

namespace Framework
{
    /// <summary>A scene component of which one exists for the whole run; found or made at the first use. Once destroyed it stays away.</summary>
    public abstract class MonoSingleton<T> : Component where T : Component, new()
    {
        static T? _instance;
        static bool isDispose;
        static readonly object lockObj = new();

        static MonoSingleton() => Runtime.AtReset(() => (_instance, isDispose) = (null, false));

        public static T Instance
        {
            get
            {
                if (isDispose)
                {
                    Log.Error("The singleton is destroyed");
                    return _instance!;
                }
                if (_instance != null) return _instance;
                lock (lockObj)
                {
                    if (_instance != null) return _instance;
                    _instance = World.FindComponent<T>();
                    if (_instance != null) return _instance;
                    var owner = new SceneObject(typeof(T).Name);
                    owner.KeepAcrossScenes();
                    return _instance = owner.AddComponent<T>();
                }
            }
        }

        protected override void Destroyed()
        {
            if (ReferenceEquals(_instance, this)) (_instance, isDispose) = (null, true);
        }
    }
}

/// <summary>As the framework's own, with a hook that prepares the new instance.</summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>, new()
{
    static T? _instance;
    static bool isDispose;

    static MonoSingleton() => Runtime.AtReset(() => (_instance, isDispose) = (null, false));

    public static T Instance
    {
        get
        {
            if (isDispose || _instance != null) return _instance!;
            _instance = World.FindComponent<T>();
            if (_instance != null) return _instance;
            var owner = World.Find(typeof(T).Name);
            if (owner == null)
            {
                owner = new SceneObject(typeof(T).Name);
                owner.KeepAcrossScenes();
            }
            _instance = owner.GetOrAddComponent<T>();
            _instance.Init();
            return _instance;
        }
    }

    public virtual void Init() { }

    protected override void Destroyed()
    {
        if (ReferenceEquals(_instance, this)) (_instance, isDispose) = (null, true);
    }
}
