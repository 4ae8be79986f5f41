using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>
/// Animation clips as poses over time: the rotation of each bone in degrees, and the offset of the body. The first bone is the root on the
/// ground, the second one moves the body.
/// </summary>
/// <param name="size">Scale of the body that moves: the offsets are written for size 1.</param>
internal sealed class Moves(IReadOnlyList<ModelFile.Bone> bones, float size = 1)
{
    private const float Step = 1 / 15f;

    public List<ModelFile.Clip> Clips { get; } = [];

    /// <param name="pose">Gets the time in the clip from 0 to 1, rotates bones by name and may move the body.</param>
    public Moves Add(string name, float seconds, Action<Pose, float> pose)
    {
        var keys = Math.Max(2, (int)MathF.Round(seconds / Step) + 1);
        var poses = Enumerable.Range(0, keys).Select(key =>
        {
            var made = new Pose();
            pose(made, key / (keys - 1f));
            return made;
        }).ToList();
        var tracks = bones.Select((bone, i) => new ModelFile.Track(i,
            [.. poses.Select(made => Quaternion.Euler(made.Turns.GetValueOrDefault(bone.Name)))],
            i == 1 ? [.. poses.Select(made => made.Move * size)] : null)).ToList();
        Clips.Add(new(name, seconds / (keys - 1), tracks));
        return this;
    }

    /// <summary>The same clip under another name.</summary>
    public Moves Also(string known, params ReadOnlySpan<string> names)
    {
        var clip = Clips.Find(clip => clip.Name == known)!;
        foreach (var name in names) Clips.Add(clip with { Name = name });
        return this;
    }

    public sealed class Pose
    {
        public Dictionary<string, Vector3> Turns { get; } = [];
        public Vector3 Move { get; set; }

        public Pose Turn(string bone, float x, float y = 0, float z = 0)
        {
            Turns[bone] = Turns.GetValueOrDefault(bone) + new Vector3(x, y, z);
            return this;
        }
    }

    /// <summary>Rises from 0 to 1 at the given time and falls back to 0.</summary>
    public static float Bump(float time, float at, float width) => Soft(MathF.Max(0, 1 - MathF.Abs(time - at) / width));

    /// <summary>From 0 to 1 between two moments.</summary>
    public static float Rise(float time, float from, float to) => Soft(Math.Clamp((time - from) / (to - from), 0, 1));

    private static float Soft(float way) => way * way * (3 - 2 * way);
}
