/*
 * Takes control away from characters by stuns, fear, suction, charms, jumps and shapes, and checks
 * where they end up and when they obey again. A test first paints the ground or writes its tables,
 * then creates its characters, changes their state directly or by server flags, and lets time run
 * with Fight. Outcomes are read from positions, states and battle values, and from the messages
 * that Requests hands out. Path searches and the routes of a map are asked for directly, without
 * time passing.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>What takes a character out of its own hands: controls, jumps, rescues and other shapes.</summary>
public sealed class HoldTests() : FightTest(clientRun: false)
{
    private static bool IsHeld(Character who) => who.IsEntityState((uint)EntityState.HardControl);

    /// <summary>
    /// Builds 40 equal rows with free cells up to the given column and wall behind them. A cell is
    /// half a unit wide, so Wall(6) leaves x from 0 to 3 free.
    /// </summary>
    private static void Wall(int column) => Ground("field", [.. Enumerable.Repeat(new string('.', column).PadRight(40, '#'), 40)]);

    /// <summary>
    /// The seconds count from the first control, and the second one follows half a second later.
    /// With 3 for Float and LieDown, the character thus gets up about 2.5 after it was laid down.
    /// </summary>
    [Theory]
    [InlineData(EHardControlType.Float, EHardControlType.None, 1.5)]
    [InlineData(EHardControlType.Float, EHardControlType.LieDown, 3)]
    [InlineData(EHardControlType.Dizzy, EHardControlType.Float, 2.5)]   // the stun is taken away after a second
    public void A_fallen_character_gets_up_whatever_held_it_before(EHardControlType first, EHardControlType then, double seconds)
    {
        var player = Fighter();
        player.SetHardControl(first, true);
        Fight(0.5);
        player.SetHardControl(then, true);
        Fight(0.5);
        // Two of the rows have no stun to take away; there this call must not free the character
        // early.
        player.SetHardControl(EHardControlType.Dizzy, false);
        // One second is already over, so the first check falls 0.1 before the expected end and the
        // second 0.5 after it. For 1.5 that means held at 1.4 and free at 2.0.
        Fight(seconds - 1.1);
        Assert.True(IsHeld(player));
        Fight(0.6);
        Assert.False(IsHeld(player));
    }

    [Fact]
    public void Fear_drives_the_own_player_about_within_the_walls_and_leaves_others_to_their_own_clients()
    {
        Table("Character_Ambit", "Index,ID,SpeedWalk\n1_0,1,200");
        Wall(6);
        var (player, other) = (Fighter(), Stranger(8, 2, 9));
        // DisableMove comes along with the fear and must not keep the player from being driven
        // about, as the move requests counted below show.
        player.UpdateFlag(EServerFlag.Fear | EServerFlag.DisableMove);
        other.UpdateFlag(EServerFlag.Fear);
        for (var step = 0; step < 30; step++)
        {
            Fight(0.1);
            Assert.InRange(player.position.x, 0, 3);
        }
        Assert.Equal((true, false), (IsHeld(player), IsHeld(other)));
        // At least four requests prove that the player kept changing its way; more than one per
        // step of 0.1 would flood the server.
        Assert.InRange(Requests<U2GS_MoveTo>().Count, 4, 30);
        player.UpdateFlag(EServerFlag.None);
        Fight(0.2);
        Assert.True(player.IsCanMove());
    }

    [Theory]
    [InlineData(40, 8.5f)]   // up to its radius
    [InlineData(12, 6)]      // up to the wall
    public void A_suction_pulls_as_far_as_it_can(int wall, float endsAt)
    {
        Wall(wall);
        var player = Fighter();
        // The control alone moves nobody: until a suction with a centre is set, the player stays
        // at (2, 2).
        player.SetHardControl(EHardControlType.Suction, true);
        Fight(0.5);
        Assert.Equal(new Vector2(2, 2), player.position2d);
        // The player's own radius is taken off so that the pull ends 1.5 from the centre whatever
        // that radius is: 10 - 1.5 = 8.5, the first row. In the second row the wall at column 12
        // stops it at 6.
        GameBattleManager.Instance.Suction = new(new Vector2(10, 2), 2, 1.5f - player.CollideRadius);
        Fight(5);
        Assert.InRange(player.position.x, endsAt - 0.21f, endsAt);
    }

    [Fact]
    public void A_charm_ends_the_walk_of_the_own_player_and_holds_it_until_the_server_takes_it_back()
    {
        var player = Fighter();
        player.SetMoveTarget(new Vector2(18, 2), null);
        Fight(0.5);
        player.UpdateFlag(EServerFlag.Charm);
        Fight(0.2);
        var place = player.position2d;
        // A skill ordered under the charm must not move the player either; its place is compared
        // two seconds later.
        player.UseSkill(Slash);
        Fight(2);
        Assert.Equal((true, place, false), (IsHeld(player), player.position2d, player.IsCanMove()));
        player.UpdateFlag(EServerFlag.None);
        Fight(0.2);
        Assert.Equal((false, true), (IsHeld(player), player.IsCanMove()));
    }

    [Fact]
    public void A_jump_flies_half_as_high_as_far_and_gives_the_player_back_at_its_end()
    {
        Table("globalSetup", "Index,Param\nJumpSpeed,5");
        var player = Fighter();
        // The way from x 2 to 12 is 10 long, so the top of the jump lies at x 7 and height 5. At
        // speed 5 the flight takes about 2, and the check at 1.2 allows 0.6 around the top.
        player.JumpTo(new Vector3(12, 0, 2));
        Fight(1.2);
        Assert.Equal(0, Vector3.Distance(new Vector3(7, 5, 2), player.position), 0.6f);
        // Both parts have to be false: the player can't move, and an order to walk is refused as
        // well.
        Assert.False(player.IsCanMove() || player.SetMoveTarget(new Vector2(3, 3), null));
        Fight(1.3);
        Assert.Equal((new Vector2(12, 2), true), (player.position2d, player.IsCanMove()));
    }

    /// <summary>
    /// The wall begins at x 10, and 9.75 is the middle of the last free cell. In the last row the
    /// goal is free and the path ends its radius short of it: 8 - 2 = 6.
    /// </summary>
    [Theory]
    [InlineData(2, 12, 0, 9.25f)]     // into the wall: up to it
    [InlineData(9.1f, 12, 0, 9.75f)]  // from so near that the last free cell is all that is left
    [InlineData(9.1f, 1e9f, 0, 9.75f)]
    [InlineData(2, 8, 2, 6)]
    public void A_path_to_a_blocked_goal_ends_at_the_nearest_free_point(float from, float to, float radius, float x)
    {
        Wall(20);
        Ways("field", ("StartPoint1", 2, 2), ("WayPoint1", 8, 2));
        var player = Fighter(from, 2.25f);
        Assert.True(player.SearchPath(new Vector3(to, 0, 2.25f), radius, true, out var path));
        Assert.Equal(0, Vector2.Distance(new Vector2(x, 2.25f), path![^1]), 0.01f);
    }

    /// <summary>
    /// From z 5.25 the player steps 1.5 to one side: to 6.75 if the left is open, otherwise to
    /// 3.75. With both sides blocked there is no path.
    /// </summary>
    [Theory]
    [InlineData(false, false, 6.75f)]
    [InlineData(true, false, 3.75f)]
    [InlineData(true, true, null)]
    public void A_player_right_before_a_blocked_goal_steps_aside(bool leftIsBlocked, bool rightIsBlocked, float? z)
    {
        const int Left = 12, Right = 8;
        // The rows are handed over from 39 down to 0. A blocked row has no free cell, the others
        // have 20, which is up to x 10; row 12 covers z from 6 to 6.5 and row 8 from 4 to 4.5.
        Ground("field", [.. Enumerable.Range(0, 40).Reverse().Select(row =>
            new string('.', row == Left && leftIsBlocked || row == Right && rightIsBlocked ? 0 : 20).PadRight(40, '#'))]);
        var player = Fighter(9.9f, 5.25f);
        Assert.Equal(z != null, player.SearchPath(new Vector3(12, 0, 5.25f), 0, true, out var path));
        Assert.Equal(z is { } side ? [new Vector2(9.9f, 5.25f), new Vector2(9.9f, side)] : null, path);
    }

    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 2)]
    public void A_fallen_friend_is_walked_up_to_and_rescued_unless_the_rescuer_leaves(bool leaves, int endsWith)
    {
        Rules("CorpseRemain", "1", EMapAI.Heavy);
        Table("Character_Ambit", "Index,ID,SpeedWalk\n1_0,1,200");
        Table("globalSetup", "Index,Param\nOpenTomb,2");
        var (player, friend) = (Fighter(), Stranger(8, 9, 2));
        (player.TeamId, friend.TeamId) = (4, 4);
        friend.HandleDeadMsg(new GS2U_Dead());
        friend.OnSelect(true);
        Fight(2);
        // The friend lies at x 9, so the walk stops 2 short of it.
        Assert.Equal(7, player.position.x, 0.2f);
        Assert.Equal([(1, friend.code)], Rescues());

        player.StartHelpPlayer(friend.code);
        Fight(1);
        // Walking off one second into the rescue ends it with state 2; left alone for 2.5 it ends
        // with state 3.
        if (leaves) player.MoveTo(new Vector3(2, 0, 2), 0);
        Fight(1.5);
        Assert.Equal([(endsWith, friend.code)], Rescues());

        // Requests yields what was sent since it was last asked, which is why the state 1 of the
        // first check does not turn up in the second.
        IEnumerable<(int, ulong)> Rescues() => Requests<U2GS_ThreeHeavenRescueEvent>().Select(rescue => ((int)rescue.m_state, rescue.m_targetId));
    }

    [Fact]
    public void A_shape_lends_its_strength_and_takes_no_buff_into_the_players_own()
    {
        Table("TransformModel", "ID,Type,BattleSpeed,AttrBase,ModelScal\n7,2,900,1 100; 2 5000; 3 40; 200 3,1");
        Table("BuffBase", "ID,TimePara,AttrPara\n1,60000 60000 1 1,0 3 25 0");
        var player = Fighter();
        player.Speed = 500;
        BuffManager.Instance.AddLocalBuff(player.code, player.code, 1);
        var buffed = player.GetBattleProp(CharacterBattleAttribute.Attack);
        // Makes sure that the buff counts at all; otherwise the sums below would prove nothing.
        Assert.NotEqual(100, buffed);
        player.TransformID = 7;
        // Called twice because a repeated call must not add the strength of the shape a second
        // time.
        player.InitTransformAttribute();
        player.InitTransformAttribute();
        // The player got off its horse for the shape.
        Receive(new GS2U_MountChangeStatus { m_playerID = player.code, m_move_speed = 400 });
        // Health is half of the player's 1000, by the 5000 for property 2, plus the 100 for
        // property 1. The new speed of 400 does not show yet, since the shape's 900 counts.
        Assert.Equal((600, 600, buffed + 40, 9, 3), Strength());
        player.ResetAttribute();
        player.ClearBuff();
        // Speed returns as 4, which the server sent during the shape, and not as the 5 from before
        // it. Attack is back at 100, without a rest of buff or shape.
        Assert.Equal((1000, 1000, 100, 4, 0), Strength());

        // Most properties have no name here.
        (long, long, long, float, long) Strength() =>
            (player.MaxHP, player.BattleHp, player.GetBattleProp(CharacterBattleAttribute.Attack), player.Speed,
            player.GetBattleProp((CharacterBattleAttribute)200));
    }

    /// <summary>
    /// In the first row, reaching 2 opens the circle 7, 8, 2. Reaching 4 on the way to 8 changes
    /// nothing, and -1 stands for a new visit, which leads to 1 again. In the second row, 1 occurs
    /// twice in the route: after 2 it leads on to 3, where the route stays.
    /// </summary>
    [Theory]
    [InlineData("1 2 3 4,2 1", new[] { 1, 2, 7, 4, 8, 2, -1 }, "2 7o 8o 8o 2o 7o 1")]
    [InlineData("1 2 1 3,", new[] { 1, 1, 2, 1, 1, 3, 1 }, "2 2 1 3 3 3 3")]   // a point counts as reached in each frame beside it
    public void The_route_of_a_map_circles_where_a_stage_is_open_and_begins_anew_at_the_next_visit(string route, int[] reached, string next)
    {
        Rules("AutoWayPoints,AutoMoveStage,AreaCirclePoints", $"{route},7 8 2");
        var player = Fighter();
        string Next(int reached)
        {
            player.AutoMoveWayPoint(reached);
            return $"{player.CurAutoWayList![player.CurAutoWayIndex]}{(player.isInCircleState ? "o" : "")}";
        }
        // The points are fed in one after the other to the same player, so each result depends on
        // those before it.
        Assert.Equal(next, string.Join(' ', reached.Select(Next)));
    }

    [Fact]
    public void A_robot_jumps_once_from_its_mark_and_walks_on_afterwards()
    {
        Table("Character_Ambit", "Index,ID,SpeedWalk\n1_0,1,200");
        Fighter();
        var record = new CharacterUtils.PlayerInitInfo
        {
            m_id = CharacterUtils.GenerateCode(9, ObjectType.Player), m_dataId = 1, m_x = 4, m_z = 4,
            m_speed = 500
        };
        var robot = Scene.LoadEntity<RobotPlayer>(record, null)!;
        robot.SetJumpInfo(new Vector2(6, 4), new Vector3(14, 0, 4));
        // The robot still stands at (4, 4), away from its mark at (6, 4), so it has nothing to
        // jump from.
        Assert.False(robot.TryJump());
        robot.FindTargetPos(new Vector2(6, 4), 10);
        Fight(1);
        Assert.True(robot.TryJump());
        Fight(0.6);
        // The jump is 8 long and so about 4 high at its middle.
        Assert.InRange(robot.position.y, 3, 4.1f);
        Fight(1);
        // The second attempt fails: one jump uses the mark up.
        Assert.Equal((new Vector2(14, 4), false), (robot.position2d, robot.TryJump()));
        robot.FindTargetPos(new Vector2(14, 8), 10);
        Fight(1.5);
        Assert.Equal(new Vector2(14, 8), robot.position2d);
    }

    [Fact]
    public void Ice_stops_the_clip_and_a_transfer_leaves_only_its_last_effect()
    {
        Write("resources/Prefabs/Wolf.tree.xml", "<Node/>");
        Table("Model", "ID,Model,ModelLow\n1,Wolf,Wolf");
        HaveEffects("common/scene_chuansong_04", "common/scene_disappear_01");
        Fighter();
        var wolf = Wolf(1, 5, 2);
        Fight(1);
        // The wolf's model has no clips, so it gets one here whose speed can be read while it
        // plays.
        var clip = new Clip { Name = "idle" };
        clip.AddCurve("nothing", "x", Curve.Linear((0f, 0f), (1f, 1f)));
        wolf.animation!.AddAnimationClip(clip);
        wolf.PlayAnimation("idle", WrapMode.Loop);
        foreach (var (flag, speed) in (ReadOnlySpan<(EServerFlag, float)>)[(EServerFlag.Ice, 0), (EServerFlag.None, 1)])
        {
            wolf.UpdateFlag(flag);
            Fight(0.3);
            Assert.Equal(speed, wolf.animation!.animationState!.Speed);
        }
        // While the transfer holds, the first effect alone is there; when it ends, that one has to
        // go as the other appears.
        foreach (var (held, effects) in (ReadOnlySpan<(bool, (int, int))>)[(true, (1, 0)), (false, (0, 1))])
        {
            wolf.SetHardControl(EHardControlType.Transfer, held);
            Fight(0.1);
            Assert.Equal(effects, (Effects("chuansong").Count, Effects("disappear").Count));
        }
    }

    [Fact]
    public void A_hit_throws_no_monster_over_a_cliff_whose_death_the_server_decides()
    {
        Rules("TimeLimit", "300", EMapAI.WildMap);
        Ground("field", [.. Enumerable.Repeat(new string('.', 12).PadRight(40, '~'), 40)]);
        var player = Fighter();
        var wolf = Wolf(1, 5.5f, 2);
        // The ground turns to '~' at x 6, half a unit behind the wolf, and the hit points that
        // way. The wolf must neither sink nor lose health.
        wolf.OnBeAttackedResponse(player.code, new AttackData { skillid = Slash, dir = new Vector2(1, 0) }, 0);
        Fight(4);
        Assert.Equal(0, wolf.position.y, 0.1f);
        Assert.Equal(1000, wolf.BattleHp);
    }
}
