using Common;
using Math3d;

namespace Mirad;

/// <summary>A mesh that shows weather within a box on the map.</summary>
public abstract class WeatherBase
{
    private MeshFilter? m_meshFilter;
    private MeshRenderer? m_meshRender;
    private Bounds? m_aabbBox;
    private bool m_enabled;
    private int m_objLayer = LayerUtils.OnTerrainObjs;

    /// <summary>Null without a mesh, and after <see cref="Unload"/>.</summary>
    protected Transform? m_cachedTransform;

    /// <param name="material">Shared by all effects of a kind, and loaded by the first one.</param>
    protected void Start(Transform transform, string meshPath, ref Material? material, string materialName)
    {
        if (LoadMesh(meshPath) is not { } mesh) return;
        m_meshFilter = transform.GameObject.GetOrAdd<MeshFilter>();
        m_meshFilter.SharedMesh = mesh;
        if (material == null)
        {
            material = MaterialManager.Instance.Load(materialName);
            if (material != null) material.RenderQueue = RenderQuequeConfig.SceneRain;
        }
        m_meshRender = transform.GameObject.GetOrAdd<MeshRenderer>();
        (m_meshRender.SharedMaterial, m_meshRender.ReceivesShadows) = (material, false);
        m_cachedTransform = transform;
    }

    /// <summary>Meshes are stored in model files, which load as GameObjects unless a type is given.</summary>
    private static Mesh? LoadMesh(string path) => ResourcesManager.sharedInstance.SyncLoadAsset(path, AssetsUtils.m_extAsset).OrNull() switch
    {
        Mesh mesh => mesh,
        GameObject model => model.GetInChildren<MeshFilter>(true).OrNull()?.SharedMesh,
        _ => null,
    };

    /// <summary>Only the first box is used.</summary>
    public void SetAABBBox(Vector3 center, Vector3 size) => m_aabbBox ??= new Bounds(center, size);

    public void Enable(bool enable)
    {
        m_enabled = enable;
        KivoUtils.SetActiveSelf(m_cachedTransform, enable);
    }

    public void UpdateView(ViewFrustum viewFrustum)
    {
        if (!m_enabled || m_cachedTransform == null || m_aabbBox is not { } box) return;
        m_objLayer = viewFrustum.IntersectsWithoutBoxTest(box) ? LayerUtils.OnTerrainObjs : LayerUtils.Hide;
        KivoUtils.SetLayer(m_cachedTransform, m_objLayer, recursive: true);
    }

    public void Update(float dt)
    {
        if (m_enabled && m_objLayer == LayerUtils.OnTerrainObjs) OnUpdate(dt);
    }

    protected abstract void OnUpdate(float dt);

    /// <summary>The mesh itself is unloaded with its bundle.</summary>
    public void Unload(bool unloadMesh)
    {
        if (unloadMesh && m_meshFilter != null) m_meshFilter.SharedMesh = null;
        (m_meshFilter, m_meshRender, m_cachedTransform) = (null, null, null);
    }
}
