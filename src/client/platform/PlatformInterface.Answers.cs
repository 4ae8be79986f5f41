/*
 * Turns the host's answers about login, payment, offers and sharing into script calls, stored
 * settings and reports. A login goes through LoginOf and HandToScripts to the login panel, and
 * then the offers are requested, whose answer arrives in getPayListCallback. That callback may
 * request them again, and tryGetPayListTimes limits the loop. The fields platformName and
 * isZelmRed are shared with the half of the class that sends the requests.
 */
using System.Text.Json;
using Launcher;
using Network.Messages;

namespace Mirad;

// Callbacks that the host calls by name, each with a string.
public sealed partial class PlatformInterface
{
    private const int LoginArrivedPoint = 20051, LoginLostPoint = 20060;
    private const int MaxPayListRetries = 3;

    // The login server requires a time stamp but ignores its value.
    private const long LoginStamp = 123123456;

    private int tryGetPayListTimes;

    /// <summary>
    /// Sent as the error code of LoginLostPoint, so a changed number changes the meaning of the
    /// reports. Exception covers a failure anywhere from parsing to the script call; the others
    /// name the first missing link on the way to the panel's function.
    /// </summary>
    private enum LoginLoss { Exception = -1, NoFunction = -2, NoScript = -3, NoPanel = -4 }

    private static LuaScriptManager Scripts => LuaScriptManager.GetInstance();

    /// <summary>Passes the list to the scripts. Throws if they have no handler.</summary>
    public static void updatePayList(List<PayItem> payList)
    {
        using var manager = LuaConfigManager.Instance.GetCfg("RechargerManager");
        // A missing table and a missing function both end in this exception, because ?. passes the
        // null on. getPayListCallback catches it and treats it like an unreadable list.
        using var update = manager?.LocalLuaTable?.RawGetFunction("updatePayList")
            ?? throw new InvalidOperationException("The scripts have no RechargerManager.updatePayList.");
        update.CallWithO_V(payList);
    }

    public void LoginSuccess(string text)
    {
        WebTools.sendPointer(LoginArrivedPoint);
        try
        {
            // Parsing is inside the try too, so an unreadable account is reported with code -1 and
            // the steps after the try still run.
            HandToScripts(LoginOf(HostMessage.Parse(text)));
        }
        catch (Exception e)
        {
            WebTools.sendPointer(LoginLostPoint, (int)LoginLoss.Exception, "Login call Exception");
            Log.Exception(e);
        }
        GetPayList(false, "");
        RenewLogin();
    }

    public void LoginCancel(string text)
    {
        UIManager.Instance.FindUISceneByNameInLua("LoadingPanel").OrNull()?.GameObject.SetActive(false);
        ScriptTables.TellPanel("LoginPanel", "LoginCancelCallBack");
    }

    public void PlatformToGameLogout(string text)
    {
        GameSceneManager.Instance.HeartBeater?.BackToLogin();
        ZelmKrEventPost("logoutRole");
    }

    public void payCallback(string text)
    {
        if (!TryRead(text, "支付回调解析失败", out var bill)) // "Parsing the payment callback failed"
            return;
        if (bill.Text("billNo").Length == 0)
            Log.Error("支付回调m_orderid为空"); // "Payment callback without m_orderid"
        else if (WebTools.ChildChannel == "oppo") // This publisher's shop leaves the screen at another resolution.
            Screen.SetResolution(Screen.Width, Screen.Height, true);
    }

    public void getPayListCallback(string text)
    {
        Log.Warning("the server getPayCallBack:" + text);
        tryGetPayListTimes++;
        try
        {
            // The list is filled before the call, so a single unreadable offer rejects all of them
            // and the scripts don't get a partial list.
            updatePayList([.. HostMessage.ParseList(text).Select(offer => new PayItem(offer))]);
        }
        catch (Exception e)
        {
            Log.Error("This list of offers was not taken: " + text);
            Log.Exception(e);
            // If the answers fail from the start, numbers 1, 2 and 3 each cause a new request, and
            // number 4 ends the loop.
            if (tryGetPayListTimes <= MaxPayListRetries) GetPayList(false, "");
        }
    }

    public void ZelmShareSuccess(string text)
    {
        // A kind that isn't a whole number is dropped without telling the scripts.
        if (int.TryParse(HostMessage.Parse(text).Text("stype"), out var kind))
            ScriptTables.Tell("ZelmShareResultManager", "SharedSuccess", kind);
    }

    public void CheakAsiaPregistor(string text) => Scripts.CallPushWithVoid("MainMenuManager.CheakAsiaPregistor");

    public void GetAsiaPregistor(string text) => Scripts.CallPushWithVoid("MainMenuManager.GetAsiaPregistor", HostMessage.Parse(text).Int("state"));

    public void ZelmMessageReadState(string text)
    {
        // Set before the scripts refresh, since GetZelmRedPoint returns this field. "True" counts
        // as well as "true"; a text without the word clears the flag.
        isZelmRed = HostMessage.Parse(text).Text("state").Contains("true", StringComparison.OrdinalIgnoreCase);
        Scripts.CallPushWithVoid("MainMenuTipManager.RefreshZelmRed");
    }

    public void ZelmLoginInfo(string text)
    {
        if (!TryRead(text, "获取zelm登录信息失败", out var login)) // "Reading the login information failed"
            return;
        // The settings have other names than the message's values: sign becomes zelmToken. An
        // unreadable message has already returned, so the earlier settings stay.
        StoredSettings.SetText("zelmToken", login.Text("sign"));
        StoredSettings.SetText("zelmusername", login.Text("userId"));
        StoredSettings.SetText("zelmTimeStamp", login.Text("timestamp"));
    }

    public void PellCallBack(string text)
    {
        Log.Info("PellCallBack->" + text);
        Scripts.CallPushWithVoid("PellSDKManager.PellCallBack", new PellCaaResult(ReadLeniently(text)));
    }

    /// <summary>
    /// The fields are static and outlive the component, so each new component clears them.
    /// GetPlatformName then asks the host again.
    /// </summary>
    protected override void OnCreated()
    {
        (platformName, isZelmRed) = ("", false);
        ZelmSetLanguage(LanguageSelector.TargetLanguage);
    }

    private static U2LS_Login LoginOf(HostMessage account) => new()
    {
        m_platformAccount = account.Text("userID"),
        m_accessToken = account.Text("token"),
        m_platformType = GetPlatformName() ?? "",
        m_clientID = GetClientId() ?? "",
        m_deviceId = Device.UniqueId,
        m_imei = "", m_idfa = "", m_mac = "", m_extra = "",
        m_versionRes = 1, m_versionExe = 1, m_versionGame = 1, m_versionPro = 1,
        m_time = LoginStamp,
    };

    private static void HandToScripts(U2LS_Login login)
    {
        var panel = UIManager.Instance.FindUISceneByNameInLua("LoginPanel").OrNull();
        var script = panel?.GetLuaTable();
        // This is null whichever link is missing, so the branches test from the inside out. With a
        // panel but no script, the first two conditions fail and the third reports NoScript, -3.
        using var send = script?.RawGetFunction("SendLoginMessage_SDK");
        if (send is not null)
            send.CallWithO_V(login);
        else if (script is not null)
            Lose(LoginLoss.NoFunction, "SendLoginMessage_SDK function is null", "tempRef is Null");
        else if (panel != null)
            Lose(LoginLoss.NoScript, "LoginPanel LuaClass is null", "LuaClass is Null");
        else
            Lose(LoginLoss.NoPanel, "LoginPanel is null", "LoginPanel is closed");
    }

    private static void Lose(LoginLoss loss, string report, string line)
    {
        WebTools.sendPointer(LoginLostPoint, (int)loss, report);
        Log.Warning(line);
    }

    // These texts contain tokens, so invalid ones aren't logged.
    private static bool TryRead(string text, string failure, out HostMessage message)
    {
        // The failing path needs a value too. Only a JsonException turns into false; other
        // exceptions reach the caller.
        message = default;
        try
        {
            message = HostMessage.Parse(text);
            return true;
        }
        catch (JsonException e)
        {
            Log.Error(failure + e.Message);
            return false;
        }
    }
}
