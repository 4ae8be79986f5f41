using Mirad.Maths;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>The whole game as a newcomer plays it, in its real window. The pictures lie in artifacts/playthrough afterwards.</summary>
public sealed class PlaythroughTests : IDisposable
{
    private static readonly Vector2 Stick = new(190, 170);

    private readonly string _folder = Directory.CreateTempSubdirectory("playthrough").FullName;

    [Fact]
    public async Task A_newcomer_plays_from_the_login_to_the_field_and_back()
    {
        var serverLog = new List<string>();
        await using var world = await SampleGame.StartAsync(Path.Combine(Playtester.RepositoryFolder(), "sample"), _folder, new() { Log = serverLog.Add });
        using var player = new Playtester(_folder + "/player", world.Assets);
        GameStart.Start();

        player.Touch("Who are you?");
        player.Photograph("1 login");
        player.Touch(new Vector2(640, 255));
        player.Type("newcomer");
        player.Touch("Enter");
        player.Touch("Sample");
        player.See("A new character");
        player.Photograph("2 a new character");
        player.Touch("Begin");

        player.See("The trial");
        var hero = world.Servers.Ask(servers => Assert.Single(servers.Players).Hero);
        Assert.Equal("newcomer", hero.Account);
        player.See(hero.Name);
        player.Photograph("3 the city");

        player.Hold(Stick, Stick + new Vector2(0, -90), "the gate to the field", () => MapOf(world) == 1002);
        player.See("To the city");
        player.Watch(3);
        player.Photograph("4 the field");

        player.Touch("To the city");
        player.Await("the city again", () => MapOf(world) == 1001);
        player.See("The trial");
        player.HasNoComplaints();
        Assert.Empty(serverLog);
    }

    private static uint MapOf(SampleGame world) => world.Servers.Ask(servers => servers.Players.Single().Map.Plan.Id);

    public void Dispose() => Directory.Delete(_folder, true);
}
