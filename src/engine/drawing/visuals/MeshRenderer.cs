/*
 * Finds the mesh through a cached filter and submits its parts to the draw list, while the world
 * box is recomputed only when the transform or the mesh's box changes.
 */
namespace Mirad.Engine;

/// <summary>Draws the mesh of the <see cref="MeshFilter"/> on the same object.</summary>
public sealed class MeshRenderer : Renderer
{
    private MeshFilter? _filter;
    private Bounds _bounds;
    private Bounds _meshBounds;
    private int _transformVersion = -1;

    public override Bounds Bounds
    {
        get
        {
            var mesh = Mesh;
            if (mesh is null) return new Bounds(Transform.Position, Vector3.Zero);
            ref readonly var toWorld = ref Transform.WorldMatrix;
            // Comparing the box itself also catches a swapped mesh or recalculated bounds, which
            // leave the transform's version alone.
            if (_transformVersion == Transform.Version && _meshBounds.Equals(mesh.Bounds)) return _bounds;
            _transformVersion = Transform.Version;
            _meshBounds = mesh.Bounds;
            return _bounds = _meshBounds.Transformed(toWorld);
        }
    }

    private Mesh? Mesh
    {
        get
        {
            if (_filter is null || _filter.IsDestroyed) _filter = Get<MeshFilter>();
            var mesh = _filter?.SharedMesh;
            // Callers test with "is null", which ignores overloaded operators, so a mesh that "!="
            // counts as null must become a real null.
            return mesh != null ? mesh : null;
        }
    }

    internal override void Draw(DrawList list, Camera camera, in DrawOrder order)
    {
        var mesh = Mesh;
        if (mesh is null) return;
        if (mesh.PartCount == 0) return;
        // Two parts with three materials draw parts 0, 1, 1.
        for (var layer = 0; layer < Math.Max(mesh.PartCount, MaterialCount); layer++)
            if (PartMaterial(layer) is { } material)
                list.AddMesh(mesh, Math.Min(layer, mesh.PartCount - 1), material, Transform.WorldMatrix, order, Properties, Lightmap,
                    LightmapScaleOffset);
    }
}
