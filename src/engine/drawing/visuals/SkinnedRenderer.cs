namespace Mirad.Engine;

/// <summary>Draws a mesh that is skinned to bones. The bones are ordinary transforms and can be replaced by those of another skeleton.</summary>
public sealed class SkinnedRenderer : Renderer
{
    private Mesh? _mesh;
    private Bounds? _localBounds;

    public Mesh? SharedMesh
    {
        get => _mesh;
        set
        {
            _mesh = value;
            _localBounds = null;
        }
    }

    /// <summary>In the order of the mesh's bind poses. The array isn't copied; vertices of a missing bone stay at the root.</summary>
    public Transform?[] Bones { get; set; } = [];

    public Transform? RootBone { get; set; }

    /// <summary>Keeps animating it off screen, for code that reads its bones or bounds.</summary>
    public bool UpdatesOffScreen { get; set; }

    /// <summary>Relative to the root bone, for culling and picking; defaults to the mesh's.</summary>
    public Bounds LocalBounds
    {
        get => _localBounds ?? (_mesh != null ? _mesh.Bounds : default);
        set => _localBounds = value;
    }

    public override Bounds Bounds => LocalBounds.Transformed(Root.WorldMatrix);

    private Transform Root => RootBone is { IsDestroyed: false } root ? root : Transform;

    /// <summary>Fits the bounds to the current pose. The mesh's own bounds don't help, because its vertices follow the bones.</summary>
    internal void FitBounds()
    {
        if (_mesh is not { Vertices.Length: > 0 } mesh || mesh.BoneWeights.Length < mesh.Vertices.Length) return;
        var intoRoot = Root.WorldMatrix.Inverse;
        var matrices = new Matrix4x4[Math.Max(mesh.BindPoses.Length, 1)];
        for (var i = 0; i < matrices.Length; i++) matrices[i] = intoRoot * BoneMatrix(i, mesh.BindPoses);
        Vector3 min = Vector3.One * float.MaxValue, max = -min;
        for (var i = 0; i < mesh.Vertices.Length; i++)
        {
            var (vertex, weights) = (mesh.Vertices[i], mesh.BoneWeights[i]);
            Vector3 Skinned(byte bone, float weight) =>
                weight > 0f && bone < matrices.Length ? matrices[bone].MultiplyPoint(vertex) * weight : default;
            var position = Skinned(weights.Bone0, weights.Weight0) + Skinned(weights.Bone1, weights.Weight1)
                + Skinned(weights.Bone2, weights.Weight2) + Skinned(weights.Bone3, weights.Weight3);
            (min, max) = (Vector3.Min(min, position), Vector3.Max(max, position));
        }
        LocalBounds = Bounds.FromMinMax(min, max);
    }

    /// <summary>Mesh space to world space for one bone.</summary>
    private Matrix4x4 BoneMatrix(int number, Matrix4x4[] poses) =>
        number < poses.Length && number < Bones.Length && Bones[number] is { IsDestroyed: false } bone ? bone.WorldMatrix * poses[number]
        : Root.WorldMatrix;

    internal override void Draw(DrawList list, Camera camera, in DrawOrder order)
    {
        var mesh = _mesh;
        if (mesh == null) return;
        var poses = mesh.BindPoses;
        var matrices = list.AddBones(Math.Max(poses.Length, 1), out var first);
        for (var i = 0; i < matrices.Length; i++) matrices[i] = new DrawMatrix(BoneMatrix(i, poses));
        for (var part = 0; part < mesh.PartCount; part++)
            if (PartMaterial(part) is { } material)
                list.AddSkinned(mesh, part, material, first, matrices.Length, order, Properties);
    }
}
