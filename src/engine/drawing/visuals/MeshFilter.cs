namespace Mirad.Engine;

/// <summary>The mesh for the <see cref="MeshRenderer"/> of the same object.</summary>
public sealed class MeshFilter : Component
{
    private Mesh? _mesh;
    private bool _isOwn;

    public Mesh? SharedMesh
    {
        get => _mesh;
        set => (_mesh, _isOwn) = (value, false);
    }

    /// <summary>This object's own mesh: the first read copies the shared one.</summary>
    [NotData]
    public Mesh? Mesh
    {
        get
        {
            if (!_isOwn && _mesh != null) (_mesh, _isOwn) = (Clone(_mesh), true);
            return _mesh;
        }
        set => (_mesh, _isOwn) = (value, true);
    }
}
