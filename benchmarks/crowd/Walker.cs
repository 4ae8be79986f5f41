using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Benchmarks;

/// <summary>Walks in a circle, swinging arms and legs.</summary>
sealed class Walker : Behaviour
{
    Transform[] _bones = [];
    float _angle;

    public Vector3 Center { get; set; }

    public float Radius { get; set; } = 1;

    /// <summary>Metres a second.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Hangs the figure's bones and its skin below a new object.</summary>
    public static Walker Make(string name, Mesh mesh, Material material, Vector3 center, float radius, float start)
    {
        var root = new GameObject(name);
        var bones = new Dictionary<string, Transform>();
        foreach (var (bone, parent, place) in FigureShape.Bones)
        {
            var made = new GameObject(bone).Transform;
            made.SetParent(parent == "" ? root.Transform : bones[parent], false);
            made.Position = place;
            bones.Add(bone, made);
        }
        var skin = root.Add<SkinnedRenderer>();
        (skin.SharedMesh, skin.Bones, skin.SharedMaterial) = (mesh, [.. bones.Values], material);
        var walker = root.Add<Walker>();
        (walker._bones, walker.Center, walker.Radius, walker._angle) = ([.. bones.Values], center, radius, start);
        return walker;
    }

    protected override void OnFrame()
    {
        _angle += Clock.Delta * Speed / Radius;
        var (z, x) = MathF.SinCos(_angle);
        Transform.Position = Center + new Vector3(x, 0, z) * Radius;
        Transform.Rotation = Quaternion.Look(new Vector3(-z, 0, x) * MathF.Sign(Speed));

        var step = _angle * Radius * 5.5f;
        var swing = MathF.Sin(step);
        _bones[0].LocalPosition = new Vector3(0, 0.62f + MathF.Abs(MathF.Cos(step)) * 0.025f, 0);
        _bones[1].LocalRotation = Quaternion.Euler(4, swing * 6, 0);
        _bones[2].LocalRotation = Quaternion.Euler(-4, swing * -5, swing * 2);
        _bones[3].LocalRotation = Quaternion.Euler(swing * 32, 0, -6);
        _bones[5].LocalRotation = Quaternion.Euler(swing * -32, 0, 6);
        _bones[7].LocalRotation = Quaternion.Euler(swing * -34, 0, 0);
        _bones[9].LocalRotation = Quaternion.Euler(swing * 34, 0, 0);
    }
}
