/*
 * Runs the client inside a scripted host application and checks the bridge between them in both
 * directions. A test sets the host's replies in _host.Answers before the code that asks for them,
 * sends host messages with Host.Send, and reads what the game asked of the host with
 * _host.CallsOf. Some tests start servers and the whole game and drive its panels, others call the
 * platform classes directly. Results inside Lua are collected in a table that a small script
 * returns through Script. Dispose removes the host and closes the log file before the base class
 * cleans up.
 */
using Common;
using Mirad.Engine;
using Tamsik.UpdateForm.Hardware;
using Xunit;

namespace Mirad.Tests;

/// <summary>The game in a host application that has a publisher's login, shop and gallery.</summary>
public sealed class PublisherTests : EndToEndTest
{
    /// <summary>
    /// Field initializers run before the base constructor, so the host already exists when
    /// EndToEndTest is constructed. xUnit makes a new instance for each test case, so answers and
    /// recorded calls start afresh.
    /// </summary>
    private readonly ScriptedHost _host = new();

    [Fact]
    public async Task The_publishers_account_and_offers_reach_the_scripts()
    {
        (_host.Answers["getClientId"], _host.Answers["getPlatformName"]) = ("1:2:3:shop", "shop");
        await using var servers = await StartServers();
        GameStart.Start();
        Until("LoginPanel");
        Host.Send("SetSDKSetting");
        // The returned table is the link between both sides: the Lua functions write into it and
        // the assertions below read it. RechargerManager is global because the client, not this
        // script, calls updatePayList.
        var heard = Script("""
            local heard = {}
            function heard.login(login)
              local account = { login.m_platformAccount, login.m_accessToken, login.m_clientID, login.m_platformType, login.m_deviceId }
              heard.account = table.concat(account, " ")
            end
            RechargerManager = { updatePayList = function(offers) heard.offer = offers[0].name .. " " .. offers[0].price end }
            return heard
            """);
        // Puts the recorder in place of the panel's own send function, so the login data is caught
        // here. It has to happen before LoginSuccess is sent.
        UIManager.Instance.FindUISceneByNameInLua("LoginPanel")!.GetLuaTable()!["SendLoginMessage_SDK"] = heard["login"];
        Host.Send("LoginSuccess", """{"userID":17,"token":"secret"}""");
        Step();
        // The words stand in the order of the script's list: 17 and secret come from the message,
        // the next two from the host's answers, the last from the device.
        Assert.Equal($"17 secret 1:2:3:shop shop {Engine.Device.UniqueId}", heard["account"]);

        Assert.Single(_host.CallsOf("GetPayList"));
        // The offer carries a full price of 9 and a discount price of 6.5; the scripts are given
        // the discount price as the price.
        Host.Send("getPayListCallback", """[{"name":"Gems","price":"9","discount_price":"6.5"}]""");
        Step();
        Assert.Equal("Gems 6.5", heard["offer"]);

        PlatformInterface.Pay("7", "Gems", "item", 1, 6.5f, "", "order");
        // The host gets one string with bars between the fields, and the currency is added at the
        // end.
        Assert.Equal(["7|Gems|item|1|6.5|order|RMB"], _host.CallsOf("doSdkPay"));
    }

    [Theory]
    [InlineData("file:///etc/passwd")]
    [InlineData("--version")]
    [InlineData("javascript:alert(1)")]
    public void Only_web_addresses_are_opened(string address)
    {
        // All messages are joined into one string, so StartsWith also demands that the refusal is
        // the first thing logged.
        var said = "";
        void Hear(string text, string stack, LogType type) => said += text;
        // Dispose runs again after the test, so ScriptedHost has to bear being disposed twice.
        _host.Dispose();
        Log.MessageAnyThread += Hear;
        PlatformInterface.OpenUrlByBrowser(address);
        Log.MessageAnyThread -= Hear;
        Assert.StartsWith("Not a web address", said);
    }

    [Fact]
    public void A_phone_is_known_by_the_best_number_that_it_has()
    {
        (_host.Answers["getIMEI"], _host.Answers["GetMacAddress"], _host.Answers["getCpuInfo"]) = ("", "02:42", "A53/1800");
        (_host.Answers["GetBatteryRemain"], _host.Answers["GetBatteryCharging"], _host.Answers["getSystemFreeMemory"]) = (0.5f, 1, 3072);
        var phone = new AndroidDeviceInfo();
        // The MAC address becomes the id, and the processor text is split at the slash into name
        // and frequency.
        Assert.Equal(("02:42", "A53", "1800"), (HardwareManager.IdOf(phone), phone.GetPhoneCPUName(), phone.GetPhoneCPUFrequency()));
        // The host reports 3072 and the game gives 3.0, a division by 1024. A charging value of 1
        // becomes true.
        Assert.Equal((0.5f, true, 3.0), (phone.GetBatteryPower(), phone.GetBatteryCharging(), new AndroidMemoryInfo().GetFreeMemory()));
        // A class that does not exist gives the default value and a logged error instead of an
        // exception.
        Assert.Equal(0, AndroidPlayer.ShareInstance.CallFuncStatic<int>("no.such.Class", "count"));
        ExpectError("CallFuncStatic: error no.such.Class func: count");
    }

    [Fact]
    public void Without_a_window_of_the_host_its_figures_are_assumed()
    {
        _host.Answers["currentActivity"] = "";
        // The assumed figures differ by method: the text says 0 while the number says 1024, so
        // neither can be derived from the other.
        Assert.Equal(("0", 1024, "0.000MB"), (PlatformToGame.GetFreeMemoryString(), PlatformToGame.GetFreeMemoryMByte(),
            PlatformToGame.GetFreeDiskspaceMbyte()));
    }

    [Fact]
    public void A_token_is_kept_where_only_its_owner_reads_it()
    {
        Host.Receiver.GetOrAdd<PlatformInterface>();
        Host.Send("ZelmLoginInfo", """{"sign":"secret","userId":"17"}""");
        Step();
        // The restart lies between writing and reading, so the token has to come from storage and
        // not from memory.
        Restart();
        Assert.Equal("secret", StoredSettings.GetText("zelmToken"));
        // Exactly one file below the player folder may hold the token, so a second copy, in a log
        // for example, fails the test.
        var file = Assert.Single(Directory.GetFiles(Folder + "/player", "*", SearchOption.AllDirectories), file => File.ReadAllText(file)
            .Contains("secret"));
        // File.GetUnixFileMode is not supported on Windows, so the rights are checked only
        // elsewhere.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
    }

    [Theory]
    [InlineData("""{"serverlist":"https://host.invalid"}""", "https://host.invalid")]
    [InlineData("no JSON", "https://edition.invalid")]
    public void The_host_names_the_services_and_the_edition_stands_in_for_it(string answer, string address)
    {
        // The edition's own address is written in both cases, so the first case also shows that
        // the host's answer wins over it.
        Write("Services.xml", """<Services><Default serverlist="https://edition.invalid"/></Services>""");
        _host.Answers["getEveData"] = answer;
        GameConfigManager.Instance.loginType = LOGIN_TYPE.SDK;
        Assert.Equal(address, PlatformToGame.GetGameServerListURL());
        if (answer == "no JSON") ExpectError("获取得到服务器列表的地址出错");
    }

    [Fact]
    public async Task Crashes_and_logged_errors_of_earlier_runs_reach_the_operator_once()
    {
        using var service = new ContentServer([1]);
        await using var servers = await StartServers();
        Write("Services.xml", $"""<Services><Default report="{service.Url}"/></Services>""");
        // The reports need this setting on. Replace changes nothing when the text is not found, so
        // a changed layout of the XML would show only as a timeout below.
        Write("ResourceVersion.xml", File.ReadAllText(Folder + "/assets/ResourceVersion.xml")
            .Replace("<get_client_ip_server_port>false", "<get_client_ip_server_port>true"));
        // The one log of the process writes where its first game began.
        EngineObject.DestroyNow(KivoLogFile.Instance);
        CrashReports.Keep("the crash");
        // A crash report that cannot be read, a log folder that somebody has hidden things in, and one from before the clock was put back.
        File.CreateSymbolicLink(Path.Combine(AppPaths.PersistentData, "Crashes", "0.txt"), "/nowhere");
        Directory.CreateDirectory(Path.Combine(LogFile.ROOT, "9999"));
        // An earlier run with one exception file, one other log and a hidden folder. Only the
        // exception file is expected to be sent.
        var run = Directory.CreateDirectory(Path.Combine(LogFile.ROOT, "0001")).FullName;
        File.WriteAllText($"{run}/{LogFile.Exception}.txt", "the exception");
        File.WriteAllText($"{run}/Chatter.txt", "the chatter");
        Directory.CreateDirectory(run + "/.x");

        GameStart.Start();
        Until(() => service.Bodies.Count == 2);
        // Assert.Collection also fixes the order: the crash first, then the log. The (?s) lets the
        // dots match across line ends.
        Assert.Collection(service.Bodies,
            body => Assert.Matches(@"(?s)name=stack; filename=\d+_\d{14}\.Crash.*the crash.*name=type\s+Crash", body),
            body => Assert.Matches($"(?s)0001/{LogFile.Exception}.txt-->.*the exception.*_log", body));
        // Of the log folders only that of the present run is left, so nothing can be sent a second
        // time.
        Assert.Equal(Path.GetFileName(ULogFile.sharedInstance.RunFolder), Path.GetFileName(Assert.Single(LogUploader.GetLogDirs())));
        Assert.Empty(CrashReports.TakeAll());
        Until("LoginPanel");
    }

    [Fact]
    public async Task A_photo_names_the_character_and_is_saved_once_with_the_right_to_do_so()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Script("""return require("core.Panels").open "PhotoPanel" """);
        Tap("PhotoPanel", "Buttons/Take");
        Assert.Contains("Ilka", Find<Text>("PhotoPanel", "PhotoInfoPanel/InfoBG/Text").Value);

        Tap("PhotoPanel", PhotoHandler.ResultImage + "/Share");
        Assert.True(File.Exists(Assert.Single(_host.CallsOf("ZelmFBImageShare"))));
        // Without the permission saving returns false; the permission is then given back so that
        // the next failure has another cause.
        _host.Answers["cheakExternalPermission"] = false;
        Assert.False(PhotoHandler.SavaSceneShot());
        _host.Answers["cheakExternalPermission"] = true;
        // What cannot be written is not lost. The names are times, and folders stand in the way of the next ones.
        var blocked = Enumerable.Range(0, 60).Select(second => Directory.CreateDirectory(
            $"{PlatformToGame.GetDCIMPath()}/Tavelo2-{WallClock.LocalNow.AddSeconds(second):yyyy-MM-dd_HH-mm-ss}.png.new")).ToList();
        Tap("PhotoPanel", PhotoHandler.ResultImage + "/Save");
        var failure = LuaCallCS.String0("PhotoFailed");
        Until(() => LuaCallCS.GetUpFloatTextPanel()!.GameObject.GetAllInChildren<Text>().Any(text => text.Value == failure));
        Assert.NotEmpty(Errors);
        // These errors were provoked, and are cleared so that they do not count against the rest
        // of the test.
        Errors.Clear();
        blocked.ForEach(folder => folder.Delete());
        Step(5);
        // The same picture is saved after the failure. The next call returns false because it is
        // saved already, and the host hears of one photo only.
        Tap("PhotoPanel", PhotoHandler.ResultImage + "/Save");
        Assert.False(PhotoHandler.SavaSceneShot());
        Assert.Equal(Screen.Width, Texture2D.FromImage(File.ReadAllBytes(Assert.Single(_host.CallsOf("RefreshPhoto"))), "")!.Width);
    }

    [Fact]
    public async Task The_share_panel_shows_a_picture_of_the_day_and_tells_of_its_end()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Until("LoginPanel");
        var heard = Script("local heard = {} function heard.closed() heard.times = (heard.times or 0) + 1 end return heard");
        var panel = UIManager.Instance.OpenScene<SharePanel>("SharePanel", 0, 300)!;
        panel.showSharePic(1, heard.RawGetFunction("closed"));
        Assert.Matches("^Daily[34]$", panel.shareJpgName);
        Until(() => Find<RawImage>("SharePanel", "shareImg").Picture != null);
        Tap("SharePanel", "closeBtn");
        // Lua integers arrive as boxed longs, so a plain 1 would not be equal.
        Assert.Equal((1L, false), (heard["times"], LuaCallCS.UIIsOpenByName("SharePanel")));

        // The back key has to take the same way out as the button: the callback runs once more and
        // the panel closes.
        UIManager.Instance.OpenScene<SharePanel>("SharePanel", 0, 300)!.showSharePic(1, heard.RawGetFunction("closed"));
        Assert.True(UIManager.Instance.OnEscKeyDown());
        Assert.Equal((2L, false), (heard["times"], LuaCallCS.UIIsOpenByName("SharePanel")));
    }

    public override void Dispose()
    {
        _host.Dispose();
        // The log is switched off before it is closed, and both come before the base class cleans
        // up.
        ULogFile.sharedInstance.Enable = false;
        ULogFile.sharedInstance.Exit();
        base.Dispose();
    }

    /// <summary>
    /// Writes the text as a script and runs it. Each call overwrites the same file. The exclamation
    /// mark only quiets the compiler, so a text that returns no table gives null.
    /// </summary>
    private LuaTable Script(string text)
    {
        Write("Scripts/heard.lua", text);
        return LuaScriptManager.GetInstance().RunIns("heard.lua")!;
    }
}
