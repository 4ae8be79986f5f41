/*
 * Lets a fighter cast in a client-run fight and checks health, positions, the clock's scale and
 * the effects left afterwards. Caster writes the skill row, the timeline and the action row before
 * it enters the player, so a test varies only the timeline text, the action columns and the number
 * of hits. Wolves are placed after that, and their health tells how many blows have landed: 700
 * means three. Some tests set FrameSeconds first, to show that long frames neither lose hits nor
 * carry bodies and missiles through each other.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>The ways in which a skill reaches its targets, and what a hit does to their bodies. A blow takes 100 of 1000.</summary>
public sealed class BlowTests : FightTest
{
    public BlowTests() : base(clientRun: true)
    {
        LoadDice();
        Write("resources/Prefabs/VFX/bolt.tree.xml", "<BoxCollider size=\"1 1 1\"/>");
        Write("resources/Prefabs/VFX/flare.tree.xml", "<VFXLayerEffect><VFXLayerBase m_fEndTime=\"2\"/></VFXLayerEffect>");
        // The box is centred 3 ahead and is 4 long, so it covers 1 to 5 units in front of the
        // effect and half a unit to either side.
        Write("resources/Prefabs/VFX/wave.tree.xml", """
            <Node>
              <BoxCollider name="anim" center="0 0 3" size="1 1 4"/>
              <ParticleSystem name="Foam" looping="0" duration="3" rate="0" burst="1" lifetime="1"/>
            </Node>
            """);
        Write("resources/Prefabs/PlaceHolder/PlaceHolder_VFXffect.tree.xml", "<Node/>");
        Write("resources/Prefabs/Something.tree.xml", "<Node/>");
        // Refresh comes after the last prefab has been written; a test that adds a prefab of its
        // own calls it again.
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow,Semidiameter\n1,Something,Something,0.5");
        // The two kinds differ in their death effect: 999 gets a row in one test below, while none
        // is written here for 5.
        Table("MonsterBase", """
            ID,Name,Type,Model,ModelScal,DieEffect,CanRepel,AttrBase
            31,wolf,0 0,1,1,999,1,1 1000
            32,shade,0 0,1,1,5,1,1 1000
            """);
    }

    /// <summary>
    /// The columns and values must match in number and order, since they are pasted into one header
    /// and one row. The number of hits is used twice: as that many shares of 10000 in the skill
    /// row, and as DurationTimes in the action row. The player stands at (2, 2) and is turned
    /// towards greater x, so a wolf at (6, 2) is 4 units straight ahead.
    /// </summary>
    private LocalPlayer Caster(string timeline, string columns, string values, int hits = 1)
    {
        Skills($"1001,1001,0 0 1,2 0 0 3,0 500 0 1 0,0 12,1 10000 0,{string.Join(' ', Enumerable.Repeat(10000, hits))},1,1,,");
        Action(1001, timeline);
        Table("SkillActionnew", $"ID,Animations,DurationTimes,FaceToTarget,CanMove,{columns}\n1001,\"attack,1,1\",{hits},1,0,{values}");
        var player = Fighter();
        player.SetDirection(Vector3.Right);
        return player;
    }

    /// <summary>
    /// Value lists have to keep this order: "2,1,0,bolt,1,5,1,1,0" means mode 0, effect bolt, scale
    /// 1 and speed 5. The theory below supplies the first three as one string.
    /// </summary>
    private const string Missile = "SkillType,SkillTypeEx,MissileSfxMode,MissileSfx,MissileSfxScale,MissileSpeed,Angle,Range,DynamicParam1";

    /// <summary>
    /// The wolves stand 4 and 7 units ahead and one off to the side. In the Circle row each wolf
    /// gets a missile of its own; the one meant for the second also strikes the first, which is
    /// left with 800. At speed 30 and frames of 0.3 seconds a missile covers 9 units in one frame,
    /// past both wolves ahead, so hits must be found along the way and not only where the frame
    /// ends.
    /// </summary>
    [Theory]
    [InlineData("2,1,0", "Rectangle", 900, 1000, 1000)]   // ends in the first
    [InlineData("2,1,1", "Rectangle", 900, 900, 1000)]    // pierces
    [InlineData("2,2,1", "Circle", 800, 900, 900)]     // one after each, and the second passes through the first wolf
    [InlineData("2,1,0", "Rectangle", 900, 1000, 1000, 30, 0.3f)]   // is there within a frame
    [InlineData("2,1,1", "Rectangle", 900, 900, 1000, 30, 0.3f)]
    public void A_missile_hits_whom_it_meets(string kind, string area, long near, long behind, long aside, int speed = 5, float frame = 0.1f)
    {
        FrameSeconds = frame;
        var player = Caster($"3 Missile 0\narea {area} 10 angle 1", Missile, $"{kind},bolt,1,{speed},1,1,0");
        Monster[] wolves = [Wolf(1, 6, 2), Wolf(2, 9, 2), Wolf(3, 6, 8)];
        player.UseSkill(Slash, null, 0);
        Fight(0.4);
        // Nothing is hurt yet, because the damage comes with the missile's arrival and not with
        // its launch.
        Assert.Equal(1000, wolves[0].BattleHp);
        Fight(3);
        Assert.Equal([near, behind, aside], wolves.Select(wolf => wolf.BattleHp));
        Assert.True(player.IsEntityState((uint)EntityState.Idle));
    }

    [Theory]
    [InlineData("bolt")]
    [InlineData("flare")]   // its layers end after two seconds
    public void A_missile_hangs_in_the_air_until_a_boss_has_entered(string missile)
    {
        var player = Caster("3 Missile 0\narea Rectangle 10 angle 1", Missile, $"2,1,0,{missile},1,5,1,1,0");
        var wolf = Wolf(1, 9, 2);
        player.UseSkill(Slash, null, 0);
        Fight(0.7);
        // The hold lasts three seconds, longer than the two after which the layers of flare end,
        // so the missile must outlive its own effect.
        Scene.FightHold.Set(Holder.Entrance, true);
        Fight(3);
        Assert.Equal(1000, wolf.BattleHp);
        Scene.FightHold.Set(Holder.Entrance, false);
        // At speed 5 the held time alone would have carried the missile 15 units, past the wolf 7
        // units away. That it hasn't struck shortly after the release shows that it goes on from
        // where it hung.
        Fight(0.3);
        Assert.Equal(1000, wolf.BattleHp);
        Fight(1.5);
        Assert.Equal(900, wolf.BattleHp);
    }

    [Fact]
    public void Nobody_is_pushed_out_of_a_jump()
    {
        Table("SkillBase", "ID,SkillAction,SkillType,Target,CDPara,SkillEffect,DamageArray,Displacement\n"
            + $"{Bite},2001,0 0 1,2 0 0 1,0 0 0 1 0,1 10000 0,10000,1 3");
        Action(2001, "8 Hit knocks-back\narea Circle 6");
        var player = Fighter();
        var wolf = Wolf(1, 2, 4);
        Requests<U2GS_FlyMoveTo>();
        wolf.UseSkill(Bite, [player.code], 0);
        player.JumpTo(new Vector3(10, 0, 2));
        Fight(0.6);
        // The bite must really have landed, or the missing request for a push would prove nothing.
        Assert.True(player.BattleHp < 1000);
        Assert.Empty(Requests<U2GS_FlyMoveTo>());
        Fight(2);
        Assert.Equal(new Vector2(10, 2), player.position2d);
    }

    [Fact]
    public void A_tracking_missile_follows_only_those_who_are_still_in_reach()
    {
        var player = Caster("8 Missile 0\narea Circle 6", Missile, "2,2,0,bolt,1,5,1,1,0");
        Monster[] wolves = [Wolf(1, 5, 2), Wolf(2, 6, 3)];
        player.UseSkill(Slash, [.. wolves.Select(wolf => wolf.code)], 0);
        Fight(0.1);
        // Both wolves were named as targets, but the second is now 12 units from the caster,
        // outside the area of 6.
        wolves[1].SetPosition(new Vector3(14, 0, 2), true);
        Fight(4);
        Assert.Equal([900, 1000], wolves.Select(wolf => wolf.BattleHp));
    }

    /// <summary>
    /// Both rows end after three blows although the skill has shares for 4 or 10, so the flight
    /// sets the number and not the table. Ten units each way at speed 5 take four seconds, and the
    /// stay comes on top, so seven seconds are enough for the whole way.
    /// </summary>
    [Theory]
    [InlineData(1000, 4)]
    [InlineData(0, 10, 0.03f)]   // turns back at once
    public void A_missile_that_returns_strikes_on_both_ways_and_while_it_stays(int stay, int hits, float frame = 0.1f)
    {
        FrameSeconds = frame;
        var player = Caster("3 Missile 0\narea Rectangle 10 angle 1", Missile, $"2,3,0,bolt,1,5,1,1,{stay}", hits);
        var wolf = Wolf(1, 10, 2);
        player.UseSkill(Slash, null, 0);
        Fight(7);
        Assert.Equal(700, wolf.BattleHp);
        Assert.True(player.IsEntityState((uint)EntityState.Idle));
    }

    [Theory]
    [InlineData("")]
    [InlineData("\nspeed 0 0 1 2")]  // starts from rest
    public void A_missile_on_a_curve_passes_by_who_stands_in_the_straight_way(string speed)
    {
        Write("AnimCurves/CurvesBin.bin", Sample.CurveStoreFile.FromText("curves.txt",
            "curve Swerve Bezier\nnode 0 0 0\nnode 5 0 2\nnode 5 0 6\nnode 0 0 8" + speed));
        Curves3D.CurvesPlayer.Create();
        var player = Caster("3 Missile 0\narea Rectangle 8 angle 1", Missile + ",MissileCurve", "2,1,0,bolt,1,5,1,1,0,Swerve");
        player.SetPosition(new Vector3(2, 0, 10), true);
        Monster[] wolves = [Wolf(1, 6, 10), Wolf(2, 10, 10)];
        player.UseSkill(Slash, null, 0);
        Fight(6);
        Assert.Equal([1000, 900], wolves.Select(wolf => wolf.BattleHp));
    }

    [Fact]
    public void The_box_of_an_effect_hits_each_once()
    {
        var player = Caster("3 PlayVFX 0\narea Circle 10", "SkillType,VfxsName,VfxsScal,VfxsSlots,VfxBind", "3,wave,1,slot_origin,0");
        // The caster stands at x 2, so the box covers x 3 to 7. Wolves at 4 and 6.5 are inside it,
        // the one at 9 is not. Those inside lose 100 once, although the box stays over them.
        Monster[] wolves = [Wolf(1, 4, 2), Wolf(2, 6.5f, 2), Wolf(3, 9, 2)];
        player.UseSkill(Slash, [.. wolves.Select(wolf => wolf.code)], 0);
        Fight(0.9);
        Assert.Equal([900, 900, 1000], wolves.Select(wolf => wolf.BattleHp));

        // The box goes on after the caster's part is over.
        Fight(1);
        wolves[2].SetPosition(new Vector3(5, 0, 2), true);
        Fight(0.3);
        Assert.Equal((900, null), (wolves[2].BattleHp, player.CurrentSkill));
    }

    /// <summary>
    /// Each row fills only the columns of its own kind of launch and leaves the others empty. Here
    /// the wolf is the caster and the player the target, because the effects hidden are those of a
    /// monster.
    /// </summary>
    [Theory]
    [InlineData("PlayVFX", "3,wave,1,slot_origin,0,,,,,,")]
    [InlineData("Missile", "2,,,,,bolt,1,5,,1,1")]
    public void The_boxes_of_effects_that_are_not_shown_strike_too(string launch, string effects)
    {
        Action(2001, $"3 {launch} 0\narea Circle 10");
        Table("SkillActionnew", "ID,Animations,DurationTimes,FaceToTarget,SkillType,VfxsName,VfxsScal,VfxsSlots,VfxBind,MissileSfx,"
            + $"MissileSfxScale,MissileSpeed,MissileSfxMode,Angle,Range\n2001,\"attack,1,1\",1,1,{effects}");
        var player = Fighter();
        var wolf = Wolf(1, 6, 2);
        wolf.SetBattleProp(CharacterBattleAttribute.HitValue, 100L);
        wolf.vfxLOD = VFXLODLevel.Hide;
        wolf.UseSkill(Bite, [player.code], 0);
        Fight(1);
        Assert.Null(VFXManager.Instance.Find(IsDrawn));
        Fight(3);
        Assert.True(player.BattleHp < 1000);
        // A cast whose effects are hidden must still come to its end and leave the cache, just as
        // a visible one does.
        Assert.Empty(wolf.skillComponent!.SkillCache.Skills);

        // An effect without a game object counts as not drawn, and so does one whose object is on
        // the hidden layer.
        static bool IsDrawn(VFXBase effect) => effect.gameObject is { } root && root.Layer != LayerUtils.Hide;
    }

    [Theory, InlineData(1000), InlineData(100)]   // the first dies of it
    public void Lightning_joins_those_whom_it_strikes(long health)
    {
        var player = Caster("3 Hit\narea Circle 10", "SkillType,SkillTypeEx,MissileSfx,MissileSfxScale,MissileSfxSlots", "1,6,bolt,1,slot_hit");
        Monster[] wolves = [Wolf(1, 5, 2), Wolf(2, 5, 6)];
        wolves[0].SetBattleHP(health, HPUpdateType.Normal);
        player.UseSkill(Slash, null, 0);
        Fight(0.4);
        Assert.Equal([health - 100, 900], wolves.Select(wolf => wolf.BattleHp));
        // The z scale of a line is its length: 3 from the caster at (2, 2) to the first wolf at
        // (5, 2), then 4 on to the second at (5, 6). The chain keeps both lines even when the
        // first wolf dies of the blow.
        Assert.Equal([3, 4],
            player.CurrentSkill!.VFXs.Select(line => MathF.Round(VFXManager.Instance.Get(line.m_vfxID)!.transform!.LocalScale.z, 2)));
    }

    /// <summary>
    /// The leap is 6 units long and starts at x 2. With CheckEnemyCollide 0 it ends at 8, beyond
    /// the wolf at 6.5; with 2 it ends near 5. The last row takes frames of 0.3 seconds, in which
    /// one step is long enough to skip the body if only end points were compared.
    /// </summary>
    [Theory]
    [InlineData(0, 8)]
    [InlineData(2, 5)]
    [InlineData(2, 5, 0.3f)]
    public void A_leap_that_checks_collisions_stops_before_its_target(int minds, float x, float frame = 0.1f)
    {
        FrameSeconds = frame;
        var player = Caster("move 0 0 0.5 6 1 6\n28 Hit\narea Circle 4", "SkillType,CheckEnemyCollide", $"1,{minds}");
        var wolf = Wolf(1, 6.5f, 2);
        player.UseSkill(Slash, null, 0);
        Fight(0.9);
        var landed = player.position.x;
        Assert.InRange(landed, x - 0.5f, x + 0.5f);
        Fight(0.6);
        Assert.Equal(landed, player.position.x, 0.01f);
        Assert.True(player.GetDistance2d(wolf.position) >= player.CollideRadius + wolf.CollideRadius);
    }

    /// <summary>
    /// The first hit is due after 200 thousandths of a second and the others 100 apart, so the
    /// seventh comes at 0.8 seconds. A frame of 0.3 seconds can contain three of them, and none may
    /// be lost: seven blows leave 300.
    /// </summary>
    [Theory, InlineData(0.1f), InlineData(0.3f)]
    public void Timed_hits_all_come_before_the_cast_ends(float frame)
    {
        FrameSeconds = frame;
        var player = Caster("timed 200 100\narea Circle 9", "SkillType", "1", 7);
        var wolf = Wolf(1, 4, 2);
        player.UseSkill(Slash, null, 0);
        Fight(3);
        Assert.Equal((300, null), (wolf.BattleHp, player.CurrentSkill));
    }

    [Fact]
    public void A_caster_is_free_after_its_swing_while_its_area_strikes_on()
    {
        var player = Caster("length 105\ntimed 500 1000\narea Circle 9", "SkillType", "1", 3);
        var wolf = Wolf(1, 4, 2);
        player.UseSkill(Slash, null, 0);
        // The hits are due at 0.5, 1.5 and 2.5 seconds. At 1.2 one has landed and the caster is
        // already idle; the remaining two still come by 3.7.
        Fight(1.2);
        Assert.Equal((900, true), (wolf.BattleHp, player.IsEntityState((uint)EntityState.Idle)));
        Fight(2.5);
        Assert.Equal(700, wolf.BattleHp);
    }

    [Fact]
    public void A_push_belongs_to_its_own_hit()
    {
        var player = Caster("3 Hit\n18 Hit\narea Circle 9\nknockback 2 0\nknockback 0 0", "SkillType", "1", 2);
        var wolf = Wolf(1, 4, 2);
        player.UseSkill(Slash, null, 0);
        Fight(1.5);
        // Only the first hit pushes, by 2 from x 4 to 6. The wolf would stand at 8 if the second
        // hit pushed as well, and short of 6 if the second hit's zero had cut the first push off.
        Assert.Equal((800, 6), (wolf.BattleHp, MathF.Round(wolf.position.x, 2)));
    }

    [Fact]
    public void A_push_ends_at_a_wall()
    {
        // Each of the 40 rows has its wall at column 12. Without it a push of 6 would take the
        // wolf from x 4 to 10.
        Ground("field", [.. Enumerable.Repeat(new string('.', 12) + '#' + new string('.', 27), 40)]);
        var player = Caster("3 Hit\narea Circle 9\nknockback 6 0", "SkillType", "1");
        var wolf = Wolf(1, 4, 2);
        player.UseSkill(Slash, null, 0);
        Fight(1.5);
        Assert.InRange(wolf.position.x, 5, 6);
    }

    [Fact]
    public void A_frozen_game_goes_on_by_the_players_time()
    {
        var player = Caster("freeze\n3 FrameFreeze 1\n12 FrameFreeze 0\n14 Hit\narea Circle 4", "SkillType", "1");
        player.UseSkill(Slash, null, 0);
        for (var i = 0; i < 5 && Clock.Scale != 0; i++) Fight(0.1);
        Assert.Equal(0, Clock.Scale);
        // The event that would end it never comes while the cast stands still.
        for (var i = 0; i < 30; i++)
        {
            // With the clock's scale at 0 no scaled time passes, so the state machine is given 0.
            // Only Step moves on, and the freeze has to end by that unscaled time.
            StateMachine.Instance.Update(0);
            Step();
        }
        Assert.Equal(1, Clock.Scale);
    }

    [Fact]
    public void Of_two_events_in_one_frame_the_later_decides()
    {
        // Both events fall within one frame of 0.1 seconds. The scale must be 1 after each frame;
        // 0.1 would mean that the earlier event had the last word.
        var player = Caster("4 TimeScale 0.1\n5 TimeScale 1\n20 Hit\narea Circle 4", "SkillType", "1");
        player.UseSkill(Slash, null, 0);
        for (var i = 0; i < 5; i++)
        {
            Fight(0.1);
            Assert.Equal(1, Clock.Scale);
        }
    }

    [Fact]
    public void The_hit_stop_of_the_last_blow_does_not_end_its_slow_motion()
    {
        var player = Caster("freeze\n3 FrameFreeze 1\n12 FrameFreeze 0\n14 Hit\narea Circle 4", "SkillType", "1");
        player.UseSkill(Slash, null, 0);
        for (var i = 0; i < 5 && Clock.Scale != 0; i++) Fight(0.1);
        // The slow motion starts while the freeze still holds the clock. It runs at 0.25 for 1.5
        // seconds, so after one second the scale must be 0.25, even though the cast and its freeze
        // are over by then.
        Scene.CameraScaleEffect(Wolf(1, 4, 2), "1,0.25,1.5,0,0,0");
        Fight(1);
        Assert.Equal((0.25f, null), (Clock.Scale, player.CurrentSkill));
        Fight(0.5);
        Assert.Equal(1, Clock.Scale);
    }

    [Fact]
    public void A_damaged_timeline_is_logged_once_and_its_casts_end()
    {
        var file = $"{PathUtils.STREAMINGASSETS_PATH}/SkillConfig/1001.bin";
        // Cutting the file to 14 bytes leaves a beginning that can be opened but not read to its
        // end. The skill is cast twice below: both casts must end in idle, with a single error
        // logged between them.
        System.IO.File.WriteAllBytes(file, System.IO.File.ReadAllBytes(file)[..14]);
        var player = Fighter();
        var wolf = Wolf(1, 4, 2);
        for (var i = 0; i < 2; i++)
        {
            player.UseSkill(Slash, null, 0);
            Fight(2);
            Assert.True(player.IsEntityState((uint)EntityState.Idle));
        }
        Assert.Single(Errors, error => error.Contains("1001.bin is damaged"));
        Errors.Clear();
        Assert.Equal(1000, wolf.BattleHp);
    }

    [Fact]
    public void Death_effects_are_shown_even_where_other_effects_are_left_out()
    {
        Write("resources/Prefabs/VFX/ashes.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("DieEffect", "ID,DieAnimation,DieVFX,DeadVFXDelay\n999,dead,ashes,2");
        var player = Fighter();
        // A second wolf stays alive far off, so the death of the first doesn't leave the fight
        // without monsters.
        Wolf(2, 12, 12);
        var wolf = Wolf(1, 4, 2);
        wolf.vfxLOD = VFXLODLevel.Hide;
        CombatUtils.TriggerDead(wolf, player);
        Fight(0.5);
        Assert.Single(Effects("ashes"));
        // The delay in the row is 2 seconds, so the effect is there after half a second and gone
        // after three and a half.
        Fight(3);
        Assert.Empty(Effects("ashes"));
    }

    [Fact]
    public void A_monster_without_a_death_type_is_still_removed()
    {
        var player = Fighter();
        Wolf(2, 12, 12);
        // Kind 32 names death effect 5, which has no row here; its removal must not depend on
        // finding one.
        var shade = Wolf(1, 4, 2, kind: 32);
        CombatUtils.TriggerDead(shade, player);
        Fight(0.5);
        Assert.Null(Scene.FindEntity(MonsterCode(1)));
    }
}
