/*
 * Checks how long a preloaded template is kept and that a pooled effect comes back without the
 * layer or particle limit its last user gave it.
 */
using Mirad.Engine;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class EffectPoolTests : EffectTest
{
    private static VFXManager Effects => VFXManager.Instance;

    public EffectPoolTests() => Resource("Prefabs/VFX/sparks.tree.xml", """<ParticleSystem maxParticles="40"/>""");

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_template_that_is_loaded_ahead_lasts_as_long_as_was_asked(bool async)
    {
        Effects.PreloadPrefab("sparks", true, async, true, 7);
        // An asynchronous load needs some frames before its template is in the pool; the other
        // case just waits along.
        for (var frame = 0; frame < 5; frame++) Step();
        Assert.Equal(7, Effects.pool.GetPrefabPool(Effects.Load("sparks")!.gameObject!)!.LifeTrimTimes);
    }

    [Fact]
    public void An_effect_that_was_hidden_is_seen_by_its_next_user()
    {
        Effects.RemoveImmediate(Effects.Play("sparks", default(Maths.Vector3), LayerUtils.Hide));
        Assert.Equal(LayerUtils.Default, Effects.Load("sparks")!.gameObject!.Layer);
    }

    [Fact]
    public void An_effect_that_was_thinned_out_for_a_stranger_is_whole_for_its_next_user()
    {
        var thin = (VFXffect)Effects.Load("sparks")!;
        var system = thin.effectSystems[0];
        thin.SetMaxEmitParticleCount(1);
        thin.Play(false);
        Assert.Equal(1, system.MaxParticles);
        Effects.RemoveImmediate(thin.id);

        // The same system has to come back, or the 40 of the template would prove nothing about
        // undoing the limit of 1.
        Assert.Same(system, ((VFXffect)Effects.Load("sparks")!).effectSystems[0]);
        Assert.Equal(40, system.MaxParticles);
    }
}
