using Common;
using Mirad;

namespace ZuzOzidi;

/// <summary>Loads the scene's models. Instances come from the model pool and return there after use.</summary>
public static partial class GameAssetsLoader
{
    private const string PoolName = "Scene";

    // Hidden models stay active, which is cheaper than toggling all their components, so they are moved out of every camera's view.
    private static readonly Vector3 FarAway = new(-1000f, -1000f, -1000f);

    private static SpawnPool? m_pool;

    public static SpawnPool ModelPool
    {
        get
        {
            if (m_pool == null)
            {
                m_pool = GameObjectPoolManager.Instance.GetPool(PoolName);
                m_pool.SetActiveAction = SetActiveFunction;
            }
            return m_pool;
        }
    }

    public static ResHolder LoadModelFromFile(string prefabPath) => Holder(prefabPath, LoadModelFromPool(prefabPath), false);

    /// <summary>Null when there is no such model.</summary>
    public static Transform? LoadModelFromPool(string prefabPath) => AssetsLoader.LoadPrefabFromPool(prefabPath, ModelPool, OnPrefabLoadedCall);

    /// <summary>
    /// Calls back with the model, which may have to be downloaded first; never when there is none. Without a callback it is only preloaded.
    /// </summary>
    public static void LoadModelFromFileAsync(string prefabPath, Action<Transform>? asyncCallback = null,
        Action<GameObject, string>? onPrefabLoadedCall = null)
    {
        if (asyncCallback != null && DownLoadAssetHelper.ModelNeedsDownload(prefabPath, Load)) return;
        Load();

        void Load() => AssetsLoader.LoadPrefabFromPoolAsync(prefabPath, model =>
        {
            if (model == null) return;
            if (asyncCallback is null)
                Unload(ref model, false);
            else
                asyncCallback(model);
        }, ModelPool, onPrefabLoadedCall ?? OnPrefabLoadedCall);
    }

    /// <summary>
    /// Calls back once with the model, or with an empty holder. A pooled model is returned directly; otherwise the result says that
    /// it is still loading.
    /// </summary>
    public static ResHolder LoadResHolderFromFileAsync(string prefabPath, Action<ResHolder> asyncCallback,
        Action<GameObject, string>? onPrefabLoadedCall = null)
    {
        ResHolder? now = null;
        var isLater = false;
        var started = AssetsLoader.LoadPrefabFromPoolAsync(prefabPath, Deliver, ModelPool, onPrefabLoadedCall ?? OnPrefabLoadedCall);
        if (!started && now is null) Deliver(LoadModelFromPool(prefabPath));
        isLater = true;
        return now ?? new() { prefabPath = "", async = true };

        void Deliver(Transform? model)
        {
            now = Holder(prefabPath, model, isLater);
            asyncCallback(now.Value);
        }
    }

    /// <summary>Preloads a model.</summary>
    /// <param name="triLifeTime">How many trim passes it survives without being used.</param>
    public static void PreLoadGameAssets(string prefabPath, bool async = true, int triLifeTime = 1)
    {
        if (async)
        {
            LoadModelFromFileAsync(prefabPath, null);
            return;
        }
        var model = LoadModelFromPool(prefabPath);
        if (model == null) return;
        AnimationLoader.GetCacheAnimationBundle(model.GameObject);
        if (Unload(ref model, false) is { } templates) templates.LifeTrimTimes = triLifeTime;
    }

    /// <summary>Returns a model to its pool, and returns that pool; null when the model isn't pooled.</summary>
    /// <param name="trimPool">Whether to destroy the template at once if nobody uses it any more.</param>
    public static PrefabPool? Unload(ref Transform? model, bool trimPool)
    {
        var instance = model;
        model = null;
        if (instance == null) return null;
        GameSig.Scene.emit_UnloadGameAsset(instance);
        KivoUtils.Reset(instance);
        if (ModelPool.Despawn(instance) is not { } templates) return null;
        if (instance.Parent != ModelPool.group) instance.SetParent(ModelPool.group);
        if (trimPool) ModelPool.TrimUnusedPrefabPool(templates);
        return templates;
    }

    public static PrefabPool? Unload(ResHolder holder, bool trimPool)
    {
        var model = holder.transform;
        return Unload(ref model, trimPool);
    }

    public static void Release(Transform? model) => Unload(ref model, false);

    public static void Sweep(bool all = false) => AssetsLoader.Sweep(m_pool, all);

    /// <summary>Destroys the templates that haven't been used for some maps, and releases their animations.</summary>
    public static void TrimUnusedPrefabPools()
    {
        if (m_pool != null)
        {
            foreach (var templates in m_pool.LockPrefabPoolsRef()) templates.cullDespawned = true;
            m_pool.UnlockPrefabPoolsRef();
            m_pool.TrimUnusedPools();
        }
        AnimationLoader.CheckAnimationBundleLifeTime();
        AnimationLoader.CheckAnimationsLifeTime();
    }

    public static bool IsTrimingPrefabPools() => m_pool != null && m_pool.IsTrimingUnusedPools();

    /// <summary>Changes the reference count of a model's bundle and of its dependencies.</summary>
    public static void UpdateBundleRef(string prefabPath, int addRefCount = 1) =>
        ResourcesManager.sharedInstance.UpdateTemplateReferenceCount(prefabPath, addRefCount);

    // A model's bundle stays loaded as long as its template is pooled.
    private static void OnPrefabLoadedCall(GameObject template, string prefabPath) => UpdateBundleRef(prefabPath, 1);

    private static void SetActiveFunction(GameObject model, bool active)
    {
        model.SetActive(true);
        KivoUtils.SetLayer(model.Transform, active ? LayerUtils.RemotePlayer : LayerUtils.Hide, recursive: true);
        if (!active) model.Transform.Position = FarAway;
    }

    private static ResHolder Holder(string prefabPath, Transform? model, bool async) =>
        new() { go = model == null ? null : model.GameObject, prefabPath = prefabPath, async = async };
}
