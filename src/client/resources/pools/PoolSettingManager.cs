/*
 * Initialize fills a table of settings by pool name and sets a hook in AssetsLoader, through which
 * InitPrefabPoolSettings looks up the entry for a template's path and applies it to that
 * template's pool.
 */
using ZuzOzidi;

namespace Mirad;

/// <summary>The settings of the pools of effects and models, applied to each new pool.</summary>
public sealed class PoolSettingManager : Singleton<PoolSettingManager>
{
    private readonly Dictionary<string, PrefabPool.Settings> s_prefabPoolSettings = [];

    public override void Initialize()
    {
        AssetsLoader.OnPrefabPoolSettingsInit = InitPrefabPoolSettings;
        // The limit of 10 also counts instances in use: with 8 in use and 3 hidden, a sweep
        // destroys one hidden instance.
        s_prefabPoolSettings[nameof(EPoolName.VFX)] = new()
        {
            preloadAmount = 1,
            cullDespawned = true,
            cullAbove = 10,
            cullMaxPerPass = 2,
            limitLiftTime = 30f,
            onPostDestroy = GameObjectPoolManager.OnVFXPrefabPoolDestroy,
        };
        s_prefabPoolSettings[nameof(EPoolName.Scene)] = new()
        {
            preloadAmount = 3,
            cullDespawned = true,
            cullAbove = 20,
            cullMaxPerPass = 5,
            limitLiftTime = 30f,
            onPostDestroy = GameObjectPoolManager.OnModelPrefabPoolDestroy,
        };
    }

    public override void Uninitialize() => s_prefabPoolSettings.Clear();

    /// <summary>Selected by the path of the template, not by its pool.</summary>
    public void InitPrefabPoolSettings(string filePath, PrefabPool prefabPool, SpawnPool rootPool)
    {
        // Without a match the pool keeps its current settings; the defaults cull nothing and have
        // no destroy hooks.
        if (!AssetsPathManager.ClassifyResource(filePath, out var poolName, out _) || !s_prefabPoolSettings.TryGetValue(poolName, out var settings))
            return;
        prefabPool.ApplySettings(settings);
        prefabPool.m_setActiveAction = rootPool.m_setActiveAction;
    }
}
