namespace Mirad;

/// <summary>
/// The publisher's services around an account. This edition has none: players log in with a name, nothing is for sale,
/// and what is reported or opened here goes nowhere.
/// </summary>
public sealed class PlatformInterface : Behaviour
{
    /// <summary>Whether the game may end now.</summary>
    public static bool ExitGame() => true;

    public static void OpenUrlByBrowser(string url) => App.OpenUrl(url);

    public static string GetClientId() => PlatformToGame.GetClientId();
    public static string GetPlatformName() => "";
    public static int GetPlatformID() => 0;
    public static string GetEveData() => "";
    public static string getChildChannel() => "";
    public static string getNextChannel() => "";
    public static string getVaSkiOpenId() => "";
    public static string getVaskiToken() => "";
    public static string IOSGetAddressInfo(string host) => "";

    /// <summary>Whether the publisher's login has begun.</summary>
    public static bool Login() => false;

    public static void GameToPlatformLogout() { }
    public static void PLSocialLogin(string type) { }
    public static void PLAccountLogin(string userName, string password) { }
    public static PLUserEntity GetPLUserEntity() => new();
    public static void PLBindSocial(string type) { }
    public static void PLBindEmailAccount(string userName, string password, string captcha) { }
    public static void PLResetPassword(string username, string password, string captcha) { }
    public static void PLSendEmail(string username) { }
    public static void PLChangePassword(string username, string password, string newPassword) { }
    public static void PLBindRole(string roleID, string roleName, string serverid, string serverName) { }
    public static bool IsZelmBindedPhone() => false;
    public static void BindPhone() { }
    public static void ZelmBindPhone() { }

    public static void Pay(string itemid, string itemName, string type, int num, float money, string moneyType, string extData) { }
    public static void GetPayList(bool isStrangeRefresh, string category) { }
    public static void ZelmTWTdPay() { }
    public static void ZelmCheckGooglePromoPurchase() { }
    public static void ZelmGetGooglePromoPurchase() { }

    public static void SetAreaInfo(string areaID, string areaName) { }
    public static void SetRoleInfo(string roleName, string roleID) { }
    public static void SetRoleInfo(string roleName, string roleID, string Profession, int Power, int Gold, int level, long roleCreatTime) { }
    public static void SetVIPLevel(int level) { }
    public static void SetRoleLevelupTime(long time) { }
    public static void SetOtherRoleInfo(string GuildName, string GuildID, long BattleValue, string? vipLevel) { }
    public static void DealMessage(int type, string mess) { }
    public static void PLTrackEvent(string eventName) { }
    public static void ZelmKrEventPost(string eventName) { }
    public static void ZelmFinishGuide() { }
    public static void ReportErrorLog(string error) { }

    public static bool GetZelmRedPoint() => false;
    public static void ZelmSetLanguage(string language) { }
    public static void OpenCustomerSystem() { }
    public static void ZelmShowFloatIcon() { }
    public static void ZelmCloseFloatIcon() { }
    public static void ZelmOpenAccountCenter() { }
    public static void ZelmOpenAnnounce() { }
    public static void ZelmOpenAdsWall() { }
    public static void ZelmCafeHome(string Type, string httpImageUri, string videoPath) { }
    public static void ZelmOpenAppComment(string CustomizedKey, string CustomizedValue) { }
    public static void Share(string imageUrl, int type) { }
    public static void ToShare(int shareType, string shareJpgName, string shareContent) { }
    public static void ZelmFBImageShare(string imagePath) { }
    public static void ZelmFBURLShare(string URL, string ImageUrl, string Title, string Des) { }
    public static void MessengerShare(string title, string message, string templateId) { }

    /// <summary>An account at the publisher.</summary>
    public sealed record PLUserEntity
    {
        public string nick { get; init; } = "";
        public string username { get; init; } = "";
        public string userId { get; init; } = "";
        public int aliasId { get; init; }
        public string email { get; init; } = "";
        public string avatar { get; init; } = "";
        public bool create { get; init; } = true;
        public bool reset { get; init; } = true;
        public bool isCanBind { get; init; } = true;
        public string token { get; init; } = "";
        public string userType { get; init; } = "visitor";
        public string timestamp { get; init; } = "";
        public string sign { get; init; } = "";
    }
}
