using Common;

namespace Mirad;

// The addresses of the web services: from the host with a publisher's login, otherwise from the edition.
public sealed partial class PlatformToGame
{
    private const string PlainClientId = "360:74339:7.2.5:sample";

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
