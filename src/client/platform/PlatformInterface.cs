/*
 * Passes the game's requests for login, payment, accounts, sharing and role data to the host
 * application. Commands go through callSdkApi, which returns nothing, while questions use Sdk
 * directly and return the answer. The results of operations such as Login and GetPayList arrive
 * separately, when the host calls a method of the component. UsesSdk tells whether a publisher
 * takes part: without one, GetClientId answers from a constant, and PLBindRole and PLTrackEvent
 * send nothing. The static fields keep what the host has told until OnCreated clears them.
 */
using System.Text.Json;

namespace Mirad;

/// <summary>The publisher's account services, provided by the host application, which calls methods of this component to respond.</summary>
public sealed partial class PlatformInterface : Behaviour
{
    /// <summary>
    /// The host selects the receiver by this name: DesktopHost compares it with the class name of a
    /// call and passes matches to its CallSdk.
    /// </summary>
    public const string SDK_JAVA_CLASS = "com.velqor.mirad.PlatformInterface";

    private const string PlainClientId = "724:6791736:9.1.1:snipve";
    private const string DefaultCurrency = "RMB";

    /// <summary>
    /// Both "" and null mean that the name isn't known yet, so GetPlatformName asks again in either
    /// case.
    /// </summary>
    private static string? platformName = "";
    /// <summary>
    /// Written by ZelmMessageReadState and read through GetZelmRedPoint; the host isn't asked for
    /// it.
    /// </summary>
    private static bool isZelmRed;

    /// <summary>True if players log in through the publisher, false if a name is enough.</summary>
    public static bool UsesSdk => GameConfigManager.Instance.loginType == LOGIN_TYPE.SDK;

    private static HostClass Sdk => new(SDK_JAVA_CLASS);

    /// <summary>True if the game may exit now.</summary>
    public static bool ExitGame() => true;

    /// <summary>
    /// DesktopHost acts on this command too. It casts the first argument to a string, so the
    /// address has to stay in first place.
    /// </summary>
    public static void OpenUrlByBrowser(string url) => callSdkApi("openUrl", url);

    // Null means that the host hasn't responded; scripts distinguish that from an empty string.
    public static string? GetClientId() => UsesSdk ? Sdk.AskTextOrNull("getClientId") : PlainClientId;
    /// <summary>
    /// Only a name with at least one character is kept. If the host returns null, the caller gets
    /// null and the next call asks again; after "abc", the host isn't asked until OnCreated empties
    /// the field.
    /// </summary>
    public static string? GetPlatformName() => platformName is { Length: > 0 } ? platformName : platformName = Sdk.AskTextOrNull("getPlatformName");
    public static int GetPlatformID() => Sdk.Ask<int>("GetPlatformID");

    /// <summary>The addresses of the web services, as JSON.</summary>
    public static string? GetEveData() => Sdk.AskTextOrNull("getEveData");

    public static string? getChildChannel() => Sdk.AskTextOrNull("getChildChannel");
    public static string? getNextChannel() => Sdk.AskTextOrNull("getVaSkiNextChannel");
    public static string? getVaSkiOpenId() => Sdk.AskTextOrNull("getVaSkiOpenId");
    public static string? getVaskiToken() => Sdk.AskTextOrNull("getVaskiToken");

    /// <summary>The response is <see cref="LoginSuccess"/> or <see cref="LoginCancel"/>.</summary>
    public static bool Login()
    {
        // The true below only means that the request was sent, not that the player is logged in.
        // DesktopHost, for example, responds to it with LoginCancel.
        callSdkApi("doSdkLogin");
        return true;
    }

    /// <summary>
    /// The counterpart of PlatformToGameLogout: here the game starts the logout and only the host
    /// is told. Returning to the login screen isn't done here.
    /// </summary>
    public static void GameToPlatformLogout() => callSdkApi("GameToPlatformLogout");
    public static void PLSocialLogin(string type) => callSdkApi("PLSocialLogin", type);
    public static void PLAccountLogin(string userName, string password) => callSdkApi("PLAccountLogin", userName, password);
    public static void PLBindSocial(string type) => callSdkApi("PLBindSocial", type);
    public static void PLBindEmailAccount(string userName, string password, string captcha) =>
        callSdkApi("PLBindEmailAccount", userName, password, captcha);
    public static void PLResetPassword(string username, string password, string captcha) =>
        callSdkApi("PLResetPassword", username, password, captcha);
    public static void PLSendEmail(string username) => callSdkApi("PLSendEmail", username);
    public static void PLChangePassword(string username, string password, string newPassword) =>
        callSdkApi("PLChangePassword", username, password, newPassword);
    /// <summary>
    /// The question and the command differ by little in the host's names: GetZelmBindPhone asks for
    /// the state, ZelmBindPhone starts the binding.
    /// </summary>
    public static bool IsZelmBindedPhone() => Sdk.Ask<bool>("GetZelmBindPhone");
    public static void BindPhone() => callSdkApi("BindPhone");
    public static void ZelmBindPhone() => callSdkApi("ZelmBindPhone");

    /// <summary>A guest account if the host's response is invalid.</summary>
    public static PLUserEntity GetPLUserEntity() => new(ReadLeniently(Sdk.AskText("PLUserEntity")));

    public static void PLBindRole(string roleID, string roleName, string serverid, string serverName)
    {
        // With a plain name login there is no publisher account that the role could be bound to.
        if (UsesSdk) callSdkApi("PLBindRole", roleID, roleName, serverid, serverName);
    }

    public static void PLTrackEvent(string eventName)
    {
        if (!UsesSdk) return;
        Log.Info("触发Pell事件上报->" + eventName); // "Reporting an event"
        callSdkApi("PLTrackEvent", eventName);
        // Each event is sent under two names: "guide" arrives as "guide" and then as "f_guide".
        callSdkApi("PLTrackEvent", "f_" + eventName);
    }

    public static void Pay(string itemid, string itemName, string type, int num, float money, string moneyType, string extData = "")
    {
        // The host takes the arguments by position, and its order differs from this method's:
        // extData comes before the currency. With moneyType null or "", the last argument is
        // "RMB". The count and the money are passed on separately, without multiplying them.
        callSdkApi("doSdkPay", itemid, itemName, type, num, money, extData, string.IsNullOrEmpty(moneyType) ? DefaultCurrency : moneyType);
        // Runs right after the request and doesn't wait for payCallback, so the login time is
        // fresh while the player is still paying.
        RenewLogin();
    }

    /// <summary>The response is <see cref="getPayListCallback"/>, always with the whole list.</summary>
    public static void GetPayList(bool isStrangeRefresh, string category) => callSdkApi("GetPayList");

    public static void ZelmTWTdPay() => callSdkApi("ZelmTWThirdPay");
    public static void ZelmCheckGooglePromoPurchase() => callSdkApi("ZelmCheckGooglePromoPurchase");
    public static void ZelmGetGooglePromoPurchase() => callSdkApi("ZelmGetGooglePromoPurchase");

    public static void SetAreaInfo(string areaID, string areaName) => callSdkApi("SetAreaInfo", areaID, areaName);
    public static void SetRoleInfo(string roleName, string roleID) => callSdkApi("SetRoleInfo", roleName, roleID);

    /// <summary>
    /// Uses the same host method name as the short overload, so the host can only tell them apart
    /// by their arguments: two there, seven here. Adding or reordering one changes the call that
    /// the host sees.
    /// </summary>
    public static void SetRoleInfo(string roleName, string roleID, string Profession, int Power, int Gold, int level, long roleCreatTime) =>
        callSdkApi("SetRoleInfo", roleName, roleID, Profession, Power, Gold, level, roleCreatTime);

    /// <summary>
    /// An unknown VIP level is sent as the text "0", so the host doesn't get a null. SetVIPLevel
    /// sends its level as a number instead.
    /// </summary>
    public static void SetOtherRoleInfo(string GuildName, string GuildID, long BattleValue, string? vipLevel) =>
        callSdkApi("SetOtherRoleInfo", GuildName, GuildID, BattleValue, vipLevel ?? "0");

    public static void SetVIPLevel(int level) => callSdkApi("setVipLevel", level);
    public static void SetRoleLevelupTime(long time) => callSdkApi("SetRoleLevelupTime", time);
    public static void DealMessage(int type, string mess) => callSdkApi("DealMessage", type, mess);
    public static void ZelmKrEventPost(string eventName) => callSdkApi("ZelmEventPost", eventName);
    public static void ZelmFinishGuide() => callSdkApi("ZelmFinishGuide");

    /// <summary>True if the publisher has unread messages for the player.</summary>
    public static bool GetZelmRedPoint() => isZelmRed;

    public static void ZelmSetLanguage(string language) => callSdkApi("ZelmSetLanguage", language);
    public static void OpenCustomerSystem() => callSdkApi("OpenCustomerSystem");
    public static void ZelmShowFloatIcon() => callSdkApi("ShowFloatIcon");
    public static void ZelmCloseFloatIcon() => callSdkApi("CloseFloatIcon");
    public static void ZelmOpenAccountCenter() => callSdkApi("ZelmOpenAccountCenter");
    public static void ZelmOpenAnnounce() => callSdkApi("ZelmOpenAnnounce");
    public static void ZelmOpenAdsWall() => callSdkApi("ZelmOpenAdsWall");
    /// <summary>
    /// Omitted arguments are sent as empty strings, so the host gets three arguments in every case.
    /// </summary>
    public static void ZelmCafeHome(string Type, string httpImageUri = "", string videoPath = "") =>
        callSdkApi("ZelmCafeHome", Type, httpImageUri, videoPath);
    public static void ZelmOpenAppComment(string CustomizedKey, string CustomizedValue) =>
        callSdkApi("ZelmOpenAppComment", CustomizedKey, CustomizedValue);
    public static void Share(string imageUrl, int type) => callSdkApi("Share", imageUrl, type);
    /// <summary>
    /// Takes an asset path and converts it for the host. Share passes its image address on
    /// unchanged, so the two need different kinds of input.
    /// </summary>
    public static void ZelmFBImageShare(string imagePath) => callSdkApi("ZelmFBImageShare", ResourcesUtils.GetAssetRealPath(imagePath));
    public static void MessengerShare(string title, string message, string templateId) => callSdkApi("MessengerShare", title, message, templateId);

    public static void ZelmFBURLShare(string URL, string ImageUrl = "", string Title = "", string Des = "") =>
        callSdkApi("ZelmFBURLShare", URL, ImageUrl, Title, Des);

    // Scripts call these on every device, but no host of this edition supports them.
    public static void ReportErrorLog(string error) { }
    public static void ToShare(int shareType, string shareJpgName, string shareContent) { }
    public static string IOSGetAddressInfo(string host) => "";

    /// <summary>
    /// Drops the host's return value; a call that needs an answer has to use Sdk.Ask or one of its
    /// text variants. The name must match the host's spelling exactly, including case. DesktopHost
    /// ignores unknown names here without an error, so a misspelt one goes unnoticed on a desktop.
    /// </summary>
    private static void callSdkApi(string apiName, params object?[] args) => Sdk.Call(apiName, args);

    // A session ends at midnight unless its login is recent. Renewing the login time keeps it from ending during a purchase.
    private static void RenewLogin()
    {
        // Without a HeartBeater there is no login time to renew, and the call does nothing.
        // LoginSuccess and Pay both rely on that and call it without a check.
        if (GameSceneManager.Instance.HeartBeater is { } heart) heart.LoginTime = WallClock.LocalNow;
    }

    /// <summary>
    /// Unlike TryRead, this logs nothing and gives the caller no sign of a failure. It suits
    /// results whose classes have usable fallback values; exceptions other than JsonException still
    /// pass through.
    /// </summary>
    private static HostMessage ReadLeniently(string json)
    {
        try
        {
            return HostMessage.Parse(json);
        }
        catch (JsonException)
        {
            return default;
        }
    }

    /// <summary>A publisher account.</summary>
    public sealed class PLUserEntity(HostMessage account)
    {
        /// <summary>
        /// The properties are filled once, at construction, so the object is a snapshot. After a
        /// change to the account, GetPLUserEntity has to be called again.
        /// </summary>
        public string nick { get; } = account.Text("nick");
        public string username { get; } = account.Text("username");
        public string userId { get; } = account.Text("userId");
        public int aliasId { get; } = account.Int("aliasId");
        public string email { get; } = account.Text("email");
        public string avatar { get; } = account.Text("avatar");
        public bool create { get; } = account.Flag("create", true);
        public bool reset { get; } = account.Flag("reset", true);
        public bool isCanBind { get; } = account.Flag("bound", true);
        public string token { get; } = account.Text("token");
        /// <summary>
        /// The fallback makes an unreadable response a guest: ReadLeniently then supplies an empty
        /// message, and the type becomes "visitor".
        /// </summary>
        public string userType { get; } = account.Text("userType", "visitor");
        public string timestamp { get; } = account.Text("timestamp");
        public string sign { get; } = account.Text("sign");
    }

    /// <summary>The result of an account operation.</summary>
    public sealed class PellCaaResult(HostMessage result)
    {
        public string messageType { get; } = result.Text("msgType");
        public bool isSuccess { get; } = result.Flag("state", true);
        public string code { get; } = result.Text("code");
        public string msg { get; } = result.Text("msg");
    }
}
