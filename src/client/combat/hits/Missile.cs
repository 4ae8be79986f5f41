using Mirad;
using ZuzOzidi;
using ZuzOzidi.VFX;

namespace VeRazov;

/// <summary>A skill with missiles, whose boxes hit targets on the way. It lasts until all missiles have landed.</summary>
public class Missile : SkillState
{
    private readonly List<uint> m_vfxCache = [];
    private Action<VFXBase>? _landed;
    private Action? _passes;
    // Width (x) and length (z) of a missile's hit box.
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

    // The cast ends with its missiles, not after a fixed time.
    protected override void UpdateSkillFinish() { }

    public override void Initial()
    {
        base.Initial();
        m_boxSize = GetBoxSize();
    }

    private Vector3 GetBoxSize() =>
        SkillDef is { m_angle: [var width, ..], m_range: [var length, ..] } ? new Vector3(width * FirstScale, 0, length) : Vector3.Zero;

    private float FirstScale => SkillDef?.m_missileSfxScale is [var first, ..] ? first : 1;

    // The table's values assume that the scale is applied twice here.
    private float PathWidth => m_boxSize.x * FirstScale;

    protected override void CreateEarlyVFX()
    {
        if (Owner is { } owner && !owner.IsDead())
            Warn(owner, TargetSearchType.SelfRectangle, PathWidth, m_boxSize.z, owner.position);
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
        var from = GetOwnSlot(index)?.Position ?? owner.position;
        var end = from + m_attackDir.ToVector3() * areas[index < areas.Count ? index : 0].m_range;
        if (MissileTo(end, index) is { } missile) m_skill!.BindCollisionHandler(missile);
    }

    private VFXMissile? MissileTo(Vector3 position, int index)
    {
        if (Prepare(index) is not { } missile) return null;
        missile.SetTargetPosition(position);
        return Launch(missile, index);
    }

    protected VFXMissile? MissileTo(Character target, int index)
    {
        if (Prepare(index) is not { } missile) return null;
        missile.SetTargetObject(GetTarSlot(target));
        missile.SetTarget(target);
        return Launch(missile, index);
    }

    /// <summary>A missile at the caster's slot; null when the skill has none with this index.</summary>
    private VFXMissile? PlayMissileVFX(int index) => Owner is { } owner ? PlayMissileVFX(owner, SlotName(index), index) : null;

    /// <summary>The same where somebody is hit.</summary>
    public VFXMissile? PlayMissileVFX(Character start, int index) => PlayMissileVFX(start, HitSlot, index);

    private VFXMissile? PlayMissileVFX(Character start, string slot, int index) =>
        SkillDef is { m_missileSfxScale: { } scales } proto && index >= 0 && index < proto.m_missileVfx.Count && index < scales.Count
            ? PlayMissileVFX(start, proto.m_missileVfx[index], slot, scales[index] * BodyFactor(Owner!)) : null;

    protected virtual VFXMissile? PlayMissileVFX(Character start, string path, string slot, float scale) =>
        VFXHelper.PlayMissileVFX<VFXMissile>(start, path, slot, out _, false, 1, scale, false, true);

    /// <summary>A missile without a target yet; its curve is fitted once that is set.</summary>
    private VFXMissile? Prepare(int index)
    {
        if (m_skill is not { SkillDef: { } proto } skill || PlayMissileVFX(index) is not { } missile) return null;
        skill.MissileVFXs.Add(new(index, missile.id));
        if (proto.m_missileSpeed is { Count: > 0 } speeds) missile.m_speed = speeds[index < speeds.Count ? index : 0];
        missile.SetCurves(proto.m_missileCurve);
        missile.SetOwn(GetOwnSlot(index));
        return missile;
    }

    private VFXMissile Launch(VFXMissile missile, int index)
    {
        m_vfxCache.Add(missile.id);
        missile.m_hitCount = m_skill!.HitCount;
        missile.OnFinish = _landed ??= VFXonFinish;
        missile.OnPass = _passes ??= () => m_skill?.ColliderHandler?.Tick();
        ResetVFXPosition(missile, index);
        missile.Start();
        VFXManager.Instance.SetVFXLifeTrimTime(missile.id, 1);
        return missile;
    }

    // Without a slot to start from, the missile starts in front of the caster instead of inside it.
    private void ResetVFXPosition(VFXMissile vfx, int index)
    {
        var ahead = SlotName(index).Length == 0 ? m_boxSize.z * SkillDef!.m_missileSfxScale![index] / 2 : 0;
        vfx.SetPosition(vfx.myPos + m_attackDir.ToVector3() * ahead);
    }

    private string SlotName(int index) => SkillDef!.m_missileSfxSlots is { Count: > 0 } slots ? slots[index < slots.Count ? index : 0] : "";

    private Transform? GetOwnSlot(int index) => Owner?.GetSlot(SlotName(index));

    private static Transform? GetTarSlot(Character tar) => tar.GetSlot(HitSlot);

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
        // Missiles still in flight must not call back to a cast that has ended.
        foreach (var id in m_vfxCache)
            if (VFXManager.Instance.Get(id) is VFXMissile missile) (missile.OnFinish, missile.OnPass) = (null, null);
        m_vfxCache.Clear();
        m_boxSize = Vector3.Zero;
        base.Uninitialize();
        SkillManager.Instance.PushMissile(this);
    }
}
