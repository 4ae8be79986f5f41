using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Mirad.Sample;

/// <summary>Starts the game in a world that this process serves or joins, and waits for its end.</summary>
internal sealed class PlaySession(string program)
{
    private const int Terminate = 15;

    private readonly TaskCompletionSource _endOfServers = new();
    private Process? _game;
    private int _signals;
    private bool _isTerminated;

    /// <param name="options">Those of the game and the edition.</param>
    public async Task<int> RunAsync(string sources, string folder, List<string> options)
    {
        if (!Editions.Take(options, out var edition, out var problem) || !GameKnows(options, out problem))
        {
            Console.Error.WriteLine(problem);
            return 2;
        }
        if (problem.Length > 0)
        {
            Console.WriteLine($"{problem}\n{Editions.Help}");
            return 0;
        }
        if (edition.Length > 0) folder += "-" + edition;

        using var signals = new EndSignals(End);
        var data = options.IndexOf("--data") is >= 0 and var at && at + 1 < options.Count ? options[at + 1] : null;
        using var seat = Seat.Take(folder, data);
        await using var world = await SampleGame.JoinOrStartAsync(sources, folder, Editions.SettingsOf(edition));
        signals.IsOpen = true;
        _game = Process.Start(program, ["--assets", world.Assets, .. options, .. data == null ? new[] { "--data", seat.PlayerFolder } : []]);
        await _game.WaitForExitAsync();
        var result = _game.ExitCode;
        // A game that restarts itself, such as after a repair, still needs the servers.
        while ((_game = SuccessorIn(seat.PlayerFolder)) != null) await _game.WaitForExitAsync();
        seat.Dispose();
        if (world.IsHost && !_isTerminated) await Task.WhenAny(Seat.AllLeftAsync(folder), _endOfServers.Task);
        return result;
    }

    // The terminal sends Ctrl-C to the game too; other signals are passed on to it. A second signal kills a game that doesn't react.
    // SIGHUP doesn't count, because a closed terminal may send it twice.
    private void End(PosixSignalContext signal)
    {
        _isTerminated |= signal.Signal != PosixSignal.SIGINT;
        if (_game is not { HasExited: false } running) _endOfServers.TrySetResult();
        else if (signal.Signal != PosixSignal.SIGHUP && _signals++ > 0) running.Kill();
        else if (signal.Signal != PosixSignal.SIGINT)
            _ = OperatingSystem.IsWindows() ? running.CloseMainWindow() : kill(running.Id, Terminate) == 0;
    }

    // Checks the game's own options before anything is built or started. The answer is the help text if that was requested.
    private bool GameKnows(List<string> options, out string answer)
    {
        using var help = Process.Start(new ProcessStartInfo(program, [.. options, "--help"]) { RedirectStandardOutput = true })!;
        answer = help.StandardOutput.ReadToEnd().TrimEnd();
        help.WaitForExit();
        if (help.ExitCode == 0 && !options.Contains("--help") && !options.Contains("-h")) answer = "";
        return help.ExitCode == 0;
    }

    private static Process? SuccessorIn(string player)
    {
        var note = Path.Combine(player, "data", "successor");
        if (!File.Exists(note)) return null;
        var id = int.Parse(File.ReadAllText(note));
        File.Delete(note);
        return Array.Find(Process.GetProcesses(), process => process.Id == id);
    }

    [DllImport("libc")]
    private static extern int kill(int process, int signal);
}
