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

    /// <summary>Plays what the environment asks for: "server 7 3,5,9" replays deeds, "server 7" plays one burst, and a number of minutes plays
    /// new ones everywhere.</summary>
    [Fact]
    public void What_is_asked_for_is_played()
    {
        string[] wish = (Environment.GetEnvironmentVariable("RANDOM_PLAY") ?? "0").Split(' ');
        if (wish.Length > 1)
        {
            int[] deeds = wish.Length > 2 ? [.. wish[2].Split(',').Select(int.Parse)] : [.. Enumerable.Range(0, Length)];
            RandomPlay.Burst(s_places[wish[0]], wish[0], int.Parse(wish[1]), deeds);
            return;
        }
        var end = DateTime.UtcNow.AddMinutes(double.Parse(wish[0]));
        List<string> faults = [];
        int bursts = 0;
        for (int seed = Environment.TickCount & 0xFFFFF; DateTime.UtcNow < end; seed++)
        {
            foreach (var (place, open) in s_places)
            {
                bursts++;
                if (Record.Exception(() => RandomPlay.Burst(open, place, seed, [.. Enumerable.Range(0, Length)])) is { } fault)
                    faults.Add(fault.Message);
            }
        }
        Assert.True(faults.Count == 0, $"{faults.Count} of {bursts} bursts:\n\n{string.Join("\n\n", faults)}");
    }
}
