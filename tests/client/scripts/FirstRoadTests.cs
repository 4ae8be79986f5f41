/*
 * Plays the client against servers started for the test, through taps and frames as a player would
 * cause them. The first test creates a character, walks, changes maps, logs out and comes back,
 * comparing the client's state with the server's through servers.Ask. The second cuts the
 * connection twice, once with the servers still running and once with them gone.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network;
using Xunit;

namespace Mirad.Tests;

/// <summary>The way from the start of the game to the first map and back, as a player takes it, against the sample's servers.</summary>
public sealed class FirstRoadTests : RoadTest
{
    [Fact]
    public async Task A_new_player_makes_a_character_and_walks_into_the_city()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");

        Assert.Equal("Ilka", Find<Text>("NewMainMenuPanel", "Head/Name").Value);
        // ToList reads the names while the question is being answered; a lazy sequence would be
        // read only after Ask had returned.
        Assert.Equal("Ilka", Assert.Single(servers.Ask(world => world.Players.Select(player => player.Hero.Name).ToList())));
        Assert.Equal("City", Scenes.ActiveName);
        Assert.Null(UIManager.Instance.FindUISceneByName("LoginPanel"));

        var player = GameSceneManager.Instance.localPlayer!;
        var place = player.position2d + new Vector2(2, 2);
        Assert.NotNull(player.MoveTo(new Vector3(place.x, 0, place.y), 0));
        // Forty frames of 0.02 seconds make 0.8 seconds of game time for a way of about 2.8 units,
        // and the pause of 20 milliseconds keeps real time in step with it.
        for (var frame = 0; frame < 40; frame++)
        {
            Step(1, 0.02f);
            Thread.Sleep(20); // Who is faster than he should be is sent back.
        }
        Assert.Equal(place, player.position2d);
        // The server's Z corresponds to the y of the client's flat position.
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
        Assert.Empty(ServerLog);
    }

    [Fact]
    public async Task A_cut_connection_is_restored_and_a_lost_server_leads_back_to_the_login()
    {
        // Not bound to the end of the method, because the servers have to be shut down halfway
        // through.
        var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");

        var heart = GameSceneManager.Instance.HeartBeater!;
        servers.Ask(world => world.Players.Single().Peer!).Close();
        Until(() => !Networker.Instance.isConnected);
        // With the connection gone, this heartbeat starts the attempt to connect again, which must
        // be visible at once and end with a new peer for the same player.
        heart.SendHeartBeat(null, true);
        Assert.True(heart.IsConnecting());
        Until(() => !heart.IsConnecting());
        Assert.NotNull(servers.Ask(world => world.Players.Single().Peer));

        servers.Ask(world => world.Players.Single().Peer!).Close();
        await servers.DisposeAsync();
        Until(() => !Networker.Instance.isConnected);
        // Now no server answers, so the attempt ends in a message box, and confirming it leads to
        // the login.
        heart.SendHeartBeat(null, true);
        Until(() => SinglePanelManger.Instance.messageBoxPanel is { active: true });
        Tap(SinglePanelManger.Instance.messageBoxPanel!.Transform.Find("OkBtn")!);
        Until("LoginPanel");
        Assert.Equal("chuangjianjiemian02", Scenes.ActiveName);
    }
}
