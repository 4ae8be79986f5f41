/*
 * Plays fights that the server decides and checks the pets and relics that follow the own player
 * or a stranger. A test sets up its players with helpers from the base class, lets time pass with
 * Fight, then reads what the client has sent or plays the server with Receive. Relics depend on
 * that exchange: the client asks for one and shows it only after a message, sent here through
 * Name, has named it.
 */
using CharacterBT;
using Mirad.Engine;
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
        for (var i = 0; i < 4; i++)
        {
            var before = player.Relics!.Shown?.dataId ?? 0;
            Fight(1.2);
            // Requests has to hand out only what came since its last call, or the second round
            // would find two.
            asked.Add(Assert.Single(Requests<U2GS_updateMapSutra>()).m_cur_data_id);
            Assert.Equal(before, player.Relics.Shown?.dataId ?? 0);
            Name(player, asked[i]);
            Assert.Equal((int)asked[i], player.Relics.Shown?.dataId ?? 0);
        }
        // A request for 0 asks for no relic, so after 12 two rounds pass without one before 11 has
        // its turn.
        Assert.Equal([12u, 0, 0, 11], asked);

        var stranger = Stranger(99, 8, 8);
        stranger.InitRelic([12], false);
        Assert.Null(stranger.Relics!.Shown);
        Name(stranger, 12);
        Assert.Equal(12, stranger.Relics.Shown?.dataId);
    }

    [Fact]
    public void Followers_step_out_of_a_photo_with_their_player_and_come_back()
    {
        var player = Keeper();
        player.InitRelic([11, 12], false);
        Name(player, 11);
        var stranger = Stranger(99, 8, 8);
        stranger.InitRelic([11, 12], false);
        stranger.CreatePet(3);
        Name(stranger, 11);
        // A function and not a value, because CreatePet and Name replace followers between the
        // checks.
        bool[] Shown() => [.. ((Character?[])[stranger, stranger.Pet, stranger.Relics!.Shown, player.Relics!.Shown])
            .Select(character => character!.HasFlag(ECharacterFlag.Render))];

        Scene.InitPhotoSetting();
        Scene.PhotoSetting(GameSceneManager.OtherPlayersIndex, false);
        Scene.PhotoSetting(GameSceneManager.HerosIndex, false);
        Assert.Equal([false, false, false, false], Shown());
        // Their next turn, and a new pet.
        Name(player, 12);
        Name(stranger, 12);
        stranger.CreatePet(3);
        Assert.Equal([false, false, false, false], Shown());
        Scene.ResetPhotoSetting();
        Assert.Equal([true, true, true, true], Shown());
    }

    [Theory, InlineData(0), InlineData(1)]
    public void The_hit_of_a_pet_s_missile_is_reported_as_its_players(int kind)
    {
        Write("resources/Prefabs/VFX/bolt.tree.xml", "<BoxCollider size=\"1 1 1\"/>");
        PackagedResources.Refresh();
        Action(2001, "3 Missile 0\narea Rectangle 10 angle 1");
        // The value of kind falls in the column SkillTypeEx; the bolt itself is the same in both
        // cases.
        Table("SkillActionnew", $"""
            ID,Animations,DurationTimes,FaceToTarget,CanMove,SkillType,SkillTypeEx,MissileSfxMode,MissileSfx,MissileSfxScale,MissileSpeed,Angle,Range
            2001,"attack,1,1",1,1,0,2,{kind},0,bolt,1,5,1,1
            """);
        Tree(1, new Act_FindAttackTarget(), new Act_AttackTarget());
        var player = Keeper();
        player.CreatePet(3);
        var wolf = Wolf(1, 8, 6);
        // Takes away earlier reports, so that the one found below stems from this fight.
        Requests<U2GS_SkillHit>();
        Fight(2.5);
        var hit = Assert.Single(Requests<U2GS_SkillHit>());
        Assert.Equal((player.code, Scratch * 100 + 1), (hit.m_attackerid, hit.m_skillid));
        Assert.Equal([wolf.code], hit.m_targetList);
    }

    /// <summary>
    /// Plays the server's answer for one player; the id 0 leaves that player without a shown relic.
    /// </summary>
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
        // The message names the player as attacker, so the client must find the caster by the
        // skill: Scratch belongs to the pet, Flame to the relic.
        Receive(new GS2U_UseSkill { m_attackerid = stranger.code, m_skillid = skill, m_type = 1, m_targetList = [wolf.code] });
        Fight(0.3);
        Character?[] casters = [stranger, stranger.Pet, stranger.Relics!.Shown];
        Assert.Equal([false, skill == Scratch, skill == Flame], casters.Select(caster => caster!.CurrentSkill?.Target == wolf));
    }
}
