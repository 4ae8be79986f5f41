using Common;
using MapElement;
using ZuzOzidi;
using ZuzOzidi.VFX;

namespace Mirad;

/// <summary>
/// Scenery that isn't part of the level itself: it is divided into blocks, which are loaded near the player. This file reads the blocks and finds
/// those in range; the blocks themselves load and fade.
/// </summary>
public sealed partial class SceneLoader : Singleton<SceneLoader>
{
    private const string SceneInfoExtName = "_Info.bytes", SceneVFXInfoExtName = "_VFXInfo.bytes";
    private const float CheckBoundsSize = 40, CheckBoundsHeight = 30, FadeChangeValue = 0.05f;
    private const int MaxReloads = 3;

    // The size of the box around the player within which blocks are loaded.
    private static readonly Vector3 m_minBlockBoundsSize = new(CheckBoundsSize, CheckBoundsHeight, CheckBoundsSize);

    private readonly List<SceneBlockInfo> m_sceneBlockInfos = [];
    // Effects with their own boxes, and those among them that are waiting to be turned on or off.
    private readonly List<VFXActiveController> m_vfxActiveControllers = [];
    private readonly Queue<VFXActiveController> m_handleVFXControllers = new();
    private readonly List<MeshRenderer> m_listSceneMeshRenders = [];
    private string m_levelName = "";
    private Vector3 m_preloadPosition;
    private int m_tryReloadSceneBlockInfoCount;
    private bool m_enableUpdataSceneBlock;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    /// <summary>All renderers that use the level's lightmaps.</summary>
    public List<MeshRenderer> ListSceneMeshRenders => m_listSceneMeshRenders;

    /// <summary>Whether the blocks follow the player. Not needed while it stands still.</summary>
    public bool EnableUpdataSceneBlock() => m_enableUpdataSceneBlock;

    public void EnableUpdateSceneBlock(bool enable) => m_enableUpdataSceneBlock = enable;

    public void SetPreloadPosition(Vector3 position) => m_preloadPosition = position;

    /// <summary>Reads the list of a level's blocks; what was read before an error is kept.</summary>
    public void LoadSceneBlockInfo(string levelName)
    {
        // The dragon level stays in memory beside every map, so its scenery isn't loaded in blocks.
        if (levelName == GameConfigManager.Instance.m_dragonLevelName) return;
        m_enableUpdataSceneBlock = false;
        m_listSceneMeshRenders.Clear();
        ReadBlockFile(levelName);
    }

    private void ReadBlockFile(string levelName)
    {
        m_levelName = levelName;
        ReadFile(SceneInfoExtName, ReadBlocks);
    }

    private void ReadFile(string extension, Action<BinaryReader> read)
    {
        var path = Navigator.Host.GetAssetRealPath($"SceneInfo/{m_levelName}{extension}");
        if (!Navigator.Host.FileExist(path) || Navigator.Host.OpenFileStream(path) is not { } stream) return;
        try
        {
            using var reader = new BinaryReader(stream);
            read(reader);
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
    }

    private void ReadBlocks(BinaryReader reader)
    {
        m_sceneBlockInfos.Clear();
        for (var count = BinarySerializer.Read_Count(reader); count > 0; count--)
        {
            var block = new SceneBlockInfo(reader.ReadText(), ReadBounds(reader));
            for (var left = BinarySerializer.Read_Count(reader); left > 0; left--)
                block.objs.Add(new(this, reader.ReadText()));
            m_sceneBlockInfos.Add(block);
        }
    }

    private static Bounds ReadBounds(BinaryReader reader) => new(reader.ReadVector(), reader.ReadVector());

    /// <summary>Assigns the level's effects to blocks, or to boxes of their own, so that they only run near the player.</summary>
    public void HandleSceneVFXInfo()
    {
        m_handleVFXControllers.Clear();
        m_vfxActiveControllers.Clear();
        if (!Scene.IsSkyCityScene) ReadFile(SceneVFXInfoExtName, ReadEffects);
    }

    private void ReadEffects(BinaryReader reader)
    {
        for (var count = BinarySerializer.Read_Count(reader); count > 0; count--)
        {
            var name = reader.ReadText();
            var effect = GameObject.Find(reader.ReadText());
            if (effect != null)
                m_sceneBlockInfos.Find(block => block.blockName == name)?.Add(new VFXActiveController(effect));
        }
        for (var count = BinarySerializer.Read_Count(reader); count > 0; count--)
        {
            var bounds = ReadBounds(reader);
            var effect = GameObject.Find(reader.ReadText());
            if (effect != null)
                m_vfxActiveControllers.Add(new VFXActiveController(effect) { VFXBounds = bounds, VFXEnable = true });
        }
    }

    /// <summary>One frame of the scenery.</summary>
    public void UpdateSceneBlock(float dt)
    {
        if (Scene.localPlayer is not { } player || m_sceneBlockInfos.Count == 0) return;
        if (m_enableUpdataSceneBlock) DoUpdateSceneBlock(player.position);
        DoUpdateBlockObject(dt, true);
    }

    /// <summary>Finds the blocks around a place.</summary>
    public void DoUpdateSceneBlock(Vector3 position)
    {
        if (m_sceneBlockInfos.Count == 0)
        {
            // The file may not have been downloaded yet, so it is tried again. The level's own renderers stay listed for the weather.
            if (Scene.IsLoadingAllOk && m_tryReloadSceneBlockInfoCount++ < MaxReloads) ReadBlockFile(Scene.levelName);
            return;
        }
        Mark(new Bounds(position, m_minBlockBoundsSize), static (near, bounds) => near.Intersects(bounds));
    }

    /// <summary>Finds the blocks that the camera sees.</summary>
    public void DoUpdateSceneBlock()
    {
        if (CameraManager.Instance.GetViewFrustum() is { } view)
            Mark(view, static (seen, bounds) => seen.IntersectsWithoutBoxTest(bounds));
    }

    private void Mark<T>(T room, Func<T, Bounds, bool> isNear)
    {
        foreach (var block in m_sceneBlockInfos) block.enabled = isNear(room, block.bounds);
        foreach (var effect in m_vfxActiveControllers)
        {
            var seen = isNear(room, effect.VFXBounds);
            if (seen == effect.VFXEnable) continue;
            effect.VFXEnable = seen;
            m_handleVFXControllers.Enqueue(effect);
        }
    }

    /// <summary>Updates the loading, fading and unloading of all blocks.</summary>
    /// <param name="useAsync">If false, missing objects are loaded immediately.</param>
    public void DoUpdateBlockObject(float dt, bool useAsync)
    {
        foreach (var block in m_sceneBlockInfos) UpdateBlockObject(block, dt, useAsync);
        // One a frame.
        if (m_handleVFXControllers.TryDequeue(out var effect)) effect.EnableActive(effect.VFXEnable);
    }

    private static void UpdateBlockObject(SceneBlockInfo block, float dt, bool useAsync)
    {
        if (!block.enabled && (block.liftTime -= dt) >= 0) return;
        block.SwitchOneEffect();
        foreach (var o in block.objs)
        {
            if (!block.enabled) o.Leave();
            else if (o.Come(dt, useAsync)) block.liftTime = SceneBlockInfo.DefaultObjLifeTime;
        }
    }

    /// <summary>The player was moved to another place: loads the scenery there.</summary>
    public void LoadBlocksAround(Vector3 position, bool useAsync = false)
    {
        DoUpdateSceneBlock(position);
        DoUpdateBlockObject(Clock.Delta, useAsync);
    }

    /// <summary>Preloads the scenery where the player will arrive, the nearest blocks first.</summary>
    public void PreUpdateBlockObjects()
    {
        if (m_preloadPosition.x <= 0 || m_preloadPosition.z <= 0) return;
        m_enableUpdataSceneBlock = true;
        DoUpdateSceneBlock(m_preloadPosition.GetTerrainPosition());
        DefaultSort();
    }

    /// <summary>Blocks in range are sorted to the end, the nearest of them first.</summary>
    private void DefaultSort() =>
        m_sceneBlockInfos.Sort((left, right) => left.enabled == right.enabled ? CompareDis(left, right) : left.enabled.CompareTo(right.enabled));

    // Measured from where the player will arrive, since it may not exist yet.
    private int CompareDis(SceneBlockInfo left, SceneBlockInfo right) => MathLib.GetDistanceSq_XOZ(left.bounds.Center, m_preloadPosition)
        .CompareTo(MathLib.GetDistanceSq_XOZ(right.bounds.Center, m_preloadPosition));

    public void Unload()
    {
        CountLevelReference(-1);
        foreach (var block in m_sceneBlockInfos)
            foreach (var o in block.objs) o.Unload();
        m_vfxActiveControllers.Clear();
        m_handleVFXControllers.Clear();
        m_listSceneMeshRenders.Clear();
        m_sceneBlockInfos.Clear();
        m_tryReloadSceneBlockInfoCount = 0;
    }
}
