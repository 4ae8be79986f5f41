using System.Diagnostics;
using Mirad.Sample;

// play-sample SOURCES FOLDER GAME [the game's own options]
// play-sample SOURCES FOLDER --serve ADDRESS [how the world is packaged]
if (args is [_, _, "--serve", .. var where]) return await Host.RunAsync(args[0], args[1], where);
if (args.Length < 3)
{
    Console.Error.WriteLine("play-sample SOURCES FOLDER GAME [options]");
    return 2;
}
var (sources, folder, program, options) = (args[0], args[1], args[2], args[3..]);
var dataOption = Array.IndexOf(options, "--data");
var player = dataOption >= 0 && dataOption + 1 < options.Length ? options[dataOption + 1] : Path.Combine(folder, "player");
try
{
    await using var world = await SampleGame.StartAsync(sources, folder, new(), offersUpdate: true);
    world.Welcome(player);
    using var game = Process.Start(program, [.. dataOption >= 0 ? [] : new[] { "--data", player }, "--assets", world.Assets, .. options]);
    // The terminal tells the game itself to end; the servers only have to outlive it.
    Console.CancelKeyPress += (_, key) => key.Cancel = true;
    await game.WaitForExitAsync();
    // A game that starts itself anew, such as after a repair, still needs the servers.
    while (Process.GetProcessesByName(Path.GetFileNameWithoutExtension(program)).FirstOrDefault(IsSuccessor) is { } next) await next.WaitForExitAsync();
    return game.ExitCode;

    static bool IsSuccessor(Process process) => DateTime.Now - process.StartTime < TimeSpan.FromSeconds(10);
}
catch (Exception mistake) when (mistake is SourceException or DllNotFoundException)
{
    Console.Error.WriteLine(mistake.Message);
    return 1;
}
