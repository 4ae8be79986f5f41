/*
 * Measures a frame in which 36 figures play the same looping clip. All gives each figure 40 child
 * objects, named like the bones in the clip, and starts its player before the case is handed out.
 * The peer blends 1,440 rotations in a plain loop, without looking up keys or writing to objects.
 */
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Benchmarks;

/// <summary>Animates 36 characters with 40 bones each; the peer only interpolates as many rotations.</summary>
internal static class PoseSpeed
{
    private const int Figures = 36;
    private const int Bones = 40;

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        using var game = new Game(new GameOptions { DataFolder = Path.Combine(Path.GetTempPath(), "mirad-benchmarks") });
        var clip = new Clip { Name = "walk", Wrap = WrapMode.Loop };
        // Each bone gets 31 keys over one second, 3 degrees apart, from 0 to 90.
        for (var bone = 0; bone < Bones; bone++)
            clip.AddRotation($"bone{bone}", [.. Enumerable.Range(0, 31).Select(i => i / 30f)],
                [.. Enumerable.Range(0, 31).Select(i => Quaternion.Euler(i * 3f, bone, 0f))]);
        for (var i = 0; i < Figures; i++)
        {
            var figure = new GameObject("figure");
            // The names must match those given to AddRotation, as they are what links the clip to
            // the objects.
            for (var bone = 0; bone < Bones; bone++)
                new GameObject($"bone{bone}").Transform.SetParent(figure.Transform, false);
            var player = figure.Add<ClipPlayer>();
            player.AddClip(clip);
            player.Play("walk");
        }
        // One more than the results, because each result blends a rotation with the one after it.
        var rotations = Enumerable.Range(0, Figures * Bones + 1).Select(i => Quaternion.Euler(i, 0f, 0f)).ToArray();
        var results = new Quaternion[Figures * Bones];
        yield return ("frame with 36 figures of 40 bones", () => game.Step(), () =>
        {
            for (var i = 0; i < results.Length; i++) results[i] = Quaternion.Lerp(rotations[i], rotations[i + 1], 0.3f);
        }
        );
    }
}
