namespace Mirad.Engine;

/// <summary>Makes and moves many small pictures.</summary>
public sealed class ParticleSystem : Behaviour
{
    public bool Looping { get; set; } = true;
    public float SimulationSpeed { get; set; } = 1f;
    public float StartSizeMultiplier { get; set; } = 1f;
    public float StartSpeedMultiplier { get; set; } = 1f;
    public int MaxParticles { get; set; } = 1000;

    /// <summary>Whether new particles come at all.</summary>
    public bool Emits { get; set; } = true;

    /// <summary>Live particles.</summary>
    public int Count => Unbuilt.Report<int>();
    public bool IsPlaying => Unbuilt.Report<bool>();
    public bool IsPaused => Unbuilt.Report<bool>();
    public bool IsStopped => Unbuilt.Report<bool>();

    /// <summary>Whether particles live or will still come.</summary>
    public bool IsAlive => Unbuilt.Report<bool>();

    /// <summary>With the systems below it in the tree, as for the next three.</summary>
    public void Play() => Unbuilt.Report();
    public void Pause() => Unbuilt.Report();

    /// <summary>No new particles; those that live go on.</summary>
    public void Stop() => Unbuilt.Report();
    public void Clear() => Unbuilt.Report();

    /// <summary>Moves on by these seconds at once, from the beginning if asked.</summary>
    public void Simulate(float seconds, bool restart = true) => Unbuilt.Report();
}
