using System.Globalization;
using Mirad;

namespace Common;

/// <summary>The system's clock.</summary>
public static class Utils
{
    /// <summary>Milliseconds since the system started, never negative; restarts at 0 after 2^31.</summary>
    public static int GetSystemTicksMS() => Environment.TickCount & int.MaxValue;

    public static int GetSystemTicksSec() => GetSystemTicksMS() / 1000;

    public static string GetFormatedLocalTime() => WallClock.LocalNow.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
}
