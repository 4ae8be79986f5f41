/*
 * Follows effects from their start to the return of their objects to the pool, along with
 * missiles, camera shakes and marks on the ground. Templates are registered first; then an effect
 * is loaded or played, mostly through VFXManager.Instance or a VFXPlayer, and its handle or id is
 * asked what became of it. The tests move time by hand: Step runs the objects and their particles,
 * Pass gives time to the effects, and a test that needs both has to call both.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;
using ZuzOzidi;
using ZuzOzidi.VFX;

namespace Mirad.Tests;

public sealed class EffectLifeTests : EffectTest
{
    private static VFXManager Effects => VFXManager.Instance;

    /// <summary>
    /// xUnit builds a new instance for each case, so these templates are registered anew each time.
    /// The layer of layered lives for one second and grows from 1 to 3 in it; later tests take
    /// their expected sizes and times from that.
    /// </summary>
    public EffectLifeTests()
    {
        Resource("Prefabs/VFX/sparks.tree.xml", "<ParticleSystem/>");
        Resource("Prefabs/VFX/helped.tree.xml", "<Node><c.VFXPlayHelper/></Node>");
        Resource("Prefabs/VFX/layered.tree.xml", """
            <VFXLayerEffect><VFXLayerBase m_fEndTime="1"
              m_bScaleEnabled="1" m_bScaleEnabled_X="1" m_kScaleAnimCurves="0:1 1:3"/></VFXLayerEffect>
            """);
    }

    [Fact]
    public void An_effect_that_was_stopped_plays_again_in_its_size_with_its_animator()
    {
        var o = new GameObject("wheel");
        var system = o.Add<ParticleSystem>();
        var animator = o.Add<Animator>();
        animator.AddClip(new Clip { Name = "turn" }, "turn");
        animator.Play("turn");
        var wheel = VFXManager.Require<VFXffect>(o, true);
        wheel.SetScaleSize(2);
        wheel.Play(false);
        var size = system.StartSizeMultiplier;

        // Stop has to undo the doubled size and the next Play to apply it just once: size, size /
        // 2, size. Without the undo the second Play would end at twice the size.
        wheel.Stop(true);
        Assert.Equal((VFXState.Stoped, size / 2), (wheel.State, system.StartSizeMultiplier));
        wheel.Play(false);
        wheel.SetSpeedScale(0.5f);
        Assert.Equal((size, Animator.Hash("turn"), 0.5f), (system.StartSizeMultiplier, animator.StateHash, animator.Speed));
    }

    [Fact]
    public void The_end_of_an_effect_may_play_the_next_one_on_the_same_character()
    {
        var player = new VFXPlayer();
        player.Init(Eye.Transform);
        uint first = player.Play("sparks", true, null), free = player.Play("sparks", Vector3.One), next = 0;
        // The callback binds a new effect to the same character while the old ones are being
        // stopped, and that stop must not take the new one too. free was played at a position, so
        // StopAllBinded leaves it alone.
        Effects.Get(first)!.OnFinish = _ => next = player.Play("sparks", true, null);
        player.StopAllBinded();
        Pass(0.1f);
        Assert.Equal((false, true, true), (Effects.Contains(first), Effects.Contains(free), Effects.Contains(next)));
    }

    [Fact]
    public void A_handle_that_outlives_its_effect_does_not_reach_the_next_user_of_its_object()
    {
        var old = Effects.Load("sparks")!;
        Effects.RemoveImmediate(old.id);
        // Loading right after the removal lets the pool hand out the same object again, so a move
        // through the old handle would show on next.
        var next = Effects.Load("sparks")!;
        old.SetPosition(Vector3.One);
        Assert.Equal((true, false, Vector3.Zero), (old.IsFinished, old.Play(true), next.transform!.Position));
    }

    [Theory]
    [InlineData("<ParticleSystem rate=\"0\" burst=\"1\" looping=\"0\" duration=\"0.1\" lifetime=\"0.2\"/>", false, false)]
    [InlineData("<ParticleSystem/>", false, true)]
    [InlineData("<ParticleSystem/>", true, true)] // hidden with what it hangs on
    [InlineData("<MeshRenderer><ParticleSystem rate=\"0\" burst=\"1\" looping=\"0\" duration=\"0.1\" lifetime=\"0.2\"/></MeshRenderer>", false, true)]
    public void An_effect_ends_once_nothing_of_it_will_be_seen_again(string template, bool hiddenForAWhile, bool lasts)
    {
        Resource("Prefabs/VFX/tried.tree.xml", template);
        var body = new GameObject("body");
        var id = Effects.Play("tried", body.Transform);
        for (var frame = 0; frame < 10; frame++)
        {
            body.SetActive(!hiddenForAWhile || frame is < 3 or > 6);
            Step();
            Pass(0.1f);
        }
        // With a mesh the effect stays although its single spark is gone, hence the separate
        // particle count. For an ended effect Get gives null, and null > 0 is false.
        Assert.Equal((lasts, lasts && !template.Contains("burst")), (Effects.Contains(id), Effects.Get(id)?.GetParticleCount() > 0));
    }

    [Fact]
    public void What_stands_in_for_a_missing_effect_ends_too_but_a_chain_holds()
    {
        foreach (var kind in (string[])["VFXffect", "VFXEffectTraction"]) Resource($"Prefabs/PlaceHolder/PlaceHolder_{kind}.tree.xml", "<Node/>");
        var spark = Effects.Play("lost", Vector3.Zero);
        var chain = Effects.RequireLoad<VFXEffectTraction>("lost")!;
        chain.Play();
        Pass(0.1f);
        Assert.True(Effects.Contains(spark));
        Pass(1);
        Assert.Equal((false, true), (Effects.Contains(spark), Effects.Contains(chain.id)));
    }

    [Fact]
    public void The_skill_editor_keeps_no_objects()
    {
        ClientProxy.UseSkillEditor = true;
        try
        {
            var effect = Effects.Load("sparks")!;
            var o = effect.gameObject;
            Effects.RemoveImmediate(effect.id);
            // The variable still holds the reference; == is what reports a destroyed object as
            // null.
            Assert.True(o == null);
            Assert.False(Effects.ExistsInPool("sparks", true, -1));
        }
        finally
        {
            ClientProxy.UseSkillEditor = false;
        }
    }

    [Fact]
    public void A_pooled_helper_moves_each_effect_that_its_object_serves()
    {
        // The second round shows whether the unfinished move of the first still pulls at an object
        // that came back from the pool: the position must still be zero.
        for (var use = 1; use <= 2; use++)
        {
            var effect = Effects.Load("helped")!;
            var calls = 0;
            var helper = effect.gameObject!.Get<VFXPlayHelper>()!;
            helper.ChangeScale(3, 0.25f, new Action(() => calls++));
            Step(8);
            Assert.Equal((3, 1, Vector3.Zero), (effect.ScaleSize, calls, effect.transform!.Position));
            // It is removed on its way.
            helper.ChangePosition(Vector3.One, 9, null);
            Effects.RemoveImmediate(effect.id);
        }
    }

    [Theory]
    [InlineData(25, 20, 10)]
    [InlineData(20, 20, 6)]
    public void The_number_of_effects_on_a_crowd_follows_the_frame_rate(int rate, int seconds, int limit)
    {
        // A frame a little longer than its share, so that rounding never makes 20 more than 20.
        for (var frame = 0; frame < rate * seconds; frame++) VFXHelper.VFXLimitUpdate(1.001f / rate);
        // This hook takes removed effects out of EntityVfxs; the last assertion depends on it.
        Effects.vfxRemoveCall = VFXHelper.RemoveEntityVfx;
        VFXHelper.EntityVfxs.Clear();
        while (!VFXHelper.EntityVfxCountReached) VFXHelper.CacheEntityVfx(Effects.Play("sparks", Vector3.Zero), true);
        Assert.Equal(limit, VFXHelper.EntityVfxCount);
        Effects.RemoveAllVFX(false);
        Assert.Empty(VFXHelper.EntityVfxs);
    }

    private static T Launch<T>(string template, Vector3 target) where T : VFXMissile, new()
    {
        var missile = Effects.RequireLoad<T>(template)!;
        missile.Play(true);
        missile.SetTargetPosition(target);
        missile.Start();
        return missile;
    }

    [Theory]
    [InlineData("sparks", 2.5f, 2.5f)]
    [InlineData("layered", 30, 10)] // its layers play in flight, and their end is its end
    public void A_missile_flies_until_it_lands(string template, float distance, float flown)
    {
        var missile = Launch<VFXMissile>(template, new(distance, 0, 0));
        // The speed is 10 per second, so a step of 0.125 covers 1.25. A flight of 30 would need 3
        // seconds, but the layers end it after 1, at about 10; the tolerance of 1.3 allows for one
        // step more or less.
        var last = Vector3.Zero;
        missile.OnFinish = _ => last = missile.myPos;
        Pass(0.125f);
        Near(new(1.25f, 0, 0), missile.myPos);
        for (var frame = 0; frame < 20; frame++) Pass(0.125f);
        Assert.Equal(flown, last.x, 1.3f);
        Assert.Equal(0, Effects.ActiveCount);
    }

    [Fact]
    public void A_missile_without_a_speed_keeps_no_cast_waiting()
    {
        foreach (var missile in (VFXMissile[])[Launch<VFXMissile>("sparks", new(9, 0, 0)), Launch<VFXReturnMissile>("sparks", new(9, 0, 0))])
        {
            // At 10 per second the 9 units would take 0.9 seconds, but only 0.625 pass below, so
            // it is the zero speed that ends the VFXMissile and not its landing.
            missile.m_speed = 0;
            missile.SetOwn(Eye.Transform);
        }
        for (var frame = 0; frame < 5; frame++) Pass(0.125f);
        Assert.Equal(0, Effects.ActiveCount);
    }

    [Fact]
    public void A_missile_does_not_turn_to_whoever_gets_the_body_of_its_target()
    {
        var missile = Launch<VFXMissile>("sparks", new(4, 0, 0));
        var target = new VeRazov.Character { code = 5 };
        missile.SetTargetObject(Eye.Transform);
        missile.SetTarget(target);
        Eye.Transform.Position = new(0, 0, 5);
        Pass(0.125f);
        // Another code on the same character means that the body has gone to someone else. The
        // missile then keeps to (0, 0, 5), where it last saw its target, and ignores the move to x
        // = 9.
        target.code = 6;
        Eye.Transform.Position = new(9, 0, 0);
        missile.OnFinish = _ => Near(new(0, 0, 5), missile.myPos);
        for (var frame = 0; frame < 20; frame++) Pass(0.125f);
        Assert.True(missile.IsFinished);
    }

    [Fact]
    public void A_missile_that_returns_overshoots_stays_and_finds_its_owner_where_he_is_now()
    {
        var missile = Launch<VFXReturnMissile>("layered", new(0, 1, 4));
        var layer = missile.transform!.Child(0);
        var heard = new List<string>();
        missile.SetOwn(Eye.Transform);
        missile.SetStayTime(0.5f);
        var frame = 0;
        missile.SetChangeState(state => heard.Add($"{frame} {state} {missile.myPos.z:0.0} size {layer.LocalScale.x:0.0}"));
        missile.OnFinish = _ => heard.Add($"home {missile.myPos.x:0}");
        Eye.Transform.Position = new(3, 0, 0);
        while (++frame < 20) Pass(0.125f);
        // Frame 4 is 0.5 seconds, when the layer has grown to 2.0; frame 5 gives 2.25, written as
        // 2.3. The stay of 0.5 seconds takes the four frames from 5 to 9. The layer is over after
        // 1 second, yet this missile flies on and ends at x = 3, where the owner moved after
        // SetOwn.
        Assert.Equal(["4 Deceleration 4.0 size 2.0", "5 Stay 4.8 size 2.3", "9 Return 4.8 size 3.0", "home 3"], heard);
    }

    [Fact]
    public void A_shake_repeats_after_its_rest_and_a_new_one_cuts_it()
    {
        var shaker = new CameraShaker(Eye.Transform);
        shaker.AddTask(new(CameraShaker.Type.Vertical, Curve.Constant(1), 2) { shakeCount = 2, shakeInternalTime = 1 });
        // Each frame lasts 1 second. The first update leaves the camera still, two frames shake,
        // and after the rest the second shake begins.
        Assert.Equal("-^^--^", Shakes(6));
        shaker.AddTask(new(CameraShaker.Type.Horizontal, Curve.Constant(1), 1));
        Assert.Equal("->---", Shakes(5));
        Assert.False(shaker.Update(1));

        // A camera that nobody moves.
        Eye.Transform.LocalPosition = Vector3.One;
        shaker.AddTask(new(CameraShaker.Type.Vertical, Curve.Constant(1), 3));
        for (var frame = 0; frame < 3; frame++) shaker.Update(1);
        // The shaker has to take its last offset back before adding the next; otherwise y would
        // climb by 1 a frame instead of staying at 1 + 1.
        Assert.Equal(2, Eye.Transform.LocalPosition.y);
        for (var frame = 0; frame < 3; frame++) shaker.Update(1);
        Assert.Equal(Vector3.One, Eye.Transform.LocalPosition);

        // Resets the camera before each update, like one that is moved every frame, and writes one
        // sign per frame for the offset found.
        string Shakes(int frames) => string.Concat(Enumerable.Range(0, frames).Select(_ =>
        {
            Eye.Transform.LocalPosition = Vector3.Zero;
            shaker.Update(1);
            return Eye.Transform.LocalPosition switch { { y: 1 } => '^', { x: 1 } => '>', _ => '-' };
        }));
    }

    [Fact]
    public void An_effect_that_breaks_away_stays_where_it_was_and_keeps_its_speed()
    {
        var player = new VFXPlayer();
        player.Init(Eye.Transform);
        var (bound, loose) = (Effects.Get(player.Play("sparks", true, null))!, Effects.Get(player.Play("sparks", true, null))!);
        // Once separated, loose no longer belongs to the player: neither the move, nor the speed,
        // nor StopAll reaches it.
        Assert.True(player.SeparateBindedVFXId(loose.id));
        Eye.Transform.Position = Vector3.One;
        player.SetSpeed(0.5f);
        Assert.Equal((Vector3.One, 0.5f), (bound.transform!.Position, bound.SpeedScale));
        Assert.Equal((Vector3.Zero, 1f), (loose.transform!.Position, loose.SpeedScale));
        player.StopAll();
        Assert.Equal((true, false), (bound.IsFinished, loose.IsFinished));
    }

    [Fact]
    public void An_effect_of_the_map_rests_unseen_while_its_block_is_away()
    {
        var system = new GameObject("smoke") { Layer = LayerUtils.VFX }.Add<ParticleSystem>();
        var smoke = new VFXActiveController(system.GameObject);
        system.Play();
        Step(5);
        smoke.EnableActive(false);
        // Counted after hiding: an equal count five frames later shows that the system rested, not
        // just that its layer was unseen.
        var particles = system.Count;
        Step(5);
        Assert.Equal((LayerUtils.Hide, particles), (system.GameObject.Layer, system.Count));
        smoke.EnableActive(true);
        Step(5);
        Assert.Equal((LayerUtils.VFX, true), (system.GameObject.Layer, system.Count > particles));
    }

    [Fact]
    public void An_effect_of_a_panel_begins_anew_without_its_old_sparks()
    {
        var effect = Effects.LoadUIVFX("sparks", true, false)!;
        effect.Play(false);
        var sparks = effect.gameObject!.GetInChildren<ParticleSystem>()!;
        Step(10);
        Assert.NotEqual(0, effect.GetParticleCount());
        Assert.True(effect.RePlay());
        // No particles while playing means that RePlay clears the old ones at once, before a step
        // emits new ones.
        Assert.Equal((0, true, VFXState.Playing), (effect.GetParticleCount(), sparks.IsPlaying, effect.State));

        // This scales the transform and leaves the start size alone, whereas SetScaleSize on the
        // wheel above changes the start size.
        effect.SetScaleSizeInLua(3);
        Assert.Equal((3, 1), (effect.transform!.LocalScale.x, sparks.StartSizeMultiplier));
    }

    [Fact]
    public void An_effect_that_a_panel_holds_is_still_there_after_its_last_spark()
    {
        Resource("Prefabs/VFX/burst.tree.xml", """<ParticleSystem rate="0" burst="5" looping="0" duration="0.1" lifetime="0.2"/>""");
        var effect = Effects.LoadUIVFX("burst", true, false)!;
        for (var time = 0; time < 2; time++)
        {
            Assert.True(effect.Play(true));
            Step();
            Assert.Equal(5, effect.GetParticleCount());
            Step(10);
            Pass(0.1f);
            Assert.Equal((0, true), (effect.GetParticleCount(), effect.gameObject != null));
        }
    }

    [Fact]
    public void The_layers_of_an_effect_that_a_panel_holds_play_again()
    {
        var effect = Effects.LoadUIVFX("layered", true, false)!;
        effect.Play(false);
        var layer = effect.transform!.Child(0);
        for (var time = 0; time < 2; time++)
        {
            // Half a second is the middle of the curve from 1 to 3, hence 2; two seconds more pass
            // the end of the layer, which is then switched off.
            Pass(0.5f);
            Near(Vector3.One * 2, layer.LocalScale);
            Assert.True(layer.GameObject.ActiveSelf);
            Pass(2);
            Assert.False(layer.GameObject.ActiveSelf);
            effect.RePlay();
        }
        // Played with true, the effect lets go of its object at the end; played with false, it
        // kept it for RePlay.
        effect.Play(true);
        Pass(2);
        Assert.Null(effect.gameObject);
    }

    [Fact]
    public void A_layer_that_grows_from_nothing_begins_as_nothing()
    {
        Resource("Prefabs/VFX/growing.tree.xml", """
            <VFXLayerEffect><VFXLayerMesh m_bScaleEnabled="1" m_bScaleEnabled_X="1" m_kScaleAnimCurves="0:0 1:3">
              <ParticleSystem rate="0" burst="5" looping="0" lifetime="9"/></VFXLayerMesh></VFXLayerEffect>
            """);
        var effect = Effects.LoadUIVFX("growing", true, false)!;
        effect.Play(false);
        var layer = effect.transform!.Child(0);
        for (var time = 0; time < 2; time++)
        {
            Near(Vector3.Zero, layer.LocalScale);
            // Effects may have their turn later in the same frame. Hiding the layer then would end its sparks.
            Step();
            // Gives the effects a turn without moving time, so the scale is still zero while the
            // five sparks have to be alive.
            Pass(0);
            Assert.Equal(5, effect.GetParticleCount());
            Pass(2);
            Near(Vector3.One * 3, layer.LocalScale);
            effect.RePlay();
        }

        // What is over goes back to its pool, and nobody undoes a pose there.
        Pass(2);
        // RePlay after this Stop or after the removal must have no effect: the layer stays off,
        // and the next user, who gets the same layer, still sees it grow to 3.
        effect.Stop(true);
        effect.RePlay();
        Assert.False(layer.GameObject.ActiveSelf);
        Effects.RemoveImmediate(effect.id);
        effect.RePlay();
        effect = Effects.LoadUIVFX("growing", true, false)!;
        effect.Play(false);
        Assert.Same(layer, effect.transform!.Child(0));
        Pass(2);
        Near(Vector3.One * 3, layer.LocalScale);
    }

    [Fact]
    public void A_sixth_mark_on_the_ground_takes_the_first_away()
    {
        foreach (var mark in (string[])["01", "02"])
            Resource($"Prefabs/VFX/scene/dianji/ef_dianji{mark}.tree.xml", """<ParticleSystem/>""");
        for (var x = 1; x <= 6; x++) VeRazov.VFX.MoveTouch.Play(new(x, 0, 0), yes: x < 6);
        // Five marks fit at once, so the sixth, played with yes false and thus from template 02,
        // pushes out the one at x = 1.
        Assert.Equal("2:1 3:1 4:1 5:1 6:2", Marks());
        VeRazov.VFX.MoveTouch.StopAll();
        Assert.Equal("", Marks());

        string Marks()
        {
            // Loading and removal may need some frames, so ten pass before the marks are listed.
            // Step stands in the loop header and so runs after Pass.
            for (var frame = 0; frame < 10; frame++, Step())
            {
                ResourcesManager.sharedInstance.Update(0.02f);
                Pass(0.02f);
            }
            var marks = Effects.FindAll(effect => effect.transform != null).Select(effect => effect.transform!);
            return string.Join(' ', marks.Select(mark => $"{mark.Position.x}:{(mark.Name.Contains("02") ? 2 : 1)}").Order());
        }
    }
}
