/*
 * Derives the machine's sizes from the model's own collider, multiplied by the life scale.
 * GetHeight feeds the bounds during initialization; after birth, derived classes call AddBlocker
 * and AddSphereCollider as they need. The trigger reports the local player to OnTrigger, and
 * Uninitialize calls ReleaseShapes to undo both.
 */
using Math3d;
using VeRazov;

namespace Mirad;

// The machine's bounds, the ground that it blocks, and the range in which it detects the player.
public abstract partial class Dungeon
{
    private readonly AABB m_collideAABB = new(Vector3.Zero, Vector3.Zero);
    /// <summary>
    /// 0 while there is no blocker.
    /// </summary>
    private int m_blockerID;
    private SphereCollider? m_trigger;

    /// <summary>Two units wide, and as high as the model.</summary>
    public AABB ColloderAABB => m_collideAABB;

    protected bool IsInView => CameraManager.Instance.GetViewFrustum().IntersectsWithoutBoxTest(m_collideAABB);

    /// <summary>Would it react to the player now?</summary>
    protected bool IsWatching => m_trigger != null && m_trigger.Enabled;

    /// <summary>
    /// The trigger hangs below the model too, so it must not be measured as its body. If it is the
    /// first collider found, the result is null.
    /// </summary>
    private Collider? Solid => transform.OrNull()?.GameObject.GetInChildren<Collider>() is { } first && first != m_trigger ? first : null;

    /// <summary>
    /// The scale applies to whichever size the switch picks: a box 3 high at scale 2 gives 6.
    /// Without a known collider the height is 0.
    /// </summary>
    protected float GetHeight() => _life.FullScale * Solid switch
    {
        BoxCollider box => box.Size.y,
        SphereCollider sphere => sphere.Radius,
        CapsuleCollider capsule => capsule.Height,
        _ => 0,
    };

    /// <summary>
    /// A box counts with its shorter side: 4 by 2 at scale 1.5 gives 3.
    /// </summary>
    protected override float GetDropRadius() => _life.FullScale * Solid switch
    {
        BoxCollider box => Math.Min(box.Size.x, box.Size.z),
        SphereCollider sphere => sphere.Radius,
        CapsuleCollider capsule => capsule.Radius,
        _ => 0,
    };

    protected void AddBlocker()
    {
        if (Scene.navigator is not { } navigator) return;
        m_blockerID = Solid switch
        {
            BoxCollider box => navigator.AddOBBBlocker(position2d, box.Size.ToVector2() * _life.FullScale, transform!.Right.ToVector2()),
            SphereCollider or CapsuleCollider => navigator.AddCircleBlocker(position2d, GetDropRadius()),
            _ => 0,
        };
        if (m_blockerID != 0 && navigator.EnableBlocker(m_blockerID)) Scene.ForceOutOfBarrier();
    }

    // A separate object, since the model returns to a pool.
    protected void AddSphereCollider()
    {
        // Arming a machine again reuses the trigger and only refreshes its range.
        if (m_trigger == null)
        {
            m_trigger = new GameObject("Trigger").Add<SphereCollider>();
            m_trigger.Transform.SetParent(transform, false);
            CollisionListener.Get(m_trigger.GameObject).onTriggerEnter = OnTriggerEnter;
        }
        (m_trigger.Radius, m_trigger.IsTrigger) = (dungeonData.Range, true);
        EnableCollider();
    }

    private void OnTriggerEnter(Collider other)
    {
        // Other colliders can enter as well, but only the local player's controller counts.
        if (Scene.localPlayer is { } player && other == player.Controller) OnTrigger();
    }

    protected void EnableCollider()
    {
        if (m_trigger != null) m_trigger.Enabled = true;
    }

    protected void DisableCollider()
    {
        if (m_trigger != null) m_trigger.Enabled = false;
    }

    private void ReleaseShapes()
    {
        if (m_blockerID != 0) Scene.navigator?.RemoveBlocker(ref m_blockerID);
        // Must happen before the base's Uninitialize, or the trigger could go along with the
        // pooled model.
        if (m_trigger != null) EngineObject.DestroyNow(m_trigger.GameObject);
        m_trigger = null;
    }
}
