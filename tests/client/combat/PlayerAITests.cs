/*
 * Checks how automatic fighters choose their places, when they need healing, and how the local
 * player walks around walls, gates, doors and jump pads. The tests shape the field with Walls,
 * Ways or a blocker, place the characters, and either ask AIManager for a place or start a walk
 * with SetMoveTarget. Fight then lets time pass, and the position reached and the number of calls
 * to the end callback tell how the walk went. The constructor supplies the model and settings that
 * these tests share.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>Where automatic players stand, and how the local one finds its way.</summary>
public sealed class PlayerAITests : FightTest
{
    public PlayerAITests() : base(clientRun: false)
    {
        Write("resources/Prefabs/Something.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow,Semidiameter\n1,Something,Something,0.5");
        // HeroHpResTime holds two limits in ten-thousandths of health: 30 per cent for the player,
        // 50 for its partners.
        Table("globalSetupText", $"Index,Param2\nHeroHpResTime,3000 5000\nMapAI_ScenesShow_gvg,{(int)EMapAI.WildMap}");
    }

    /// <summary>
    /// Drops the height y and keeps one decimal, so that places on a circle can be compared
    /// exactly.
    /// </summary>
    private static Vector2 Rounded(Vector3 place) => new(MathF.Round(place.x, 1), MathF.Round(place.z, 1));

    /// <summary>
    /// The target stands at 10 10. From 10 2 with a reach of 4 the nearest place is 10 6. If a wolf
    /// stands there, the next is 30 degrees on: 10 - 4 * sin 30 = 8 and 10 - 4 * cos 30 = 6.5. The
    /// pit blocks distances from 1 to 6.5, which pushes the place out to 7, at 10 3.
    /// </summary>
    [Theory]
    [InlineData(EMapAI.NormalMain, 4, "", 10, 4)]           // in reach already
    [InlineData(EMapAI.NormalMain, 2, "", 10, 6)]
    [InlineData(EMapAI.NormalMain, 2, "wolf", 8, 6.5f)]     // thirty degrees clockwise
    [InlineData(EMapAI.NormalMain, 2, "pit", 10, 3)]        // the first circle outside of it
    [InlineData(EMapAI.WildMap, 2, "wolf", 10, 6)]          // in a crowd nobody minds the others
    public void A_fighter_takes_the_first_free_place_around_its_target(EMapAI kind, float from, string obstacle, float x, float z)
    {
        Rules("Success", "0", kind);
        if (obstacle == "pit") Walls((x, z) => Vector2.Distance(new(x, z), new(10, 10)) is > 1 and < 6.5f);
        var player = Fighter(10, from);
        var target = Wolf(1, 10, 10);
        if (obstacle == "wolf") Wolf(2, 10, 6);
        Assert.Equal(new Vector2(x, z), Rounded(player.AIManager!.GetAttackPos(player.AI!, target, from == 4 ? 6 : 4)));
    }

    /// <summary>
    /// The place is kept although the target moves from z = 10 to 12. Only after Update has counted
    /// one second is it worked out anew: 12 - 4 = 8. The friend has to share the player's camp.
    /// </summary>
    [Fact]
    public void A_fighter_keeps_its_place_for_a_second_and_a_friend_takes_another()
    {
        Table("CampRelation", "Index,ID,DestCamp,Relation\n1_1,1,1,1\n1_2,1,2,2");
        var player = Fighter(10, 2);
        var friend = Stranger(8, 10, 0.5f);
        friend.SetBaseProp(CharacterBaseAttribute.Camp, 1u);
        friend.CheckCamp(player);
        var target = Wolf(1, 10, 10);
        Assert.Equal(new Vector2(10, 6), PlaceOf(player));
        Assert.Equal(new Vector2(8, 6.5f), PlaceOf(friend));
        target.SetPosition(new Vector3(10, 0, 12), true);
        Assert.Equal(new Vector2(10, 6), PlaceOf(player));
        player.AI!.Update(1);
        Assert.Equal(new Vector2(10, 8), PlaceOf(player));

        Vector2 PlaceOf(Character who) => Rounded(who.AIManager!.GetAttackPos(who.AI!, target, 4));
    }

    /// <summary>
    /// Rows lie 2 apart, and a partner that asks again keeps its row. The fourth finds none and
    /// gets 0 until the first is removed, then inherits -2. ClearTarget frees the rows, so the
    /// third partner, asking first, moves from -6 to -2.
    /// </summary>
    [Fact]
    public void Three_partners_walk_in_rows_behind_the_player()
    {
        var places = Fighter().AIManager!;
        Character[] partners = [.. Enumerable.Range(1, 4).Select(id => Wolf(id, 9, 9))];
        Assert.Equal([-2, -4, -6, 0, -4], partners.Append(partners[1]).Select(partner => places.GetHoleEx(partner).z));
        Scene.PostRemove(partners[0].code);
        Fight(0.2);
        Assert.Equal(-2, places.GetHoleEx(partners[3]).z);
        places.ClearTarget();
        Assert.Equal(-2, places.GetHoleEx(partners[2]).z);
    }

    [Theory]
    [InlineData(300, 1000, true)]
    [InlineData(301, 500, true)]
    [InlineData(301, 510, false)]
    public void The_player_and_its_partners_need_healing_at_shares_of_their_own(long own, long partners, bool needed)
    {
        var (player, partner) = (Fighter(), Stranger(8, 4, 4));
        player.AIManager!.Add(partner.AI!);
        player.SetBattleHP(own, HPUpdateType.Normal);
        partner.MaxHP = 1000;
        partner.SetBattleHP(partners, HPUpdateType.Normal);
        Assert.Equal(needed, player.AIManager.IsNeedCure());
    }

    /// <summary>
    /// The requests are due at 30 and 60 s: none after 29.5, two after 60.5. Both carry the
    /// stranger's code; the local player sends none, though it is automatic too.
    /// </summary>
    [Fact]
    public void Another_automatic_player_asks_for_its_next_team_twice_a_minute()
    {
        var (player, other) = (Fighter(), Stranger(8, 4, 4));
        player.SetAIControl(true);
        other.SetAIControl(true);
        Fight(29.5);
        Assert.Empty(Requests<U2GS_ChangeBattleHeroTeam>());
        Fight(31);
        Assert.Equal([other.code, other.code], Requests<U2GS_ChangeBattleHeroTeam>().Select(request => request.m_id));
    }

    /// <summary>
    /// The walk leads away from the wolf, so standing near the wolf at the end shows that the walk
    /// was given up with the death.
    /// </summary>
    [Fact]
    public void Auto_battle_resumes_after_a_death_on_an_automatic_walk()
    {
        Rules("Success", "0", EMapAI.WildMap);
        var (player, wolf) = (Fighter(), Wolf(1, 16, 2));
        player.SetAIControl(true);
        Assert.True(player.SetMoveTarget(new Vector2(2, 18), null));
        Fight(0.5);
        player.HandleDeadMsg(new());
        Fight(1);
        Assert.True(player.IsDead());
        player.OnRevive();
        player.SetBattleHP(1000, HPUpdateType.Normal);
        Fight(6);
        Assert.InRange(player.GetDistance2d(wolf.position), 0, 5);
    }

    /// <summary>
    /// The fence is a closed ring around the first wolf, so the player can get to the second one
    /// only.
    /// </summary>
    [Fact]
    public void An_enemy_behind_a_fence_does_not_keep_the_player_from_the_others()
    {
        Walls((x, z) => Vector2.Distance(new(x, z), new(3, 9)) is > 2.5f and < 4);
        var (player, _, other) = (Fighter(), Wolf(1, 3, 9), Wolf(2, 14, 2));
        player.SetAIControl(true);
        Fight(6);
        Assert.InRange(player.GetDistance2d(other.position), 0, 5);
    }

    /// <summary>Closes the field at z = 8.</summary>
    private static int CloseGate()
    {
        var gate = Scene.navigator!.AddAABBBlocker(new Vector2(10, 8), new Vector2(40, 1));
        Scene.navigator.EnableBlocker(gate);
        return gate;
    }

    /// <summary>
    /// Goal and doors lie beyond z = 8, player and wolf before it. The walk can't be finished, but
    /// its callback must still come exactly once, and the player must turn to the wolf and use
    /// skills.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(8)]   // doors within, all of them behind the barrier
    public void Auto_battle_goes_on_when_a_barrier_closes_the_way_of_a_walk(int doors)
    {
        Table("Dungeon_Teleport", "ID,Type,Range,Model,Scale,TeleportPosition\n"
            + string.Join('\n', Enumerable.Range(1, 8).Select(id => $"{id},3,1,Something,10000,{id * 2} 17")));
        var (player, ends) = (Fighter(10, 2), 0);
        Receive(new GS2U_TeleporterList
        {
            m_teleporterList = [.. Enumerable.Range(1, doors).Select(id => new LookInfoTeleporter
                { m_id = CharacterUtils.GenerateCode(id, ObjectType.Teleporter), m_dataID = (uint)id, m_x = id * 2, m_y = 15 })]
        });
        Fight(0.2);
        player.SetAIControl(true);
        Assert.True(player.SetMoveTarget(new Vector2(11, 19), () => ends++));
        Fight(0.5);
        CloseGate();
        Wolf(1, 12, 4);
        Requests<U2GS_UseSkill>();
        Fight(8);
        Assert.NotEmpty(Requests<U2GS_UseSkill>());
        Assert.Equal(1, ends);
    }

    /// <summary>
    /// Without automatic battle a blocked walk is not given up: the callback stays silent while the
    /// gate is closed and comes once on arrival.
    /// </summary>
    [Fact]
    public void A_walk_goes_on_once_the_gate_on_its_way_opens_again()
    {
        var (player, ends) = (Fighter(10, 2), 0);
        Assert.True(player.SetMoveTarget(new Vector2(11, 19), () => ends++));
        Fight(0.5);
        var gate = CloseGate();
        Fight(4);
        Assert.Equal(0, ends);
        Scene.navigator!.DisableBlocker(gate);
        Fight(8);
        Assert.Equal((new Vector2(11, 19), 1), (Rounded(player.position), ends));
    }

    /// <summary>
    /// The chosen enemy stays chosen while the gate hides it. The player fights the other one
    /// meanwhile and goes back without a second SetSuperTarget.
    /// </summary>
    [Fact]
    public void Auto_battle_returns_to_the_chosen_enemy_after_a_gate_has_opened()
    {
        var (player, chosen, other) = (Fighter(10, 2), Wolf(1, 10, 16), Wolf(2, 14, 2));
        player.SetAIControl(true);
        player.AI!.SetSuperTarget(chosen.code);
        var gate = CloseGate();
        Fight(4);
        Assert.InRange(player.GetDistance2d(other.position), 0, 5);
        Scene.navigator!.DisableBlocker(gate);
        Fight(12);
        Assert.InRange(player.GetDistance2d(chosen.position), 0, 5);
    }

    // The goal at 12 14 lies in a rock. Of the points beside it, the one at 9 14 is nearest to the player, and that at 6 18 next.
    [Theory]
    [InlineData(3, false, 9, 14)]
    [InlineData(3, true, 14, 12)]     // the others are tried by their distance from the goal
    [InlineData(1, false, 2, 10)]     // a single point is no way
    public void A_walk_into_a_rock_ends_at_a_point_of_the_way_beside_it(int points, bool nearestIsFenced, float x, float z)
    {
        // Inside the lambda x and z are the point being tested and hide the expected place of the
        // same names. The fence leaves 9 14 itself free but closes a ring around it, so the point
        // exists and can't be reached. Next comes 14 12, which is 2.8 from the goal, before 6 18
        // at 7.2.
        Walls((x, z) => Vector2.Distance(new(x, z), new(12, 14)) < 0.8f
            || nearestIsFenced && Vector2.Distance(new(x, z), new(9, 14)) is > 0.5f and < 1.5f);
        (string, float, float)[] way = [("WayPoint1", 14, 12), ("WayPoint2", 6, 18), ("StartPoint2", 12, 14), ("WayPoint3", 9, 14)];
        Ways("field", [("StartPoint1", 2, 10), .. points == 1 ? way[..1] : way]);
        var player = Fighter(2, 10);
        var ends = 0;
        // A refused walk returns false and leaves the player where it stands, yet its callback is
        // still called once.
        Assert.Equal(points > 1, player.SetMoveTarget(new Vector2(12, 14), () => ends++));
        Fight(6);
        Assert.Equal((new Vector2(x, z), 1, false), (Rounded(player.position), ends, player.AI!.Operation));
    }

    [Theory]
    [InlineData("door")]
    [InlineData("pads")]
    [InlineData("pads that were saved as solid")]
    public void A_walk_goes_on_beyond_a_door_or_a_chain_of_jumps(string way)
    {
        // The walls split the field into three strips. The door leads from x = 4 straight to 16,
        // past both; the pads cross one wall each, 4 to 10 and 10 to 16.
        Walls((x, _) => x is > 6 and < 8 or > 12 and < 14);
        // The points inside the walls cut the way in three.
        Ways("field", ("StartPoint1", 2, 10), ("WayPoint1", 7, 10), ("WayPoint2", 10, 10), ("WayPoint3", 13, 10), ("WayPoint4", 17, 10));
        Table("Dungeon_Teleport", "ID,Type,Range,Model,Scale,TeleportPosition\n5,3,1,Something,10000,16 2");
        if (way != "door")
            Map("field", (Pad(1, 4, 10, next: 2) + Pad(2, 10, 16, next: 0)).Replace("True,", way == "pads" ? "True," : "False,"));
        var player = Fighter(2, 10);
        if (way == "door")
            Receive(new GS2U_TeleporterList
            {
                m_teleporterList = [new() { m_id = CharacterUtils.GenerateCode(5, ObjectType.Teleporter), m_dataID = 5,
                m_x = 4, m_y = 2 }]
            });
        Fight(0.5);
        var ends = 0;
        Assert.True(player.SetMoveTarget(new Vector2(18, 10), () => ends++));
        Fight(15);
        Assert.Equal((new Vector2(18, 10), 1), (Rounded(player.position), ends));

        // Writes a jump pad at z = 2 that throws to targetX; next is the id of the pad that
        // follows, and 0 ends the chain.
        static string Pad(int id, float x, int targetX, int next) =>
            MapText.Element("JumpTrigger", "Pad", x, 2, MapText.Number("m_id", id) + MapText.Number("m_nextTriggerID", next) + $"""
            <m_vfxPath type="String" valueType="System.String" value=""/>
            <m_targetPosition type="NonAton" valueType="Vector3">
              <x type="Atom" valueType="System.Single" value="{targetX}"/><z type="Atom" valueType="System.Single" value="2"/>
            </m_targetPosition>
            """);
    }
}
