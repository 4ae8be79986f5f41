/*
 * Runs one long session from the launcher through login, a first task, a death and the trial back
 * to the city, and then hands it on to ChatTravelJumpAndFightBesideTheFox. Playtester supplies the
 * eyes and hands, while Ask reads the state of the servers directly. Most steps wait for a text or
 * a state before the next one, and rely on where the previous one left the game. The session
 * passes only if the game reported no errors and the servers logged nothing.
 */
using Mirad.Maths;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>The whole game as a newcomer plays it, in its real window. The pictures lie in artifacts/playthrough afterwards.</summary>
public sealed partial class PlaythroughTests : IDisposable
{
    /// <summary>
    /// Places that are touched without a text to search for, in pixels with y up at 1280 x 720.
    /// </summary>
    private static readonly Vector2 ControlPad = new(190, 170);
    private static readonly Vector2 Sword = new(1165, 122);
    private static readonly Vector2 Blessing = new(1088, 272);
    private static readonly Vector2 AutoFight = new(945, 318);
    private static readonly Vector2 Door = new(1052, 674);
    private static readonly Color32 Panel = new(17, 30, 58);

    /// <summary>
    /// A fresh folder for each test, holding both the built world and the player's data.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("playthrough").FullName;

    [Fact]
    public async Task A_newcomer_plays_from_the_update_to_the_won_trial_and_looks_around()
    {
        var serverLog = new List<string>();
        var sources = Path.Combine(Playtester.RepositoryFolder(), "sample");
        // Playtester needs paced servers, as its Frame advances them in step with the game.
        var settings = new ServerSettings { Log = serverLog.Add, Dice = new(1), IsPaced = true };
        // Disposal runs in reverse order, so the player's game ends before the servers it is
        // connected to.
        await using var world = await SampleGame.StartAsync(sources, _folder, settings, offersUpdate: true);
        using var player = new Playtester(_folder + "/player", world);
        Launcher.Launcher.Open();

        player.See("%");
        player.Photograph("0 the launcher");
        // Only the newer version of the world has this title.
        player.See("Night of Lanterns");
        player.Touch("Who are you?");
        player.Photograph("1 login", (640, 120, Panel), (520, 475, new(85, 107, 135)));
        player.Touch(new Vector2(640, 255));
        player.Type("newcomer");
        player.Touch("Enter");
        player.Touch("Sample");
        player.See("A new character");
        player.Watch(1.5f);
        player.Photograph("2 a new character");
        player.Touch("Begin");

        // The first hint, and what it leads to.
        player.See("Tap your task");
        player.Photograph("3 the first hint");
        // Single also checks that the login made exactly one player.
        var hero = world.Servers.Ask(servers => Assert.Single(servers.Players).Hero);
        Assert.Equal("newcomer", hero.Account);
        player.Touch("Talk to Old Wen");
        player.See("three days late");
        player.Watch(1.5f);
        player.Photograph("3 a talk");
        // Touch waits for its text, so the lines have to stand in the order of the talk.
        foreach (var line in (string[])["three days late", "a sword and an evening", "Slay two"]) player.Touch(line);
        player.See("This is your next task");
        player.See(hero.Name);
        player.Touch("Slay grey wolves");
        player.Await("the gate to the field", () => MapOf(world) == 1002);
        player.See("Tap the sword");
        player.Photograph("4 the field");
        var monsters = Monsters(world);
        // The condition itself strikes: each check touches the sword, which plays about 0.3 s, and
        // then compares with the count taken before.
        player.Await("a monster's death", () =>
        {
            player.Touch(Sword);
            return Monsters(world) < monsters;
        });
        player.Photograph("5 a fight");
        player.Touch(Blessing);
        player.Await("a blessing", () => world.Servers.Ask(servers => servers.Players.Single().Buffs.Count == 1));
        player.Watch(1.5f);
        player.Photograph("5 blessed");

        // Another bite or two are enough.
        world.Servers.Ask(servers => servers.Players.Single().Hp = 50);
        player.Await("the player's death", () => IsDead(world));
        player.See("Revive");
        player.Watch(1);
        player.Photograph("6 dead");
        player.Touch("Revive");
        player.Await("the player's revival", () => !IsDead(world));
        player.SeeNoMore("You have fallen");
        player.Watch(1);
        player.Photograph("7 alive again", (40, 680, new(27, 45, 79)));

        player.Touch(Door);
        player.Touch("OK");
        player.Await("the city again", () => MapOf(world) == 1001);
        player.Touch("The trial");
        player.Await("the trial", () => MapOf(world) == 1003);
        // The touches below count on starting from off: the first gives attacks only, the second
        // on, which is what the field shows later.
        player.See("Auto-fight: off");
        player.Watch(0.5f); // The buttons swing into place.
        player.Touch(AutoFight);
        player.See("Auto-fight: attacks only");
        player.Touch(AutoFight);
        player.Watch(12);
        player.Photograph("8 the trial");
        // Counts the living monsters in the client's own list, not on the servers.
        player.Await("the boss alone", () => GameSceneManager.Instance.monsters.Count(monster => !monster.IsDead()) <= 1);
        player.Watch(6);
        player.Await("the boss's blow", () => GameSceneManager.Instance.monsters.Exists(monster => monster.CurrentSkill != null));
        player.Watch(0.5f);
        player.Photograph("8 the boss");
        // Given 150 seconds of played time instead of the usual 60, as a whole fight has to end.
        player.Await("the trial's end", () => BattleManager.Instance.CurState != BattleState.Playing, 150);
        player.See("It took you");
        player.Photograph("9 the result", (300, 360, Panel));
        player.Touch("To the city");
        player.Await("the way home", () => MapOf(world) == 1001);
        player.See("The trial");
        player.Watch(4);
        // The ground of the square, where panels have been, and the edge of the hero's box.
        player.Photograph("9 the city", (560, 20, new(138, 111, 107)), (560, 120, new(141, 119, 120)), (40, 680, new(28, 45, 80)));

        ChatTravelJumpAndFightBesideTheFox(world, player);
        player.HasNoComplaints();
        // Anything the servers logged fails the test, even when the play itself went well.
        Assert.Empty(serverLog);
    }

    private static int Monsters(SampleGame world) => world.Servers.Ask(servers => servers.Players.Single().Map.Monsters.Count());

    private static bool IsDead(SampleGame world) => world.Servers.Ask(servers => servers.Players.Single().IsDead);

    private static uint MapOf(SampleGame world) => world.Servers.Ask(servers => servers.Players.Single().Map.Plan.Id);

    /// <summary>
    /// xUnit calls this after the test method, when the world and the player are already disposed.
    /// </summary>
    public void Dispose() => Directory.Delete(_folder, true);
}
