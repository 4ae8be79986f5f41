using System.Diagnostics;
using System.Runtime.InteropServices;
using Mirad.Sample;

// play-sample SOURCES FOLDER GAME [--edition bundles | split] [the game's own options]
// play-sample SOURCES FOLDER --world   for a game that a debugger starts
// play-sample SOURCES FOLDER --serve ADDRESS [how the world is packaged]
// play-sample SOURCES FOLDER --build [how the world is packaged]   only writes its files
if (args is [_, _, "--world"]) return await DebuggedWorld.RunAsync(args[0], args[1]);
if (args is [_, _, "--serve", .. var where]) return await Host.RunAsync(args[0], args[1], where);
if (args is [_, _, "--build", .. var packaging]) return WorldFiles.Write(args[0], args[1], packaging);
if (args.Length < 3)
{
    Console.Error.WriteLine("play-sample SOURCES FOLDER GAME [options]");
    return 2;
}
var (sources, folder, program, options) = (args[0], args[1], args[2], args[3..].ToList());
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

Process? game = null;
var (signals, isTerminated) = (0, false);
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);
try
{
    var data = options.IndexOf("--data") is >= 0 and var at && at + 1 < options.Count ? options[at + 1] : null;
    using var seat = Seat.Take(folder, data);
    await using var world = await SampleGame.JoinOrStartAsync(sources, folder, Editions.SettingsOf(edition));
    world.Welcome(seat.PlayerFolder);
    game = Process.Start(program, ["--assets", world.Assets, .. options, .. data == null ? new[] { "--data", seat.PlayerFolder } : []]);
    await game.WaitForExitAsync();
    var result = game.ExitCode;
    // A game that restarts itself, such as after a repair, still needs the servers.
    while ((game = SuccessorIn(seat.PlayerFolder)) != null) await game.WaitForExitAsync();
    seat.Dispose();
    if (world.IsHost && !isTerminated) await Seat.AllLeftAsync(folder);
    return result;
}
catch (Exception mistake) when (mistake is SourceException or InvalidDataException or DllNotFoundException)
{
    Console.Error.WriteLine(mistake.Message);
    return 1;
}

// The terminal sends Ctrl-C to the game too; other signals are passed on to it. A second signal kills a game that doesn't react.
// SIGHUP doesn't count, because a closed terminal may send it twice.
void End(PosixSignalContext signal)
{
    isTerminated |= signal.Signal != PosixSignal.SIGINT;
    // Exits explicitly, because the web server's signal handler would keep this process running.
    if (game is not { HasExited: false } running)
    {
        Environment.Exit(1);
        return;
    }
    signal.Cancel = true;
    if (signal.Signal != PosixSignal.SIGHUP && signals++ > 0) running.Kill();
    else if (signal.Signal != PosixSignal.SIGINT) _ = kill(running.Id, (int)Posix.Terminate);
}

// Checks the game's own options before anything is built or started. The answer is the help text if that was requested.
bool GameKnows(List<string> words, out string answer)
{
    using var asked = Process.Start(new ProcessStartInfo(program, [.. words, "--help"]) { RedirectStandardOutput = true })!;
    answer = asked.StandardOutput.ReadToEnd().TrimEnd();
    asked.WaitForExit();
    if (asked.ExitCode == 0 && !words.Contains("--help") && !words.Contains("-h")) answer = "";
    return asked.ExitCode == 0;
}

static Process? SuccessorIn(string player)
{
    var note = Path.Combine(player, "data", "successor");
    if (!File.Exists(note)) return null;
    var id = int.Parse(File.ReadAllText(note));
    File.Delete(note);
    return Array.Find(Process.GetProcesses(), process => process.Id == id);
}

[DllImport("libc")]
static extern int kill(int process, int signal);

internal enum Posix { Terminate = 15 }
