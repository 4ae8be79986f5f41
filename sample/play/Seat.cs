using System.Security.Cryptography;
using System.Text;
using Mirad.Engine;

namespace Mirad.Sample;

/// <summary>A player's folder, locked for one game. The system releases the lock if the process is killed.</summary>
public sealed class Seat : IDisposable
{
    private readonly FileStream _lock;

    private Seat(string playerFolder, FileStream held) => (PlayerFolder, _lock) = (playerFolder, held);

    public string PlayerFolder { get; }

    /// <param name="wanted">The requested folder; null for the first free one.</param>
    public static Seat Take(string world, string? wanted)
    {
        if (wanted != null)
            return TryTake(world, wanted) ?? throw new InvalidDataException($"Another game uses {wanted}. Give this one its own: --data FOLDER");
        for (var number = 1; ; number++)
            if (TryTake(world, Path.Combine(world, number == 1 ? "player" : $"player{number}")) is { } seat)
                return seat;
    }

    private static Seat? TryTake(string world, string player)
    {
        var name = Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(Path.GetFullPath(player))));
        return FileLock.TryTake(Path.Combine(Directory.CreateDirectory(SeatsOf(world)).FullName, name)) is { } held ? new(player, held) : null;
    }

    /// <summary>Waits until all games in this world have ended.</summary>
    public static async Task AllLeftAsync(string world)
    {
        if (!AnyTaken(world)) return;
        Console.WriteLine("Others still play in this world, so its servers keep running until they leave. Ctrl-C ends them now.");
        while (AnyTaken(world)) await Task.Delay(500);
    }

    private static bool AnyTaken(string world) => Directory.EnumerateFiles(SeatsOf(world)).Any(file =>
    {
        using var free = FileLock.TryTake(file);
        return free == null;
    });

    private static string SeatsOf(string world) => Path.Combine(world, "seats");

    public void Dispose() => _lock.Dispose();
}
