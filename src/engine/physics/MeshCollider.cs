/*
 * Casts rays in the mesh's local space, where a TriangleTree does the search. UpdateShape stores
 * the matrix that CastShape needs, and Collider.Cast refreshes it first.
 */
namespace Mirad.Engine;

/// <summary>A triangle mesh, for ground and walls. Only ray casts hit it, not triggers.</summary>
public sealed class MeshCollider : Collider
{
    private Mesh? _mesh;
    private Matrix4x4 _toLocal;
    private TriangleTree? _tree;

    /// <summary>Defaults to the mesh of the object's renderer.</summary>
    public Mesh? SharedMesh
    {
        get => _mesh != null ? _mesh : Get<MeshFilter>()?.SharedMesh;
        set
        {
            _mesh = value;
            MarkChanged();
        }
    }

    private protected override Bounds UpdateShape(in Matrix4x4 world)
    {
        _toLocal = world.Inverse;
        return SharedMesh is { } mesh ? TriangleTree.Of(mesh).Bounds.Transformed(world) : default;
    }

    private protected override bool CastShape(Ray ray, ref ShapeHit nearest)
    {
        if (SharedMesh is not { } mesh) return false;
        var local = new ShapeHit(nearest.Distance);
        if (_tree?.IsOf(mesh) != true) _tree = TriangleTree.Of(mesh);
        if (!_tree.Cast(_toLocal.MultiplyPoint(ray.Origin), _toLocal.MultiplyVector(ray.Direction), ref local))
            return false;
        // The local direction keeps its scaled length, so the distance holds in both spaces: at
        // scale 2, 10 world units are 5 local ones along a direction 0.5 long.
        nearest.Distance = local.Distance;
        // The inverse transpose keeps normals perpendicular under uneven scale.
        nearest.Normal = _toLocal.Transposed.MultiplyVector(local.Normal).Normalized;
        return true;
    }
}
