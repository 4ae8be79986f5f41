/*
 * Builds a small battlefield for each test and asks CombatUtils for relations, targets and hate
 * indexes. Where a test needs config, it writes it first through Rules, Table or Skills, then
 * spawns a Fighter and its Strangers or Wolves and sets their camp, team, guild or server.
 * Relations also depend on state outside the two characters, such as the scene's killing mode and
 * the map's rules. The clock is not advanced here: the answers are read straight after the setup.
 */
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>Who is whose enemy, and whom of them a skill takes.</summary>
public sealed class TargetTests() : FightTest(clientRun: false)
{
    /// <summary>
    /// The target limit applies on this kind of map. The same rule with limit 1 takes all three
    /// wolves on NormalMain.
    /// </summary>
    private const EMapAI Arena = (EMapAI)5;

    /// <summary>
    /// The ties are words looked up in one string, and the last two columns are the expected
    /// relations to the stranger and the wolf. A team outweighs a hostile camp (Normal, "camp team"
    /// gives Team), while Entire ignores guild and team alike. The wolf is an enemy in every mode
    /// listed.
    /// </summary>
    [Theory]
    [InlineData(PKFlag.Normal, "", Force.Neutrality, Force.Enemy)]
    [InlineData(PKFlag.Normal, "camp", Force.Enemy, Force.Enemy)]
    [InlineData(PKFlag.Normal, "camp team", Force.Team, Force.Enemy)]
    [InlineData(PKFlag.Pease, "camp", Force.Neutrality, Force.Enemy)]
    [InlineData(PKFlag.Friend, "", Force.Enemy, Force.Enemy)]
    [InlineData(PKFlag.Friend, "guild", Force.Friend, Force.Enemy)]
    [InlineData(PKFlag.Friend, "guild team", Force.Team, Force.Enemy)]
    [InlineData(PKFlag.Entire, "guild team", Force.Enemy, Force.Enemy)]
    public void The_player_killing_mode_decides_who_is_an_enemy(PKFlag mode, string ties, Force stranger, Force wolf)
    {
        Rules("Success", "2", Arena);
        var player = Fighter();
        var other = Stranger(99, 4, 4);
        // In Normal mode this alone turns Neutrality (camp 1) into Enemy (camp 2).
        other.SetBaseProp(CharacterBaseAttribute.Camp, ties.Contains("camp") ? 2u : 1u);
        if (ties.Contains("team")) player.TeamId = other.TeamId = 4;
        if (ties.Contains("guild"))
            foreach (var member in (Character[])[player, other])
                member.SetBaseProp(CharacterBaseAttribute.GuildID, 9ul);
        // GetRelation takes no mode as an argument, so the case reaches it through the scene.
        Scene.currentPKType = mode;
        Assert.Equal((stranger, wolf), ((Force)CombatUtils.GetRelation(player, other), (Force)CombatUtils.GetRelation(player, Wolf(1, 6, 6))));
    }

    [Fact]
    public void A_camp_can_be_hostile_to_one_that_is_not_hostile_to_it()
    {
        // The row leads from camp 1 to camp 2. There is no row 2_1, so the deer's view of the
        // player stays without hostility.
        Table("CampRelation", "Index,ID,DestCamp,Relation\n1_2,1,2,2");
        var player = Fighter();
        var deer = Wolf(1, 4, 2);
        Assert.Equal((true, false), (CombatUtils.IsEnemy(player, deer), CombatUtils.IsEnemy(deer, player)));
    }

    // Wolves 1 to 3 stand ever farther away; the second is the weakest.
    [Theory]
    [InlineData(Arena, "2 0 3 2", "1 2")]
    [InlineData(Arena, "2 0 4 1", "3")]
    [InlineData(Arena, "2 0 1 1", "2")]
    [InlineData(Arena, "2 0 2 2", "1 3")]
    [InlineData(Arena, "2 1 3 3", "")]                    // only players
    [InlineData(Arena, "2 0 3 1; 2 0 3 1", "1 2")]        // nobody twice
    [InlineData(EMapAI.NormalMain, "2 0 3 1", "1 2 3")]   // no limit on the hunting grounds
    public void A_skill_picks_targets_by_its_rule_up_to_its_limit(EMapAI map, string target, string taken)
    {
        Rules("Success", "2", map);
        // The last two numbers of the target are the rule and the limit. By the cases, 3 takes the
        // nearest, 4 the farthest, 1 the weakest and 2 the healthiest, so "2 0 2 2" leaves out the
        // wounded wolf 2 and yields 1 and 3.
        Skills($"1001,1001,0 0 1,{target},0 500 0 1 0,0 3,1 10000 0,10000,1,1,,");
        var player = Fighter();
        // The farthest wolf is spawned first, so the order of spawning can't pass for the order of
        // distance.
        Wolf(3, 8, 2);
        Wolf(1, 4, 2);
        Wolf(2, 6, 2).SetBattleHP(10, HPUpdateType.Normal);
        var codes = CombatUtils.GetSkillTarget(player, Slash, true);
        // Going through the ids in ascending order makes the result independent of the order in
        // which targets were picked.
        Assert.Equal(taken, string.Join(' ', Enumerable.Range(1, 3).Where(id => codes.Contains(MonsterCode(id)))));
    }

    [Theory]
    [InlineData(GameSettingManager.ETargetSelectSetting.Normal, 'n')]
    [InlineData(GameSettingManager.ETargetSelectSetting.Player, 's')]
    public void The_player_aims_by_its_wish_then_at_the_nearest(GameSettingManager.ETargetSelectSetting wish, char aim)
    {
        Rules("Success", "2", Arena);
        var player = Fighter();
        // In this mode the stranger is an enemy too, and so can be aimed at.
        Scene.currentPKType = PKFlag.Entire;
        // Seen from the player at (2, 2), these stand 7, 3 and 1 away. The wish for players
        // therefore has to pass over the nearer wolf 'n'.
        var all = new Dictionary<char, Character> { ['f'] = Wolf(1, 2, 9), ['s'] = Stranger(99, 5, 2), ['n'] = Wolf(2, 3, 2) };
        GameSettingManager.Instance.TargetSelectSetting = wish;
        Assert.Equal(all[aim].code, CombatUtils.GetSkillMainTarget(player, Slash, true));
    }

    /// <summary>
    /// Equal server ids make friends, except that 0 and 0 don't count as a shared server.
    /// </summary>
    [Theory]
    [InlineData(7, 7, Force.Friend)]
    [InlineData(7, 8, Force.Enemy)]
    [InlineData(0, 0, Force.Enemy)]
    public void Between_servers_friends_are_of_the_same_one(ulong own, ulong theirs, Force relation)
    {
        Rules("Success", "2", Arena);
        var (player, other) = (Fighter(), Stranger(99, 4, 4));
        player.SetBaseProp(CharacterBaseAttribute.ServerID, own);
        other.SetBaseProp(CharacterBaseAttribute.ServerID, theirs);
        Scene.currentPKType = PKFlag.CrossServer;
        Assert.Equal(relation, (Force)CombatUtils.GetRelation(player, other));
    }

    [Theory]
    [InlineData(PKType.Pease, Arena, 0, Force.Friend, Force.Neutrality)]
    [InlineData(PKType.Camp, Arena, 9, Force.Enemy, Force.Neutrality)]
    [InlineData(PKType.Guild, Arena, 9, Force.Friend, Force.Neutrality)]
    [InlineData(PKType.Guild, EMapAI.Manor, 8, Force.Enemy, Force.Enemy)]
    public void Some_maps_decide_who_is_an_enemy(PKType sides, EMapAI map, ulong guild, Force stranger, Force deer)
    {
        Rules("Force", "1", map);
        var (player, other) = (Fighter(), Stranger(99, 4, 4));
        (player.GuildId, other.GuildId, Scene.MapPKType) = (9, guild, sides);
        // The stranger's camp is 2 in all cases, but it makes an enemy only where the map goes by
        // camps: with PKType.Camp even the shared guild 9 doesn't help, with PKType.Guild it makes
        // a friend.
        other.SetBaseProp(CharacterBaseAttribute.Camp, 2u);
        Assert.Equal((stranger, deer), ((Force)CombatUtils.GetRelation(player, other),
            (Force)CombatUtils.GetRelation(player, Wolf(1, 6, 6, camp: 3))));
    }

    [Fact]
    public void An_altar_is_a_friend_until_it_is_fought_over()
    {
        Rules("Success", "2", EMapAI.HolyWarRelics);
        // Wolf spawns monster 31, so this row turns the next wolf into an altar.
        Table("MonsterBase", $"ID,Type,MonsterType,ModelScal\n31,0 0,{(int)EMonsterType.ManorPillar},1");
        var player = Fighter();
        Scene.currentPKType = PKFlag.CrossServer;
        var altar = Wolf(1, 6, 6);
        Assert.True(CombatUtils.IsFriend(player, altar));
        // The same altar changes sides at once, without being spawned again.
        BattleManager.Instance.HolyWarAltarInStruggle = true;
        Assert.True(CombatUtils.IsEnemy(player, altar));
    }

    [Fact]
    public void Of_equal_targets_the_last_is_picked_and_removed_ones_are_skipped()
    {
        var player = Fighter();
        // Wolf 1 is the farthest and wolf 2 will be the weakest. Wolves 1 and 3 tie for the most
        // health, and the later one in the list wins, which gives the codes in the order 1, 2, 3.
        Monster[] wolves = [Wolf(1, 9, 2), Wolf(2, 4, 2), Wolf(3, 5, 2)];
        wolves[1].SetBattleHP(10, HPUpdateType.Normal);
        // Monster 4 was never spawned, so its code leads to no entity. A list of nothing else
        // yields 0.
        List<ulong> codes = [.. wolves.Select(wolf => wolf.code), MonsterCode(4)];
        Assert.Equal(codes[..3], [CombatUtils.SortDisFar(codes, player), CombatUtils.SortHPMin(codes), CombatUtils.SortHPMax(codes)]);
        Assert.Equal(0ul, CombatUtils.SortHPMin([MonsterCode(4)]));
    }

    /// <summary>
    /// Monster type 7 gives 3007, that is 3000 plus the type, whereas type 8 gives 0. The player's
    /// index is 1 in both cases.
    /// </summary>
    [Theory]
    [InlineData(7, 3007)]
    [InlineData(8, 0)]
    public void A_monster_is_hated_by_its_type_and_a_player_by_its_career(int type, int index)
    {
        Table("MonsterBase", $"ID,Name,Type,MonsterType,Model,ModelScal,AttrBase\n31,wolf,0 0,{type},1,1,1 1000");
        var player = Fighter();
        Assert.Equal((1, index), (CombatUtils.GetCharacterHateIndex(player), CombatUtils.GetCharacterHateIndex(Wolf(1, 4, 2))));
    }
}
