namespace Mirad.Engine;

/// <summary>Says which mesh the <see cref="MeshRenderer"/> of the same object draws.</summary>
public sealed class MeshFilter : Component
{
    private Mesh? _mesh;
    private bool _isOwn;

    public Mesh? SharedMesh
    {
        get => _mesh;
        set => (_mesh, _isOwn) = (value, false);
    }

    /// <summary>A mesh of this object alone: the first read copies the shared one.</summary>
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
