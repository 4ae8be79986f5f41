using Mirad;
using ZuzOzidi.VFX;

namespace VeRazov;

/// <summary>Throws a missile that stops at its first hit or at its end point, hits everything around it for a while, and returns.</summary>
public sealed class ReturnMissile : Missile
{
    private VFXReturnMissile? m_vfx;
    private bool m_startStay;

    protected override VFXMissile? PlayMissileVFX(Character start, string path, string slot, float scale)
    {
        m_vfx = VFXHelper.PlayMissileVFX<VFXReturnMissile>(start, path, slot, out _, false, 1, scale, false, true);
        m_vfx?.SetStayTime(SkillDef!.m_missileStayTime / 1000);
        m_vfx?.SetChangeState(ChangeState);
        return m_vfx;
    }

    private void ChangeState(ReturnMissileState state)
    {
        if (m_skill is not { } skill) return;
        // The hits during the stay are timed from its start, no matter how long the missile has flown.
        if (state == ReturnMissileState.Stay) (m_startStay, m_castTime) = (true, Math.Max(m_castTime, m_runtime));
        if (state != ReturnMissileState.Return) return;
        // On the way back it can hit everybody again.
        skill.ResetCollideTarget();
        m_startStay = false;
        m_vfx!.m_hitCount = ++skill.HitCount;
    }

    public override void OnTick(float dt)
    {
        base.OnTick(dt);
        if (m_startStay) UpdateStay();
    }

    private void UpdateStay()
    {
        if (m_skill is not { } skill || Config is not { } data || Owner is not { } owner || SkillDef is not { } proto || m_vfx == null)
            return;
        // The last hit is reserved for the way back.
        var hits = data.HitCount - 2;
        while (m_skill == skill && m_runtime > m_castTime && skill.HitCount < hits)
        {
            m_castTime += proto.m_missileStayTime / hits / 1000;
            m_vfx.m_hitCount = ++skill.HitCount;
            if (owner.IsLocal())
                skill.SetTarget(CombatUtils.GetSkillTarget(owner, proto, skill.HitCount >= data.HitCount, HitTest(owner)));
            CalcHitTarget(skill.allTargets, !owner.IsLocal(), m_vfx.id);
            // Without a stay the missile strikes once as it turns.
            if (proto.m_missileStayTime <= 0) return;
        }
    }

    public override Func<Character, Character, bool> HitTest(Character self) => AnyHitTest;

    public override bool CanAttack(Character self, Character tar) =>
        m_vfx is { IsFinished: false } missile && Vector2.Distance(missile.myPos.ToVector2(), tar.position2d) <= m_boxSize.x + tar.CollideRadius;

    protected override void OnCollision(Character target, uint vfxID)
    {
        base.OnCollision(target, vfxID);
        if (m_vfx?.GetCurState() == ReturnMissileState.Normal) m_vfx.ChangeState(ReturnMissileState.Deceleration);
    }

    public override void OnCollisionRecv(List<Character> targets, uint vfxID)
    {
        if (!m_startStay) base.OnCollisionRecv(targets, vfxID);
    }

    // Only its return ends the cast.
    protected override void CallVFXFinish(uint vfxID) { }
}
