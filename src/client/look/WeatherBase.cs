using Common;
using Math3d;

namespace Mirad;

/// <summary>A mesh that shows weather in one box of the map.</summary>
public abstract class WeatherBase
{
    private const int WholeTree = 100;

    private readonly Bounds m_aabbBox;
    private readonly GameObject _object;
    private readonly MeshFilter? m_meshFilter;
    private bool m_enabled;
    private int m_objLayer = LayerUtils.OnTerrainObjs;

    /// <param name="material">Shared by all effects of a kind, and loaded by the first.</param>
    protected WeatherBase(Transform place, string meshPath, Bounds box, ref Material? material, string materialName)
    {
        (_object, m_aabbBox) = (place.GameObject, box);
        if (LoadMesh(meshPath) is not { } mesh) return;
        m_meshFilter = _object.GetOrAdd<MeshFilter>();
        m_meshFilter.SharedMesh = mesh;
        if (material == null)
        {
            material = MaterialManager.Instance.Load(materialName);
            if (material != null) material.RenderQueue = RenderQuequeConfig.SceneRain;
        }
        var renderer = _object.GetOrAdd<MeshRenderer>();
        renderer.SharedMaterial = material;
        renderer.ReceivesShadows = false;
    }

    /// <summary>Meshes come in model files, which load as objects unless a type is asked for.</summary>
    private static Mesh? LoadMesh(string path) => ResourcesManager.sharedInstance.SyncLoadAsset(path, AssetsUtils.m_extAsset).OrNull() switch
    {
        Mesh mesh => mesh,
        GameObject model => model.GetInChildren<MeshFilter>(true).OrNull()?.SharedMesh,
        _ => null,
    };

    protected bool HasMesh => m_meshFilter != null;
    protected Transform Place => _object.Transform;

    public void Enable(bool enable)
    {
        m_enabled = enable;
        KivoUtils.SetActiveSelf(_object, enable);
    }

    public void UpdateView(ViewFrustum view)
    {
        if (!m_enabled || _object == null) return;
        m_objLayer = view.IntersectsWithoutBoxTest(m_aabbBox) ? LayerUtils.OnTerrainObjs : LayerUtils.Hide;
        KivoUtils.SetLayer(_object.Transform, m_objLayer, true, WholeTree);
    }

    public void Update(float dt)
    {
        if (m_enabled && m_objLayer == LayerUtils.OnTerrainObjs) OnUpdate(dt);
    }

    protected abstract void OnUpdate(float dt);

    /// <summary>The mesh itself goes with its bundle.</summary>
    public void Unload(bool unloadMesh)
    {
        if (unloadMesh && m_meshFilter != null) m_meshFilter.SharedMesh = null;
    }
}
