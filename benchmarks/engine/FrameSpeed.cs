/*
 * Measures a whole engine frame together with reading the position of every object. All builds
 * 1,000 parents that tick, with four children each, and both cases use this one scene. Only the
 * static flag Ticker.Moves differs between them, and it is set just before each case is handed
 * out.
 */
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Benchmarks;

/// <summary>
/// A frame with 5,000 objects, 1,000 of them with OnFrame; the peer is a loop with 1,000 virtual calls and 5,000 matrix
/// products. Measured with all objects at rest, and with all of them moving.
/// </summary>
internal static class FrameSpeed
{
    private const int Ticking = 1000;
    private const int Below = 4;

    private sealed class Ticker : Behaviour
    {
        public static bool Moves;
        public int Ticks;

        protected override void OnFrame()
        {
            Ticks++;
            // Ticks grows each frame, so the position is a new one each time and never a repeated
            // value.
            if (Moves) Transform.LocalPosition = new(Ticks, 0f, 0f);
        }
    }

    private abstract class Plain
    {
        public abstract void Tick();
    }

    private sealed class Counter : Plain
    {
        public int Ticks;

        public override void Tick() => Ticks++;
    }

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        using var game = new Game(new GameOptions { DataFolder = Path.Combine(Path.GetTempPath(), "mirad-benchmarks") });
        var places = new List<Transform>();
        for (var i = 0; i < Ticking; i++)
        {
            var parent = new GameObject("ticker").Add<Ticker>().Transform;
            places.Add(parent);
            for (var j = 0; j < Below; j++)
            {
                var child = new GameObject("part").Transform;
                child.SetParent(parent, false);
                places.Add(child);
            }
        }
        var counters = Enumerable.Range(0, Ticking).Select(_ => (Plain)new Counter()).ToArray();
        // One matrix per object: 1,000 * (4 + 1) = 5,000.
        var matrices = Enumerable.Range(0, Ticking * (Below + 1)).Select(i => Matrix4x4.Translate(new(i, 0f, 0f))).ToArray();
        var results = new Matrix4x4[matrices.Length];

        void Loop()
        {
            foreach (var counter in counters) counter.Tick();
            for (var i = 0; i < matrices.Length; i++) results[i] = matrices[0] * matrices[i];
        }

        void Frame()
        {
            game.Step();
            var sum = 0f;
            // Reading the positions puts the cost of working them out for parents and children
            // into the measurement.
            foreach (var place in places) sum += place.Position.x;
        }

        Ticker.Moves = false;
        yield return ("frame of 5,000 things, 1,000 tick, all stand", Frame, Loop);
        // Runs only when the caller asks for the second case. Collecting both cases before
        // measuring would make the first one move too.
        Ticker.Moves = true;
        yield return ("frame of 5,000 things, 1,000 tick, all move", Frame, Loop);
    }
}
