/*
 * Switches one character's shadow between a projected KD_ShadowSimple and a loaded flat mesh,
 * depending on CombatUtils.IsMutilMap. Init takes a KD_ShadowSimple from a shared pool, Update
 * chooses the kind and moves it, and Destroy gives everything back. The KD_ShadowSimple is kept
 * even while the mesh is shown, because it holds the girth and marks this object as valid. The
 * mesh is loaded at the first switch and then kept, hidden when not needed, until Destroy.
 */
using Common;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// The shadow of one character. With few players it follows the slope of the ground; on crowded maps it is a small mesh
/// of its own that needs no raycasts.
/// </summary>
public sealed class KD_ShadowSimpleEx
{
    /// <summary>
    /// Distance of the mesh's corners from its origin, per unit of girth: a girth of 0.8 puts them
    /// at 1.152.
    /// </summary>
    private const float PresetSize = 1.44f;
    private static readonly Stack<KD_ShadowSimple> m_cachedShadowSimple = new(30);

    private readonly Vector3 m_offset = Vector3.Up * 0.03f;
    private KD_ShadowSimple? m_shadowSimple;
    private Transform? m_staticMeshShadow, m_host;
    private MeshFilter? m_meshFilter;
    /// <summary>
    /// The corners as directions of length 1. UpdateMesh starts from these each time, so that
    /// repeated changes of size don't add up.
    /// </summary>
    private Vector3[] m_cachedMeshVertexs = [];
    private bool m_useStaticMesh, m_updateStaticPosition = true;

    private static Transform m_staticShadowRoot => KD_ShadowManager.Manager().Transform;

    public KD_ShadowSimple? Shadow => m_shadowSimple;

    /// <summary>Does the small mesh follow its figure?</summary>
    public bool UpdateStaticPosition { get => m_updateStaticPosition; set => m_updateStaticPosition = value; }

    public bool IsStatic
    {
        get => m_shadowSimple?.isStatic == true;
        set
        {
            if (m_shadowSimple != null) m_shadowSimple.isStatic = value;
        }
    }

    public bool IsInCreateGeometryList
    {
        get => m_shadowSimple?.isInCreateGeometryList == true;
        set
        {
            if (m_shadowSimple != null) m_shadowSimple.isInCreateGeometryList = value;
        }
    }

    public bool Enabled
    {
        // Each kind keeps its own state, so the answer comes from the one in use.
        get => m_useStaticMesh ? m_staticMeshShadow != null && m_staticMeshShadow.GameObject.ActiveSelf : m_shadowSimple?.enabled == true;
        set
        {
            if (m_useStaticMesh)
            {
                if (m_staticMeshShadow != null) m_staticMeshShadow.GameObject.SetActive(value);
                return;
            }
            if (m_shadowSimple == null) return;
            m_shadowSimple.enabled = value;
            // Update doesn't recalculate a shadow that stays static, so its mesh has to be rebuilt
            // here. For a moving shadow this does nothing.
            m_shadowSimple.UpdateStaticGeometry();
        }
    }

    public float Girth
    {
        get => m_shadowSimple?.girth ?? 0;
        set
        {
            if (m_shadowSimple == null) return;
            m_shadowSimple.girth = value;
            // If the mesh isn't loaded yet, Switch applies the girth later.
            if (m_staticMeshShadow != null) UpdateMesh();
        }
    }

    public bool IsValid() => m_shadowSimple != null;

    public void Init(Transform host)
    {
        // Called only so that the manager exists from here on.
        KD_ShadowManager.Manager();
        m_host = host;
        // A pooled shadow still has its last owner's girth, so Girth has to be set after Init.
        m_shadowSimple = m_cachedShadowSimple.Count > 0 ? m_cachedShadowSimple.Pop() : new KD_ShadowSimple();
        m_shadowSimple.Init(host);
        m_shadowSimple.layerMask = LayerUtils.TerrainPath_Mask;
        UpdateStaticPosition = true;
    }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (m_shadowSimple == null) return;
        var crowded = CombatUtils.IsMutilMap();
        // If the mesh can't be loaded, m_useStaticMesh stays as it is: the projected shadow
        // remains in use and the next Update tries again.
        if (crowded != m_useStaticMesh && m_host != null) Switch(crowded);
        if (!m_useStaticMesh) m_shadowSimple.Update();
        else if (m_staticMeshShadow != null && m_host != null)
        {
            var layer = KD_ShadowSimple.LayerOf(m_host);
            // The owner's layer can change while the mesh is shown, for example when it is hidden,
            // and the mesh isn't a child of the owner.
            if (m_staticMeshShadow.GameObject.Layer != layer) KivoUtils.SetLayer(m_staticMeshShadow, layer, recursive: true);
            if (UpdateStaticPosition) m_staticMeshShadow.Position = m_host.Position.GetTerrainPosition() + m_offset;
        }
    }

    private void Switch(bool crowded)
    {
        // Has to be read before m_useStaticMesh changes, since Enabled would then ask the other
        // kind. A shadow that was off stays off after the switch.
        var shown = Enabled;
        if (m_staticMeshShadow == null) LoadStaticMesh();
        if (m_staticMeshShadow == null) return;
        m_shadowSimple!.enabled = !crowded && shown;
        m_useStaticMesh = crowded;
        m_staticMeshShadow.GameObject.SetActive(crowded && shown);
        m_staticMeshShadow.SetParent(m_staticShadowRoot);
        m_staticMeshShadow.Position = Vector3.Zero;
        // Lays the mesh's x-y plane flat on the ground.
        m_staticMeshShadow.LocalEulerAngles = new Vector3(90, 0, 0);
        m_staticMeshShadow.LocalScale = Vector3.One;
        UpdateMesh();
    }

    private void LoadStaticMesh()
    {
        m_staticMeshShadow = GameAssetsLoader.LoadModelFromFile(AssetsPathManager.StaticShadow).transform;
        if (m_staticMeshShadow == null) return;
        m_staticMeshShadow.GameObject.SetActive(false);
        m_meshFilter = m_staticMeshShadow.GameObject.GetInChildren<MeshFilter>(true);
        if (m_meshFilter != null && m_meshFilter.SharedMesh is { } mesh)
            m_cachedMeshVertexs = [.. mesh.Vertices.Select(corner => corner.Normalized)];
    }

    /// <summary>Adapts the size of the small mesh to the character.</summary>
    public void UpdateMesh()
    {
        if (m_shadowSimple == null || m_meshFilter == null || m_meshFilter.Mesh is not { } mesh) return;
        mesh.Vertices = [.. m_cachedMeshVertexs.Select(corner => corner * (m_shadowSimple.girth * PresetSize))];
        mesh.RecalculateBounds();
    }

    /// <summary>Releases everything; <see cref="Init"/> starts again.</summary>
    public void Destroy()
    {
        if (m_shadowSimple != null)
        {
            // Comes before the push: it removes the shadow from a static mesh and clears its owner
            // and isStatic, so that the next user gets a moving shadow.
            m_shadowSimple.Destroy();
            m_cachedShadowSimple.Push(m_shadowSimple);
        }
        // Clearing the fields afterwards makes a second Destroy do nothing; otherwise the same
        // shadow could enter the pool twice and serve two characters.
        if (m_staticMeshShadow != null) GameAssetsLoader.Release(m_staticMeshShadow);
        (m_shadowSimple, m_staticMeshShadow, m_meshFilter, m_host) = (null, null, null, null);
        m_useStaticMesh = false;
        UpdateStaticPosition = true;
    }
}
