using Mirad.Engine;

namespace Mirad.Tests;

/// <summary>The log of a run, which an error of the launcher begins to write.</summary>
internal static class RunLog
{
    /// <summary>Writes what waits and closes the files. The next game's log lies in its own folder again.</summary>
    public static void End() => EngineObject.DestroyNow(new GameObject("Log", typeof(KivoLogFile)));
}
