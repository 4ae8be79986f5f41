/*
 * Starts the game from the command line and keeps it running until it quits. Main settles the
 * options, the assets and the player's folder, reserves that folder, and only then opens the
 * device and creates the game. Anything missing on the way ends in Refuse. Signals lead to
 * App.Quit, so that Run can return and the using declarations clean up in reverse order: the
 * signal handlers, the game, then the device it draws with.
 */
using System.Runtime.InteropServices;
using Mirad.Devices;
using Mirad.Engine;

namespace Mirad;

internal static class Program
{
    private const string Remedies = """
        Without a screen: xvfb-run -a ./play
        Without a graphics card: LIBGL_ALWAYS_SOFTWARE=1 ./play
        """;

    private static int Main(string[] words)
    {
        Terminal.Open();
        var options = Options.Read(words, out var problem);
        if (options == null || options.WantsHelp)
        {
            Console.WriteLine(options == null ? $"{problem}\n{Options.Help}" : Options.Help);
            // Exit codes: 0 after help or a normal end, 1 when the start is refused, 2 for a
            // command line that isn't understood.
            return options == null ? 2 : 0;
        }
        var assets = Path.GetFullPath(options.Assets ?? (Checkout.World is { } world ? Path.Combine(world, "assets") : AppPaths.PackagedAssets));
        var versionFile = Path.Combine(assets, "LocalVersion.xml");
        if (!File.Exists(versionFile))
            return Refuse($"There is no game in {assets}. Another folder is named with --assets; {PlayCommand} makes the sample world and opens it.");
        if (LuaLibrary.Problem is { } missing) return Refuse(missing);
        App.Language = Locale.Language;
        // --data wins. The sample world's own folder is used only without --assets; otherwise the
        // version file decides.
        var player = options.Data
            ?? (options.Assets == null && Checkout.World is { } sample ? Path.Combine(sample, "debugged") : PlayerFolder.Of(versionFile));
        // Comes before the window and the game, so a second process on the same folder stops here,
        // after waiting a few seconds for the first to end.
        if (!PlayerFolder.TryReserve(player, out problem)) return Refuse(problem);
        Log.MessageAnyThread += Print;
        LogFile.ErrorAnyThread += Console.Error.WriteLine;
        // A size from the command line is taken as it is; only the default one grows with the
        // desktop's scaling.
        using var device = RealDevice.TryOpen("Mirad", options.Width, options.Height, out problem, options.Hidden, scaled: !options.HasSize);
        if (device == null) return Refuse(OperatingSystem.IsLinux() ? $"{problem}\n{Remedies}" : problem);
        Hardware.Current = device;
        CodeWarmer.Start(typeof(Game).Assembly, typeof(GameStart).Assembly);
        using var game = new Game(new GameOptions { DataFolder = player, PackagedAssets = assets });
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, EndOrderly);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, EndOrderly);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, EndOrderly);
        CrashReports.Watch();
        Launcher.Launcher.Open();
        if (options.Picture != null)
            new GameObject("photographer").Add<Photographer>().Take(options.Picture, options.After);
        game.Run();
        return 0;

        int Refuse(string reason)
        {
            Console.Error.WriteLine(reason);
            // Who started the game with a click sees no console. But nobody clicks where it is to take a picture.
            if (options.Picture == null) RealDevice.ShowProblem("Mirad", reason);
            return 1;
        }
    }

    private static string PlayCommand => OperatingSystem.IsWindows() ? "play.cmd" : "./play";

    // As when the window is closed, so that the settings are kept.
    private static void EndOrderly(PosixSignalContext signal)
    {
        // Without this the runtime would go on to end the process at once, before the game could
        // quit by itself.
        signal.Cancel = true;
        App.Quit();
    }

    private static void Print(string text, string stack, LogType type)
    {
        // Plain messages go to the standard output, all others to the error output. Only
        // exceptions bring their stack.
        var output = type is LogType.Log ? Console.Out : Console.Error;
        output.WriteLine(type is LogType.Exception ? $"{text}\n{stack}" : text);
    }
}
