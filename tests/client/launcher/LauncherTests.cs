using System.Net;
using System.Net.Sockets;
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

    private static GameObject? Box => GameObject.Find("MessageBoxPanel");

    private static bool HasGameStarted => GameObject.Find("[ClientProxy]") != null;

    public override void Dispose()
    {
        _host.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData("TH_TH", true)]
    [InlineData("EN_US", false)]
    public void Thai_gets_its_own_font_on_hidden_labels_too(string language, bool isSwapped)
    {
        LanguageSelector.SetPlayerPrefLanguage(language);
        var screen = UpdateCenter.LoadPrefabFromResources("Default/UI/Prefabs/UpdatePanel/CanvasUpateForm", "Screen")!;
        screen.Add<UIUpdateForm>().CheckIsTH_THAndChangeFont();
        var labels = screen.GetAllInChildren<Text>(true);
        Assert.Contains(labels, label => !label.GameObject.ActiveInHierarchy);
        Assert.All(labels, label => Assert.Equal(isSwapped, label.Font.Contains("/TH_TH/")));
    }

    [Theory]
    [InlineData("NoBtn", false)]  // plays what is there
    [InlineData("OkBtn", true)]   // tries again, and there is the server
    public async Task Without_a_server_the_player_may_play_or_try_again(string answer, bool isUpdated)
    {
        var content = Directory.CreateDirectory(Folder + "/content").FullName;
        var server = await Sample.ContentServer.StartAsync(content, "127.0.0.1", 0, () => "[]");
        var address = server.Address;
        await server.DisposeAsync();
        Write("CDNSever.info", address + "/ResourceVersion.xml");
        Launcher.Launcher.Open();
        Until(() => Box != null);
        var box = Box!;
        Assert.NotEqual("", box.Transform.Find("Label")!.GameObject.Get<Text>()!.Value);

        SampleWorld.BuildUpdate(BuiltSample.Sources, new(101, ContentServer: address)).WriteTo(content);
        await using var again = await Sample.ContentServer.StartAsync(content, "127.0.0.1", new Uri(address).Port, () => "[]");
        box.Transform.Find(answer)!.GameObject.Get<Button>()!.Clicked.Invoke();
        Until(() => HasGameStarted);
        Assert.Equal(isUpdated ? "101" : "100", GameLocalVersion.Instance.resVersion);
        Assert.Null(GameObject.Find("CanvasUpdateForm"));
    }

    [Theory]
    [InlineData("a forged file")]
    [InlineData("a short file")]
    [InlineData("a forged list")]
    [InlineData("../escaped.bin")]
    public void After_a_bad_offer_the_player_is_asked_to_try_again_and_may_play_the_old_game(string offer)
    {
        var (map, pack) = MapFile.Write([new(offer, new byte[1000])]);
        using var server = new ContentServer(offer == "a short file" ? pack[..^1] : offer == "a forged file" ? [.. pack[..^1], 1] : pack);
        server.Files["ResourceVersion.xml"] = VersionFiles.Remote(new(101, ContentServer: server.Url.TrimEnd('/')), ("files.map", map, "files.pack", pack));
        server.Files["files.map"] = offer == "a forged list" ? [.. map[..^1], 0] : map;
        Write("CDNSever.info", server.Url + "ResourceVersion.xml");
        Launcher.Launcher.Open();
        Until(() => Box != null);
        Assert.Equal("Retry", Box!.Transform.Find("OkBtn/Text")!.Get<Text>()!.Value);
        Answer("bnormal", "NoBtn");
        Until(() => HasGameStarted);
        Assert.Equal("100", GameLocalVersion.Instance.resVersion);
    }

    [Fact]
    public void Without_a_network_nothing_begins_until_there_is_one()
    {
        _host.Answers["getConnectedType"] = (int)Connection.None;
        Write("CDNSever.info", "https://content.invalid/ResourceVersion.xml");
        SwitchUpdatesOff();
        Launcher.Launcher.Open();
        Answer("Network unavailable", "OkBtn");
        Step(3);
        Assert.Null(UpdateManager.Instance.State);
        _host.Answers["getConnectedType"] = (int)Connection.Local;
        Answer("Network unavailable", "OkBtn");
        Until(() => HasGameStarted);
    }

    [Fact]
    public void A_player_without_room_is_sent_to_make_some_and_the_update_goes_on_then()
    {
        _host.Answers["GetFreeDiskspaceMByte"] = 10.0;
        SwitchUpdatesOff();
        Launcher.Launcher.Open();
        Answer("20.0M", "OkBtn");
        Assert.Single(_host.CallsOf("jumpToStorageActivity"));
        _host.Answers["GetFreeDiskspaceMByte"] = 10_000.0;
        Host.Send("onClearStoregeResult");
        Until(() => HasGameStarted);
    }

    [Fact]
    public void A_server_that_says_nothing_is_given_up_and_in_the_end_a_new_start_is_offered()
    {
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        Write("CDNSever.info", $"http://{silent.LocalEndpoint}/ResourceVersion.xml");
        Launcher.Launcher.Open();
        for (var stops = 0; stops < 3; stops++)
        {
            Until(() => UpdateManager.Instance is { Running: true, CurrentFlow: Flow3RemoteXml });
            Step(210);
            Answer(stops < 2 ? "Network abnormality" : "Please try again", "OkBtn");
        }
        Assert.Single(_host.CallsOf("restarAPP"));

        silent.Stop();
        Restart();
        Launcher.Launcher.Open();
        Answer("Please try again", "NoBtn");
        Until(() => HasGameStarted);
    }

    [Fact]
    public void The_intro_is_shown_at_the_first_start_only_and_the_game_waits_for_its_end()
    {
        Write("Video/cg.mp4", TestMovie.Of(seconds: 60, Color.Red));
        SwitchUpdatesOff();
        Launcher.Launcher.Open();
        Until(() => UpdateManager.Instance is { Running: false, CurrentFlow: not null });
        Step(10);
        Assert.Equal((true, false), (Movie.IsPlaying, HasGameStarted));
        Device.Window.Push(new InputEvent(InputEventKind.FingerDown));
        Until(() => HasGameStarted);

        Restart();
        Launcher.Launcher.Open();
        Step(2);
        Assert.False(Movie.IsPlaying);
        Until(() => HasGameStarted);
    }

    [Fact]
    public void The_splash_types_its_lines_and_goes_away()
    {
        SplashPanel.showPanel(true);
        var line = GameObject.Find("SplashPanel")!.Transform.Find("Text")!.Get<Text>()!;
        Step(5);
        Assert.InRange(line.Value.Length, 1, 5);
        Step(300);
        Assert.Null(GameObject.Find("UIRoot"));
    }

    private void SwitchUpdatesOff() =>
        Write("LocalVersion.xml", File.ReadAllText(Folder + "/assets/LocalVersion.xml").Replace("<enableDownload>true", "<enableDownload>false"));

    private void Answer(string question, string button)
    {
        Until(() => Box != null);
        Assert.Contains(question, Box!.Transform.Find("Label")!.Get<Text>()!.Value);
        Box.Transform.Find(button)!.Get<Button>()!.Clicked.Invoke();
    }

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
