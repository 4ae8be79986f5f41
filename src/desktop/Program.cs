using Mirad.Devices;
using Mirad.Engine;

namespace Mirad;

static class Program
{
    static int Main(string[] words)
    {
        var options = Options.Read(words, out var problem);
        if (options == null || options.WantsHelp)
        {
            Console.WriteLine(options == null ? $"{problem}\n{Options.Help}" : Options.Help);
            return options == null ? 2 : 0;
        }
        Log.MessageAnyThread += Print;
        LogFile.ErrorAnyThread += Console.Error.WriteLine;
        using var device = RealDevice.TryOpen("Mirad", options.Width, options.Height, out problem, options.Hidden);
        if (device == null)
        {
            Console.Error.WriteLine($"{problem} To play without a screen: xvfb-run -a ./play");
            return 1;
        }
        Hardware.Current = device;
        CodeWarmer.Start(typeof(Game).Assembly, typeof(GameStart).Assembly);
        var defaults = new GameOptions();
        using var game = new Game(new GameOptions { DataFolder = options.Data ?? defaults.DataFolder, PackagedAssets = options.Assets });
        CrashReports.Watch();
        App.Language = Locale.Language;
        if (Directory.Exists(AppPaths.PackagedAssets)) Launcher.Launcher.Open();
        else Backdrop.Show();
        if (options.Picture != null) new GameObject("photographer").Add<Photographer>().Take(options.Picture, options.After);
        game.Run();
        return 0;
    }

    static void Print(string text, string stack, LogType type)
    {
        var output = type is LogType.Log ? Console.Out : Console.Error;
        output.WriteLine(type is LogType.Exception ? $"{text}\n{stack}" : text);
    }
}
