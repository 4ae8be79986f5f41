/*
 * Lets players fight under AI control and checks which skill they cast, whom they hit and where
 * they walk. A test writes its tables first, then creates the fighter and the wolves, and calls
 * SwitchOn last, so that the first decision already sees the whole scene. Casts and the loops
 * around Fight(0.1) watch the fight in short steps, while other tests let a fixed time pass and
 * compare health or position.
 */
using Mirad.Maths;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>Whom and with what players fight by themselves. A slash takes 100 of 1000.</summary>
public sealed class AutoBattleTests : FightTest
{
    private const uint Whirl = 1002, Leap = 1003;

    public AutoBattleTests() : base(clientRun: true)
    {
        LoadDice();
        // The three skills differ in cooldown (500, 30000, 40000) and in table priority (1, 5, 4).
        // Sorting by cooldown therefore starts with Leap and sorting by priority with Whirl, which
        // lets a test tell the two orders apart.
        Skills($"""
            {Slash},1001,0 0 1,2 0 0 1,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            {Whirl},1001,0 0 2,2 0 0 1,0 30000 0 1 0,0 3,1 10000 0,10000,1,5,,
            {Leap},1001,0 0 2,2 0 0 1,0 40000 0 1 0,0 3,1 10000 0,10000,1,4,,
            """);
    }

    private static void SwitchOn(Character player, EAutoBattle level = EAutoBattle.Auto)
    {
        player.SetAILevel((int)level);
        player.SetAIControl(true);
    }

    private List<uint> Casts(Character fighter, int count)
    {
        var casts = new List<(uint Instance, uint Skill)>();
        // Gives up after 100 steps of 0.1 seconds and then returns fewer casts than asked for,
        // which fails the comparison in the caller.
        for (var i = 0; i < 100 && casts.Count < count; i++)
        {
            Fight(0.1);
            // A cast lasts over several steps, so it is known by its instance as well as its
            // skill. Three slashes in a row count as three, one long slash as one.
            if (fighter.CurrentSkill is { } cast && !casts.Contains((cast.InstID, cast.SkillID)))
                casts.Add((cast.InstID, cast.SkillID));
        }
        return casts.ConvertAll(cast => cast.Skill);
    }

    [Theory]
    [InlineData(EAutoBattle.Auto, 0, new[] { Whirl, Leap, Slash })]
    [InlineData(EAutoBattle.Auto, 1, new[] { Leap, Whirl, Slash })]
    [InlineData(EAutoBattle.Semi, 0, new[] { Slash, Slash, Slash })]
    public void Auto_battle_casts_by_the_players_priority_then_by_the_tables(EAutoBattle level, int wishForLeap, uint[] casts)
    {
        var player = Fighter();
        Learn(player, Slash, Whirl, Leap);
        var skills = player.skillComponent!;
        skills.GetSkillData(Whirl)!.m_isAutoUse = skills.GetSkillData(Leap)!.m_isAutoUse = true;
        // A wish of 1 lifts Leap above Whirl although the table ranks it 4 against 5. With a wish
        // of 0 the table decides, and at the Semi level only Slash is cast, even with automatic
        // use switched on for the others.
        skills.GetSkillData(Leap)!.m_usePriority = wishForLeap;
        Wolf(1, 10, 2);
        SwitchOn(player, level);
        Assert.Equal(casts, Casts(player, 3));
    }

    [Theory]
    [InlineData("2 1 0 1")]   // for players only
    [InlineData("9 0 0 1")]   // for a relation that doesn't exist
    [InlineData("2 0 0 1", 7777)]
    public void A_skill_without_a_target_or_an_action_keeps_no_other_from_being_cast(string target, int action = 1001)
    {
        Skills($"""
            {Slash},1001,0 0 1,2 0 0 1,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            {Whirl},{action},0 0 2,{target},0 30000 0 1 0,0 3,1 10000 0,10000,1,5,,
            """);
        var player = Fighter();
        Learn(player, Slash, Whirl);
        // Whirl has the higher table priority and may be used automatically, so it is a candidate
        // before Slash. Two slashes in a row prove that it is passed over each time instead of
        // blocking the choice.
        player.skillComponent!.GetSkillData(Whirl)!.m_isAutoUse = true;
        Wolf(1, 4, 2);
        SwitchOn(player);
        Assert.Equal([Slash, Slash], Casts(player, 2));
    }

    [Fact]
    public void A_blessing_for_oneself_is_spoken_in_the_midst_of_enemies()
    {
        Skills($"""
            {Slash},1001,0 0 1,2 0 0 1,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            {Whirl},1001,0 0 2,0 0 0 1,0 30000 0 1 0,0 3,0 0 0,10000,1,5,,
            """);
        var player = Fighter(9, 9);
        Learn(player, Slash, Whirl);
        player.skillComponent!.GetSkillData(Whirl)!.m_isAutoUse = true;
        Wolf(1, 9.1f, 9);
        SwitchOn(player);
        Fight(0.3);
        // The wolf stands only 0.1 away, yet the player has to cast from exactly where it stood,
        // without stepping aside or towards the enemy first.
        Assert.Equal((Whirl, new Vector2(9, 9)), (player.CurrentSkill?.SkillID, player.position2d));
    }

    [Fact]
    public void Another_player_casts_the_skill_with_the_longest_cooldown_first()
    {
        Fighter(18, 18);
        var other = Stranger(8, 2, 2);
        other.SetBaseProp(CharacterBaseAttribute.Camp, 1u);
        other.Speed = 500;
        other.InitSkillList([(int)Slash, (int)Whirl, (int)Leap]);
        Wolf(1, 10, 2);
        SwitchOn(other);
        // No automatic use or priority is set here. The order follows the cooldowns 40000, 30000
        // and 500, whereas the table priority would have put Whirl first.
        Assert.Equal([Leap, Whirl, Slash], Casts(other, 3));
    }

    [Fact]
    public void Auto_battle_attacks_the_selected_target_until_it_dies()
    {
        var player = Fighter();
        var (near, chosen) = (Wolf(1, 2, 6), Wolf(2, 14, 2));
        // With 100 health left, a single slash kills the chosen wolf. The other must still have
        // its full 1000 at that moment, and at most 900 six seconds later.
        chosen.SetBattleHP(100, HPUpdateType.Normal);
        SwitchOn(player);
        player.AI!.SetSuperTarget(chosen.code);
        for (var i = 0; i < 100 && !chosen.IsDead(); i++) Fight(0.1);
        Assert.Equal((true, 1000), (chosen.IsDead(), near.BattleHp));
        Fight(6);
        Assert.InRange(near.BattleHp, 0, 900);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Auto_battle_leaves_a_nearer_enemy_for_the_selected_one_unless_nothing_hurts_that(bool canBeHurt)
    {
        // The hit circle has radius 1 and lies 2 ahead. Aimed from (6, 9) at the chosen wolf it is
        // centred on (8, 9) and cannot reach the nearer one at (5, 9), so damage shows who was
        // aimed at.
        Action(1001, "8 Hit\narea Circle 1 ahead 2");
        var player = Fighter(6, 9);
        var (near, chosen) = (Wolf(1, 5, 9), Wolf(2, 8, 9));
        player.AI!.SetSuperTarget(chosen.code);
        if (!canBeHurt) chosen.UpdateFlag(EServerFlag.Invincible);
        SwitchOn(player);
        Fight(3);
        Assert.Equal((!canBeHurt, canBeHurt), (near.BattleHp < 1000, chosen.BattleHp < 1000));
    }

    [Fact]
    public void An_enemy_that_no_skill_can_find_does_not_hold_the_player_up()
    {
        // The route runs along x = 4 and comes no closer than 12 to the wolf at (16, 10), which is
        // more than the 10 set here. The player has to walk on to the last point.
        Table("globalSetup", "Index,Param\nFindTarget,10");
        Ways("field", ("StartPoint1", 2, 2), ("WayPoint1", 4, 2), ("WayPoint2", 4, 18));
        var player = Fighter();
        Wolf(1, 16, 10);
        SwitchOn(player);
        Fight(8);
        Assert.Equal(new Vector2(4, 18), player.position2d);
    }

    [Fact]
    public void A_selection_ends_with_its_map()
    {
        // Number 2 is selected on the first visit and used again for the far wolf on the second. A
        // selection that outlived its map would draw the player to that one.
        Fighter().AI!.SetSuperTarget(Wolf(2, 14, 2).code);
        var player = Fighter();
        var (near, far) = (Wolf(1, 2, 6), Wolf(2, 14, 2));
        SwitchOn(player);
        // Stops at the first damage, when the near wolf has lost one slash and the far one
        // nothing.
        for (var i = 0; i < 60 && near.BattleHp + far.BattleHp == 2000; i++) Fight(0.1);
        Assert.Equal((900, 1000), (near.BattleHp, far.BattleHp));
    }

    [Fact]
    public void A_reused_monster_does_not_inherit_the_selection()
    {
        var player = Fighter();
        var tapped = Wolf(1, 14, 2);
        tapped.OnSelect(true);
        Scene.PostRemove(tapped.code);
        Assert.Same(tapped, Wolf(2, 2, 16));
        Fight(4);
        // The player walks to where the monster was when it was tapped, not to x = 2, where the
        // reused object now stands.
        Assert.Equal(14, player.position.x, 0.1f);
        var near = Wolf(3, 14, 6);
        SwitchOn(player);
        Fight(3);
        Assert.Equal((true, 1000), (near.BattleHp < 1000, tapped.BattleHp));
    }

    [Fact]
    public void Without_enemies_the_player_stays_with_whom_it_escorts()
    {
        Rules("FriendId,FollowFriend", "31,1");
        Table("MonsterBase", "ID,Name,Type,Model,ModelScal,Camp,AttrBase\n31,monk,0 0,1,1,1,1 1000");
        var player = Fighter();
        // The friend comes with the map through FriendId and is then moved away, so the player has
        // to walk to be within 3 of it.
        var friend = Assert.Single(Scene.monsters);
        friend.SetPosition(new(2, 0, 14), true);
        SwitchOn(player);
        Fight(6);
        Assert.InRange(player.GetDistance2d(friend.position), 0, 3);
    }

    [Theory]
    [InlineData("1 99 2", "")]    // the map has no such point
    [InlineData("1 2", " ; 1")]   // nothing to circle around
    public void A_mistake_in_the_route_of_a_map_does_not_stop_the_player(string route, string circles)
    {
        Ways("field", ("StartPoint1", 2, 2), ("WayPoint1", 12, 2), ("WayPoint2", 12, 12));
        Rules("AutoWayPoints,AutoMoveStage,AreaCirclePoints", $"{route},1 1,{circles}");
        var player = Fighter();
        SwitchOn(player);
        Fight(8);
        // In both rows the player must reach the last point of the route, passing over the unknown
        // point 99 or the empty circle.
        Assert.Equal(new(12, 12), player.position2d);
    }

    [Theory, InlineData(true), InlineData(false)]   // hemmed in, it fights on
    public void On_a_guide_map_the_player_leaves_the_marked_area_of_an_attack(bool hasRoom)
    {
        // Without room, a ring of walls keeps the player within 2 of (9, 5). The farthest spot it
        // leaves is (7, 5), only 3 from the boss, while getting clear takes 3.5 plus the player's
        // own radius.
        Walls((x, z) => !hasRoom && Vector2.Distance(new(x, z), new(9, 5)) is > 2 and < 3.5f);
        Rules("MapAi1_Type", "8");
        Table("MonsterBase", "ID,Name,Type,MonsterType,Model,ModelScal,AttrBase\n31,boss,0 0,3,1,1,1 1000");
        Action(2001, "28 Hit\narea Circle 3");
        Table("SkillBase", $"""
            ID,SkillAction,SkillType,Target,CDPara,SkillEffect,WaringTime
            {Bite},2001,0 0 2,2 0 0 9,0 0 0 1 0,1 0 100,900
            {Slash},1001,0 0 1,2 0 0 3,0 500 0 1 0,1 0 100,0
            """);
        var player = Fighter(8, 5);
        var boss = Wolf(1, 10, 5);
        boss.UseSkill(Bite, [player.code], 0);
        // The boss has to be casting before the AI is switched on, or the player would begin by
        // attacking.
        Fight(0.1);
        SwitchOn(player);
        var casts = false;
        for (var i = 0; i < 10; i++)
        {
            Fight(0.1);
            casts |= player.CurrentSkill != null;
        }
        Assert.Equal(!hasRoom, casts);
        if (!hasRoom) return;
        Assert.Equal(3.5f + player.CollideRadius, player.GetDistance2d(boss.position), 0.1f);
        Assert.Equal(1000, player.BattleHp);
    }
}
