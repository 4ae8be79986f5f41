namespace Mirad;

/// <summary>A layer that moves a particle system, and can start it and set its speed.</summary>
public sealed class VFXLayerParticle : VFXLayerBase
{
    public bool m_useParticleSystemControl;

    /// <summary>If null, the particle system of its own object is used.</summary>
    public ParticleSystem? m_kParticleSystem;

    private ParticleSystem? Controlled => m_useParticleSystemControl ? m_kParticleSystem : null;

    public override void Init()
    {
        base.Init();
        if (m_kParticleSystem == null) m_kParticleSystem = Get<ParticleSystem>();
    }

    public override void Active()
    {
        base.Active();
        Controlled.OrNull()?.Play();
    }

    public override bool Play(float time, float fPlaySpeed)
    {
        if (!base.Play(time, fPlaySpeed)) return false;
        if (Controlled.OrNull() is { } system) system.SimulationSpeed = fPlaySpeed;
        return true;
    }

    public override void Deactive()
    {
        base.Deactive();
        if (Controlled.OrNull() is not { } system) return;
        system.SimulationSpeed = 1;
        system.Stop();
        system.Clear();
    }
}
