/*
 * Finds its mesh through the MeshFilter and hands the draw list one draw for each mesh part that
 * has a material. World bounds are computed on demand and kept until the transform's version or
 * the mesh's own bounds change.
 */
namespace Mirad.Engine;

/// <summary>Draws the mesh of the <see cref="MeshFilter"/> beside it.</summary>
public sealed class MeshRenderer : Renderer
{
    MeshFilter? _filter;
    Bounds _bounds;
    Bounds _meshBounds;
    int _placeVersion = -1;

    public override Bounds Bounds
    {
        get
        {
            var mesh = Mesh;
            if (mesh is null) return new Bounds(Transform.Position, Vector3.Zero);
            ref readonly var place = ref Transform.WorldMatrix;
            // The mesh's bounds are compared too, because the mesh can change while the transform
            // stays still.
            if (_placeVersion == Transform.Version && _meshBounds.Equals(mesh.Bounds)) return _bounds;
            _placeVersion = Transform.Version;
            _meshBounds = mesh.Bounds;
            return _bounds = _meshBounds.Transformed(place);
        }
    }

    Mesh? Mesh
    {
        get
        {
            if (_filter is null || _filter.IsDestroyed) _filter = Get<MeshFilter>();
            var mesh = _filter?.SharedMesh;
            // Callers test the result with "is null", so whatever the != operator counts as null
            // becomes a real null here.
            return mesh != null ? mesh : null;
        }
    }

    internal override void Draw(DrawList list, Camera camera, in DrawOrder order)
    {
        var mesh = Mesh;
        if (mesh is null) return;
        for (var part = 0; part < mesh.PartCount; part++)
            if (PartMaterial(part) is { } material)
                list.AddMesh(mesh, part, material, Transform.WorldMatrix, order, Properties, Lightmap, LightmapScaleOffset);
    }
}
