/*
 * Checks the web helpers, partly against a local ContentServer: the parsing of server lists,
 * notices and phone codes, the service addresses, the stored list of last servers and the delivery
 * of progress points. Tests that need an address write the XML files first, since it is read from
 * them. Coroutines are stepped by hand, and background senders are awaited by polling the bodies
 * that the service received.
 */
using System.Text;
using Common;
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>
/// Tests of one xUnit collection do not run in parallel, which matters here because they change
/// static state such as GameResourceVersion.Instance, StoredSettings and listLoginInfo.
/// </summary>
[Collection("game")]
public sealed class WebToolsTests : ClientTest
{
    /// <summary>
    /// The ip argument is a whole JSON member with its comma, so an empty one removes the field
    /// instead of leaving it blank.
    /// </summary>
    private static string Server(string id, string label, string status = "", string ip = "\"ip\":\"10.0.0.1\",") => $$"""
        {
          "name":"S{{id}}","serverid":"{{id}}",{{ip}}"port":"7000","version":"1","showorder":3,
          "open_time":"2019-01-01 10:00:00","close_time":"","label":"{{label}}","status":"{{status}}"
        }
        """;

    private static string Answer(params string[] servers) => $$$"""{"error_code":"P1111","data":{"list":[{{{string.Join(',', servers)}}}]}}""";

    [Fact]
    public void The_list_separates_login_servers_from_game_servers()
    {
        var servers = new WebTools.ServerInfo();
        // Of six entries one becomes a login server and two become game servers. The others are
        // dropped: one lacks an ip, one has the id "x", and 20190101100000 is too large for 32
        // bits.
        servers.TryPrase(Answer(Server("20003", "isagent"), Server("20003", "hot,new,censor"), Server("10001", "newfull", "close,debug"),
            Server("1", "", ip: ""), Server("x", ""), Server("20190101100000", "")));
        Assert.Equal(2, Errors.Count(error => error.Contains("cannot be read")));
        Errors.Clear();
        Assert.Equal((1, 2, true), (servers.m_loginServerList.Count, servers.m_gameServerList.Count, servers.inited));
        var (busy, closed) = (servers.m_gameServerList[0], servers.m_gameServerList[1]);
        // The labels hot, new and censor give state 0 and the new mark, and id 20003 gives area 2.
        // For the other server the status close gives state 5, while its label newfull still marks
        // it as new.
        Assert.Equal((0, true, 2, 7000, 3), (busy.m_state, busy.m_isnew, busy.m_areaID, busy.m_port, busy.m_showorder));
        Assert.Equal((5, true), (closed.m_state, closed.m_isnew));
        Assert.Equal(new DateTime(2019, 1, 1, 10, 0, 0), DateTimeOffset.FromUnixTimeSeconds(long.Parse(busy.m_begintime)).LocalDateTime);

        // No login server matches 7, so the index becomes -1 and the address falls back to the one
        // in the version data. 20 finds the server with id 20003.
        servers.SelectLoginServer(7);
        Assert.Equal((-1, GameResourceVersion.Instance.loginIp), (servers.curIndex, servers.LoginIp));
        servers.SelectLoginServer(20);
        Assert.Equal(("10.0.0.1", 7000), (servers.LoginIp, servers.LoginPort));

        foreach (var wrong in new[] { "", "{}", "[1]", """{"error_code":"P1","data":{"list":[]}}""", """{"error_code":"P1111","data":null}""",
            Answer(Server("1000", "isagent")) })
        {
            // The object still holds a good list from before, so a wrong answer must also reset
            // inited. The first four are logged, the last two are not.
            servers.TryPrase(wrong);
            Assert.False(servers.inited);
        }
        // A response without a list or without game servers is valid.
        Assert.Equal(4, Errors.Count);
        Errors.Clear();
    }

    /// <summary>
    /// The header names no charset, the right one, or gbk, which .NET does not know unless a
    /// provider is registered. The list must be readable in each case.
    /// </summary>
    [Theory, InlineData(null), InlineData("utf8"), InlineData("gbk")]
    public void The_list_is_downloaded_from_the_address_in_the_version_file(string? charset)
    {
        using var service = new ContentServer(Encoding.UTF8.GetBytes(Answer(Server("10001", "general"))));
        service.ContentType = $"text/html; charset={charset}";
        Write("ResourceVersion.xml", $"""
            <ResourceVersion><net_protocol_version>1</net_protocol_version><CodeVersion_last><size>0</size></CodeVersion_last>
            <loginSever><login_Ip>1.2.3.4</login_Ip><login_Port>5</login_Port></loginSever>
            <serverListURL>{service.Url}serverlist</serverListURL></ResourceVersion>
            """);
        Assert.True(GameResourceVersion.Instance.LoadFile(""));
        WebTools.ServerInfo? found = null;
        var steps = WebTools.AskForServers("a&b", servers => found = servers);
        Assert.True(SpinWait.SpinUntil(() => !steps.MoveNext(), 60_000));
        Assert.Equal("S10001", Assert.Single(found!.m_gameServerList).m_name);
        Assert.Equal("S10001", Assert.Single(WebTools.GetServerListNode("")!.m_gameServerList).m_name);

        // An endless answer.
        service.Pack = [.. service.Pack, .. new byte[20 << 20]];
        // 20 << 20 adds 20 MiB, more than the download accepts, so the result is null instead of a
        // partial list.
        Assert.Null(WebTools.GetServerListNode(""));
        ExpectError("buffer size");

        service.Dispose();
        // The variable found still holds the first list, so a null afterwards proves that the
        // callback ran despite the failure.
        steps = WebTools.AskForServers("", servers => found = servers);
        Assert.True(SpinWait.SpinUntil(() => !steps.MoveNext(), 60_000));
        Assert.Null(found);
        ExpectError(service.Url);
    }

    [Fact]
    public void Only_notices_with_the_status_show_are_kept()
    {
        var notices = WebTools.NoticeNode.Parse(
            """{"error_code":"P1111","data":[{"title":"a","content":"b","fgi":"c","status":"show"},null,{"title":"d","status":"hide"}]}""");
        Assert.Equal(new("a", "b", "c"), Assert.Single(notices.NodeList));
        var phone = WebTools.BundlePhone.Parse("""{"error_code":1,"data":{"verify_id":"v"}}""");
        Assert.Equal(("1", null, "v"), (phone.errorCode, phone.message, phone.verifyid));
        // Scripts pass the response unchecked.
        Assert.Empty(WebTools.NoticeNode.Parse(null).NodeList);
        ExpectError("cannot be read");
    }

    [Fact]
    public void The_last_servers_of_an_account_are_remembered_in_order()
    {
        StoredSettings.SetText("m_platformAccount", "somebody");
        // The account name is itself the key of its list. Commas part the entries and bars the
        // fields. Saving server 9 again moves it to the front with 13 in place of 12, and entry 7
        // with its "x" is dropped.
        StoredSettings.SetText("somebody", "5|Hero|30|2|1,7|Mage|x|2|1,9|Monk|12|3|2");
        WebTools.SetLatestServerInfo(9, "Monk", 13, 3, 2);
        Assert.Equal("9|Monk|13|3|2,5|Hero|30|2|1", StoredSettings.GetText("somebody"));
        WebTools.SetLatestServerInfo(-1, "Nobody", 1, 1, 1);
        // The name contains both separators and must come back unchanged.
        WebTools.SetLatestServerInfo(6, "100%,a|b", 1, 1, 1);
        WebTools.LoadLocalLoginInfos("somebody");
        Assert.Equal(["100%,a|b", "Monk", "Hero"], WebTools.listLoginInfo.Select(info => info.m_name));
    }

    /// <summary>
    /// The host comes from the list address, but http and port 8080 do not: points go to port
    /// 40001, the others to the default https port. Without a list address all three stay empty.
    /// </summary>
    [Theory]
    [InlineData("http://list.invalid:8080/serverlist", "https://list.invalid:40001/point", "https://list.invalid/areas_log_report__.php",
        "https://list.invalid/auth/")]
    [InlineData("", "", "", "")]
    public void Player_data_is_sent_over_https_if_the_edition_names_no_service(string list, string points, string reports,
        string codes)
    {
        Write("ResourceVersion.xml", $"""
            <ResourceVersion><net_protocol_version>1</net_protocol_version><CodeVersion_last><size>0</size></CodeVersion_last>
            <loginSever><login_Port>5</login_Port></loginSever>
            <serverListURL>{list}</serverListURL></ResourceVersion>
            """);
        Assert.True(GameResourceVersion.Instance.LoadFile(""));
        Assert.Equal((points, reports, codes), (ServiceAddresses.Points, ServiceAddresses.Reports, ServiceAddresses.Verification));
    }

    /// <summary>
    /// On a first start the point is sent before its address is known and must wait for
    /// FindPointService. Otherwise the address is there first, and ending the game's own sender
    /// must not stop the launcher's.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_launcher_reports_its_steps_with_its_own_sender(bool isFirstStart)
    {
        using var service = new ContentServer([1]);
        if (isFirstStart)
        {
            Host.Receiver.Add<Launcher.PlatformToolPlugin>();
            Launcher.PlatformToolPlugin.sendPointer(Launcher.LauncherPoint.Transfer, -16, "broken");
        }
        Write("Services.xml", $"""<Services><Default point="{service.Url}"/></Services>""");
        Write("ResourceVersion.xml", """
            <ResourceVersion><net_protocol_version>1</net_protocol_version><CodeVersion_last><size>0</size></CodeVersion_last>
            <loginSever><login_Port>5</login_Port></loginSever>
            <test_tag><big_app_version>true</big_app_version></test_tag></ResourceVersion>
            """);
        if (isFirstStart)
        {
            Assert.True(GameResourceVersion.Instance.LoadFile(""));
            Launcher.PlatformToolPlugin.FindPointService();
        }
        else
        {
            Host.Receiver.Add<Launcher.PlatformToolPlugin>();
            WebTools.EndPointer();
            Launcher.PlatformToolPlugin.sendPointer(Launcher.LauncherPoint.Transfer, -16, "broken");
        }
        Assert.True(SpinWait.SpinUntil(() => !service.Bodies.IsEmpty, 60_000));
        Assert.EndsWith("""
            "errorcode":-16,"exInfo":"broken"}
            """, service.Bodies.Single());
    }

    [Fact]
    public void Points_are_sent_until_they_arrive()
    {
        using var service = new ContentServer([1]);
        Write("ResourceVersion.xml", $"""
            <ResourceVersion><net_protocol_version>1</net_protocol_version><CodeVersion_last><size>0</size></CodeVersion_last>
            <loginSever><login_Port>5</login_Port></loginSever>
            <test_tag><big_app_version>true</big_app_version></test_tag></ResourceVersion>
            """);
        Write("Services.xml", $"""<Services><Default point="{service.Url}"/></Services>""");
        Assert.True(GameResourceVersion.Instance.LoadFile(""));
        service.BreaksAfter = 0;
        WebTools.InitPointerThread();
        WebTools.sendPointer(3001, -1, "a \"quoted\" text");
        // One point has been queued, so more than two bodies mean that it is sent again and again.
        Assert.True(SpinWait.SpinUntil(() => service.Bodies.Count > 2, 60_000));
        service.BreaksAfter = int.MaxValue;
        WebTools.sendPointer(3002, 0, "");
        Assert.True(SpinWait.SpinUntil(() => service.Bodies.ToArray().Any(body => body.Contains("3002")), 60_000));
        WebTools.EndPointer();
        WebTools.sendPointer(3003, 0, "");
        var (device, version) = (PlatformToGame.getIMEI(), App.Version);
        Assert.Equal(
            $$"""{"imei":"{{device}}","version":"{{version}}","flowID":3001,"errorcode":-1,"exInfo":"a \u0022quoted\u0022 text"}""",
            service.Bodies.First());
    }
}
