/*
 * Runs a particle system frame by frame and counts its living particles. The constructor sets up a
 * point source of 10 particles a second, each living one second, and stops it; a test changes what
 * it needs, calls Play or Simulate and steps on, by 0.1 seconds a frame unless told otherwise.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class ParticleSystemTests : GameTest
{
    private readonly ParticleSystem _system;

    public ParticleSystemTests()
    {
        _system = new GameObject("sparks").Add<ParticleSystem>();
        (_system.Rate, _system.Lifetime, _system.Duration, _system.StartSpeed) = (10f, 1f, 1f, 2f);
        _system.Shape = ParticleShape.Point;
        _system.Stop();
    }

    [Fact]
    public void A_looping_system_settles_at_rate_times_lifetime()
    {
        _system.Play();
        Step(50);
        Assert.InRange(_system.Count, 9, 11);
        Assert.True(_system.IsAlive && _system.IsPlaying);
        _system.Stop();
        Step(5);
        Assert.InRange(_system.Count, 4, 6);
        Step(6);
        Assert.Equal((0, false, true), (_system.Count, _system.IsAlive, _system.IsStopped));
    }

    [Fact]
    public void A_system_without_a_loop_stops_after_its_last_particle()
    {
        (_system.Looping, _system.Rate, _system.Burst, _system.MaxParticles) = (false, 0f, 20, 7);
        _system.Play();
        Step(5);
        Assert.Equal((7, true), (_system.Count, _system.IsAlive));
        Step(8);
        Assert.Equal((0, true), (_system.Count, _system.IsStopped));
    }

    [Theory]
    [InlineData(20, 7, 3)]
    [InlineData(20, 1000, 8)]
    [InlineData(1, 1000, 1)]
    public void A_lower_quality_shows_fewer_particles(int burst, int most, int shown)
    {
        Assert.True(QualityLevel.Select("Low"));
        Assert.False(QualityLevel.Select("low"));
        (_system.Looping, _system.Rate, _system.Burst, _system.MaxParticles) = (false, 0f, burst, most);
        _system.Play();
        Step(5);
        // Low shows two fifths: 8 of 20, and 3 for the 2.8 of 7. A single particle stays, though
        // its share is 0.4. The refused name has left the level as it was.
        Assert.Equal(shown, _system.Count);
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 5)]   // it is emitted at the end of the only run
    public void A_lower_quality_keeps_an_effect_of_a_single_particle(bool loops, float lifetime)
    {
        QualityLevel.Select("Low");
        (_system.Looping, _system.Rate, _system.Lifetime) = (loops, 1, lifetime);
        _system.Play();
        Step(10);
        // Without a loop the particle comes at about 1 s and lives for 5, so it outlasts these
        // three seconds; with one, each must be replaced as soon as it ends.
        for (var i = 0; i < 30; i++)
        {
            Step();
            Assert.Equal(1, _system.Count);
        }
    }

    [Fact]
    public void Particles_follow_their_settings_and_stay_within_the_bounds()
    {
        (_system.Looping, _system.Rate, _system.Burst) = (false, 0f, 1);
        (_system.Force, _system.StartSpeedMultiplier) = (Vector3.Right * 2f, 2f);
        _system.Transform.Position = new(5f, 0f, 0f);
        _system.Play();
        // The short frame only emits. Then 0.5 s at speed 2 x 2 give y = 2, and the force moves x
        // by about 2 x 0.5 x 0.5 / 2 = 0.25; the range leaves room for the error of the steps.
        Step(1, 0.01f);
        Step(4, 0.125f);
        var bounds = _system.Get<ParticleRenderer>()!.Bounds;
        Assert.Equal(2f, bounds.Center.y, 0.01f);
        Assert.InRange(bounds.Center.x, 5.2f, 5.4f);
    }

    [Theory]
    [InlineData(false, false, 0)]
    [InlineData(true, false, 5)]
    [InlineData(true, true, 0)]
    public void Simulate_advances_at_once_and_pauses(bool emits, bool cleared, int count)
    {
        _system.Emits = emits;
        _system.Simulate(0.5f);
        if (cleared) _system.Clear();
        // Simulate has paused the system, so these frames must not count; at 10 a second they
        // would add three.
        Step(3);
        Assert.Equal((count, true), (_system.Count, _system.IsPaused));
    }
}
