namespace Mirad.Engine;

/// <summary>Reports of the exceptions that ended earlier runs, kept until <see cref="TakeAll"/> reads them.</summary>
public static class CrashReports
{
    private const int MaxKept = 10;

    private static string Folder => Path.Combine(AppPaths.PersistentData, "Crashes");

    /// <summary>Writes a report for each unhandled exception from now on.</summary>
    public static void Watch() => AppDomain.CurrentDomain.UnhandledException += (_, crash) => Keep($"{crash.ExceptionObject}");

    public static void Keep(string text)
    {
        Directory.CreateDirectory(Folder);
        File.WriteAllText(Path.Combine(Folder, $"{DateTime.UtcNow.Ticks}.txt"), text);
        foreach (var file in Files().SkipLast(MaxKept)) Take(file);
    }

    /// <summary>Oldest first. Deletes the files that it returns, where it can.</summary>
    public static string[] TakeAll() => [.. Files().Select(Take).OfType<string>()];

    /// <summary>Null if it can't be read.</summary>
    private static string? Take(string file)
    {
        string? report = null;
        try
        {
            if (File.Exists(file)) report = File.ReadAllText(file);
            File.Delete(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Crash report {file}: {e.Message}");
        }
        return report;
    }

    private static string[] Files() => Directory.Exists(Folder) ? [.. Directory.GetFiles(Folder).Order(StringComparer.Ordinal)] : [];
}
