namespace Mirad.Engine;

/// <summary>Reports of the exceptions that ended earlier runs of the program, kept until they are taken.</summary>
public static class CrashReports
{
    private const int MostKept = 10;

    private static string Folder => Path.Combine(AppPaths.PersistentData, "Crashes");

    /// <summary>From now on, an exception that ends the program leaves a report.</summary>
    public static void Watch() => AppDomain.CurrentDomain.UnhandledException += (_, crash) => Keep($"{crash.ExceptionObject}");

    public static void Keep(string text)
    {
        Directory.CreateDirectory(Folder);
        File.WriteAllText(Path.Combine(Folder, $"{DateTime.UtcNow.Ticks}.txt"), text);
        foreach (var file in Files().SkipLast(MostKept)) File.Delete(file);
    }

    /// <summary>The oldest first. They are gone afterwards.</summary>
    public static string[] TakeAll()
    {
        var files = Files();
        string[] reports = [.. files.Select(File.ReadAllText)];
        foreach (var file in files) File.Delete(file);
        return reports;
    }

    private static string[] Files() => Directory.Exists(Folder) ? [.. Directory.GetFiles(Folder).Order(StringComparer.Ordinal)] : [];
}
