using Mirad;
using ZuzOzidi;
using ZuzOzidi.VFX;

namespace VeRazov;

/// <summary>A skill that throws something, which hits whom its box touches on the way. It lasts until all of it has landed.</summary>
public class Missile : SkillState
{
    private readonly List<uint> m_vfxCache = [];
    // How wide and how long a missile strikes.
    protected float _width, _length;

    protected bool Pierce => SkillDef?.m_missileSfxMode == SkillMissileSfxMode.Pierce;

    protected override bool StateFinish
    {
        get => m_bStateFinish;
        set
        {
            m_bStateFinish = value;
            EndWithLast();
        }
    }

    private void EndWithLast() => m_bFinish |= m_bStateFinish && m_vfxCache.Count == 0;

    // Its missiles end the cast, not its time.
    protected override void UpdateSkillFinish() { }

    public override void Initial()
    {
        base.Initial();
        if (SkillDef is not { m_angle: [var angle, ..], m_range: [var range, ..] } proto) return;
        (_width, _length) = (angle * First(proto.m_missileSfxScale, 1), range);
    }

    private static float First(List<float>? list, float otherwise) => list is [var first, ..] ? first : otherwise;

    protected override void CreateEarlyVFX()
    {
        if (Owner is { } owner && !owner.IsDead()) Warn(owner, TargetSearchType.SelfRectangle, _width, _length, owner.position);
    }

    public override void OnTick(float dt)
    {
        m_skill?.ColliderHandler?.Tick();
        base.OnTick(dt);
    }

    public override bool AdvanceCheckAttack(Character tar) => Owner is { } owner && Config?.RangeData is [var area, ..]
        && CalcCanAttack(owner, tar, area.m_range, _width, owner.position2d, area.m_targetSearch);

    public override void OnMissile(int index)
    {
        if (m_skill is not { } skill) return;
        skill.HitCount++;
        MissileToFace(index);
    }

    protected void MissileToFace(int index)
    {
        if (Owner is not { } owner || Config?.RangeData is not { Count: > 0 } areas) return;
        var from = OwnSlot(owner, index) is { } slot ? slot.Position : owner.position;
        float range = areas[index < areas.Count ? index : 0].m_range;
        if (Launch(owner, index, missile => missile.SetTargetPosition(from + m_attackDir.ToVector3() * range)) is { } launched) m_skill!.BindCollisionHandler(launched);
    }

    protected void MissileTo(Character target, int index)
    {
        if (Owner is not { } owner) return;
        var missile = Launch(owner, index, missile =>
        {
            missile.SetTargetObject(target.GetSlot("slot_hit") ?? target.transform);
            missile.SetTarget(target);
        });
        if (missile != null) m_skill!.BindCollisionHandler(missile, target);
    }

    private VFXMissile? Launch(Character owner, int index, Action<VFXMissile> aim)
    {
        if (m_skill is not { } skill || SkillDef is not { } proto || index < 0 || index >= proto.m_missileVfx.Count || !(index < proto.m_missileSfxScale?.Count)) return null;
        float scale = proto.m_missileSfxScale![index] * (proto.m_isScaleForBody ? owner.BodyScale : 1);
        if (PlayMissileVFX(owner, proto.m_missileVfx[index], SlotName(index), scale, out uint id) is not { } missile) return null;
        skill.MissileVFXs.Add(new(index, id));
        if (proto.m_missileSpeed is { Count: > 0 } speeds) missile.m_speed = speeds[index < speeds.Count ? index : 0];
        missile.SetOwn(OwnSlot(owner, index));
        aim(missile);
        m_vfxCache.Add(id);
        missile.m_hitCount = skill.HitCount;
        missile.OnFinish = Landed;
        // Without a slot to leave from, it begins ahead of the caster instead of within.
        if (SlotName(index).Length == 0) missile.SetPosition(missile.myPos + m_attackDir.ToVector3() * (_length * proto.m_missileSfxScale[index] / 2));
        missile.Start();
        VFXManager.Instance.SetVFXLifeTrimTime(id, 1);
        return missile;
    }

    protected virtual VFXMissile? PlayMissileVFX(Character owner, string path, string slot, float scale, out uint id) =>
        VFXHelper.PlayMissileVFX<VFXMissile>(owner, path, slot, out id, false, 1, scale, false, true);

    private string SlotName(int index) => SkillDef!.m_missileSfxSlots is { Count: > 0 } slots ? slots[index < slots.Count ? index : 0] : "";

    private Transform? OwnSlot(Character owner, int index) => owner.GetSlot(SlotName(index)) ?? owner.transform;

    private void Landed(VFXBase missile)
    {
        m_vfxCache.Remove(missile.id);
        EndWithLast();
    }

    public override void OnCollisionRecv(List<Character> targets, uint vfxID)
    {
        CalcHitTarget(targets, false, vfxID);
        EndHit(vfxID);
    }

    /// <summary>A missile has hit.</summary>
    protected virtual void EndHit(uint vfxID)
    {
        if (!Pierce && m_vfxCache.Contains(vfxID)) VFXManager.Instance.Get(vfxID)?.Finish(true);
    }

    protected override void Uninitialize()
    {
        // What still flies has nobody to report to.
        foreach (uint id in m_vfxCache)
            if (VFXManager.Instance.Get(id) is { } missile) missile.OnFinish = null;
        m_vfxCache.Clear();
        (_width, _length) = (0, 0);
        base.Uninitialize();
        SkillManager.Instance.PushMissile(this);
    }
}

/// <summary>Throws one missile after each target that it can reach.</summary>
public sealed class TrackMissile : Missile
{
    public override void OnMissile(int index)
    {
        if (m_skill is not { } skill || Owner is not { } owner) return;
        skill.HitCount++;
        bool thrown = false;
        foreach (var target in skill.allTargets ?? [])
        {
            if (!CanAttack(owner, target)) continue;
            MissileTo(target, index);
            thrown = true;
        }
        if (!thrown) MissileToFace(index);
    }
}

/// <summary>Throws a missile that stops at its first hit or at its end, strikes around it for a while, and comes back.</summary>
public sealed class ReturnMissile : Missile
{
    private VFXReturnMissile? m_vfx;
    private bool m_startStay;

    protected override VFXMissile? PlayMissileVFX(Character owner, string path, string slot, float scale, out uint id)
    {
        m_vfx = VFXHelper.PlayMissileVFX<VFXReturnMissile>(owner, path, slot, out id, false, 1, scale, false, true);
        m_vfx?.SetStayTime(SkillDef!.m_missileStayTime / 1000);
        m_vfx?.SetChangeState(ChangeState);
        return m_vfx;
    }

    private void ChangeState(ReturnMissileState state)
    {
        if (m_skill is not { } skill) return;
        if (state == ReturnMissileState.Stay) m_startStay = true;
        if (state != ReturnMissileState.Return) return;
        // The way back hits everybody again.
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
        if (m_skill is not { } skill || Config is not { } data || Owner is not { } owner || SkillDef is not { } proto || m_vfx == null) return;
        // One hit is left for the way back.
        int hits = data.HitCount - 2;
        if (m_runtime <= m_castTime || skill.HitCount >= hits) return;
        m_castTime += proto.m_missileStayTime / hits / 1000;
        m_vfx.m_hitCount = ++skill.HitCount;
        if (owner.IsLocal()) skill.SetTarget(CombatUtils.GetSkillTarget(owner, proto, skill.HitCount >= data.HitCount, HitTest));
        CalcHitTarget(skill.allTargets, !owner.IsLocal(), m_vfx.id);
    }

    public override bool CanAttack(Character self, Character tar) =>
        m_vfx is { IsFinished: false } missile && Vector2.Distance(missile.myPos.ToVector2(), tar.position2d) <= _width + tar.CollideRadius;

    protected override void OnCollision(Character target, uint vfxID)
    {
        base.OnCollision(target, vfxID);
        if (m_vfx?.GetCurState() == ReturnMissileState.Normal) m_vfx.ChangeState(ReturnMissileState.Deceleration);
    }

    public override void OnCollisionRecv(List<Character> targets, uint vfxID)
    {
        if (!m_startStay) CalcHitTarget(targets, false, vfxID);
    }
}
