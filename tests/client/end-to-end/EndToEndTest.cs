using System.Runtime.CompilerServices;
using Common;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network;
using Tamsik.Update.Manager;
using Xunit;

namespace Mirad.Tests;

/// <summary>The whole game in the sample world, played against the sample's servers.</summary>
public abstract class EndToEndTest : ClientTest
{
    protected HeadlessDevice Device { get; } = HeadlessDevice.Use();

    protected List<string> ServerLog { get; } = [];

    private const int AnySeed = 1;

    private readonly HandClock _clock = new();

    private Servers? _servers;

    /// <summary>What the servers know of the world.</summary>
    private protected WorldPlan Plan { get; set; } = BuiltSample.Plan;

    protected EndToEndTest() => WallClock.Source = _clock;

    /// <summary>Logs in, makes a character and enters its first map.</summary>
    protected void Create(string name, string account = "Someone")
    {
        BeginToCreate(name, account);
        Until("NewMainMenuPanel");
        // The hint that comes with the first task would take all taps.
        Until(() => CSGuideManager.Instance.OnGuide);
        CSGuideManager.Instance.FinishCur();
        Until(() => !CSGuideManager.Instance.OnGuide);
    }

    protected void BeginToCreate(string name, string account = "Someone")
    {
        LogIn(account);
        Until("CreateRolePanel");
        Find<InputField>("CreateRolePanel", "Box/Name").Value = name;
        Tap("CreateRolePanel", "Box/Create");
    }

    /// <summary>Logs in with the character that <see cref="Create"/> has made.</summary>
    protected void LogInAgain()
    {
        LogIn("Someone");
        Until("ChooseRolePanel");
        Tap("ChooseRolePanel", "Box/Enter");
    }

    protected void LogIn(string account)
    {
        Until("LoginPanel");
        Find<InputField>("LoginPanel", "Box/Account").Value = account;
        Tap("LoginPanel", "Box/Enter");
        Until("GameServerPanel");
        Tap(Find<Transform>("GameServerPanel", "Box/Rows").Child(0));
    }

    private protected async Task<Servers> StartServers()
    {
        var servers = await Serve(new());
        var version = AddressedTo(servers, new());
        var addresses = new FileSet();
        VersionFiles.AddTo(addresses, version);
        foreach (var (path, bytes) in BuiltSample.Files.Files.Concat(addresses.Files)) Write(path, bytes);
        File.WriteAllBytes(Folder + "/content/ResourceVersion.xml", VersionFiles.Remote(version, null));
        return servers;
    }

    private protected static VersionFiles.Settings AddressedTo(Servers servers, VersionFiles.Settings version) =>
        version with { ContentServer = servers.ContentAddress, LoginHost = $"{OwnAddress.Value}", LoginPort = servers.LoginPort };

    /// <summary>Ends the servers and starts others at the same addresses, with the same characters.</summary>
    private protected async Task<Servers> RestartServers(Servers old)
    {
        var settings = new ServerSettings { LoginPort = old.LoginPort, GamePort = old.GamePort, ContentPort = new Uri(old.ContentAddress).Port };
        await old.DisposeAsync();
        return await Serve(settings);
    }

    private protected async Task<Servers> Serve(ServerSettings settings) => _servers = await Servers.StartAsync(
        Plan, Directory.CreateDirectory(Folder + "/content").FullName, Folder + "/characters.json",
        settings with { Host = $"{OwnAddress.Value}", Log = ServerLog.Add, IsPaced = true, Dice = new(AnySeed) });

    public enum DeadLine { Closed, KnownToBeClosed, Silent }

    /// <summary>Ends the player's connection. A silent one seems to work until the heartbeat has waited in vain.</summary>
    private protected void Lose(DeadLine line, Servers servers)
    {
        servers.Tell(world =>
        {
            var peer = world.Players.Single().Peer!;
            if (line == DeadLine.Silent) peer.Received = null;
            else peer.Close();
        });
        if (line != DeadLine.Silent) Until(() => !Networker.Instance.isConnected);
        if (line == DeadLine.KnownToBeClosed) GameSceneManager.Instance.HeartBeater!.SetHeartBeatOutTime();
    }

    /// <summary>Advances all clocks together.</summary>
    protected override void Step(int frames = 1, float seconds = 0.1f)
    {
        for (var i = 0; i < frames; i++)
        {
            StepAlone(seconds);
            _servers?.Advance(seconds);
            OtherThreads.Finish();
        }
    }

    /// <summary>Advances the game while the servers stand still.</summary>
    protected void StepAlone(float seconds = 0.1f)
    {
        _clock.Pass((int)MathF.Round(seconds * 1000));
        base.Step(1, seconds);
        OtherThreads.Finish();
    }

    /// <summary>Lets the game run until a panel is open and no loading screen hides it.</summary>
    protected void Until(string panel) =>
        Until(() => LuaCallCS.UIIsOpenByName(panel) && SinglePanelManger.Instance.GameLoadingPanel is not { active: true }, panel);

    /// <summary>Lets the player walk to a point of the map's source.</summary>
    protected void Walk(float x, float z)
    {
        var player = GameSceneManager.Instance.localPlayer!;
        var target = MapSource.Middle + new Vector2(x, z);
        Assert.True(player.SetMoveTarget(target, null));
        for (var frame = 0; frame < 1000 && Vector2.Distance(player.position2d, target) > 0.5f; frame++) Step(1, 0.02f);
        Assert.InRange(Vector2.Distance(player.position2d, target), 0, 0.5f);
    }

    protected void Until(Func<bool> done, [CallerArgumentExpression(nameof(done))] string what = "", float seconds = 0.1f)
    {
        for (var frame = 0; frame < 2000; frame++)
        {
            // The launcher gives a download up after 20 seconds, which is the same.
            Step(1, UpdateManager.Instance.Running() ? 0.005f : seconds);
            if (done()) return;
            Thread.Sleep(1 + frame / 100); // Sockets and downloads take their own time.
        }
        Assert.Fail($"It never came to this: {what}");
    }

    protected static T Find<T>(string panel, string path) where T : Component
    {
        var child = UIManager.Instance.FindUISceneByName(panel)!.Transform.Find(path);
        Assert.True(child != null, $"{panel} has no {path}.");
        return child!.GameObject.Get<T>()!;
    }

    /// <summary>Where the message box shows the text of this name; null when it does not.</summary>
    protected static Text? BoxLabel(string key) => SinglePanelManger.Instance.messageBoxPanel!.GameObject.GetAllInChildren<Text>()
        .FirstOrDefault(text => text.IsActiveAndEnabled && text.Value == LuaCallCS.String0(key));

    protected void Tap(string panel, string path) => Tap(Find<Transform>(panel, path));

    protected void Tap(Transform widget)
    {
        // Earlier, it could be the second tap of a double tap.
        Step(4);
        var point = MiddleOf(widget);
        Device.Window.Push(new InputEvent(InputEventKind.FingerDown) { Position = point });
        Device.Window.Push(new InputEvent(InputEventKind.FingerUp) { Position = point });
        Step(2);
    }

    /// <summary>Holds a finger on a button, and lifts it in a corner of the screen, so that the button is not tapped.</summary>
    protected float SizeWhilePressed(Transform button)
    {
        Step();
        Device.Window.Push(new InputEvent(InputEventKind.FingerDown) { Position = MiddleOf(button) });
        Step(4);
        var size = button.LocalScale.x;
        Device.Window.Push(new InputEvent(InputEventKind.FingerUp) { Position = Vector2.One });
        Step(6);
        return size;
    }

    protected static Vector2 MiddleOf(Transform widget)
    {
        var middle = ((RectTransform)widget).Rect.Center;
        return Canvas.Above(widget)!.ViewCamera!.WorldToScreen(widget.TransformPoint(new Vector3(middle.x, middle.y, 0)));
    }
}
