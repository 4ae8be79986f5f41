/*
 * Starts the whole game on the headless device and checks what the player meets: the progress bar,
 * failed starts, rejected versions, the back key, resized windows, and the cost of a frame. The
 * constructor replaces the login script by one that only prints, and _lines collects what is
 * logged. Nearly every test calls GameStart.Start and steps 60 frames, after which the login is
 * reached. Files that a test changes have to be written before the start.
 */
using System.Diagnostics;
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class StartUpTests : SampleWorldTest
{
    /// <summary>
    /// The global variable seen lets update print once and not in every frame.
    /// </summary>
    private const string Login = """
        return {
            init = function() Print("init") end,
            update = function(dt) if not seen then seen = true; Print("update") end end,
            release = function() Print("release") end,
        }
        """;

    private readonly List<string> _lines = [];

    public StartUpTests()
    {
        Write("Scripts/gamestate/LoginState.lua", Login);
        Log.MessageAnyThread += (text, _, type) => _lines.Add(text);
    }

    [Fact]
    public void The_game_starts_with_a_progress_bar_and_then_shows_the_login()
    {
        var progress = new List<float>();
        GameStart.Start();
        for (var frame = 0; frame < 60; frame++)
        {
            Step();
            if (SinglePanelManger.Instance.UpdatingPanel is { } panel)
                progress.Add(MathF.Round(panel.GetProgress(), 2));
        }
        // The bar may keep a value for several frames, so only the different values count.
        Assert.Equal([0, 0.05f, 0.1f, 0.15f, 0.2f, 0.25f, 0.3f, 0.35f, 0.4f, 0.45f, 0.55f, 0.6f, 0.65f, 0.7f, 0.8f, 0.9f, 1], progress.Distinct());
        // Intersect keeps the order of the lines and drops repeated ones. That release is absent
        // shows that the login is still running.
        Assert.Equal(["init", "update"], _lines.Intersect(["init", "update", "release"]));
        Assert.Equal("chuangjianjiemian02", Scenes.ActiveName);
    }

    /// <summary>
    /// A missing or empty message file can be repaired, a missing script can't. For the emptied
    /// file the error has to contain the third argument instead of the file's name.
    /// </summary>
    [Theory]
    [InlineData("GenerateMsg/MSG_qn.bin", true)]
    [InlineData("GenerateMsg/MSG_qn.bin", true, "file 0")]   // emptied by a power cut
    [InlineData("Scripts/gamestate/LoginState.lua", false)]
    public void A_failed_start_names_the_missing_file_and_offers_a_repair_if_possible(string file, bool isRepairOffered, string? emptied = null)
    {
        if (emptied != null) File.WriteAllBytes($"{Folder}/assets/{file}", []);
        else File.Delete($"{Folder}/assets/{file}");
        GameStart.Start();
        Step(60);
        Assert.Contains(Errors, error => error.Contains(emptied ?? Path.GetFileName(file)));
        Errors.Clear();
        Assert.True(SinglePanelManger.Instance.UpdatingPanel == null);
        Assert.Equal(isRepairOffered, SinglePanelManger.Instance.messageBoxPanel!.GameObject.ActiveInHierarchy);
    }

    /// <summary>
    /// A missing table reads as an empty one. If each access took long to fail again, even the
    /// fastest of 200 would show it.
    /// </summary>
    [Fact]
    public void A_missing_table_does_not_stop_the_game_at_every_access()
    {
        File.Delete($"{Folder}/assets/GenerateData/AddLimit.bin");
        GameStart.Start();
        // The shortest, since a busy machine may interrupt some.
        var wait = Enumerable.Range(0, 200).Min(static _ =>
        {
            var began = Stopwatch.GetTimestamp();
            Assert.Equal(0, AddLimitData.Count);
            return Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        });
        Assert.True(wait < 5);
    }

    [Fact]
    public void The_catalogue_of_bundles_does_not_choose_the_folder_of_the_scripts()
    {
        Directory.CreateDirectory(Folder + "/outside/x");
        File.WriteAllText(Folder + "/outside/x/main.lua", "Print(\"forged\")");
        var version = File.ReadAllText(Folder + "/assets/LocalVersion.xml");
        Write("LocalVersion.xml", version.Replace("<LoadMode>0", "<LoadMode>1"));
        Directory.CreateDirectory(PathUtils.STREAMINGASSETS_PATH);
        // One step up for each slash leads from the bundles' folder to the root, and the entry
        // then goes down into this test's folder. For /a/b that is ../../.
        var up = string.Concat(Enumerable.Repeat("../", PathUtils.STREAMINGASSETS_PATH.Count(letter => letter == '/')));
        File.WriteAllText(ResourcesManager.ClassesResourcesFLSPath,
            $"1\n\n\nSTREAMINGASSETS\n77\n{up}{Folder[1..]}/outside/x/x\n\n\nScripts/main.lua\n0\nFalse\n");
        // The entry's path ends in ".bundle", and only its folder is used.
        GameStart.Start();
        Step(60);
        Assert.DoesNotContain("forged", _lines);
        // Shows that the game did start. Otherwise the check above would pass without any script
        // having run.
        Assert.Contains("init", _lines);
    }

    /// <summary>
    /// Both codes show their message in place of the open question. The confirm button tells them
    /// apart: only 137015 makes the host restart the app.
    /// </summary>
    [Theory]
    [InlineData(137015, true)]
    [InlineData(137016, false)]
    public void A_rejected_version_is_shown_before_any_other_question(int code, bool restarts)
    {
        using var host = new ScriptedHost();
        GameStart.Start();
        Step(60);
        var box = SinglePanelManger.Instance.messageBoxPanel!;
        // An open question that the rejection has to replace.
        box.Open("Really?", "Yes", "No", null, null, false);
        GameSceneManager.Instance.HeartBeater!.BeginUpdateResource(code);
        // What follows from the rejection doesn't replace its message.
        GameSceneManager.Instance.HeartBeater.ShowGoLogin("The connection is lost.");
        box.Transform.Find("OkBtn")!.GameObject.Get<Button>()!.Clicked.Invoke();
        Assert.Equal(restarts, host.CallsOf("restarAPP").Length > 0);
    }

    [Fact]
    public void Exceptions_are_written_to_the_log_file_if_the_version_file_enables_it()
    {
        // An earlier test may have left a log that writes to its own folder.
        EngineObject.DestroyNow(new GameObject("Log", typeof(KivoLogFile)));
        using var service = new ContentServer([1]);
        Write("Services.xml", $"""<Services><Default report="{service.Url}reports"/></Services>""");
        // The last tag is the one that enables the log file.
        Write("ResourceVersion.xml", """
            <ResourceVersion><net_protocol_version>1</net_protocol_version><CodeVersion_last><size>0</size></CodeVersion_last>
            <loginSever><login_Port>5</login_Port></loginSever>
            <test_tag><get_client_ip_server_port>true</get_client_ip_server_port></test_tag></ResourceVersion>
            """);
        GameStart.Start();
        Step(60);
        Log.Exception(new InvalidOperationException("The well is dry."));
        Assert.Single(Errors, error => error.Contains("The well is dry."));
        Errors.Clear();
        // The log reaches its file some time after the call, so the test waits for it, at most a
        // minute.
        Assert.True(SpinWait.SpinUntil(LogUploader.HasUplogData, 60_000));

        LogUploader.SubmitLogs();
        Assert.True(SpinWait.SpinUntil(() =>
        {
            // The upload needs running frames, so each look at the server is preceded by a step.
            Step();
            return service.Bodies.ToArray().Any(body => body.Contains("The well is dry."));
        }, 60_000));
    }

    [Fact]
    public void The_back_key_opens_and_closes_the_question_to_quit()
    {
        GameStart.Start();
        Step(60);
        var box = SinglePanelManger.Instance.messageBoxPanel!;
        // The key works as a switch. The third press leaves the question open for the click on its
        // confirm button.
        foreach (var shown in (bool[])[true, false, true])
        {
            Escape();
            Assert.Equal(shown, box.active);
        }
        box.Transform.Find("OkBtn")!.GameObject.Get<Button>()!.Clicked.Invoke();
        Assert.True(App.IsQuitting);
    }

    /// <summary>
    /// The key ends a movie that can be skipped and leaves any other playing. Its 9 seconds are far
    /// more than the frames stepped here, so it can't have ended by itself.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void The_back_key_does_not_ask_whether_to_quit_during_a_movie(bool canSkip)
    {
        Write("Video/dawn.mp4", TestMovie.Of(seconds: 9, Color.Red));
        GameStart.Start();
        Step(60);
        VideoPlayer.PlayVideo("Video/dawn.mp4", canSkip);
        Escape();
        Assert.Equal((!canSkip, false), (Movie.IsPlaying, SinglePanelManger.Instance.messageBoxPanel!.active));
    }

    /// <summary>
    /// The message offers no way to cancel, so the key must not act as one.
    /// </summary>
    [Fact]
    public void The_back_key_does_not_close_a_message_with_one_button()
    {
        GameStart.Start();
        Step(60);
        GameSceneManager.Instance.HeartBeater!.ShowGoLogin("Lost");
        Escape();
        Assert.True(SinglePanelManger.Instance.messageBoxPanel!.IsOpening());
    }

    [Theory]
    [InlineData(2560, 1440)]
    [InlineData(1600, 720)]
    [InlineData(960, 720)]
    public void Panels_fit_a_resized_window(int width, int height)
    {
        GameStart.Start();
        Step(60);
        // The second size goes back to the usual one, so nothing may remain of the first.
        foreach (var (wide, high) in (ReadOnlySpan<(int, int)>)[(width, height), (1280, 720)])
        {
            Device.Window.Resize(wide, high);
            Step(10);
            var manager = UIManager.Instance;
            // Compares the window's proportions with 1280 to 720: 1600 to 720 gives 1.25, 960 to
            // 720 gives 0.75, and 2560 to 1440 gives 1.
            var shape = wide / 1280f / (high / 720f);
            Assert.Equal((shape > 1, MathF.Min(1, shape)), (manager.IsFullScreen, UIManager.UIVfxScale));
            var size = ((RectTransform)manager.GetCanvasChain(0)!.chainObject.Transform).Rect.Size;
            // The canvas grows on one side only and never falls below 1280 to 720: a shape of 1.25
            // makes it 1600 wide, and 0.75 makes it 720 / 0.75 = 960 high.
            Assert.Equal((MathF.Max(1280, 1280 * shape), MathF.Max(720, 720 / shape)), (MathF.Round(size.x), MathF.Round(size.y)));
            Assert.Equal(MathF.Min(1, shape), manager.GetCanvasScaleFactor(), 3);
        }
    }

    [Fact]
    public void Every_question_has_its_confirm_button_on_the_left()
    {
        GameStart.Start();
        Step(60);
        Escape();
        AssertOrder("SURE", "CANCEL");
        // Closes the question, so that the next one opens in an empty box.
        Escape();
        RepairAssetHelper.ShowFixAssetsMessage(false);
        AssertOrder("BranchAuto1409", "BranchAuto1410");
        Escape();
        RepairAssetHelper.SecondConfirmFixAssets(false);
        AssertOrder("BranchAuto1412", "CANCEL");

        // Sorts the buttons by their place on the screen, since their order in the tree says
        // nothing about left and right.
        static void AssertOrder(params string[] labels) => Assert.Equal(labels.Select(LuaCallCS.String0),
            SinglePanelManger.Instance.messageBoxPanel!.GameObject.GetAllInChildren<Button>().OrderBy(button => button.Transform.Position.x)
                .Select(button => button.GameObject.GetInChildren<Text>()!.Value));
    }

    [Fact]
    public void The_first_button_shrinks_while_pressed_and_bounces_back()
    {
        GameStart.Start();
        Step(60);
        Device.Window.Push(new InputEvent(InputEventKind.KeyDown) { Key = KeyCode.Escape });
        Step(2);
        var button = (RectTransform)SinglePanelManger.Instance.messageBoxPanel!.Transform.Find("NoBtn")!;
        // Taken before the press, while the button has its full size. Fingers are given in screen
        // points, so the canvas's camera converts the place.
        Vector2 place = Canvas.Above(button)!.ViewCamera!.WorldToScreen(button.Position);

        Assert.Equal([0.95f, 0.9f, 0.9f], Sizes(InputEventKind.FingerDown, 3));
        // Goes on from the pressed size of 0.9, overshoots to 1.1 and settles at 1.
        Assert.Equal([1, 1.1f, 1.05f, 1, 1], Sizes(InputEventKind.FingerUp, 5));

        List<float> Sizes(InputEventKind finger, int frames)
        {
            // The event waits in the window until the first step, so the first size already shows
            // its effect.
            Device.Window.Push(new InputEvent(finger) { Position = place });
            var sizes = new List<float>();
            for (var frame = 0; frame < frames; frame++)
            {
                Step();
                sizes.Add(button.LocalScale.x);
            }
            return sizes;
        }
    }

    [Fact]
    public void A_failing_frame_is_logged_and_the_next_one_runs()
    {
        GameStart.Start();
        Step(60);
        StateMachine.Instance.ChangeState(new FailingState());
        Step(3);
        // One error for each of the three steps: the failing state stays, and the loop calls it
        // again.
        Assert.Equal(3, Errors.Count(e => e.Contains("stumbled")));
        Errors.Clear();
    }

    [Fact]
    public void A_warm_frame_allocates_nothing()
    {
        const int frames = 200;
        GameStart.Start();
        // Lets caches and buffers fill first, as only later frames have to do without new memory.
        Step(500, 0.016f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Step(frames, 0.016f);
        // The division drops the remainder, so fewer than 200 bytes over all 200 frames still
        // count as nothing.
        Assert.Equal(0, (GC.GetAllocatedBytesForCurrentThread() - before) / frames);
    }

    /// <summary>
    /// Presses and releases the key, so that the next call counts as a new press, and gives the
    /// game two frames to react.
    /// </summary>
    private void Escape()
    {
        Device.Window.Push(new InputEvent(InputEventKind.KeyDown) { Key = KeyCode.Escape });
        Device.Window.Push(new InputEvent(InputEventKind.KeyUp) { Key = KeyCode.Escape });
        Step(2);
    }

    private sealed class FailingState : gxGameState
    {
        public override void Update(float dt) => throw new InvalidOperationException("stumbled");
    }
}
