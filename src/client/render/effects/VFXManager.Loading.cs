using Mirad;
using static Mirad.AssetsPathManager;

namespace ZuzOzidi;

/// <summary>Templates of effects and their pool. While a template is loading, an empty effect is used instead.</summary>
public sealed partial class VFXManager
{
    // Keeps instances almost invisible until the effect sets their real size.
    private const float TemplateScale = 0.1f;

    // Caches the full paths, since every hit in a fight looks one up.
    private static readonly System.Collections.Concurrent.ConcurrentDictionary<string, string> s_wholePaths = [];
    private Action<GameObject, string>? _onLoaded;

    private static string PlaceHolderOf(Type kind) =>
        kind == typeof(VFXMissile) ? Empty_VFXMissile : kind == typeof(VFXEffectTraction) ? Empty_VFXEffectTraction : Empty_VFXffect;

    /// <summary>Paths are relative to the effects folder, unless they are complete.</summary>
    public static string FixPath(string path, bool withPathRoot) =>
        withPathRoot ? s_wholePaths.GetOrAdd(path, static name => "Prefabs/VFX/" + name) : path;

    /// <summary>An effect that the caller places, plays and removes. Null if not even the empty effect could be loaded.</summary>
    public T? RequireLoad<T>(string path, bool withRootPath = true, bool async = false, bool useVFXHighQuality = true) where T : VFXBase, new()
    {
        var (file, empty) = (FixPath(path, withRootPath), PlaceHolderOf(typeof(T)));
        var real = LoadPrefab(file, async).OrNull();
        var place = real ?? AssetsLoader.LoadPrefabFromPool(empty, pool, null);
        if (place == null) return null;
        var effect = Require<T>(place.GameObject, useVFXHighQuality);
        effect.IsStandIn = real == null || file == empty;
        EnCache(effect);
        return effect;
    }

    public VFXBase? Load(string path, bool withRootPath = true, bool async = false, bool useVFXHighQuality = true) =>
        RequireLoad<VFXffect>(path, withRootPath, async, useVFXHighQuality);

    /// <summary>An effect for the interface.</summary>
    public VFXForUI? LoadUIVFX(string path, bool withRootPath = true, bool async = false) => RequireLoad<VFXForUI>(path, withRootPath, async);

    public static T Require<T>(GameObject o, bool useVFXHighQuality) where T : VFXBase, new()
    {
        o.Transform.LocalPosition = Vector3.Zero;
        o.Transform.LocalRotation = Quaternion.Identity;
        o.Transform.LocalScale = Vector3.One;
        var effect = new T();
        effect.Init(o);
        effect.OnSpawned(useVFXHighQuality);
        return effect;
    }

    /// <summary>Calls back with the effect once its template is loaded; never if there is none.</summary>
    /// <param name="lifeTrimTimes">How many scene changes the template survives without being used.</param>
    /// <param name="missing">Called at once when the template is not here, for effects that would come too late after a download.</param>
    public void AsyncRequireLoad<T>(string path, Action<T?> action, bool withRootPath = true, int lifeTrimTimes = 0, bool useVFXHighQuality = true,
        Action? missing = null) where T : VFXBase, new()
    {
        if (string.IsNullOrEmpty(path))
        {
            action(null);
            return;
        }
        var file = FixPath(path, withRootPath);
        if (ClientProxy.UseSkillEditor) Deliver(FreshCopy(file));
        else if (missing != null || !DownLoadAssetHelper.ModelNeedsDownload(file, Load)) Load();

        void Load() => AssetsLoader.LoadPrefabFromPoolAsync(file, Deliver, pool, OnPrefabLoadedCall);

        void Deliver(Transform? place)
        {
            if (place == null)
            {
                missing?.Invoke();
                return;
            }
            var effect = Require<T>(place.GameObject, useVFXHighQuality);
            EnCache(effect);
            if (lifeTrimTimes > 0) ExistsInPool(file, false, lifeTrimTimes);
            action(effect);
        }
    }

    /// <summary>Plays an effect at a point of the world. 0 when nothing plays.</summary>
    public uint Play(string path, Vector3 position, int layer = -1, IVFXStateListener? listener = null, float speedScale = 1, bool async = false,
        bool useVFXHighQuality = true)
    {
        if (RequireLoad<VFXffect>(path, true, async, useVFXHighQuality) is not { transform: { } place } effect)
            return 0;
        if (layer != -1) Common.KivoUtils.SetLayer(place, layer, recursive: true);
        place.Position = position;
        place.Rotation = Quaternion.Identity;
        effect.Listener = listener;
        effect.SetSpeedScale(speedScale);
        effect.Play(true, true);
        return effect.id;
    }

    /// <summary>Plays an effect that moves with an object. 0 when nothing plays.</summary>
    public uint Play(string path, Transform parent, int layer = -1, IVFXStateListener? listener = null, float speedScale = 1, bool async = false,
        float scale = 1, Vector3 localPosition = default, bool useVFXHighQuality = true)
    {
        if (RequireLoad<VFXffect>(path, true, async, useVFXHighQuality) is not { transform: { } place } effect)
            return 0;
        place.SetParent(parent);
        if (layer != -1) Common.KivoUtils.SetLayer(place, layer, recursive: true);
        place.LocalPosition = localPosition;
        effect.Listener = listener;
        effect.SetScaleSize(scale);
        effect.SetSpeedScale(speedScale);
        effect.Play(true, true);
        return effect.id;
    }

    /// <summary>Null while the template is loading; the loaded instance then stays in the pool for the next request.</summary>
    private Transform? LoadPrefab(string file, bool async)
    {
        if (ClientProxy.UseSkillEditor && FreshCopy(file) is { } copy) return copy;
        return async ? LoadPrefabAsync(file) : AssetsLoader.LoadPrefabFromPool(file, pool, _onLoaded ??= OnPrefabLoadedCall);
    }

    // In the skill editor templates change at any time, so nothing is pooled.
    private static Transform? FreshCopy(string file) =>
        PackagedResources.Load<GameObject>(file) is { } template ? EngineObject.Clone(template).Transform : null;

    private Transform? LoadPrefabAsync(string file)
    {
        Transform? found = null;
        var asking = true;
        AssetsLoader.LoadPrefabFromPoolAsync(file, place =>
        {
            if (asking) found = place;
            else UnloadPrefab(place);
        }, pool, OnPrefabLoadedCall);
        asking = false;
        return found;
    }

    public bool ExistsInPool(string path, bool withRootPath, int lifeTrimTimes) =>
        AssetsLoader.IsInPool(FixPath(path, withRootPath), pool, lifeTrimTimes);

    public void PreloadPrefab(string path, bool withPathRoot, bool async, bool bePreloadInstance, int lifeTrimTimes)
    {
        if (string.IsNullOrEmpty(path) || ClientProxy.UseSkillEditor || ExistsInPool(path, withPathRoot, lifeTrimTimes))
            return;
        var file = FixPath(path, withPathRoot);
        if (async) AssetsLoader.LoadPrefabFromPoolAsync(file, Keep, pool, OnPrefabLoadedCall);
        else Keep(LoadPrefab(file, async: false));

        void Keep(Transform? place)
        {
            if (UnloadPrefab(place) is not { } template) return;
            template.LifeTrimTimes = lifeTrimTimes;
            if (bePreloadInstance) template.PreloadInstances();
        }
    }

    /// <summary>Calls back once the template is in the pool; never if there is none.</summary>
    public void PreAsyncLoad(string path, bool withPathRoot, int lifeTrimTimes, Action? action) =>
        AssetsLoader.LoadPrefabFromPoolAsync(FixPath(path, withPathRoot), place =>
        {
            if (UnloadPrefab(place) is not { } template) return;
            template.LifeTrimTimes = lifeTrimTimes;
            action?.Invoke();
        }, pool, OnPrefabLoadedCall);

    public void SetVFXLifeTrimTime(uint id, int times)
    {
        if (Get(id)?.gameObject is { } o && pool.GetPrefabPool(o) is { } template)
            template.LifeTrimTimes = Math.Max(template.LifeTrimTimes, times);
    }

    public PrefabPool? UnloadPrefab(Transform? place)
    {
        if (place == null) return null;
        if (place.Parent != pool.group) place.SetParent(pool.group);
        var template = pool.Despawn(place);
        if (template?.prefab is { } original && place != null) ReturnToLayers(place, original);
        return template;
    }

    // Many play an effect on the layers of its template, also after it was hidden or played in a panel.
    private static void ReturnToLayers(Transform place, Transform original)
    {
        place.GameObject.Layer = original.GameObject.Layer;
        for (var i = Math.Min(place.ChildCount, original.ChildCount) - 1; i >= 0; i--) ReturnToLayers(place.Child(i), original.Child(i));
    }

    public void TrimUnusedPrefabPools()
    {
        foreach (var template in pool.LockPrefabPoolsRef()) template.cullDespawned = true;
        pool.UnlockPrefabPoolsRef();
        pool.TrimUnusedPools();
    }

    public void Sweep(bool all) => AssetsLoader.Sweep(pool, all);
    public void DespawnAll() => pool.DespawnAll();
    public bool IsTrimingPrefabPools => pool.IsTrimingUnusedPools();

    private void OnPrefabLoadedCall(GameObject template, string path)
    {
        if (ResourcesManager.sharedInstance.LoadMode != 0) template.Transform.LocalScale = Vector3.One * TemplateScale;
        SetDependencyBundleRef(path, 1);
    }

    /// <summary>Adds or releases references to the bundles that a template needs.</summary>
    public static void SetDependencyBundleRef(string path, int refCount)
    {
        var resources = ResourcesManager.sharedInstance;
        if (resources.GetAssetFileClasses(path, AssetsUtils.m_extPrefab) is not { } entry || resources.GetBundleInfo(entry) is not { } bundle)
            return;
        bundle.RefCount = refCount;
        resources.UpdateDepengdencyBundleReferenceCount(entry, refCount >= 1 ? 1 : -1);
    }
}
