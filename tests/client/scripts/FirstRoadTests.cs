using System.Runtime.CompilerServices;
using Common;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network;
using Xunit;

namespace Mirad.Tests;

/// <summary>The way from the start of the game to the first map and back, as a player takes it, against the sample's servers.</summary>
public sealed class FirstRoadTests : ClientTest
{
    private readonly List<string> _serverLog = [];
    private readonly HeadlessDevice _device = HeadlessDevice.Use();

    [Fact]
    public async Task A_new_player_makes_a_character_and_walks_into_the_city()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        LogIn("Someone");
        Until("CreateRolePanel");
        Find<InputField>("CreateRolePanel", "Box/Name").Value = "Ilka";
        Tap("CreateRolePanel", "Box/Create");
        Until("NewMainMenuPanel");

        Assert.Equal("Ilka", Find<Text>("NewMainMenuPanel", "Head/Name").Value);
        Assert.Equal("Ilka", Assert.Single(servers.Ask(world => world.Players.Select(player => player.Hero.Name).ToList())));
        Assert.Equal("City", Scenes.ActiveName);
        Assert.Null(UIManager.Instance.FindUISceneByName("LoginPanel"));

        var player = GameSceneManager.Instance.localPlayer!;
        var place = player.position2d + new Vector2(2, 2);
        Assert.NotNull(player.MoveTo(new Vector3(place.x, 0, place.y), 0));
        for (var frame = 0; frame < 40; frame++)
        {
            Step(1, 0.02f);
            Thread.Sleep(20); // Who is faster than he should be is sent back.
        }
        Assert.Equal(place, player.position2d);
        Assert.Equal((place.x, place.y), servers.Ask(world => world.Players.Select(one => (one.X, one.Z)).Single()));

        Tap("NewMainMenuPanel", "Menu/Trial");
        Until(() => Scenes.ActiveName == "Trial");
        Until("NewMainMenuPanel");
        Tap("NewMainMenuPanel", "Menu/City");
        Until(() => Scenes.ActiveName == "City");
        Until("NewMainMenuPanel");

        Tap("NewMainMenuPanel", "Menu/Logout");
        LogIn("Someone");
        Until("ChooseRolePanel");
        Assert.Equal("Ilka", Find<Transform>("ChooseRolePanel", "Box/Rows").Child(0).Find("Name")!.GameObject.Get<Text>()!.Value);
        Tap("ChooseRolePanel", "Box/Enter");
        Until("NewMainMenuPanel");
        Assert.Empty(_serverLog);
    }

    [Fact]
    public async Task A_cut_connection_is_restored_and_a_lost_server_leads_back_to_the_login()
    {
        var servers = await StartServers();
        GameStart.Start();
        LogIn("Someone");
        Until("CreateRolePanel");
        Find<InputField>("CreateRolePanel", "Box/Name").Value = "Ilka";
        Tap("CreateRolePanel", "Box/Create");
        Until("NewMainMenuPanel");

        var heart = GameSceneManager.Instance.HeartBeater!;
        servers.Ask(world => world.Players.Single().Peer!).Close();
        Until(() => !Networker.Instance.isConnected);
        heart.SendHeartBeat(null, true);
        Assert.True(heart.IsConnecting());
        Until(() => !heart.IsConnecting());
        Assert.NotNull(servers.Ask(world => world.Players.Single().Peer));

        servers.Ask(world => world.Players.Single().Peer!).Close();
        await servers.DisposeAsync();
        Until(() => !Networker.Instance.isConnected);
        heart.SendHeartBeat(null, true);
        Until(() => SinglePanelManger.Instance.messageBoxPanel is { active: true });
        Tap(SinglePanelManger.Instance.messageBoxPanel!.Transform.Find("OkBtn")!);
        Until("LoginPanel");
        Assert.Equal("chuangjianjiemian02", Scenes.ActiveName);
    }

    private void LogIn(string account)
    {
        Until("LoginPanel");
        Find<InputField>("LoginPanel", "Box/Account").Value = account;
        Tap("LoginPanel", "Box/Enter");
        Until("GameServerPanel");
        Tap(Find<Transform>("GameServerPanel", "Box/Rows").Child(0));
    }

    private async Task<Servers> StartServers() =>
        (await SampleGame.StartAsync(Path.GetFullPath(Path.Combine(PanelWorld.Templates, "..")), Folder, new() { Log = _serverLog.Add })).Servers;

    /// <summary>Lets the game run until a panel is open and no loading screen hides it.</summary>
    private void Until(string panel) => Until(() => LuaCallCS.UIIsOpenByName(panel) && SinglePanelManger.Instance.GameLoadingPanel is not { active: true }, panel);

    private void Until(Func<bool> done, [CallerArgumentExpression(nameof(done))] string what = "")
    {
        for (var frame = 0; frame < 2000; frame++)
        {
            Step();
            if (done()) return;
            Thread.Sleep(5); // The servers answer on their own time.
        }
        Assert.Fail($"It never came to this: {what}");
    }

    private static T Find<T>(string panel, string path) where T : Component
    {
        var child = UIManager.Instance.FindUISceneByName(panel)!.Transform.Find(path);
        Assert.True(child != null, $"{panel} has no {path}.");
        return child!.GameObject.Get<T>()!;
    }

    private void Tap(string panel, string path) => Tap(Find<Transform>(panel, path));

    private void Tap(Transform widget)
    {
        Step();
        var rect = ((RectTransform)widget).Rect.Center;
        Vector2 point = Canvas.Above(widget)!.ViewCamera!.WorldToScreen(widget.TransformPoint(new Vector3(rect.x, rect.y, 0)));
        _device.Window.Push(new InputEvent(InputEventKind.FingerDown) { Position = point });
        _device.Window.Push(new InputEvent(InputEventKind.FingerUp) { Position = point });
        Step(2);
    }
}
