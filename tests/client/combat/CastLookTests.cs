/*
 * Checks what casts and buffs put on the screen while the client runs the fight: blurs, layers,
 * body sizes, effects and warnings. A test first writes its tables, timelines and prefabs, then
 * creates the fighters, often through Caster, which also sets up the cameras. It then starts a
 * skill or buff, lets time pass with Fight and compares what is shown along the way and at the
 * end. Slash plays action 1001 and Bite plays action 2001, so rewriting those actions is what
 * gives a cast its look.
 */
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using VisualEffect;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>What casts and buffs show, and that it ends with them.</summary>
public sealed class CastLookTests : FightTest
{
    /// <summary>
    /// The constructor registers this path as an effect and one test writes a prefab to it. The
    /// tests find the warning again by the "Square" in its name.
    /// </summary>
    private const string Lane = "Monsters/Fx_M_Skillwarning_Square_6X2m";

    public CastLookTests() : base(clientRun: true)
    {
        LoadDice();
        HaveEffects("trail", "glow", "spark", Lane);
    }

    /// <summary>
    /// The columns and values extend the five fixed columns of the row for action 1001, so they
    /// must match in number. The values may also go on with a line break and a whole second row, as
    /// in the test of a caster that stays larger for good.
    /// </summary>
    private LocalPlayer Caster(string timeline, string columns = "CanMove", string values = "0")
    {
        Action(1001, timeline + "\narea Circle 4");
        Table("SkillActionnew", $"ID,SkillType,Animations,DurationTimes,FaceToTarget,{columns}\n1001,1,\"attack,1,1\",1,1,{values}");
        CameraManager.Create();
        var player = Fighter(5, 5);
        Scene.SceneModelLod = Scene.SceneVFXLod = SceneModelL0D.LOD0;
        CameraManager.Instance.SetCameraTarget(player, true);
        // IsOn asks this manager, so it gets its camera before a skill can switch a blur on.
        VisualEffectManager.Instance.Init(new GameObject("Eye").Add<Camera>());
        return player;
    }

    /// <summary>
    /// The number of the enum member is the one that a PostProcess line names, so the 5 in the
    /// timelines below is RadiaBlur.
    /// </summary>
    private static bool IsOn(CVisualEffectType effect) => VisualEffectManager.Instance.IsEffectComponentEnabled((int)effect);

    /// <summary>
    /// The break comes at 0.4 s, after the start at frame 3 and before the line at frame 25 that
    /// would end the blur, so the break itself has to remove it. RadiaBlur needs five numbers here:
    /// with four, nothing is shown in the first place.
    /// </summary>
    [Theory]
    [InlineData(CVisualEffectType.MotionBlur, "0.8", true)]
    [InlineData(CVisualEffectType.RadiaBlur, "0.5 0.5 0 1 10", true)]
    [InlineData(CVisualEffectType.RadiaBlur, "0.5 0.5 0 1", false)]
    public void A_blur_ends_with_a_cast_that_is_broken(CVisualEffectType blur, string values, bool shown)
    {
        var player = Caster($"3 PostProcess {(int)blur} {values}\n25 PostProcess ends {(int)blur}");
        player.UseSkill(Slash, null, 0);
        Fight(0.4);
        Assert.Equal(shown, IsOn(blur));
        player.BreakSkill();
        Assert.False(IsOn(blur));
    }

    /// <summary>
    /// At 0.5 s the line at frame 3 has run and the one at frame 25 has not. The size is read half
    /// a second after the break, not at once as with the blurs.
    /// </summary>
    [Fact]
    public void A_caster_that_has_grown_shrinks_again_when_its_cast_is_broken()
    {
        var player = Caster("3 BodyScale 2\n25 BodyScale 1");
        player.UseSkill(Slash, null, 0);
        Fight(0.5);
        Assert.Equal(2, player.BodyScale);
        player.BreakSkill();
        Fight(0.5);
        Assert.Equal(1, player.BodyScale);
    }

    /// <summary>
    /// Nothing in the first timeline takes the size back, so 2 must outlive the cast; the null
    /// skill in the comparison shows that the cast is over. The BodyScale 1 in the second skill's
    /// timeline is what undoes it.
    /// </summary>
    [Fact]
    public void A_caster_that_a_skill_makes_larger_for_good_stays_so_until_another_skill()
    {
        const uint Shrink = 1002;
        Skills($"""
            {Slash},1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            {Shrink},2001,0 0 2,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            """);
        Action(2001, "3 BodyScale 1\narea Circle 4");
        var player = Caster("3 BodyScale 2", values: "0\n2001,1,\"attack,1,1\",1,1,0");
        Learn(player, Slash, Shrink);
        foreach (var (skill, size) in new[] { (Slash, 2f), (Shrink, 1f) })
        {
            player.UseSkill(skill, null, 0);
            Fight(2);
            Assert.Equal((null, size), (player.CurrentSkill, player.BodyScale));
        }
    }

    /// <summary>Each attack of the player sets off a passive skill with the same timeline.</summary>
    private LocalPlayer CasterOfTwo(string timeline)
    {
        // Both skills play action 1001, so one timeline serves the two casts. The passive's
        // cool-down of 9000 ms keeps it from being set off again within these tests.
        Skills("""
            1001,1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            3001,1001,0 0 3,2 0 0 3,0 9000 0 1 0,0 3,2 10000 0,10000,1,1,,1 10000
            """);
        var player = Caster(timeline);
        Learn(player, Slash, 3001);
        return player;
    }

    /// <summary>
    /// If the second cast took the highlight layer for the one to return to, the player would stay
    /// on it, so the layer is noted before the first cast. The count of 2 makes sure that the casts
    /// do overlap.
    /// </summary>
    [Fact]
    public void Who_is_lit_by_two_casts_is_seen_again_after_both()
    {
        var player = CasterOfTwo("3 PostProcess 15 0 0 0 0 1 0.2 1 1");
        var layer = player.Layer;
        player.UseSkill(Slash, null, 0);
        Fight(0.7);
        Assert.Equal((LayerUtils.HightLightPlayer, 2), (player.Layer, player.skillComponent!.SkillCache.Skills.Count));
        Fight(2);
        Assert.Equal(layer, player.Layer);
    }

    /// <summary>
    /// The passive cast starts later, so it reaches frame 25 later. At 1 s the first cast has ended
    /// its blur but the second still needs it; at 1.3 s both are past that frame.
    /// </summary>
    [Fact]
    public void A_blur_that_two_casts_need_lasts_until_the_second_has_ended()
    {
        var player = CasterOfTwo("3 PostProcess 5 0.5 0.5 0 1 10\n25 PostProcess ends 5");
        player.UseSkill(Slash, null, 0);
        Fight(1);
        Assert.True(IsOn(CVisualEffectType.RadiaBlur));
        Fight(0.3);
        Assert.False(IsOn(CVisualEffectType.RadiaBlur));
    }

    /// <summary>
    /// CameraScaleEffect is called at 0.3 s, while the blur is on. Without it the line at frame 12
    /// would end the blur before the check at 1 s. It may outlast the cast, but must be gone at 5
    /// s.
    /// </summary>
    [Fact]
    public void The_blur_of_a_last_blow_outlasts_the_cast_that_struck_it()
    {
        var player = Caster("3 PostProcess 5 0.5 0.5 0 1 10\n12 PostProcess ends 5");
        var wolf = Wolf(1, 7, 5);
        player.UseSkill(Slash, null, 0);
        Fight(0.3);
        Scene.CameraScaleEffect(wolf, "0.5,1,2,0.1,0.3,1");
        Fight(0.7);
        Assert.True(IsOn(CVisualEffectType.RadiaBlur));
        Fight(4);
        Assert.False(IsOn(CVisualEffectType.RadiaBlur));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_rush_has_the_trail_of_its_career_and_a_blur_until_it_ends(bool broken)
    {
        // The setting pairs a career with an effect: this fighter gets the trail from the pair for
        // 1, and glow belongs to another career.
        Table("globalSetupText", "Index,Param\nSkilltuowei,\"{1,trail}|{2,glow}\"");
        var player = Caster("25 Hit\nrush 0.5");
        Wolf(1, 12, 5);
        Skill.RushCD = Now.AddMinutes(-1);
        player.UseSkill(Slash, null, 0);
        Fight(0.3);
        // Effects gives positions, so this also shows that the trail is where the player is in
        // mid-rush.
        Assert.Equal((player.position, true), (Assert.Single(Effects("trail")), IsOn(CVisualEffectType.RadiaBlur)));
        // Unbroken, the rush of 0.5 s ends by itself before the check at 0.7 s.
        if (broken) player.BreakSkill();
        Fight(0.4);
        Assert.Equal((0, 0, false), (Effects("trail").Count, Effects("glow").Count, IsOn(CVisualEffectType.RadiaBlur)));
    }

    /// <summary>
    /// The effect is counted at 0.7 s and again at 1.7 s, when the cast is over. StopVFX at frame 9
    /// removes it before the first count. The leftBehind value goes into VfxDestoryForSelf: with 0
    /// the end of the cast removes the effect, with 1 it is still there at the second count.
    /// </summary>
    [Theory]
    [InlineData("", 0, 1, 0)]
    [InlineData("\n9 StopVFX 0", 0, 0, 0)]
    [InlineData("", 1, 1, 1)]   // is left to play out
    public void An_effect_lasts_until_it_is_stopped_or_its_cast_ends(string stop, int leftBehind, int during, int after)
    {
        Write("resources/Prefabs/VFX/glow.tree.xml", "<ParticleSystem/>");
        PackagedResources.Refresh();
        var player = Caster("3 PlayVFX 0" + stop, "VfxsName,VfxsScal,VfxsSlots,VfxBind,VfxDestoryForSelf", $"glow,1,slot_origin,1,{leftBehind}");
        player.UseSkill(Slash, null, 0);
        Fight(0.7);
        Assert.Equal(during, Effects("glow").Count);
        Fight(1);
        Assert.Equal(after, Effects("glow").Count);
    }

    /// <summary>
    /// VfxDestoryForSelf is 1, so the end of a cast would not clear an effect away. A wolf whose
    /// effects are hidden must therefore add nothing lasting to the manager's count, here over
    /// three casts.
    /// </summary>
    [Fact]
    public void In_a_crowd_no_empty_effects_are_left_behind()
    {
        Action(2001, "3 PlayVFX 0\narea Circle 4");
        Table("SkillActionnew", "ID,SkillType,Animations,DurationTimes,FaceToTarget,VfxsName,VfxsScal,VfxsSlots,VfxBind,VfxDestoryForSelf\n"
            + "2001,1,\"attack,1,1\",1,1,glow,1,slot_origin,1,1");
        var player = Fighter(5, 5);
        var wolf = Wolf(1, 7, 5);
        wolf.vfxLOD = VFXLODLevel.Hide;
        for (var cast = 0; cast < 3; cast++)
        {
            wolf.UseSkill(Bite, [player.code], 0);
            Fight(3);
        }
        Assert.Equal(0, VFXManager.Instance.ActiveCount);
    }

    /// <summary>
    /// The effect starts at frame 5, within the highlight of frames 3 to 12, and so begins on the
    /// highlight layer. Once the highlight is over it has to be on a layer that the main camera
    /// draws, or it would vanish.
    /// </summary>
    [Fact]
    public void What_a_highlighted_caster_starts_is_seen_after_the_highlight()
    {
        var player = Caster("3 PostProcess 15 0 0 0 0 0.8 0.1 0.2 1\n5 PlayVFX 0\n12 PostProcess ends 15",
            "VfxsName,VfxsScal,VfxsSlots,VfxBind", "glow,1,slot_origin,0");
        player.UseSkill(Slash, null, 0);
        Fight(0.3);
        Assert.Equal(LayerUtils.HightLightPlayer, Glow().Layer);
        Fight(0.4);
        // The shift binds before the and, so this picks the bit of the effect's layer out of the
        // mask.
        Assert.NotEqual(0, CameraManager.Instance.mainCamera!.CullingMask & 1 << Glow().Layer);

        static GameObject Glow() => VFXManager.Instance.FindAll(effect => effect.transform!.Name.Contains("glow")).Single().gameObject!;
    }

    [Fact]
    public void A_boss_shows_the_lane_of_its_missile()
    {
        Table("MonsterBase", "ID,Name,Type,MonsterType,Model,ModelScal,AttrBase\n31,boss,0 0,3,1,1,1 1000");
        Table("SkillBase", $"ID,SkillAction,SkillType,Target,CDPara,SkillEffect,WaringTime\n{Bite},2001,0 0 2,2 0 0 9,0 0 0 1 0,1 0 0,500");
        Action(2001, "25 Missile 0\narea Rectangle 9 angle 1");
        Table("SkillActionnew", "ID,SkillType,Animations,FaceToTarget,Angle,Range,MissileSfxScale\n2001,2,\"attack,1,1\",1,1,12,2");
        var player = Fighter(5, 5);
        var boss = Wolf(1, 12, 5);
        boss.UseSkill(Bite, [player.code], 0);
        Fight(0.3);
        var warning = VFXManager.Instance.FindAll(effect => effect.transform!.Name.Contains("Square")).Single();
        Assert.Equal((boss.position, new Vector3(2, 1, 2), 2), (warning.transform!.Position, warning.transform.LocalScale, warning.SpeedScale));
        // From the boss at x 12 to the player at x 5 the way leads along minus x, so the lane
        // points at the target.
        Assert.Equal(-1, warning.transform.Forward.x, 0.01f);
    }

    /// <summary>
    /// The warning's clip lasts 1 s. The fight is held from 0.4 s for 3 s, so at 3.8 s only 0.8 s
    /// of it have counted and the warning must still be there. One more second takes it past its
    /// end.
    /// </summary>
    [Fact]
    public void The_warning_of_a_boss_stays_as_long_as_its_blow_waits()
    {
        Write($"resources/Prefabs/VFX/{Lane}.tree.xml", """
            <Node><c.Animation><Clip name="warn" wrap="Once"><K v="scale" k="0:1 0.9:2 1:1"/></Clip></c.Animation></Node>
            """);
        PackagedResources.Refresh();
        Table("MonsterBase", "ID,Name,Type,MonsterType,Model,ModelScal,AttrBase\n31,boss,0 0,3,1,1,1 1000");
        Table("SkillBase", $"ID,SkillAction,SkillType,Target,CDPara,SkillEffect,WaringTime\n{Bite},2001,0 0 2,2 0 0 9,0 0 0 1 0,1 0 0,1000");
        Action(2001, "35 Hit\narea Rectangle 9 angle 1");
        var player = Fighter(5, 5);
        Wolf(1, 12, 5).UseSkill(Bite, [player.code], 0);
        Fight(0.4);
        Scene.FightHold.Set(Holder.Entrance, true);
        Fight(3);
        Scene.FightHold.Set(Holder.Entrance, false);
        Fight(0.4);
        Assert.Single(Effects("Square"));
        Fight(1);
        Assert.Empty(Effects("Square"));
    }

    [Fact]
    public void A_swing_waits_as_long_as_its_blow()
    {
        // The clip of 2 s tells the cases apart: with the hold it has run for about 1 s at the
        // end, without it it would have run out.
        Write("resources/Prefabs/Something.tree.xml", """<Animation><Clip name="attack" wrap="Once"><K v="scale" k="0:1 2:2"/></Clip></Animation>""");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow,Semidiameter\n1,Something,Something,0.5");
        Fighter(5, 5);
        var wolf = Wolf(1, 7, 5);
        wolf.UseSkill(Bite, null, 0);
        Fight(0.4);
        var swing = wolf.animation!.animationState!;
        Scene.FightHold.Set(Holder.Entrance, true);
        // Gives the hold a moment to take effect before the time of the swing is noted.
        Fight(0.1);
        var held = swing.Time;
        Fight(2);
        Assert.Equal(held, swing.Time);
        Scene.FightHold.Set(Holder.Entrance, false);
        Fight(0.5);
        // Half a second of fight should move the swing by about as much; a swing that caught up on
        // the 2 s of the hold would land outside the range.
        Assert.InRange(swing.Time, held + 0.3f, held + 0.6f);
    }

    [Fact]
    public void Hits_on_a_crowd_show_as_many_effects_as_are_allowed_and_no_empty_ones()
    {
        var player = Caster("3 Hit", "BeAtkVfxs,BeAtkVfxsScal,BeAtkSlots", "spark,1,slot_hit");
        // The wolves stand at y 4.1 to 5.4, close enough together for one blow to reach the whole
        // crowd. The 14 hits are more than the 10 effects allowed below.
        for (var i = 1; i <= 14; i++) Wolf(i, 7, 4 + i / 10f);
        player.UseSkill(Slash, null, 0);
        Fight(0.5);
        Assert.InRange(Effects("spark").Count, 6, 10);
        Assert.Empty(Effects("PlaceHolder"));
    }

    [Fact]
    public void A_buff_shows_one_effect_while_it_lasts_and_another_at_its_end()
    {
        // The first name is the effect shown while the buff lasts, the second the one at its end;
        // slots and scales follow the same order. The buff runs for 1000 ms, so the checks at 0.5
        // s and 1.5 s fall on either side of its end.
        Table("BuffBase", "ID,BuffType,TimePara,BuffVfx,BuffVfxSlots,VfxScal\n1,0 0 0,1000 1000 1 1,glow|spark,slot_hit|slot_hit,1 1");
        Write("resources/Prefabs/Something.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n1,Something,Something");
        var player = Caster("");
        // Its body is not there yet.
        var wolf = Scene.LoadMonster(new() { m_id = MonsterCode(1), m_dataId = 31, m_x = 9, m_z = 9, m_hp = 1000, m_maxHP = 1000 })!;
        // Guards the premise: if the body were already loaded, the test would no longer show that
        // the effect copes with a late one.
        Assert.False(wolf.IsModelInitFinish());
        BuffManager.Instance.AddLocalBuff(wolf.code, player.code, 1);
        Fight(0.5);
        Assert.Equal((1, 0), (Effects("glow").Count, Effects("spark").Count));
        Fight(1);
        Assert.Equal((0, 1), (Effects("glow").Count, Effects("spark").Count));
    }
}
