using System.Globalization;
using PlatformHelper;

namespace Mirad;

/// <summary>Device functions of the host application that both launcher and game use. Exceptions are passed on to the caller.</summary>
public abstract class DeviceBridge : Behaviour
{
    public const string SDK_JAVA_CLASS = "com.velqor.mirad.MainActivity";

    /// <summary>In megabytes. Used if no host reports the real value.</summary>
    private const int AssumedFreeMemory = 1024;

    protected static HostClass Activity => new(SDK_JAVA_CLASS);

    /// <summary>Null if the game doesn't run in an application's window.</summary>
    protected static HostClass? CurrentActivity => AndroidPlayer.GetAndroidActivity();

    public static void callSdkApi(string apiName, params object?[] args)
    {
        Log.Info("callSdkApi " + apiName);
        Activity.Call(apiName, args);
    }

    public static void callExcitGame() => callSdkApi("excitGame");

    /// <summary>Restarts the program.</summary>
    public static void restarAPP() => callSdkApi("restarAPP");

    public static void installPackage(string path) => callSdkApi("installPackage", path);

    /// <summary>A stable id of this device. May be empty.</summary>
    public static string getIMEI() => Activity.AskText("getIMEI");

    public static string getVersionName() => Activity.AskText("getVersinName");

    public static int getVersionCode() => Activity.Ask<int>("getVersionCode");

    /// <summary>A <see cref="Connection"/>.</summary>
    public static int getConnectedType() => Activity.Ask<int>("getConnectedType");

    /// <summary>The folder of the expansion package.</summary>
    public static string GetObbFilePath() => Activity.AskText("getObbFilePath");

    public static void setisMP4Playing(bool bIsPlaying, string path) => CurrentActivity?.Call("setisMP4Playing", bIsPlaying, path);

    public static double GetFreeMemoryMByte() => CurrentActivity?.Ask<int>("getSystemFreeMemory") ?? AssumedFreeMemory;

    public static double GetAppUsedMemoryMByte() => CurrentActivity?.Ask<int>("getUsedMemoryBySelf") ?? Device.UsedMemory;

    public static string GetAppUsedMemoryString() => InMegabytes(GetAppUsedMemoryMByte());

    public static double GetFreeDiskspaceMByte() => CurrentActivity?.Ask<double>("GetFreeDiskspaceMByte") ?? 0;

    public static double GetExtCardspaceMByte() => CurrentActivity?.Ask<double>("GetExtSDcardMByte") ?? 0;

    protected static string InMegabytes(double size) => string.Create(CultureInfo.InvariantCulture, $"{size:0.000}MB");
}
