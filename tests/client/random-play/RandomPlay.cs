using System.Runtime;
using Xunit;

namespace Mirad.Tests;

/// <summary>Something that a player, a server or a script may do at any time.</summary>
internal sealed record Deed(string Name, Action<Random> Do);

/// <summary>A game in which random deeds are done.</summary>
internal interface IPlayground : IDisposable
{
    IReadOnlyList<Deed> Deeds { get; }

    void Wait(double seconds);

    /// <summary>Lets everything come to its end, and fails when something is not as it always has to be then.</summary>
    void CalmDown();
}

/// <summary>Plays random deeds, and finds the fewest of them that show a fault.</summary>
internal static class RandomPlay
{
    private const int DeedsBetweenRests = 8;

    // Even a busy machine needs only seconds for a deed, and half a minute for a long rest.
    private static readonly TimeSpan s_patience = TimeSpan.FromMinutes(5), s_timeToShorten = TimeSpan.FromMinutes(2);

    /// <param name="chosen">Which of the burst's deeds are done.</param>
    public static void Burst(Func<IPlayground> open, string place, int seed, int[] chosen)
    {
        if (Fault(open, seed, ref chosen) is not { } fault) return;
        var end = DateTime.UtcNow + s_timeToShorten;
        for (var size = chosen.Length / 2; size > 0; size /= 2)
        {
            for (var from = 0; from + size <= chosen.Length && DateTime.UtcNow < end;)
            {
                int[] fewer = [.. chosen[..from], .. chosen[(from + size)..]];
                if (Fault(open, seed, ref fewer) is { } same) (chosen, fault) = (fewer, same);
                else from += size;
            }
        }
        Assert.Fail($"{fault}\nReplay it: RANDOM_PLAY=\"{place} {seed} {string.Join(',', chosen)}\" ./test RandomPlay");
    }

    /// <param name="chosen">Without those that come only after the fault.</param>
    private static string? Fault(Func<IPlayground> open, int seed, ref int[] chosen)
    {
        var (deeds, played) = (chosen, 0);
        var done = new List<string>();
        using var patience = new CancellationTokenSource();
        try
        {
            // Whoever hangs is cut short where it stands, which the stack of the exception shows.
#pragma warning disable SYSLIB0046
            ControlledExecution.Run(Play, patience.Token);
#pragma warning restore SYSLIB0046
            return null;
        }
        catch (Exception e)
        {
            chosen = deeds[..played];
            return $"After {string.Join(", ", done)}:\n{e}";
        }

        void Play()
        {
            patience.CancelAfter(s_patience);
            using var game = open();
            for (var i = 0; i < deeds.Length; i++)
            {
                // Each deed has dice of its own, so that it stays the same when others are left out.
                var dice = new Random(HashOf(seed, deeds[i]));
                var deed = game.Deeds[dice.Next(game.Deeds.Count)];
                done.Add(deed.Name);
                played = i + 1;
                patience.CancelAfter(s_patience);
                deed.Do(dice);
                game.Wait(dice.Next(3) == 0 ? 0 : dice.NextDouble() * 1.5);
                // The rests stay where they are, too.
                if (i < deeds.Length - 1 && deeds[i] / DeedsBetweenRests == deeds[i + 1] / DeedsBetweenRests) continue;
                done.Add("rest");
                game.CalmDown();
            }
        }
    }

    // Neighbouring seeds begin with much the same numbers.
    private static int HashOf(int seed, int deed)
    {
        var hash = unchecked((uint)(seed * 31 + deed) * 2654435761);
        return (int)(hash ^ hash >> 15);
    }
}
