using Common;
using ZuzOzidi;

namespace Mirad;

/// <summary>Creates the pools of the scene, and removes templates that weren't used for some time.</summary>
public sealed class GameObjectPoolManager : Singleton<GameObjectPoolManager>
{
    /// <summary>Seconds between two updates of the templates' idle times, and the time that each update adds.</summary>
    private const float DefaultPoolUpdateDeltaTime = 0.5f;

    /// <summary>The time that each update adds while memory is low.</summary>
    private const float LowMemoryStep = 5f;

    private readonly List<SpawnPool> m_pools = [];
    private GameObject? m_node;
    private float m_poolUpdateDeltaTime = DefaultPoolUpdateDeltaTime;

    public override void Initialize()
    {
        if (m_node != null) return;
        m_node = new GameObject("[GameObjectPoolManager]");
        m_node.Transform.SetParent(Root.ProgramRoot);
    }

    public override void Uninitialize()
    {
        // Destroyed immediately, since a restarted game may create pools of the same names in this frame.
        foreach (var pool in m_pools)
            if (pool != null) EngineObject.DestroyNow(pool.GameObject);
        EngineObject.Destroy(m_node);
        m_node = null;
        m_pools.Clear();
    }

    public void CreatePool(string poolName)
    {
        if (m_node == null) return;
        var holder = new GameObject(poolName);
        holder.Transform.SetParent(m_node.Transform);
        m_pools.Add(holder.Add<SpawnPool>());
    }

    /// <summary>The pool of that name, created if necessary.</summary>
    public SpawnPool GetPool(string name)
    {
        if (!PoolManager.Pools.TryGetValue(name, out var pool)) m_pools.Add(pool = PoolManager.Pools.Create(name));
        return pool;
    }

    public void Update(float dt)
    {
        if (m_poolUpdateDeltaTime > 0f)
        {
            m_poolUpdateDeltaTime -= dt;
            return;
        }
        UpdateLiftTime(OptimizeManager.Instance.OnLowMemory() ? LowMemoryStep : DefaultPoolUpdateDeltaTime, false);
        m_poolUpdateDeltaTime = DefaultPoolUpdateDeltaTime;
    }

    public void UpdateLiftTime(float dt, bool all)
    {
        foreach (var pool in m_pools)
            if (pool != null) pool.UpdateLiftTime(dt, all);
    }

    /// <summary>Releases the bundle of an effect's template.</summary>
    public static void OnVFXPrefabPoolDestroy(PrefabPool pool) => VFXManager.SetDependencyBundleRef(pool.prefabName, 0);

    /// <summary>Releases the bundles of a model's template and its animations.</summary>
    public static void OnModelPrefabPoolDestroy(PrefabPool pool)
    {
        GameAssetsLoader.UpdateBundleRef(pool.prefabName, -1);
        AnimationLoader.UnloadAnimatinBundle(pool);
    }
}
