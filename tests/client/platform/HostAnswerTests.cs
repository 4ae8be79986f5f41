/*
 * Feeds callback texts to the receiver as a host application would, and checks what reaches the
 * Lua scripts, the error log and the recording host. The constructor installs a main script whose
 * functions append what they hear to Heard.text, and _received is that same table, read from C#.
 * Host.Send is followed by Step before anything is checked. Other tests call the platform and web
 * helpers directly, with good, unreadable or missing input.
 */
using System.Text;
using Common;
using Mirad.Engine;
using PlatformHelper;
using Xunit;

namespace Mirad.Tests;

/// <summary>Responses of the host application and the web services, as scripts receive them.</summary>
public sealed class HostAnswerTests : SceneTest
{
    /// <summary>
    /// The main script returns a second function, which in turn returns the one that gets a path
    /// and a value. Calls are joined without a separator, hence results such as "notices 1phone v".
    /// A nil value ends the table, so RefreshZelmRed leaves just its path. updatePayList raises an
    /// error, so no list of offers is taken.
    /// </summary>
    private const string Listener = """
        Heard = { text = "" }
        local function hear(...) Heard.text = Heard.text .. table.concat({ ... }, " ") end
        RechargerManager = { updatePayList = function() error "The shop is not ready." end }
        ZelmShareResultManager = { SharedSuccess = function(kind) hear("shared", kind) end }
        function Heard.notices(notices) hear("notices", notices.NodeList.Count) end
        function Heard.phone(answer) hear("phone", answer.verifyid or "none") end
        return 1, function() return 1, function(path, value)
            if path == "PellSDKManager.PellCallBack" then hear(value.messageType, tostring(value.isSuccess), value.code)
            elseif path:find("^MainMenu") then hear(path, value) end
        end end
        """;

    /// <summary>
    /// Field initialisers run before the base constructor, so calls made while the game is set up
    /// are recorded too.
    /// </summary>
    private readonly ScriptedHost _host = new();
    private readonly LuaTable _received;

    public HostAnswerTests()
    {
        Write("Scripts/main.lua", Listener);
        Write("Scripts/received.lua", "return Heard");
        LuaScriptManager.Destory();
        LuaScriptManager.GetInstance();
        Host.Receiver.GetOrAdd<PlatformInterface>();
        Step();
        LuaConfigManager.Destroy();
        LuaConfigManager.Create();
        _received = LuaScriptManager.GetInstance().RunIns("received.lua")!;
    }

    /// <summary>
    /// An unreadable PellCallBack still reaches the script, with an empty type and code around
    /// "true". For payCallback, a text with billNo logs nothing, while one without it and one that
    /// is no JSON log different errors.
    /// </summary>
    [Theory]
    [InlineData("PellCallBack", """{"msgType":"bind","state":false,"code":"7"}""", "bind false 7", null)]
    [InlineData("PellCallBack", "<html>", " true ", null)]
    [InlineData("ZelmShareSuccess", """{"stype":"2"}""", "shared 2", null)]
    [InlineData("ZelmShareSuccess", """{"stype":"two"}""", "", null)]
    [InlineData("GetAsiaPregistor", """{"state":3}""", "MainMenuManager.GetAsiaPregistor 3", null)]
    [InlineData("ZelmMessageReadState", """{"state":true}""", "MainMenuTipManager.RefreshZelmRed", null)]
    [InlineData("payCallback", """{"billNo":"1"}""", "", null)]
    [InlineData("payCallback", "{}", "", "支付回调m_orderid为空")]
    [InlineData("payCallback", "<html>", "", "支付回调解析失败")]
    [InlineData("LoginCancel", "", "", null)]
    public void A_response_of_the_host_is_passed_to_the_scripts_or_logged(string method, string text, string received, string? error)
    {
        Host.Send(method, text);
        Step();
        Assert.Equal(received, _received["text"]);
        Assert.Equal(method == "ZelmMessageReadState", PlatformInterface.GetZelmRedPoint());
        if (error is not null) ExpectError(error);
    }

    [Fact]
    public void A_login_without_a_listener_still_requests_the_offers()
    {
        Host.Send("LoginSuccess", """{"userID":"17","token":"secret"}""");
        Step();
        Assert.Single(_host.CallsOf("GetPayList"));
    }

    [Theory]
    [InlineData("<html>")]
    [InlineData("[]")]   // the scripts fail
    public void A_list_of_offers_that_cannot_be_taken_is_asked_for_three_times_more(string offers)
    {
        for (var answers = 0; answers < 6; answers++)
        {
            Host.Send("getPayListCallback", offers);
            Step();
        }
        // Six bad answers log six errors but cause three new requests, so a host that keeps
        // failing is not asked without end.
        Assert.Equal((3, 6), (_host.CallsOf("GetPayList").Length, Errors.RemoveAll(error => error.EndsWith("not taken: " + offers))));
        Errors.Clear();
    }

    [Theory]
    [InlineData("""{"nick":"Ilka","aliasId":4,"bound":false,"userType":"mail"}""", "Ilka", 4, false, "mail")]
    [InlineData("<html>", "", 0, true, "visitor")]
    public void The_account_is_read_or_a_visitors(string text, string nick, int alias, bool canBind, string kind)
    {
        _host.Answers["PLUserEntity"] = text;
        var user = PlatformInterface.GetPLUserEntity();
        Assert.Equal((nick, alias, canBind, kind), (user.nick, user.aliasId, user.isCanBind, user.userType));
    }

    [Theory]
    [InlineData(true, "notices 1phone v")]
    [InlineData(false, "notices 0phone none")]
    public void Notices_and_codes_call_back_once_even_if_the_service_is_unreachable(bool isUp, string received)
    {
        using var service = new ContentServer([]);
        service.Files["notice"] = Encoding.UTF8.GetBytes("""{"error_code":"P1111","data":[{"title":"a","status":"show"}]}""");
        service.Files["send"] = Encoding.UTF8.GetBytes("""{"data":{"verify_id":"v"}}""");
        Write("Services.xml", $"""<Services><Default notice="{service.Url}notice" auth="{service.Url}"/></Services>""");
        // Closing the service after its address is written leaves a valid address that refuses
        // connections.
        if (!isUp) service.Dispose();

        Finish(WebTools.GetNoticeNodeWWW("login", _received.RawGetFunction("notices")));
        if (!isUp) ExpectError("notice url:" + service.Url);
        Finish(WebTools.SendVerifyKeyWWW(new Dictionary<string, string> { ["tell"] = "1" }, _received.RawGetFunction("phone")));
        if (!isUp) ExpectError(service.Url);
        Assert.Equal(received, _received["text"]);
        Assert.Equal(isUp ? 1 : 0, WebTools.GetNoticeNode("login").NodeList.Count);
        if (!isUp) ExpectError("Connection refused");

        // Runs a coroutine to its end without a frame loop, for at most a minute.
        static void Finish(System.Collections.IEnumerator steps) => Assert.True(SpinWait.SpinUntil(() => !steps.MoveNext(), 60_000));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // The photo is kept where it is.
    public void A_desktop_keeps_photos_among_the_players_pictures(bool canWrite)
    {
        const string Setting = "XDG_PICTURES_DIR";
        var (photo, pictures) = (Folder + "/photo.png", Folder + "/My pictures");
        File.WriteAllText(photo, "photo");
        // A file in the place of the folder makes it impossible to store anything there.
        if (!canWrite) File.WriteAllText(pictures, "");
        Environment.SetEnvironmentVariable(Setting, pictures);
        // ScriptedHost just notes RefreshPhoto, so the desktop host is called directly.
        new DesktopHost().Call(DeviceBridge.SDK_JAVA_CLASS, "RefreshPhoto", [photo]);
        // The variable belongs to the whole process and is cleared before a failed assertion could
        // leave it set.
        Environment.SetEnvironmentVariable(Setting, null);
        Assert.Equal((!canWrite, canWrite), (File.Exists(photo), File.Exists(pictures + "/Mirad/photo.png")));
    }

    /// <summary>
    /// A missing file gets a new id of 19 digits, and of a stored text the first line counts. An
    /// empty file also yields a new id, but stays empty.
    /// </summary>
    [Theory]
    [InlineData(null, @"^\d{19}$", true)]
    [InlineData("whatever\nmore", "^whatever$", true)]
    [InlineData("", @"^\d{19}$", false)]
    public void An_installation_keeps_its_id(string? stored, string expected, bool isKept)
    {
        var path = PathUtils.WriteablePath + "soft-id-v2.data";
        File.Delete(path);
        if (stored is not null) File.WriteAllText(path, stored);
        SoftID.Init();
        Assert.Matches(expected, SoftID.id);
        Assert.Equal(isKept ? SoftID.id : null, File.ReadLines(path).FirstOrDefault());
    }

    public override void Dispose()
    {
        _host.Dispose();
        base.Dispose();
    }
}
