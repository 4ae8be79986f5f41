namespace Mirad.Engine;

/// <summary>Draws a mesh that follows bones. The bones are ordinary transforms and can be pointed at another skeleton.</summary>
public sealed class SkinnedRenderer : Renderer
{
    Mesh? _mesh;
    Bounds? _localBounds;

    public Mesh? SharedMesh
    {
        get => _mesh;
        set
        {
            _mesh = value;
            _localBounds = null;
        }
    }

    /// <summary>In the order of the mesh's bind poses. The array is taken as it is; a missing bone holds its vertices at the root.</summary>
    public Transform?[] Bones { get; set; } = [];

    public Transform? RootBone { get; set; }

    /// <summary>Lets clips go on moving it where no camera sees it, for whoever asks for its bones or its box.</summary>
    public bool UpdatesOffScreen { get; set; }

    /// <summary>Around the root bone, for culling and picking; those of the mesh unless set.</summary>
    public Bounds LocalBounds
    {
        get => _localBounds ?? (_mesh != null ? _mesh.Bounds : default);
        set => _localBounds = value;
    }

    public override Bounds Bounds => LocalBounds.Transformed(Root.WorldMatrix);

    Transform Root => RootBone is { IsDestroyed: false } root ? root : Transform;

    internal override void Draw(DrawList list, Camera camera, in DrawOrder order)
    {
        var mesh = _mesh;
        if (mesh == null) return;
        var poses = mesh.BindPoses;
        var matrices = list.AddBones(Math.Max(poses.Length, 1), out var first);
        matrices[0] = new DrawMatrix(Root.WorldMatrix);
        for (var i = 0; i < poses.Length; i++)
        {
            var bone = i < Bones.Length ? Bones[i] : null;
            matrices[i] = new DrawMatrix(bone is { IsDestroyed: false } ? bone.WorldMatrix * poses[i] : Root.WorldMatrix);
        }
        for (var part = 0; part < mesh.PartCount; part++)
            if (PartMaterial(part) is { } material)
                list.AddSkinned(mesh, part, material, first, matrices.Length, order, Properties);
    }
}
