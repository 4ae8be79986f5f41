using Mirad;

namespace ZuzOzidi.VFX;

/// <summary>Shows or hides an effect of the map together with the part of the map it belongs to.</summary>
public sealed class VFXActiveController(GameObject effect)
{
    private readonly Animator[] m_animators = [.. effect.GetAllInChildren<Animator>(false)];
    private readonly ParticleSystem[] m_particleSystems = [.. effect.GetAllInChildren<ParticleSystem>(false)];
    private readonly int m_defaultLayer = effect.Layer;

    public GameObject Effect => effect;
    public Bounds VFXBounds { get; set; }

    /// <summary>The map allows the effect at all.</summary>
    public bool VFXEnable { get; set; } = true;
    public bool IsActived { get; private set; } = true;

    public void EnableActive(bool active)
    {
        if (active == IsActived || effect == null) return;
        IsActived = active;
        Common.KivoUtils.SetLayer(effect.Transform, active ? m_defaultLayer : LayerUtils.Hide, recursive: true);
        foreach (var animator in m_animators) animator.Enabled = active;
        foreach (var system in m_particleSystems)
        {
            if (active) system.Play(withChildren: false);
            else system.Pause(withChildren: false);
        }
    }
}
