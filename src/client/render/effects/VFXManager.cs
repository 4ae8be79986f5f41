using Mirad;
using static Mirad.AssetsPathManager;

namespace ZuzOzidi;

/// <summary>All live effects. A removed one stays in the list until the next tick returns its object to the pool.</summary>
public sealed partial class VFXManager : Singleton<VFXManager>
{
    private const int MaxTries = 10;
    private const int Forever = int.MaxValue;
    private static readonly Vector3 FarAway = new(1000, 1000, 1000);

    private readonly Dictionary<uint, VFXBase> m_vfxContainer = new(50);
    private readonly List<VFXBase> m_vfxList = new(50);
    private readonly List<VFXBase> m_defferCache = new(50);
    private readonly List<VFXBase> m_removeOnChangeScene = [];
    private bool m_locked; // While the list is iterated, new effects are deferred.
    private SpawnPool? m_pool;

    /// <summary>Called for every effect that is removed or released, so possibly twice for the same one.</summary>
    public Action<VFXBase>? vfxRemoveCall;

    public SpawnPool pool => m_pool != null ? m_pool : m_pool = GameObjectPoolManager.Instance.GetPool("VFX");
    public int ActiveCount => m_defferCache.Count + m_vfxList.Count;

    public override void Initialize()
    {
        foreach (var path in (ReadOnlySpan<string>)[Empty_VFXEffectTraction, Empty_VFXffect, Empty_VFXMissile])
            PreloadPrefab(path, false, false, true, Forever);
    }

    public override void Uninitialize()
    {
        if (UIVFXManager.IsCreated) UIVFXManager.Instance.Uninitialize();
        vfxRemoveCall = null;
        if (m_locked) return;
        foreach (var effect in m_defferCache.Concat(m_vfxList)) UnloadPrefab(effect.transform);
        m_vfxContainer.Clear();
        m_vfxList.Clear();
        m_defferCache.Clear();
    }

    public VFXBase? Get(uint id)
    {
        if (m_vfxContainer.TryGetValue(id, out var known)) return known;
        foreach (var effect in m_defferCache)
            if (effect.id == id) return effect;
        return null;
    }

    public bool Contains(uint id) => Get(id) != null;
    public VFXBase? Find(Predicate<VFXBase> predicate) => Search(predicate, static (list, wanted) => list.Find(wanted));

    public List<VFXBase> FindAll(Predicate<VFXBase> predicate) => Search(predicate, static (list, wanted) => list.FindAll(wanted));

    private T Search<T>(Predicate<VFXBase> predicate, Func<List<VFXBase>, Predicate<VFXBase>, T> walk)
    {
        // Tick may call this method again while the outer iteration is still running.
        var wasLocked = m_locked;
        m_locked = true;
        try
        {
            return walk(m_vfxList, predicate);
        }
        finally
        {
            m_locked = wasLocked;
        }
    }

    private bool EnCache(VFXBase effect)
    {
        if (m_locked)
        {
            m_defferCache.Add(effect);
            return false;
        }
        for (var i = 0; i < MaxTries; i++)
        {
            if (m_vfxContainer.TryAdd(effect.id, effect))
            {
                m_vfxList.Add(effect);
                return true;
            }
            effect.ReGenInstId();
        }
        return false;
    }

    /// <param name="time">Seconds of the game's clock.</param>
    public void Update(double time)
    {
        if (m_locked) return;
        foreach (var effect in m_defferCache) EnCache(effect);
        m_defferCache.Clear();
        m_locked = true;
        try
        {
            // Effects may search the list during their tick, so it must not change here.
            foreach (var effect in m_vfxList)
            {
                TickGuarded(effect, time);
                if (effect.IsFinished) Release(effect);
            }
            m_vfxList.RemoveAll(static effect => effect.State == VFXState.Invalid);
        }
        finally
        {
            m_locked = false;
        }
    }

    // An effect that throws is ended, and the others continue.
    private static void TickGuarded(VFXBase effect, double time)
    {
        try
        {
            effect.Tick(time);
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
            effect.Finish(true);
        }
    }

    private void Release(VFXBase effect)
    {
        m_vfxContainer.Remove(effect.id);
        vfxRemoveCall?.Invoke(effect);
        var (place, trim) = (effect.transform, effect.Trim);
        effect.OnDespawned();
        if (ClientProxy.UseSkillEditor) EngineObject.DestroyNow(place.OrNull()?.GameObject);
        else if (UnloadPrefab(place) is { } template && trim) pool.TrimUnusedPrefabPool(template);
    }

    public bool Remove(uint id)
    {
        if (Get(id) is not { } effect) return false;
        vfxRemoveCall?.Invoke(effect);
        if (effect.transform != null) effect.transform.SetParent(null);
        effect.OnRelease();
        effect.Finish(true);
        return true;
    }

    public bool Remove(VFXBase? effect) => effect != null && Remove(effect.id);

    public bool RemoveImmediate(uint id)
    {
        if (!Remove(id)) return false;
        Update(0);
        return true;
    }

    /// <summary>Ends all effects but those that have to last until the next scene has started.</summary>
    /// <param name="ignoreLocalPlayerVFX">Keeps the effects on the local player's equipment.</param>
    public void RemoveAllVFX(bool ignoreLocalPlayerVFX)
    {
        var kept = new HashSet<uint>();
        if (ignoreLocalPlayerVFX && GameSceneManager.Instance.localPlayer is { } player)
        {
            for (var type = EquipmentType.Clothing; type <= EquipmentType.Mount; type++)
                kept.UnionWith(player.GetSlotVfxIDs((int)type) ?? []);
        }
        foreach (var effect in m_defferCache.ToList()) Remove(effect);
        foreach (var effect in m_vfxList.ToList())
        {
            if (!kept.Contains(effect.id) && !m_removeOnChangeScene.Contains(effect)) Remove(effect);
        }
        Update(0);
    }

    public void SetRemoveOnChangeScene(VFXBase effect)
    {
        if (!m_removeOnChangeScene.Contains(effect)) m_removeOnChangeScene.Add(effect);
    }

    public void RemoveVFXOnChangeScene()
    {
        foreach (var effect in m_removeOnChangeScene) Remove(effect);
        m_removeOnChangeScene.Clear();
    }

    /// <summary>Layers of effects turn towards it.</summary>
    public void SetMainCamera(Camera camera) => VFXLayerBase.SceneMainCamera = camera;

    /// <summary>Hides an effect by moving it out of view. It isn't deactivated, so that its particles continue.</summary>
    public static void SetActiveFunction(GameObject? o, bool active)
    {
        if (o == null) return;
        o.SetActive(true);
        if (active) return;
        Common.KivoUtils.SetLayer(o.Transform, LayerUtils.Hide, recursive: true);
        o.Transform.Position = FarAway;
    }
}
