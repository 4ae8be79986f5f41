using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Benchmarks;

/// <summary>Clones and destroys a template with 200 objects; the peer creates the same tree by hand.</summary>
internal static class CloneSpeed
{
    private sealed class Part : Behaviour
    {
        public int Number { get; set; }
        public string Text = "";
        public Color Color;
        public Transform? Other;
    }

    private static GameObject Make()
    {
        var root = new GameObject("panel", typeof(RectTransform));
        for (var i = 0; i < 200; i++)
        {
            var thing = new GameObject("widget", typeof(RectTransform), typeof(Part));
            thing.Transform.SetParent(root.Transform, false);
            var part = thing.Get<Part>()!;
            (part.Number, part.Text, part.Color, part.Other) = (i, "text", Color.White, root.Transform);
        }
        return root;
    }

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        using var game = new Game(new GameOptions { DataFolder = Path.Combine(Path.GetTempPath(), "mirad-benchmarks") });
        var template = Make();
        yield return ("clone a tree of 200 things", () => End(game, EngineObject.Clone(template)), () => End(game, Make()));
    }

    // The frame is part of the cost: it runs the OnFirstFrame hooks and removes destroyed objects.
    private static void End(Game game, GameObject thing)
    {
        EngineObject.Destroy(thing);
        game.Step();
    }
}
