using Common;
using VeRazov;

namespace Mirad;

/// <summary>Tests the boxes of a cast's effects against its targets, on the ground.</summary>
public sealed class VFXColliderHandler
{
    private readonly record struct PSBoxCollider(VFXBoxCollider vfxBoxCollider, uint vfxID);

    private readonly List<Character> m_hitTargets = [];
    private List<PSBoxCollider>? m_boxColliders = [];
    private Skill? m_host;

    public List<Character> colliderTargets { get; set; } = [];

    /// <summary>The boxes report their targets in every tick, not only once.</summary>
    public bool Persistent { get; set; }

    /// <summary>Is one of the boxes still there? Those of an effect without an end, such as the empty one, don't count.</summary>
    public bool IsLive => m_boxColliders?.Exists(static box =>
        IsActive(box) && ZuzOzidi.VFXManager.Instance.Get(box.vfxID) is VFXffect { HasEnd: true }) == true;

    // The pooled object of a finished effect may belong to another cast by now.
    private static bool IsActive(PSBoxCollider box) =>
        box.vfxBoxCollider != null && box.vfxBoxCollider.GameObject.ActiveSelf
        && ZuzOzidi.VFXManager.Instance.Get(box.vfxID) is { IsFinished: false };

    /// <param name="vfxBoxCollider">Null to use the effect's own box.</param>
    public void BindVFXffect(Skill? owner, VFXBase? vfx, VFXBoxCollider? vfxBoxCollider)
    {
        if (owner == null || vfx == null) return;
        m_host = owner;
        if (vfxBoxCollider == null) vfxBoxCollider = vfx.transform.OrNull()?.GameObject.GetOrAdd<VFXBoxCollider>();
        if (vfxBoxCollider == null) return;
        vfxBoxCollider.Reset();
        m_boxColliders?.Add(new PSBoxCollider(vfxBoxCollider, vfx.id));
    }

    public void Tick() => CheckVFXCollide();

    private void CheckVFXCollide()
    {
        if (m_host is not { } host) return;
        // A hit may end the cast, and this handler with it.
        for (var i = 0; i < m_boxColliders?.Count; i++)
        {
            var (box, id) = m_boxColliders[i];
            if (!IsActive(m_boxColliders[i]) || box.boxCollider.Size == Vector3.Zero) continue;
            m_hitTargets.Clear();
            var shape = Shape(box.boxCollider);
            foreach (var target in colliderTargets)
            {
                if (target.IsDead() || !box.OnEffect(target)) continue;
                if (!Math2d.CollisionTest(shape, new Math2d.Circle(target.position2d, target.CollideRadius))) continue;
                m_hitTargets.Add(target);
                if (!Persistent) box.CacheColliderResults(target);
            }
            if (m_hitTargets.Count > 0) host.OnCollision(m_hitTargets, id);
        }
    }

    private static Math2d.Obb Shape(BoxCollider box)
    {
        var place = box.Transform;
        var scale = place.WorldScale.x;
        var centre = place.Position + place.Right * (scale * box.Center.x) + place.Forward * (scale * box.Center.z);
        return new Math2d.Obb(centre.ToVector2(), place.Forward.ToVector2().Normalized, scale * box.Size.x, scale * box.Size.z);
    }

    /// <summary>Lets every box hit everybody again.</summary>
    public void Reset()
    {
        foreach (var box in m_boxColliders ?? [])
            if (IsActive(box)) box.vfxBoxCollider.Reset();
    }

    public void Release()
    {
        Reset();
        m_boxColliders = null;
    }
}
