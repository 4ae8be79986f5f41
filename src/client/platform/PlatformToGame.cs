using Common;

namespace Mirad;

/// <summary>Device functions and events of the host application. The host's events are calls of methods of this component.</summary>
public sealed class PlatformToGame : DeviceBridge
{
    /// <summary>The types of reminders.</summary>
    public const short TILI = 1, NAILI = 2, SHOP = 3, NOON = 4, AFTERNOON = 5, NIGHT = 6, LIANZUO = 7, XIANCHUAN = 8, KUANGMAI = 9, SANJIE = 10,
        DIVIZEZI = 11;

    // Parameters of the host's memory monitor.
    private const int m_maxTensionValue = 3000, m_intervalTension = 2;

    /// <summary>True if speech recognition is used for voice messages.</summary>
    public static bool BIS_SOUND2STR;

    /// <summary>The battery level in percent; 0 without a battery.</summary>
    public static int Power;

    /// <summary>A <see cref="Connection"/>.</summary>
    public static int NetType = -1;

    /// <summary>The signal strength.</summary>
    public static int NetValue = 1;

    private const string PlainClientId = "360:74339:7.2.5:sample";

    /// <summary>A host with a publisher's login responds with <see cref="SetSDKSetting"/>.</summary>
    public static void findLoginType() => Activity.Call("findLoginType");

    public static void showExcitDialog() => Activity.Call("showExitDialog");
    public static void ReportCrash(string error) => Activity.Call("CrashReport", error);

    public static int getCPUMaxFreq() => Activity.Ask<int>("getMaxCpuFreq");
    public static bool IsXiaomiPhone() => Activity.AskText("getDeviceInfo").Contains("xiaomi", StringComparison.Ordinal);
    public static LanguageType GetSystemLanguage() => Enum.Parse<LanguageType>(Activity.AskText("GetSystemLanguage"));

    public static bool cheakAudioPermission() => Activity.Ask<bool>("cheakAudioPermission");
    public static bool cheakExternalPermission() => Activity.Ask<bool>("cheakExternalPermission");

    public static void setPushFlag(short type, bool flag) => Activity.Call("setPushFlag", type, flag);
    public static void setPushTime(short type, int seconds) => Activity.Call("setPushTime", type, seconds);
    public static void setPushTime(short type, short id, int seconds) => Activity.Call("setPushTime", type, id, seconds);
    public static void setRoleLevel(int level) => Activity.Call("setRoleLevel", level);

    public static void SetAppBrightness(int brightness) => Activity.Call("SetAppBrightness", brightness);
    public static void CopyToClipboard(string copyStr) => Activity.Call("CopyToClipboard", copyStr);
    public static void openWifiSettingActivity() => Activity.Call("openWiFiSettingActivity");

    /// <summary>Notifies the device's gallery of a new picture.</summary>
    public static void RefreshPhotoInfo(string path) => Activity.Call("RefreshPhoto", path);

    /// <summary>Starts speech recognition for the last recording. The result is passed to <see cref="sound2StringCallback"/>.</summary>
    public static void Sound2String() => Activity.Call("transSound2String");

    // The host knows these addresses itself.
    public static void QQOpenBBSPanel(string url) => Activity.Call("QQOpenBBSPanel");
    public static void JumpToAPPStore(string? appID = null) => Activity.Call("JumpToGooglePlay");
    public static void QQOpenVIPPanel() => Activity.Call("QQopenYYBVIPPanel");
    public static void OpenOppoBBS() => Activity.Call("OpenOppoBBS");
    public static int GetYsdkLoginType() => Activity.Ask<int>("GetYSDKLoginType");

    public static void StartAndroidMemoryThread() => CurrentActivity?.Call("StartMemoryThread", m_maxTensionValue, m_intervalTension);
    public static string GetFreeMemoryString() => CurrentActivity is null ? "0" : InMegabytes(GetFreeMemoryMByte());
    public static string GetFreeDiskspaceMbyte() => InMegabytes(GetFreeDiskspaceMByte());

    /// <summary>The memory usage of the game, or of a texture or sound.</summary>
    public static string GetMemoryUsage(EngineObject? obj = null)
    {
        var (allocated, reserved) = (GC.GetTotalMemory(false), GC.GetGCMemoryInfo().TotalCommittedBytes);
        var own = obj switch
        {
            Texture picture when picture != null => picture.Width * picture.Height * sizeof(uint),
            SoundClip sound when sound != null => sound.Samples.Length * sizeof(float),
            _ => 0,
        };
        var unused = Math.Max(0, reserved - allocated);
        return $"All Alloc:{allocated >> 20} Mb, Reserved:{reserved >> 20} Mb, Unused:{unused >> 20} Mb, Runtime:{own >> 10} kb";
    }

    public static string GetDCIMPath() => PathUtils.STREAMINGASSETS_PATH;

    // Scripts call these on every device, but no host of this edition supports them.
    public static int getThirdTouchOpenType() => 0;
    public static bool MoveToPhotoDir(string path) => true;
    public static void PushNotificationMessage(int type, int id, int seconds) { }
    public static string iosFilterEmoji(string text) => text;

    public void onBackPressed(string info) => ULogFile.sharedInstance.LogWarning("Call PlatformToGame onBackPressed ");

    public void onLowMemory(string info)
    {
        ULogFile.sharedInstance.LogWarning("Call PlatformToGame onLowMemory ");
        ClientProxy.OnReceiveMemoryWarning(info);
    }

    public void SetSDKSetting(string info) => GameConfigManager.Instance.loginType = LOGIN_TYPE.SDK;

    public void sound2StringCallback(string msg)
    {
        if (BIS_SOUND2STR) VoIPManager.Instance.SendSoundString(HostMessage.Parse(msg).Text("value"));
    }

    public void setBatteryToKivo(string msg) => Power = HostMessage.Parse(msg).Int("battery");

    public void setSignalStrength(string msg)
    {
        var signal = HostMessage.Parse(msg);
        (NetType, NetValue) = (signal.Int("type"), signal.Int("level"));
    }

    // The addresses of the web services: from the host with a publisher's login, otherwise from the edition.

    /// <summary>Application id, channel id, version and channel secret, separated by colons.</summary>
    public static string GetClientId() => PlatformInterface.UsesSdk ? PlatformInterface.GetClientId() ?? "" : PlainClientId;

    /// <summary>Callers append the query to it.</summary>
    public static string GetNoticeAPI() => FromHost("notice", "获取公告地址出错，返回备用地址") ?? ServiceAddresses.Notice;

    /// <summary>Callers append "/serverlist".</summary>
    public static string GetGameServerListURL() => FromHost("serverlist", "获取得到服务器列表的地址出错，返回备用地址") ?? ServiceAddresses.ServerList;

    /// <summary>Callers append "send".</summary>
    public static string GetSendVerifyCodeURL() => FromHost("auth", "获取发送短信验证码的地址出错，返回备用地址") ?? ServiceAddresses.Verification;

    private static string? FromHost(string service, string failure)
    {
        if (!PlatformInterface.UsesSdk) return null;
        try
        {
            return HostMessage.Parse(PlatformInterface.GetEveData() ?? "").Text(service);
        }
        catch (Exception e)
        {
            // The Chinese texts say which address couldn't be read, and that the fallback is used.
            ULogFile.sharedInstance.LogError(failure + e.Message);
            return null;
        }
    }
}
