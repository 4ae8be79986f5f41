using VeRazov;

namespace Mirad;

/// <summary>The hit box of an effect. It hits each target once.</summary>
public sealed class VFXBoxCollider : Behaviour
{
    private readonly HashSet<ulong> m_collider = [];

    public BoxCollider boxCollider { get; private set; } = null!;

    protected override void OnCreated() => boxCollider = GameObject.GetOrAdd<BoxCollider>();

    /// <summary>May the box still hit it?</summary>
    public bool OnEffect(Character target) => !m_collider.Contains(target.code);

    public void CacheColliderResults(Character target) => m_collider.Add(target.code);

    public void Reset() => m_collider.Clear();
}
