/*
 * Builds a skinned figure and lets it walk in a circle. Make creates the bones, the renderer and
 * the clip player below one root object; from then on OnFrame moves only the root, while the clip
 * turns the bones. The clip is made once and shared by all walkers, so a change to it would show
 * in each of them.
 */
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Benchmarks;

/// <summary>Walks in a circle and plays a clip that swings arms and legs.</summary>
internal sealed class Walker : Behaviour
{
    private static readonly Clip _walk = MakeClip();
    private float _angle;

    public Vector3 Center { get; set; }

    public float Radius { get; set; } = 1;

    /// <summary>Metres per second.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Adds the character's bones and renderer to a new object.</summary>
    public static Walker Make(string name, Mesh mesh, Material material, Vector3 center, float radius, float start)
    {
        var root = new GameObject(name);
        var bones = new Dictionary<string, Transform>();
        // A parent must be listed before its children, or the lookup in bones throws. An empty
        // parent name hangs the bone on the root.
        foreach (var (bone, parent, place) in FigureShape.Bones)
        {
            var made = new GameObject(bone).Transform;
            made.SetParent(parent == "" ? root.Transform : bones[parent], false);
            made.Position = place;
            bones.Add(bone, made);
        }
        var skin = root.Add<SkinnedRenderer>();
        (skin.SharedMesh, skin.Bones, skin.SharedMaterial) = (mesh, [.. bones.Values], material);
        var player = root.Add<ClipPlayer>();
        player.DefaultClip = _walk;
        player.Play();
        // The same number is the place in the clip and the first angle in radians, so figures with
        // different starts don't step in time.
        player[_walk.Name]!.NormalizedTime = start;
        var walker = root.Add<Walker>();
        (walker.Center, walker.Radius, walker._angle) = (center, radius, start);
        return walker;
    }

    protected override void OnFrame()
    {
        // Distance divided by radius gives radians: speed 1 on radius 2 turns half a radian per
        // second. The radius must not be zero.
        _angle += Clock.Delta * Speed / Radius;
        var (z, x) = MathF.SinCos(_angle);
        Transform.Position = Center + new Vector3(x, 0, z) * Radius;
        // (-z, x) is the tangent of the circle. The sign turns the figure round when a negative
        // speed walks it backwards along the circle.
        Transform.Rotation = Quaternion.Look(new Vector3(-z, 0, x) * MathF.Sign(Speed));
    }

    private static Clip MakeClip()
    {
        const int keys = 12;
        const float seconds = 1.1f;
        var clip = new Clip { Name = "walk", Wrap = WrapMode.Loop };
        // 13 keys for 12 steps: the last repeats the pose of the first, so the loop closes without
        // a jump.
        float[] times = [.. Enumerable.Range(0, keys + 1).Select(key => seconds * key / keys)];
        float[] swings = [.. Enumerable.Range(0, keys + 1).Select(key => MathF.Sin(MathF.Tau * key / keys))];
        void Turn(string bone, Func<float, Quaternion> turn) => clip.AddRotation(bone, times, [.. swings.Select(turn)]);
        // The square makes the hips rise twice per loop: 0.645 when the legs pass each other, 0.62
        // when they are furthest apart.
        clip.AddPosition("hips", times, [.. swings.Select(swing => new Vector3(0, 0.62f + (1 - swing * swing) * 0.025f, 0))]);
        Turn("chest", swing => Quaternion.Euler(4, swing * 6, 0));
        Turn("head", swing => Quaternion.Euler(-4, swing * -5, swing * 2));
        // Arms have the opposite sign of the leg on their side, so the left arm swings with the
        // right leg.
        Turn("arm_L", swing => Quaternion.Euler(swing * 32, 0, -6));
        Turn("arm_R", swing => Quaternion.Euler(swing * -32, 0, 6));
        Turn("leg_L", swing => Quaternion.Euler(swing * -34, 0, 0));
        Turn("leg_R", swing => Quaternion.Euler(swing * 34, 0, 0));
        return clip;
    }
}
