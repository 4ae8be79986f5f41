/*
 * Merges the quads of the registered shadows into one vertex and index buffer. Shadows register
 * during the frame; OnLateFrame then builds the mesh and empties the list, so a moving shadow has
 * to register again for each frame in which it is to be seen. A static mesh keeps its list and is
 * built when KD_ShadowManager calls _CreateGeometry.
 */
namespace Mirad;

/// <summary>The mesh of all shadows with one material. It is rebuilt every frame; if its shadows never move, only on request.</summary>
public sealed class KD_ShadowManagerMesh : Behaviour
{
    /// <summary>
    /// From this number on, none is drawn. The largest mesh therefore has 16,249 shadows, or 64,996
    /// vertices.
    /// </summary>
    private const int Limit = 16250;
    private const int blockGrowSize = 64;

    private readonly List<KD_ShadowSimple> shadows = new(60);
    private readonly Mesh _mesh = new() { Name = "shadow mesh", Dynamic = true };
    private Vector3[] _verts = [];
    private Vector2[] _uvs = [];
    private int[] _indices = [];
    private MeshRenderer? _ren;

    [NotData] public Material? shadowMaterial;
    [NotData] public bool isStatic;

    public int numShadows { get; private set; }

    public void registerGeometry(KD_ShadowSimple shadow)
    {
        if (shadow.shadowMaterial != shadowMaterial) Log.Error("Shadow did not have the same material");
        if (shadows.Contains(shadow)) return;
        shadows.Add(shadow);
        shadow.isInCreateGeometryList = true;
    }

    public void removeShadow(KD_ShadowSimple shadow)
    {
        shadows.Remove(shadow);
        shadow.isInCreateGeometryList = false;
    }

    protected override void OnLateFrame()
    {
        if (!isStatic) _CreateGeometry();
    }

    internal void _CreateGeometry()
    {
        numShadows = shadows.Count;
        if (numShadows >= Limit)
        {
            Log.Error($"Too many shadows. limit is {Limit}");
            numShadows = 0;
        }
        MakeRoom(numShadows);
        var (drawn, low, high) = (0, Vector3.PositiveInfinity, Vector3.NegativeInfinity);
        for (var i = 0; i < numShadows; i++)
        {
            var shadow = shadows[i];
            var host = shadow.transform;
            // An inactive owner is skipped only if it has a parent. A skipped shadow doesn't
            // advance the counter, so it leaves no gap in the buffers.
            if (host == null || host.Parent != null && !host.GameObject.ActiveInHierarchy) continue;
            // Static shadows share a mesh whatever their layers are, so the first one drawn
            // decides for all of them.
            if (drawn == 0) GameObject.Layer = KD_ShadowSimple.LayerOf(host);
            Put(shadow, drawn++, ref low, ref high);
        }
        // The unused part of the buffer is filled with degenerate triangles.
        Array.Clear(_indices, drawn * 6, _indices.Length - drawn * 6);
        // With nothing drawn, low and high are still infinite and can't be used as bounds.
        _mesh.Bounds = drawn == 0 ? default : Bounds.FromMinMax(low, high);
        _mesh.Changed();
        if (_ren != null) _ren.Enabled = drawn > 0;
        if (isStatic)
        {
            shadows.RemoveAll(static shadow => shadow.transform == null);
            return;
        }
        // Until this is reset, CalculateShadowGeometry returns early and the shadow can't register
        // for the next frame.
        foreach (var shadow in shadows) shadow.isInCreateGeometryList = false;
        shadows.Clear();
    }

    private void Put(KD_ShadowSimple shadow, int number, ref Vector3 low, ref Vector3 high)
    {
        // Shadow 2 gets vertices 8 to 11 and indices 12 to 17, for the triangles 8, 9, 10 and 10,
        // 11, 8.
        int first = number * 4, at = number * 6;
        for (var corner = 0; corner < 4; corner++)
        {
            var place = _verts[first + corner] = shadow._corners[corner];
            (low, high) = (Vector3.Min(low, place), Vector3.Max(high, place));
        }
        var part = shadow.uvs;
        (_uvs[first], _uvs[first + 1]) = (new(part.XMin, part.YMin), new(part.XMax, part.YMin));
        (_uvs[first + 2], _uvs[first + 3]) = (new(part.XMax, part.YMax), new(part.XMin, part.YMax));
        (_indices[at], _indices[at + 1], _indices[at + 2]) = (first, first + 1, first + 2);
        (_indices[at + 3], _indices[at + 4], _indices[at + 5]) = (first + 2, first + 3, first);
    }

    // Grows in steps, so that changing crowds don't cause allocations.
    private void MakeRoom(int count)
    {
        if (_ren == null)
        {
            GameObject.GetOrAdd<MeshFilter>().SharedMesh = _mesh;
            _ren = GameObject.GetOrAdd<MeshRenderer>();
            (_ren.SharedMaterial, _ren.CastsShadows, _ren.ReceivesShadows) = (shadowMaterial, false, false);
        }
        if (_verts.Length >= count * 4 && _verts.Length > 0) return;
        // Counted in vertices: 0 shadows get 64, enough for 16 quads, and 16 shadows already get
        // 128.
        var room = blockGrowSize * (count * 4 / blockGrowSize + 1);
        (_verts, _uvs, _indices) = (new Vector3[room], new Vector2[room], new int[room / 4 * 6]);
        (_mesh.Vertices, _mesh.Uv, _mesh.Triangles) = (_verts, _uvs, _indices);
    }
}
