using System.Diagnostics;
using Launcher;
using Mirad.Engine;
using Tarsel.Xml;

namespace Mirad;

/// <summary>The folder of the player's files. Each game has its own, and only one process at a time may use it.</summary>
internal static class PlayerFolder
{
    // A game that was closed or that restarts itself may still be saving.
    private static readonly TimeSpan TimeToEnd = TimeSpan.FromSeconds(5);

    // Never disposed, since threads of the update may write until the process has ended.
    private static FileStream? s_lock;

    /// <param name="versionFile">That of the packaged assets. It names games that share a computer with another one.</param>
    public static string Of(string versionFile) =>
        AppPaths.PlayerFolderOf(TarselXmlUtils.Parse(TarselXmlUtils.LoadXml(versionFile), "local_info/game"));

    /// <summary>False, with a text for the player, if another process uses the folder or it can't be written.</summary>
    public static bool TryReserve(string folder, out string problem)
    {
        problem = "";
        var start = Stopwatch.GetTimestamp();
        try
        {
            Directory.CreateDirectory(folder);
            while ((s_lock = FileLock.TryTake(Path.Combine(folder, "lock"))) == null && Stopwatch.GetElapsedTime(start) < TimeToEnd)
                Thread.Sleep(100);
            // The player's own choice of a language lies in the folder.
            if (s_lock == null) problem = new UpdateTexts.TextArrars(LanguageSelector.GetDefaultSystemLanguage()).UpDateText35;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            problem = e.Message;
        }
        return s_lock != null;
    }
}
