using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>Random deeds, and what has to hold after them. Each seed replays its own.</summary>
public sealed class RandomPlayTests
{
    private const int Length = 24;

    private static readonly Dictionary<string, Func<IPlayground>> s_places = new()
    {
        ["server"] = static () => new UnluckyMap(clientRun: false),
        ["client"] = static () => new UnluckyMap(clientRun: true),
        ["sample"] = static () => new SampleEvening(),
    };

    [Theory]
    [InlineData("server", 1)]
    [InlineData("client", 1)]
    [InlineData("sample", 1)]
    public void Whatever_happens_the_player_can_go_on(string place, int seed) =>
        RandomPlay.Burst(s_places[place], place, seed, [.. Enumerable.Range(0, Length)]);

    [Theory, InlineData("server", 11), InlineData("client", 6)]
    public void What_is_done_again_leaves_nothing_more(string place, int seed)
    {
        List<int> left = [];
        int[] deeds = [.. Enumerable.Range(0, 9)];
        RandomPlay.Burst(Open, place, seed, [.. deeds, .. deeds, .. deeds]);
        // Pools and panels have grown in the first round.
        Assert.Equal(left[3], left[5]);

        IPlayground Open()
        {
            left.Clear();
            return new Counted(s_places[place](), left);
        }
    }

    /// <summary>Notes after each rest how many objects there are.</summary>
    private sealed class Counted(IPlayground game, List<int> objects) : IPlayground
    {
        public IReadOnlyList<Deed> Deeds => game.Deeds;

        public void Wait(double seconds) => game.Wait(seconds);

        public void CalmDown()
        {
            game.CalmDown();
            objects.Add(EngineObject.FindAllOfType<Transform>().Length);
        }

        public void Dispose() => game.Dispose();
    }

    /// <summary>Plays what RANDOM_PLAY asks for: "server 7 3,5,9" replays deeds, "server 7" plays one burst, "10 server" plays new ones there for
    /// ten minutes, and "10" does so everywhere.</summary>
    [Fact]
    public void What_is_asked_for_is_played()
    {
        if (Environment.GetEnvironmentVariable("RANDOM_PLAY")?.Split(' ') is not { } wish) return;
        if (double.TryParse(wish[0], out var minutes))
        {
            PlayFor(minutes, wish.Length > 1 ? [wish[1]] : [.. s_places.Keys]);
            return;
        }
        int[] deeds = wish.Length > 2 ? [.. wish[2].Split(',').Select(int.Parse)] : [.. Enumerable.Range(0, Length)];
        RandomPlay.Burst(s_places[wish[0]], wish[0], int.Parse(wish[1]), deeds);
    }

    private static void PlayFor(double minutes, string[] places)
    {
        var end = DateTime.UtcNow.AddMinutes(minutes);
        List<string> faults = [];
        var bursts = 0;
        var stop = TestContext.Current.CancellationToken;
        for (var seed = Environment.TickCount & 0xFFFFF; DateTime.UtcNow < end && !stop.IsCancellationRequested; seed++)
        {
            foreach (var place in places)
            {
                bursts++;
                var burst = () => RandomPlay.Burst(s_places[place], place, seed, [.. Enumerable.Range(0, Length)]);
                if (Record.Exception(burst) is not { } fault) continue;
                // At once, for those who don't wait for the end.
                Console.WriteLine($"{fault.Message}\n");
                faults.Add(fault.Message);
            }
        }
        Assert.True(faults.Count == 0, $"{faults.Count} of {bursts} bursts:\n\n{string.Join("\n\n", faults)}");
        TestContext.Current.SendDiagnosticMessage($"{bursts} bursts ran clean.");
    }
}
