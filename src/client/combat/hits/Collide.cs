namespace VeRazov;

/// <summary>A skill whose effects have hit boxes. Each effect counts as a separate hit.</summary>
public sealed class Collide : Melee
{
    protected override bool EffectsStrike => true;

    public override void OnTick(float dt)
    {
        base.OnTick(dt);
        m_skill?.ColliderHandler?.Tick();
    }

    // The cast lasts as long as its hit boxes exist.
    public override void OnDisable()
    {
        if (m_skill?.ColliderHandler?.IsLive != true) base.OnDisable();
    }

    public override uint OnVFX(int index, bool isTarget)
    {
        var id = base.OnVFX(index, isTarget);
        if (m_skill is { } skill && ZuzOzidi.VFXManager.Instance.Get(id) is { } effect && skill.BindCollisionHandler(effect))
            effect.m_hitCount = ++skill.HitCount;
        return id;
    }
}
