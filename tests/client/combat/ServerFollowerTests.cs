/*
 * Checks relics and pets where the server runs the fight: the client may ask for a relic, but
 * shows it when a message names it. Name plays that message for any player, and both tests depend
 * on it to bring a relic out. The second test then sends one skill message in the owner's name and
 * looks at which body casts it.
 */
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class ServerFollowerTests() : FollowerFightTest(clientRun: false)
{
    [Fact]
    public void The_next_relic_is_asked_for_and_shown_when_the_server_names_it()
    {
        var player = Keeper();
        player.InitRelic([11, 12], false);
        var asked = new List<uint>();
        // Each round expects a single request within 1.2 seconds and an unchanged relic until the
        // answer arrives. A request for 0 is answered too, and then no relic is shown.
        for (int i = 0; i < 4; i++)
        {
            int before = player.Relics!.Shown?.dataId ?? 0;
            Fight(1.2);
            asked.Add(Assert.Single(Requests<U2GS_updateMapSutra>()).m_cur_data_id);
            Assert.Equal(before, player.Relics.Shown?.dataId ?? 0);
            Name(player, asked[i]);
            Assert.Equal((int)asked[i], player.Relics.Shown?.dataId ?? 0);
        }
        Assert.Equal([12u, 0, 0, 11], asked);

        // Another player's relic follows the same message; having been given relic 12 is not
        // enough to show it.
        var stranger = Stranger(99, 8, 8);
        stranger.InitRelic([12], false);
        Assert.Null(stranger.Relics!.Shown);
        Name(stranger, 12);
        Assert.Equal(12, stranger.Relics.Shown?.dataId);
    }

    private static void Name(Player player, uint relic) =>
        Receive(new GS2U_syncPlayerMapSutra { m_sutra_list = [new() { m_playerID = player.code, m_cur_data_id = relic }] });

    [Theory]
    [InlineData(Scratch)]
    [InlineData(Flame)]
    public void The_skill_of_another_players_follower_is_cast_by_that_follower(uint skill)
    {
        Keeper();
        var (stranger, wolf) = (Stranger(99, 8, 8), Wolf(1, 9, 8));
        stranger.InitSkillList(Book, []);
        stranger.CreatePet(3);
        stranger.InitRelic([11], false);
        Name(stranger, 11);
        Fight(0.5);
        // The attacker in the message is the owner, never the follower, so the skill id alone has
        // to lead to the right body.
        Receive(new GS2U_UseSkill { m_attackerid = stranger.code, m_skillid = skill, m_type = 1, m_targetList = [wolf.code] });
        Fight(0.3);
        Character?[] casters = [stranger, stranger.Pet, stranger.Relics!.Shown];
        // In the order owner, pet, relic, Scratch must give false, true, false and Flame false,
        // false, true. The wolf as target tells this cast from any other.
        Assert.Equal([false, skill == Scratch, skill == Flame], casters.Select(caster => caster!.CurrentSkill?.Target == wolf));
    }
}
