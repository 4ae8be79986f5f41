using Common;
using PlatformHelper;

namespace Mirad;

/// <summary>The machine that the game runs on. What only a phone has is answered as by a machine without it.</summary>
public sealed class PlatformToGame : Behaviour
{
    /// <summary>The kinds of reminders.</summary>
    public const short TILI = 1, NAILI = 2, SHOP = 3, NOON = 4, AFTERNOON = 5, NIGHT = 6, LIANZUO = 7, XIANCHUAN = 8, KUANGMAI = 9, SANJIE = 10,
        DIVIZEZI = 11;

    private const string ServerList = "/serverlist";
    private const string PlainClientId = "360:74339:7.2.5:sample";

    /// <summary>Whether spoken texts are handed to voice messages.</summary>
    public static bool BIS_SOUND2STR;

    /// <summary>The battery, in percent; 0 without one.</summary>
    public static int Power;

    public static int NetType = -1;
    public static int NetValue = 1;

    /// <summary>Here players log in with a name and nothing else, which is what the game starts with.</summary>
    public static void findLoginType() { }

    public static void callExcitGame() => App.Quit();

    public static void showExcitDialog() => App.Quit();

    /// <summary>Starts the program anew and ends this one.</summary>
    public static void restarAPP()
    {
        if (Environment.ProcessPath is { } program)
            System.Diagnostics.Process.Start(program, Environment.GetCommandLineArgs().Skip(1));
        App.Quit();
    }

    /// <summary>A number of this installation that stays the same.</summary>
    public static string getIMEI() => SoftID.id;

    public static string getVersionName() => App.Version;

    public static string GetClientId() => PlainClientId;

    /// <summary>The web services lie beside the list of servers, whose address the version file gives.</summary>
    public static string GetGameServerListURL() => GameResourceVersion.Instance.ServerListUrl.TrimEnd('/') is var list && list.EndsWith(ServerList, StringComparison.Ordinal)
        ? list[..^ServerList.Length]
        : list;

    public static string GetNoticeAPI() => GetGameServerListURL() + "/notice/";

    public static string GetSendVerifyCodeURL() => GetGameServerListURL() + "/auth/";

    public static int GetYsdkLoginType() => 0;

    /// <summary>The package that came apart from the program.</summary>
    public static string GetObbFilePath() => PathUtils.DATA_PATH;

    public static double GetFreeMemoryMByte() => Math.Max(0, Device.Memory - Device.UsedMemory);

    public static string GetFreeMemoryString() => InMegabytes(GetFreeMemoryMByte());

    public static double GetAppUsedMemoryMByte() => Device.UsedMemory;

    public static string GetAppUsedMemoryString() => InMegabytes(GetAppUsedMemoryMByte());

    public static double GetFreeDiskspaceMByte() => ResourcesManager.sharedInstance.DiskFreeSpace / (1 << 20);

    public static string GetFreeDiskspaceMbyte() => InMegabytes(GetFreeDiskspaceMByte());

    /// <summary>Keeps the report with the other logs.</summary>
    public static void ReportCrash(string error) => ULogFile.sharedInstance.LogErrorEx(LogFile.UnHandleException, error);

    public static bool cheakAudioPermission() => true;
    public static bool cheakExternalPermission() => true;
    public static void setPushFlag(short type, bool flag) { }
    public static void setPushTime(short type, int seconds) { }
    public static void setPushTime(short type, short id, int seconds) { }
    public static void setRoleLevel(int level) { }
    public static int getConnectedType() => (int)Device.Reachability;
    public static string GetDCIMPath() => PathUtils.STREAMINGASSETS_PATH;
    public static bool MoveToPhotoDir(string path) => true;
    public static void RefreshPhotoInfo(string path) { }
    public static string iosFilterEmoji(string text) => text;
    public static int getThirdTouchOpenType() => 0;
    public static void PushNotificationMessage(short type, short id, int seconds) { }
    public static void setisMP4Playing(bool bIsPlaying, string path) { }
    public static void QQOpenBBSPanel(string url) { }
    public static void QQOpenVIPPanel() { }
    public static void OpenOppoBBS() { }
    public static void Sound2String() { }
    public static void JumpToAPPStore(string appID) { }
    public static void openWifiSettingActivity() { }
    public static void installPackage(string path) { }
    public static void SetAppBrightness(int brightness) { }
    public static bool IsXiaomiPhone() => false;
    public static double GetExtCardspaceMByte() => 0.0;

    public static void CopyToClipboard(string copyStr) => Hardware.Current.Window.Clipboard = copyStr;

    /// <summary>The language that the player chose for the game.</summary>
    public static LanguageType GetSystemLanguage() => GameLocalVersion.Instance.CurLanguage;

    /// <summary>How much memory the game's own objects take.</summary>
    public static string GetMemoryUsage(object? obj) => $"{GC.GetTotalMemory(false) >> 20} MB";

    private static string InMegabytes(double size) => string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{size:0.000}MB");
}
