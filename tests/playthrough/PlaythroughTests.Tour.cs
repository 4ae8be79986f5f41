/*
 * Plays through what lies off the main story: chat, the world map, a jump pad, a pet in a fight,
 * gold and a second line of the map. The steps take over a running session and depend on each
 * other, and on the auto-fight setting left by the trial. Touches and texts go through the
 * Playtester, while Tell and Ask reach into the servers to set things up or check them. The other
 * player is only pretended, by messages sent to the real one's client.
 */
using Mirad.Maths;
using Mirad.Sample;
using Network.Messages;

namespace Mirad.Tests;

// What the world offers beside its main road.
public sealed partial class PlaythroughTests
{
    /// <summary>
    /// Pixels with y up in the 1280 x 720 window; another window size would need other places.
    /// </summary>
    private static readonly Vector2 SmallMap = new(1180, 660), MapName = new(1180, 590), FieldOnWorldMap = new(740, 230);
    private static readonly ulong Other = Codes.Player(5000);

    private static void ChatTravelJumpAndFightBesideTheFox(SampleGame world, Playtester player)
    {
        player.Touch("Chat");
        player.Watch(0.5f);
        player.Touch(new Vector2(200, 162));
        player.Type("Good evening [&3]");
        player.Touch("Send");
        player.Touch("My place");
        player.See("Good evening");
        AnotherPlayerComes(world);
        player.See("Mira");
        AnotherPlayerSays(world, "Come to the meadows! [&5]");
        player.See("Come to the meadows!");
        player.Watch(0.5f);
        player.Photograph("10 chat");
        player.Touch("Speak");
        player.See("There is no microphone");

        player.Touch(new Vector2(492, 602));
        player.Watch(0.5f);
        player.Touch(SmallMap);
        player.Touch("World");
        // Notices float over every panel for a while, this one too.
        player.Await("the notice's end", () => UIManager.Instance.FindUISceneByName("UpFloatText") is not { active: true });
        player.Photograph("11 the world");
        player.Touch(FieldOnWorldMap);
        player.Touch("OK");
        player.Await("the field", () => Me(world, me => me.Map.Plan.Id) == 1002);
        // As the player left it in the trial.
        player.See("Auto-fight: on");
        player.Watch(0.5f);
        // Each touch moves the setting on: off, attacks only, on, and off again.
        player.Touch(AutoFight);
        player.See("Auto-fight: off");

        var hero = GameSceneManager.Instance.localPlayer!;
        var pad = Me(world, me => me.Map.Plan.Pads[0]);
        hero.SetMoveTarget(new Vector2(pad.X, pad.Z), null);
        player.Await("the jump pad", () => hero.GetDistance2d(new Vector3(pad.X, 0, pad.Z)) < 4);
        player.Photograph("12 a pad");
        player.Await("a jump", () => hero.IsJumpState());
        player.Watch(0.4f);
        player.Photograph("13 a jump");
        player.Await("the ground", () => !hero.IsJumpState());

        world.Servers.Tell(servers =>
        {
            var me = servers.Players.Single();
            me.Hero.Pet = 1;
            // The pet is set on the server, so the new look is sent for the client to show it.
            me.Map.Send(new GS2U_PlayerList { m_info_list = [me.Look()] });
            // Caps health at 700, so 900 becomes 700 and 300 stays, which shortens the fight.
            foreach (var monster in me.Map.Monsters) monster.Hp = Math.Min(monster.Hp, 700);
        });
        player.Await("the fox", () => hero.Pet != null);
        hero.SetMoveTarget(MapSource.Middle + new Vector2(-4, 12), null);
        player.Await("the fox's fire", () => hero.Pet!.CurrentSkill != null);
        player.Watch(0.45f);
        player.Photograph("14 the fox");
        // Read before auto-fight goes on, as the later check only looks for a rise.
        var gold = Me(world, me => me.Hero.Gold);
        // Two touches lead from off over attacks only to on; the one after the gold turns it off.
        player.Touch(AutoFight);
        player.Touch(AutoFight);
        player.Await("gold on the ground", () => GameSceneManager.Instance.dropItems.Count > 0);
        player.Photograph("15 gold");
        player.Await("gold in the purse", () => Me(world, me => me.Hero.Gold) > gold);
        player.Touch(AutoFight);

        player.Touch(MapName);
        player.See("Channel 2");
        player.Photograph("16 the lines");
        player.Touch("Channel 2");
        player.Await("the other line", () => Me(world, me => me.Map.Line) == 2);
        player.See("Leave");
    }

    private static void AnotherPlayerComes(SampleGame world) => world.Servers.Tell(servers =>
    {
        var me = servers.Players.Single();
        // The player's own look with another id, name and place makes a second figure 2.2 to the
        // side. Nobody is added to the servers' Players, so Single still holds.
        var look = me.Look();
        (look.m_id, look.m_name, look.m_x, look.m_y) = (Other, "Mira", me.X + 2.2f, me.Z - 0.5f);
        me.Peer!.Send(new GS2U_PlayerList { m_info_list = [look] });
    });

    private static void AnotherPlayerSays(SampleGame world, string words) => world.Servers.Tell(servers =>
        servers.Players.Single().Peer!.Send(new GS2U_ChatInfo { m_senderID = Other, m_senderName = "Mira", m_content = words }));

    /// <summary>
    /// Single throws unless exactly one player is on the servers.
    /// </summary>
    private static T Me<T>(SampleGame world, Func<Player, T> question) => world.Servers.Ask(servers => question(servers.Players.Single()));
}
