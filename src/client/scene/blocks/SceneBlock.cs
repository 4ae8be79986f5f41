using ZuzOzidi.VFX;

namespace Mirad;

/// <summary>A box of the level and what stands in it.</summary>
sealed class SceneBlock(string name, Bounds bounds, List<SceneBlockObject> objects)
{
    // How long the player must be away before the block is given up.
    private const float LifeTime = 5;

    private readonly List<VFXActiveController> _effects = [];
    private float _lifeTime = LifeTime;

    public string Name => name;
    public Bounds Bounds => bounds;
    public bool IsNear { get; set; }

    public void Add(VFXActiveController effect)
    {
        effect.EnableActive(false);
        _effects.Add(effect);
    }

    public void Update(float dt, bool useAsync)
    {
        if (!IsNear && (_lifeTime -= dt) >= 0) return;
        SwitchOneEffect();
        foreach (var o in objects)
        {
            if (!IsNear) o.Leave();
            else if (o.Come(dt, useAsync)) _lifeTime = LifeTime;
        }
    }

    private void SwitchOneEffect()
    {
        foreach (var effect in _effects)
        {
            if (effect.IsActived == IsNear) continue;
            effect.EnableActive(IsNear);
            return;
        }
    }

    public void Unload()
    {
        foreach (var o in objects) o.Unload();
    }
}
