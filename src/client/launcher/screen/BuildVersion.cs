using Launcher;
using Mirad;

namespace Tamsik.UpdateForm.Center;

public static class BuildVersion
{
    private static string m_Appver = "";

    /// <summary>The program's version. Empty, with an error in the log, if the host doesn't know it.</summary>
    public static string AppVer
    {
        get
        {
            if (m_Appver.Length == 0) Safely.Run(() => m_Appver = PlatformToolPlugin.getVersionName());
            return m_Appver;
        }
    }

    internal static void Reset() => m_Appver = "";
}
