using Mirad;
using ZuzOzidi;
using ZuzOzidi.VFX;

namespace VeRazov;

/// <summary>A skill that throws something, which hits whom its box touches on the way. It lasts until all of it has landed.</summary>
public class Missile : SkillState
{
    private readonly List<uint> m_vfxCache = [];
    private Action<VFXBase>? _landed;
    // How wide (x) and how long (z) a missile strikes.
    protected Vector3 m_boxSize;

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
        if (SkillDef is not { m_angle: [var angle, ..], m_range: [var range, ..] }) return;
        m_boxSize = new Vector3(angle * FirstScale, 0, range);
    }

    private float FirstScale => SkillDef?.m_missileSfxScale is [var first, ..] ? first : 1;

    // The tables count on the scale being applied twice here.
    private float PathWidth => m_boxSize.x * FirstScale;

    protected override void CreateEarlyVFX()
    {
        if (Owner is { } owner && !owner.IsDead()) Warn(owner, TargetSearchType.SelfRectangle, PathWidth, m_boxSize.z, owner.position);
    }

    public override void OnTick(float dt)
    {
        m_skill?.ColliderHandler?.Tick();
        base.OnTick(dt);
    }

    public override bool AdvanceCheckAttack(Character tar) => Owner is { } owner && Config?.RangeData is [var area, ..]
        && CalcCanAttack(owner, tar, area.m_range, PathWidth, owner.position2d, area.m_targetSearch);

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
        if (Prepare(owner, index) is not { } missile) return;
        missile.SetTargetPosition(from + m_attackDir.ToVector3() * range);
        Launch(missile, index);
        m_skill!.BindCollisionHandler(missile);
    }

    protected void MissileTo(Character target, int index)
    {
        if (Owner is not { } owner || Prepare(owner, index) is not { } missile) return;
        missile.SetTargetObject(target.GetSlot("slot_hit"));
        missile.SetTarget(target);
        Launch(missile, index);
        m_skill!.BindCollisionHandler(missile, target);
    }

    /// <summary>A missile at its slot, which only lacks its aim.</summary>
    private VFXMissile? Prepare(Character owner, int index)
    {
        var proto = SkillDef!;
        if (index < 0 || index >= proto.m_missileVfx.Count || !(index < proto.m_missileSfxScale?.Count)) return null;
        float scale = proto.m_missileSfxScale![index] * (proto.m_isScaleForBody ? owner.BodyScale : 1);
        if (PlayMissileVFX(owner, proto.m_missileVfx[index], SlotName(index), scale, out uint id) is not { } missile) return null;
        m_skill!.MissileVFXs.Add(new(index, id));
        if (proto.m_missileSpeed is { Count: > 0 } speeds) missile.m_speed = speeds[index < speeds.Count ? index : 0];
        missile.SetCurves(proto.m_missileCurve);
        missile.SetOwn(OwnSlot(owner, index));
        return missile;
    }

    private void Launch(VFXMissile missile, int index)
    {
        m_vfxCache.Add(missile.id);
        missile.m_hitCount = m_skill!.HitCount;
        missile.OnFinish = _landed ??= VFXonFinish;
        // Without a slot to leave from, it begins ahead of the caster instead of within.
        float ahead = SlotName(index).Length == 0 ? m_boxSize.z * SkillDef!.m_missileSfxScale![index] / 2 : 0;
        missile.SetPosition(missile.myPos + m_attackDir.ToVector3() * ahead);
        missile.Start();
        VFXManager.Instance.SetVFXLifeTrimTime(missile.id, 1);
    }

    protected virtual VFXMissile? PlayMissileVFX(Character owner, string path, string slot, float scale, out uint id) =>
        VFXHelper.PlayMissileVFX<VFXMissile>(owner, path, slot, out id, false, 1, scale, false, true);

    private string SlotName(int index) => SkillDef!.m_missileSfxSlots is { Count: > 0 } slots ? slots[index < slots.Count ? index : 0] : "";

    private Transform? OwnSlot(Character owner, int index) => owner.GetSlot(SlotName(index)) ?? owner.transform;

    private void VFXonFinish(VFXBase missile)
    {
        m_vfxCache.Remove(missile.id);
        EndWithLast();
    }

    public override void OnCollisionRecv(List<Character> targets, uint vfxID)
    {
        CalcHitTarget(targets, false, vfxID);
        CallVFXFinish(vfxID);
    }

    /// <summary>A missile has hit.</summary>
    protected virtual void CallVFXFinish(uint vfxID)
    {
        if (!Pierce && m_vfxCache.Contains(vfxID)) VFXManager.Instance.Get(vfxID)?.Finish(true);
    }

    protected override void Uninitialize()
    {
        // What still flies has nobody to report to.
        foreach (uint id in m_vfxCache)
            if (VFXManager.Instance.Get(id) is { } missile) missile.OnFinish = null;
        m_vfxCache.Clear();
        m_boxSize = Vector3.Zero;
        base.Uninitialize();
        SkillManager.Instance.PushMissile(this);
    }
}
