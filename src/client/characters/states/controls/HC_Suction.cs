using Mirad.Engine;
using Mirad.Maths;
using VeRazov;

namespace Mirad;

/// <summary>Is pulled to the point to which a skill draws its targets.</summary>
internal sealed class HC_Suction(Character owner) : HC_Animated(owner, "hit_1", WrapMode.Once)
{
    /// <summary>
    /// Without a pull the character stays where it is. The step is worked out first and then
    /// dropped if it would end on blocked ground.
    /// </summary>
    public override void Update(float dt)
    {
        if (GameBattleManager.Instance.Suction is not { } pull) return;
        var at = m_owner.position2d;
        var next = at + (pull.SuctionPos - at).Normalized * (pull.Speed * dt);
        // Keeps the bodies apart: with a Radius of 1 and a CollideRadius of 0.5, a step that ends
        // 1.5 or less from the centre is not taken.
        if (Vector2.Distance(next, pull.SuctionPos) <= pull.Radius + m_owner.CollideRadius) return;
        if (GameSceneManager.Instance.navigator is { } navigator && navigator.IsBlocked(next.x, next.y, true)) return;
        m_owner.RayCastToGroundXOZ(next);
    }
}
