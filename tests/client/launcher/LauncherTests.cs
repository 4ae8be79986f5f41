/*
 * Runs the launcher from its first screen until the game starts or the player leaves, against
 * content servers on this machine and a scripted host. A test sets the host's answers and the
 * version files first, then opens the launcher and waits with Until, because the update works on
 * its own thread while the screen advances frame by frame. Message boxes are checked and pressed
 * through Answer. The outcome is read from HasGameStarted, from AssertLeft or from the calls the
 * host recorded.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Xml.Linq;
using Common;
using Launcher;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Tamsik.Update.Flow;
using Tamsik.Update.Manager;
using Tamsik.UpdateForm.Center;
using Tamsik.UpdateForm.Form;
using Xunit;

namespace Mirad.Tests;

/// <summary>The launcher's screen, as a player sees it.</summary>
public sealed class LauncherTests : SampleWorldTest
{
    private readonly ScriptedHost _host = new();

    /// <summary>
    /// Looked up anew at each use, since the launcher closes a box and may open another; null means
    /// that none is found.
    /// </summary>
    private static GameObject? Box => GameObject.Find("MessageBoxPanel");

    private static bool HasGameStarted => GameObject.Find("[ClientProxy]") != null;

    public override void Dispose()
    {
        _host.Dispose();
        base.Dispose();
    }

    /// <summary>
    /// The first check makes sure that the prefab has hidden labels at all; without one the test
    /// would say nothing about them.
    /// </summary>
    [Theory]
    [InlineData("TH_TH", true)]
    [InlineData("EN_US", false)]
    public void Thai_uses_its_own_font_on_hidden_labels_too(string language, bool isSwapped)
    {
        LanguageSelector.SetPlayerPrefLanguage(language);
        var screen = UpdateCenter.LoadPrefabFromResources("Default/UI/Prefabs/UpdatePanel/CanvasUpateForm", "Screen")!;
        screen.Add<UIUpdateForm>().CheckIsTH_THAndChangeFont();
        var labels = screen.GetAllInChildren<Text>(true);
        Assert.Contains(labels, label => !label.GameObject.ActiveInHierarchy);
        Assert.All(labels, label => Assert.Equal(isSwapped, label.Font.Contains("/TH_TH/")));
    }

    [Fact]
    public void The_texts_are_in_a_language_that_can_be_drawn()
    {
        LanguageSelector.SetPlayerPrefLanguage("TH_TH");
        // The texts are reset after the language was chosen, so that they are picked anew for it.
        UpdateTexts.Reset();
        Assert.All(UpdateTexts.MyTextArray.UpDateText5, letter => Assert.True(Device.Glyphs.Measure("", 20, FontStyle.Normal, letter, out _)));
    }

    /// <summary>
    /// The refused address must reach both the error and the launch log. The update is then
    /// published under that same address, so Retry can succeed without any change to the settings.
    /// </summary>
    [Theory]
    [InlineData("NoBtn", "Exit")]
    [InlineData("OkBtn", "Retry")]  // and there is the server
    public async Task Without_a_server_the_player_can_quit_or_retry(string button, string label)
    {
        var content = Directory.CreateDirectory(Folder + "/content").FullName;
        // Keeps the port from other programs, and refuses all connections.
        using var closed = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        closed.Bind(new IPEndPoint(OwnAddress.Value, 0));
        var port = ((IPEndPoint)closed.LocalEndPoint!).Port;
        var address = $"http://{OwnAddress.Value}:{port}";
        Write("CDNSever.info", address + "/ResourceVersion.xml");
        Launcher.Launcher.Open();
        Until(() => Box != null);
        var box = Box!;
        Assert.NotEqual("", box.Transform.Find("Label")!.GameObject.Get<Text>()!.Value);
        Assert.Equal(label, box.Transform.Find(button + "/Text")!.Get<Text>()!.Value);
        ExpectError(address);
        Assert.Contains(address, Assert.Single(LaunchLogs()));

        SampleWorld.BuildUpdate(BuiltSample.Sources, new(101, ContentServer: address)).WriteTo(content);
        // Frees the port, which the content server needs to bind in the lines below.
        closed.Dispose();
        var settings = new ServerSettings { Host = $"{OwnAddress.Value}", ContentPort = port };
        await using var server = await Sample.ContentServer.StartAsync(content, settings, () => "[]");
        box.Transform.Find(button)!.GameObject.Get<Button>()!.Clicked.Invoke();
        if (label == "Exit")
        {
            AssertLeft();
            return;
        }
        Until(() => HasGameStarted);
        Assert.Equal("101", GameLocalVersion.Instance.resVersion);
        Assert.Null(GameObject.Find("CanvasUpdateForm"));
    }

    /// <summary>
    /// The version file describes the intact list and pack, so each altered copy disagrees with it.
    /// The forged file keeps its length, which leaves only its contents to give it away. In the
    /// last case the data is intact and the name is at fault, as it leads out of the folder; offer
    /// doubles as the name of the packed file.
    /// </summary>
    [Theory]
    [InlineData("a forged file")]
    [InlineData("a short file")]
    [InlineData("a forged list")]
    [InlineData("../escaped.bin")]
    public void An_invalid_update_asks_for_a_retry_and_does_not_start_the_game(string offer)
    {
        var (map, pack) = MapFile.Write([new(offer, new byte[1000])]);
        // The pack is not entered in Files, so the server answers for it with the content given
        // here.
        using var server = new ContentServer(offer == "a short file" ? pack[..^1] : offer == "a forged file" ? [.. pack[..^1], 1] : pack);
        server.Files["ResourceVersion.xml"] = VersionFiles.Remote(new(101, ContentServer: server.Url.TrimEnd('/')),
            ("files.map", map, "files.pack", pack));
        server.Files["files.map"] = offer == "a forged list" ? [.. map[..^1], 0] : map;
        Write("CDNSever.info", server.Url + "ResourceVersion.xml");
        Launcher.Launcher.Open();
        Until(() => Box != null);
        Assert.Equal("Retry", Box!.Transform.Find("OkBtn/Text")!.Get<Text>()!.Value);
        Answer("bnormal", "NoBtn");
        AssertLeft();
        // The version must not advance after a failed update, or the next start would take the
        // files for current.
        Assert.Equal("100", GameLocalVersion.Instance.resVersion);
        ExpectError("Flow");
    }

    [Fact]
    public void Mobile_data_needs_consent_before_a_program_update()
    {
        // 1 << 19 is 524,288 bytes, the 0.5MB that the question names.
        var program = new byte[1 << 19];
        using var server = Offering(program);
        _host.Answers["getConnectedType"] = (int)Connection.Mobile;
        Launcher.Launcher.Open();

        // NoBtn does not leave at once but asks again. In that second box OkBtn goes on with the
        // update, as the install call shows.
        Answer("0.5MB", "NoBtn");
        Answer("Confirm to exit?", "OkBtn");
        Until(() => _host.CallsOf("installPackage").Length > 0);
        Assert.Equal(program, File.ReadAllBytes(Assert.Single(_host.CallsOf("installPackage"))));
        Assert.False(HasGameStarted);
    }

    [Fact]
    public void The_verification_of_a_large_program_is_no_stalled_download()
    {
        // 1 << 27 is 128 MB, enough for the check to last a while after the final byte has
        // arrived.
        var program = new byte[1 << 27];
        using var server = Offering(program);
        Launcher.Launcher.Open();
        // Waits for the moment when all bytes are there and the flow has stopped downloading but
        // not ended, which is the verification.
        Until(() =>
        {
            UpdateManager.Instance.GetDownloadInfo(out _, out var total, out var downloaded, out _);
            return total == program.Length && downloaded == total && UpdateManager.Instance.CurrentFlow is DownloadFlow { IsDownloading: false };
        });
        // Lets 30 seconds pass on the screen's clock, 100 frames of 0.3, while the byte count
        // stands still.
        Step(100, 0.3f);
        Until(() => _host.CallsOf("installPackage").Length > 0);
        Step();
        Assert.Null(Box);
    }

    [Fact]
    public void The_update_waits_for_a_network()
    {
        OpenOffline();
        // The network is still missing, so OkBtn only brings the same question back, and no flow
        // may have begun.
        Answer("Network unavailable", "OkBtn");
        Step(3);
        Assert.Null(UpdateManager.Instance.CurrentFlow);
        _host.Answers["getConnectedType"] = (int)Connection.Local;
        Answer("Network unavailable", "OkBtn");
        Until(() => HasGameStarted);
    }

    /// <summary>
    /// The player frees space in the storage settings, outside the program. Some runs get a message
    /// from the host on return and some do not, so the resume alone has to be enough.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void The_update_resumes_after_disk_space_was_freed(bool hostReports)
    {
        _host.Answers["GetFreeDiskspaceMByte"] = 10.0;
        SwitchUpdatesOff();
        Launcher.Launcher.Open();
        Answer("20.0M", "OkBtn");
        Assert.Single(_host.CallsOf("jumpToStorageActivity"));
        _host.Answers["GetFreeDiskspaceMByte"] = 10_000.0;
        App.ReportPause(true);
        App.ReportPause(false);
        if (hostReports) Host.Send("onClearStoregeResult");
        // Also stops at a new box, so a renewed refusal fails at the next line instead of after
        // the full wait.
        Until(() => HasGameStarted || Box?.ActiveSelf == true);
        Assert.True(HasGameStarted);
    }

    [Fact]
    public void The_player_can_retry_after_the_data_folder_could_not_be_created()
    {
        SwitchUpdatesOff();
        // A file of that name keeps the folder from being created. Once it is deleted, Retry has
        // to run the failed flow again.
        FileUtils.SaveStringFile(PathUtils.STREAMINGASSETS_PATH, "A file in its place.");
        Launcher.Launcher.Open();
        Until(() => Box != null);
        ExpectError("Flow1TransResource: ");
        File.Delete(PathUtils.STREAMINGASSETS_PATH);
        Answer("", "OkBtn");
        Until(() => HasGameStarted);
    }

    [Fact]
    public void Stalled_downloads_time_out_and_the_third_offers_a_restart()
    {
        // Connections are taken up by the system but never answered, so a request hangs instead of
        // failing.
        using var silent = new TcpListener(OwnAddress.Value, 0);
        silent.Start();
        Write("CDNSever.info", $"http://{silent.LocalEndpoint}/ResourceVersion.xml");
        Launcher.Launcher.Open();
        for (var stops = 0; stops < 3; stops++)
        {
            Until(() => UpdateManager.Instance.Running() && UpdateManager.Instance.CurrentFlow is Flow3RemoteXml);
            // While the device sleeps nothing can come.
            Step(1, 60);
            Step();
            Assert.Null(Box);
            Step(210);
            Answer(stops < 2 ? "Network abnormality" : "Please try again", "OkBtn");
        }
        Assert.Single(_host.CallsOf("restarAPP"));

        // The count of failures outlasts the restart: the first failure after it already shows the
        // last message. With the listener stopped that failure is a refusal, which makes four
        // errors with the three stalls.
        silent.Stop();
        Restart();
        Launcher.Launcher.Open();
        Answer("Please try again", "NoBtn");
        AssertLeft();
        Assert.Equal(4, Errors.RemoveAll(error => error.Contains(nameof(Flow3RemoteXml))));
    }

    [Fact]
    public void The_intro_plays_only_at_the_first_start_and_delays_the_game()
    {
        Write("Video/cg.mp4", TestMovie.Of(seconds: 60, Color.Red));
        SwitchUpdatesOff();
        Launcher.Launcher.Open();
        // The update has finished by now, so the film is all that holds the game back.
        Until(() => !UpdateManager.Instance.Running() && UpdateManager.Instance.CurrentFlow is not null);
        Step(10);
        Assert.Equal((true, false), (Movie.IsPlaying, HasGameStarted));
        Assert.Equal((UpdateTexts.MyTextArray.UpDateText14, "100.0%"), (Label("Progress/StepLabel"), Label("Progress/PercentageLabel")));
        // A touch ends the film early, otherwise it would run for 60 seconds.
        Device.Window.Push(new InputEvent(InputEventKind.FingerDown));
        Until(() => HasGameStarted);

        Restart();
        Launcher.Launcher.Open();
        Step(2);
        Assert.False(Movie.IsPlaying);
        Until(() => HasGameStarted);
    }

    [Fact]
    public void The_launcher_is_drawn_until_the_game_is()
    {
        SwitchUpdatesOff();
        Launcher.Launcher.Open();
        // Counting begins once the form exists, as the frames before it have nothing to draw.
        Until(() => EngineObject.FindOfType<UIUpdateForm>() != null);
        var empty = 0;
        App.BeforeRender += Look;
        Until(() => HasGameStarted);
        // One more frame, so that the change from the launcher to the game is looked at too.
        Step();
        App.BeforeRender -= Look;
        Assert.Equal(0, empty);

        void Look()
        {
            if (EngineObject.FindOfType<UIUpdateForm>() == null && EngineObject.FindOfType<UpdatingPanel>() == null) empty++;
        }
    }

    [Fact]
    public void The_splash_types_its_lines_and_closes()
    {
        SplashPanel.showPanel(true);
        var line = GameObject.Find("SplashPanel")!.Transform.Find("Text")!.Get<Text>()!;
        Step(5);
        Assert.InRange(line.Value.Length, 1, 5);
        Step(300);
        Assert.Null(GameObject.Find("UIRoot"));
    }

    /// <summary>
    /// Exactly one of the two backgrounds may be shown. The platform is answered before the
    /// launcher opens.
    /// </summary>
    [Theory]
    [InlineData(10924, true)]
    [InlineData(1, false)]
    public void The_platform_selects_the_background(int platform, bool isOwn)
    {
        _host.Answers["GetPlatformID"] = platform;
        Write("resources/Default/UI/Textures/DerOdodiRes/loading5.png", new Texture2D(2, 2).EncodePng());
        var screen = OpenOffline();
        screen.ChangeQRVNBGImage();
        Assert.Equal((isOwn, !isOwn), (screen.Transform.Find("otherBG")!.GameObject.ActiveSelf, screen.Transform.Find("BG")!.GameObject.ActiveSelf));
    }

    /// <summary>
    /// Here the screen itself asks for the network, without a press on the box. Twenty calls of 0.6
    /// seconds find none and begin nothing; the next one finds it, clears the flag and starts the
    /// update.
    /// </summary>
    [Fact]
    public void The_update_starts_once_the_network_is_available()
    {
        var screen = OpenOffline();
        screen.bStartCheckIOSNet = true;
        for (var i = 0; i < 20; i++) screen.IOSUpdateToCheckNet(0.6f);
        Assert.Null(UpdateManager.Instance.CurrentFlow);
        _host.Answers["getConnectedType"] = (int)Connection.Local;
        screen.IOSUpdateToCheckNet(0.6f);
        Assert.False(screen.bStartCheckIOSNet);
        Until(() => HasGameStarted);
    }

    /// <summary>
    /// With a total of 0 the bar rests at 60%. The preloads share the other 40: 2 of 8 add 10,
    /// which gives 70.
    /// </summary>
    [Fact]
    public void The_progress_bar_follows_the_preloads_once_they_are_counted()
    {
        OpenOffline();
        UpdateManager.Instance.SetPreloadTotal(0);
        Step(100);
        Assert.Equal("60.0%", Label("Progress/PercentageLabel"));
        UpdateManager.Instance.SetPreloadTotal(8);
        UpdateManager.Instance.SetPreloadedCount(2);
        Step(2);
        Assert.Equal("70.0%", Label("Progress/PercentageLabel"));
    }

    /// <summary>A content server that requires this program.</summary>
    private ContentServer Offering(byte[] program)
    {
        var server = new ContentServer([]);
        var offer = XElement.Load(new MemoryStream(VersionFiles.Remote(new(ContentServer: server.Url.TrimEnd('/')), null)));
        server.Files["game.apk"] = program;
        offer.SetElementValue("ForceUpdate", "true");
        offer.Element("CodeVersion_last")!.ReplaceAll(new XElement("Version", "2.0.0"), new XElement("url", server.Url + "game.apk"),
            new XElement("size", program.Length), new XElement("md5", MapFile.Sum(program)));
        server.Files["ResourceVersion.xml"] = Encoding.UTF8.GetBytes(offer.ToString());
        Write("CDNSever.info", server.Url + "ResourceVersion.xml");
        return server;
    }

    /// <summary>
    /// The log is ended first, so that its text is complete on disk before it is read.
    /// </summary>
    private string[] LaunchLogs()
    {
        RunLog.End();
        return [.. Directory.GetFiles(Folder, LogFile.LaunchLog + ".txt", SearchOption.AllDirectories).Select(File.ReadAllText)];
    }

    private void AssertLeft()
    {
        Assert.True(App.IsQuitting);
        Assert.Single(_host.CallsOf("excitGame"));
        Assert.False(HasGameStarted);
    }

    private static string Label(string path) => UpdateCenter.UIUpdateForm!.Transform.Find(path)!.Get<Text>()!.Value;

    /// <summary>
    /// Returns with the network question open. Updates are off, so once a network is reported the
    /// game can start without a content server.
    /// </summary>
    private UIUpdateForm OpenOffline()
    {
        _host.Answers["getConnectedType"] = (int)Connection.None;
        Write("CDNSever.info", "https://content.invalid/ResourceVersion.xml");
        SwitchUpdatesOff();
        Launcher.Launcher.Open();
        Until(() => Box != null);
        return UpdateCenter.UIUpdateForm!;
    }

    /// <summary>
    /// Writes a copy of the shipped version file in which only enableDownload differs.
    /// </summary>
    private void SwitchUpdatesOff() =>
        Write("LocalVersion.xml", File.ReadAllText(Folder + "/assets/LocalVersion.xml").Replace("<enableDownload>true", "<enableDownload>false"));

    private void Answer(string question, string button)
    {
        Until(() => Box != null);
        Assert.Contains(question, Box!.Transform.Find("Label")!.Get<Text>()!.Value);
        Box.Transform.Find(button)!.Get<Button>()!.Clicked.Invoke();
    }

    /// <summary>
    /// Passes up to 3000 frames. With the pause of 10 ms that is at least 30 real seconds for the
    /// update's thread, but only 6 on the screen's clock.
    /// </summary>
    private void Until(Func<bool> done)
    {
        for (var frame = 0; frame < 3000; frame++)
        {
            Step(1, 0.002f); // Slowly, or the screen would take a busy machine for a download that has stopped.
            if (done()) return;
            Thread.Sleep(10); // The update runs on a thread of its own.
        }
        Assert.Fail("It never came to this.");
    }
}
