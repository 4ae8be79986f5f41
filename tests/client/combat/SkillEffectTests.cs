/*
 * Runs one cast at a time in a client-run fight and reads what it leaves behind: health, buffs,
 * cooldowns, places, rage, light and camera. The constructor loads the dice and the tables of
 * monsters and buffs. Caster then writes the skill and action tables for the case at hand and
 * returns a fighter at (5, 5) that faces right. Wolves are placed after that, and Cast uses Slash
 * and lets time pass. Timelines count in frames, 30 to a second, so where a test stops the clock
 * decides which events have happened.
 */
using Mirad.Maths;
using VeRazov;
using Xunit;
using static Mirad.CharacterBattleAttribute;

namespace Mirad.Tests;

/// <summary>What a cast does besides hitting, where the client runs the fight. A blow takes 100 of 1000.</summary>
public sealed class SkillEffectTests : FightTest
{
    /// <summary>
    /// An area line applies to the timeline it is appended to, hence the line break at its start.
    /// Two hits at frames 5 and 15 fall at about 0.17 and 0.5 seconds.
    /// </summary>
    private const string Circle = "\narea Circle 4", TwoHits = "5 Hit\n15 Hit" + Circle;
    /// <summary>
    /// Curse carries a 7 at the end of its BuffType, the same 7 that the buff conditions below ask
    /// for. Mark can stack, so its layers count how often it was given.
    /// </summary>
    private const int Mark = 1, Curse = 2;
    private const uint Second = 1002;

    public SkillEffectTests() : base(clientRun: true)
    {
        LoadDice();
        // Both kinds have 1000 health. They differ in CanRepel, which is 0 for the rock and keeps
        // it in place when it is hit.
        Table("MonsterBase", "ID,Name,Type,Model,ModelScal,CanRepel,AttrBase\n31,wolf,0 0,1,1,1,1 1000\n32,rock,0 0,1,1,0,1 1000");
        Table("BuffBase", $"ID,BuffType,groupID,TimePara\n{Mark},0 0 0,1,60000 60000 1 9\n{Curse},0 0 7,2,60000 60000 1 1");
    }

    /// <summary>
    /// The column may name several columns if the value has as many fields, as the charged skill
    /// does. The action text fills FaceToTarget, CanTurn and AngleSpeed. Second has twice the ratio
    /// of Slash, so it takes 200 where Slash takes 100, and a wolf at 700 has suffered both.
    /// </summary>
    private LocalPlayer Caster(string timeline, string column = "AutoPrio", string value = "1", int hits = 1, string action = "1,0,0")
    {
        Table("SkillBase", $"""
            ID,SkillAction,SkillType,Target,CDPara,SkillDistance,SkillEffect,CanBreak,{column}
            {Slash},1001,0 0 1,2 0 0 9,0 500 0 1 0,0 3,1 10000 0,1,{value}
            {Second},2001,0 0 2,2 0 0 9,0 8000 0 1 0,0 3,1 20000 0,1,
            """);
        Action(1001, timeline);
        Table("SkillActionnew", $"""
            ID,SkillType,Animations,DurationTimes,FaceToTarget,CanTurn,AngleSpeed
            1001,1,"attack,1,1",{hits},{action}
            2001,1,"attack,1,1",1,1,0,0
            """);
        var player = Fighter(5, 5);
        Learn(player, Slash, Second);
        player.SetDirection(Vector3.Right);
        return player;
    }

    private void Cast(Character caster, double seconds = 1.5)
    {
        caster.UseSkill(Slash, null, 0);
        Fight(seconds);
    }

    [Theory]
    [InlineData("0 4 1000 0", 560)]   // a tenth of each of two hits on three wolves
    [InlineData("0 4 1000 2", 540)]
    [InlineData("1 4 1000 0", 510)]
    [InlineData("2 4 5000 0", 550)]
    [InlineData("3 4 1000 0", 500)]
    public void Damage_heals_the_caster(string extra, long health)
    {
        // Six strikes of 100 return 10 each, so 500 becomes 560. A last number of 2 pays for two
        // wolves per hit, 4 * 10 = 40. Kind 1 pays a single 10, kind 2 a single half of 100, and
        // kind 3 nothing.
        var player = Caster(TwoHits, "SpeEffect", extra, 2);
        for (var i = 1; i <= 3; i++) Wolf(i, 7, 3 + i);
        player.SetBattleHP(500, HPUpdateType.Normal);
        Cast(player);
        Assert.Equal(health, player.BattleHp);
    }

    [Theory]
    [InlineData("0 6 3 1000", 7)]
    [InlineData("1 6 3 1000", 6)]
    [InlineData("2 6 3 -9000", 0)]
    public void Hits_change_a_cool_down_of_their_targets(string extra, float left)
    {
        var player = Caster(TwoHits, "SpeEffect", extra, 2);
        var wolf = Wolf(1, 7, 5);
        wolf.InitSkillList([(int)Second]);
        // After the 1.5 seconds of the cast 5 of the 6.5 are left. Kind 0 adds one second for each
        // of the two hits and gives 7, kind 1 adds it once and gives 6, and minus nine seconds
        // stops at 0.
        wolf.skillComponent!.SetSkillCD(Second, 6.5f);
        Cast(player);
        Assert.Equal(left, wolf.skillComponent.GetSkillCD(Second), 0.15f);
    }

    // Condition, its value, the moment, 2 for a buff, and which.
    [Theory]
    [InlineData("0 10000 3 2 1", false, 2)]
    [InlineData("0 10000 4 2 1; 0 10000 2 2 1", false, 2)]
    [InlineData("0 10000 1 2 1", false, 1)]
    [InlineData("0 -1 0 2 1", false, 0)]
    [InlineData("8 7 5 2 1", false, 0)]
    [InlineData("8 7 5 2 1", true, 1)]
    [InlineData("9 7 0 2 1", true, 0)]
    public void A_cast_gives_buffs_at_its_moments(string entries, bool cursed, int layers)
    {
        // A value of 10000 under condition 0 is certain and -1 never comes true. Moment 3 occurs
        // at both hits and gives two layers; moments 4 and 2 give one each in the second row.
        // Condition 8 needs the curse on the target, and condition 9 fails because of it.
        var player = Caster("8 TriggerBuff\n9 TriggerSkill\n" + TwoHits, "ActivateEffect", entries, 2);
        var wolf = Wolf(1, 7, 5);
        if (cursed) BuffManager.Instance.AddLocalBuff(wolf.code, player.code, Curse);
        Cast(player);
        // A wolf without the buff counts as having zero layers.
        Assert.Equal(layers, wolf.GetBuffWithConfig(Mark)?.m_layoutNum ?? 0);
    }

    [Fact]
    public void The_end_of_a_broken_cast_gives_its_buff_too()
    {
        var player = Caster(TwoHits, "ActivateEffect", "0 10000 2 2 1", 2);
        var wolf = Wolf(1, 7, 5);
        // At 0.3 seconds, frame 9, the first hit has landed and the second at frame 15 has not.
        // Health of 900 proves that the break cancelled it, while the buff for the end of the cast
        // is still given.
        Cast(player, 0.3);
        player.BreakSkill();
        Fight(1);
        Assert.Equal((900, true), (wolf.BattleHp, wolf.GetBuffWithConfig(Mark) != null));
    }

    [Theory, InlineData("", 700), InlineData("stun", 1000), InlineData("death", 1000), InlineData("dialogue", 1000)]
    public void A_follow_up_skill_needs_an_uninterrupted_cast(string end, long health)
    {
        var player = Caster("9 Hit" + Circle, "ActivateEffect", $"0 10000 2 1 {Second}");
        var wolf = Wolf(1, 7, 5);
        // The clock stops at frame 6, before the hit at frame 9, so an interruption here costs
        // both the hit and the follow-up. Undisturbed, the wolf loses 100 and then 200.
        Cast(player, 0.2);
        if (end == "stun") player.SetHardControl(EHardControlType.Dizzy, true);
        if (end == "death") player.HandleDeadMsg(new Network.Messages.GS2U_Dead());
        if (end == "dialogue") player.BreakSkill();
        Fight(0.2);
        Assert.Equal((end == "", end == "stun"), (player.CurrentSkill != null, player.IsEntityState((uint)EntityState.HardControl)));
        // The stun is lifted before the last two seconds, which shows that the interrupted cast is
        // dropped and does not resume.
        player.SetHardControl(EHardControlType.Dizzy, false);
        Fight(2);
        Assert.Equal(health, wolf.BattleHp);
    }

    [Theory]
    [InlineData(10001, 700)]
    [InlineData(0, 900)]
    public void Another_skill_pursues_the_last_hit(int chance, long health)
    {
        // The entry reads skill, chance, pursuing skill. A chance of 10001 succeeds and Second
        // takes another 200; with 0 only the hit of 100 remains.
        Table("globalSetupText", $"Index,Param2\nPursuit_skill,{Slash} {chance} {Second}");
        var player = Caster("5 Hit\n20 ChangePoint" + Circle);
        var wolf = Wolf(1, 7, 5);
        Cast(player, 3);
        Assert.Equal(health, wolf.BattleHp);
    }

    [Theory]
    [InlineData("1 3", "", 31, 0, 10)]
    [InlineData("1 3", "", 31, 5000, 8.5f)]
    [InlineData("1 3", "", 32, 0, 7)]
    [InlineData("2 3", "", 31, 0, 4)]
    [InlineData("2 3", "\nknockback from-center 0 0.1", 31, 0, 5)]   // not past the middle
    public void A_hit_pushes_or_pulls(string displacement, string more, int kind, long resists, float x)
    {
        // A push of 3 moves the wolf from x 7 to 10. Resistance of 5000 halves it to 1.5. A pull
        // of 3 carries it past the caster at x 5 to x 4, unless the knockback is from the center,
        // where it ends.
        var player = Caster("5 Hit knocks-back" + Circle + more, "Displacement", displacement);
        var wolf = Wolf(1, 7, 5, kind: kind);
        wolf.SetBattleProp(WeiYiDK, resists);
        Cast(player);
        Assert.Equal(x, wolf.position.x, 0.05f);
    }

    [Theory]
    [InlineData(12, 2.1, true)]
    [InlineData(12, 1.9, false)]   // too soon after anybody's last rush
    [InlineData(7.5f, 2.1, false)]
    [InlineData(15, 2.1, false)]
    [InlineData(12, 2.1, false, true)]
    public void A_caster_rushes_to_a_monster_a_little_out_of_reach(float x, double pause, bool rushes, bool isWalled = false)
    {
        // The x of the lambda is the cell being asked about and hides the x of the wolf. The wall,
        // if any, stands between caster and wolf.
        Walls((x, _) => isWalled && x is > 8 and < 9);
        var player = Caster("20 Hit\nrush 0.3" + Circle);
        var wolf = Wolf(1, x, 5);
        // The moment of the last rush is static and shared by all casters, so it is set here or a
        // previous test would decide the outcome. Pauses of 2.1 and 1.9 put it 2.0 and 1.8 seconds
        // back, on either side of the limit.
        Skill.RushCD = Now.AddSeconds(-pause + 0.1);
        Cast(player);
        // A rush ends where the two bodies touch, so both radii are taken off the wolf's x. At 2.5
        // away no rush is needed, and at 10 the wolf is too far.
        Assert.Equal(rushes ? x - wolf.CollideRadius - player.CollideRadius : 5, player.position.x, 0.05f);
    }

    [Theory]
    [InlineData("1,0,0", 0, 1, 900, 1000)]
    [InlineData("1,1,0", 0, 1, 1000, 900)]
    [InlineData("1,1,90", 0, 1, 1000, 900)]
    [InlineData("1,1,1", 0, 1, 900, 1000)]   // too slowly
    [InlineData("1,1,1", -1, 0, 900, 1000)]
    public void A_cast_that_can_be_turned_strikes_the_new_way(string action, float x, float y, long ahead, long beside)
    {
        var player = Caster("25 Hit\narea Sector 4 angle 40", action: action);
        Monster[] wolves = [Wolf(1, 7, 5), Wolf(2, 5, 8)];
        Cast(player, 0.2);
        // The hit comes at frame 25, about 0.63 seconds after this turn. The second number of the
        // direction is z, so (0, 1) points at the second wolf. Speeds 0 and 90 complete the turn
        // in time; speed 1 leaves the narrow sector on the first wolf.
        player.CurrentSkill!.SetDir(new Vector2(x, y));
        Fight(1.3);
        Assert.Equal([ahead, beside], wolves.Select(wolf => wolf.BattleHp));
    }

    [Fact]
    public void A_caster_turns_to_whom_it_has_left_behind()
    {
        var player = Caster("5 Hit\n10 ChangeDir" + Circle);
        // The wolves stand ahead, beside and behind. A facing of -1 means that the third was
        // chosen at frame 10, although the first is nearer.
        Wolf(1, 6, 5);
        Wolf(2, 5, 8);
        Wolf(3, 2, 5);
        Cast(player, 0.6);
        Assert.Equal(-1, player.GetFacingDirection2d().x, 0.01f);
    }

    [Theory]
    [InlineData(0.2, 1000, 0)]
    [InlineData(0.5, 1000, 0)]   // just before the next stage
    [InlineData(0.9, 900, 1)]
    public void A_charged_skill_that_is_let_go_knows_its_stage(double held, long health, int layers)
    {
        // AccuPara and the StartReady call must agree on 3 and 600. Releases at 0.2 and 0.5
        // seconds come before 600 ms and leave the wolf unhurt and unmarked; at 0.9 the first
        // stage is reached, which condition 10 with value 1 asks for.
        var player = Caster("20 Hit" + Circle, "AccuPara,ActivateEffect", "3 600,10 1 2 2 1");
        var wolf = Wolf(1, 7, 5);
        // A body with animations begins this with its first one.
        player.skillComponent!.StartReady(Slash, 0, 3, 600);
        Cast(player, held);
        player.FinishSkill();
        Fight(1);
        Assert.Equal((health, layers), (wolf.BattleHp, wolf.GetBuffWithConfig(Mark)?.m_layoutNum ?? 0));
    }

    [Fact]
    public void Rage_grows_with_a_cast_and_with_each_hit_that_reaches_somebody()
    {
        var player = Caster(TwoHits, "RageRec", "10 4", 2);
        player.MaxRage = 100;
        player.SetBattleProp(SkillAddRage, 5000L);
        Wolf(1, 7, 5);
        Wolf(2, 7, 6);
        Cast(player);
        // The cast gives 10 and each of the two hits 4, together 18, and the bonus of 5000 adds
        // half: 27. Two wolves are struck each time, so counting per wolf would give 39.
        Assert.Equal(27u, player.CurrentRage);
    }

    [Fact]
    public void Who_was_lit_by_a_fade_is_seen_again_after_it()
    {
        CameraManager.Create();
        var player = Caster("3 PostProcess 15 0 0 0 0 1 0.2 1 1" + Circle);
        CameraManager.Instance.SetCameraTarget(player, true);
        // The layer is remembered before the cast, because the test must find the same one again
        // and not some fixed default.
        var layer = player.Layer;
        Cast(player, 0.5);
        Assert.Equal(LayerUtils.HightLightPlayer, player.Layer);
        Fight(1);
        Assert.Equal(layer, player.Layer);
    }

    [Theory]
    [InlineData(3, 7, true, true)]
    [InlineData(4, 7, false, true)]    // there is no such light
    [InlineData(3, 12, true, false)]   // nobody is hit
    public void A_blow_lights_its_caster_and_shakes_the_camera(int light, float x, bool isLit, bool shakes)
    {
        Table("Lightdata", "ID,Color,Position,Attenuation,Intensity,Disappear,Min,Max\n3,1 1 1 1,0 1 0,1,2,0.5,1,5");
        CameraManager.Create();
        var player = Caster($"5 HitLight {light}\n5 Hit\nshake Vertical 1 0.5 on-hit" + Circle);
        // The camera no longer follows the player, so a change of its height can be put down to
        // the shake.
        CameraManager.Instance.EnableCameraControl(false);
        // A wolf at x 12 is 7 away and outside the circle of 4. The light appears all the same,
        // while the shake is bound to a hit.
        Wolf(1, x, 5);
        var height = CameraManager.Instance.mainCamera!.Transform.LocalPosition.y;
        Cast(player, 0.8);
        Assert.Equal((isLit, shakes), (player.IsLightInfoValid(), CameraManager.Instance.mainCamera.Transform.LocalPosition.y != height));
    }

    [Theory]
    [InlineData("Circle 7 ahead 1", "Round", 2, 2)]
    [InlineData("Rectangle 3 ahead 1 angle 4", "Square", 2, 0.5f)]
    public void A_boss_shows_where_it_will_strike_until_its_cast_ends(string area, string shape, float width, float length)
    {
        HaveEffects("Monsters/Fx_M_Skillwarning_Round_7m", "Monsters/Fx_M_Skillwarning_Square_6X2m");
        Table("MonsterBase", "ID,Name,Type,MonsterType,Model,ModelScal,AttrBase\n31,boss,0 0,3,1,1,1 1000");
        Action(2001, $"25 Hit\narea {area}");
        Table("SkillBase", $"""
            ID,SkillAction,SkillType,Target,CDPara,SkillEffect,CanBreak,WaringTime
            {Bite},2001,0 0 2,2 0 0 9,0 0 0 1 0,1 0 0,1,800
            """);
        Fighter(5, 5);
        var boss = Wolf(1, 8, 5);
        boss.UseSkill(Bite, null, 0);
        Fight(0.3);
        // Single fails unless exactly one matching warning exists. It lies one step ahead of the
        // boss, 8 - 1 = 7. The circle of radius 7 is 14 across and doubles the 7 m effect; the
        // rectangle, 4 wide and 3 long, scales the 6 by 2 m one to 2 and 0.5.
        var warning = ZuzOzidi.VFXManager.Instance.FindAll(effect => effect.transform?.Name.Contains(shape) == true).Single().transform!;
        Assert.Equal((7, width, length), (MathF.Round(warning.Position.x), warning.LocalScale.x, warning.LocalScale.z));
        // The break comes before the hit at frame 25, so the warning has to go with the cast and
        // not with the blow.
        boss.BreakSkill();
        Fight(0.3);
        Assert.Empty(Effects(shape));
    }
}
