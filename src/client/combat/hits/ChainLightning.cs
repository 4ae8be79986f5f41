using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A plain skill whose hits are joined by lightning: from the caster to the first target, from there to the next.</summary>
public sealed class ChainLightning : Melee
{
    private readonly record struct Lightning(Character m_owner, Character m_target, uint m_vfx);

    private readonly List<Lightning> m_lightningList = [];

    public override void OnTick(float dt)
    {
        foreach (var line in m_lightningList) Stretch(line);
        base.OnTick(dt);
    }

    // The effect is a line of one metre ahead.
    private static void Stretch(Lightning line)
    {
        if (line.m_target.IsDead() || line.m_owner.IsDead() || VFXManager.Instance.Get(line.m_vfx)?.transform is not { } shape) return;
        if (line.m_owner.GetSlot("slot_hit") is not { } from || line.m_target.GetSlot("slot_hit") is not { } to) return;
        shape.Position = from.Position;
        if (from.Position != to.Position) shape.LookAt(to.Position);
        var scale = shape.LocalScale;
        shape.LocalScale = new Vector3(scale.x, scale.y, Vector3.Distance(from.Position, to.Position));
    }

    public override void OnHit(List<Character>? targets, bool checkRange, bool offset)
    {
        base.OnHit(targets, checkRange, offset);
        if (m_skill is not { } skill || Owner is not { } owner || SkillDef is not { } proto) return;
        if (proto.m_missileVfx is not [var path, ..] || proto.m_missileSfxScale is not [var size, ..] || proto.m_missileSfxSlots is not [var slot, ..]) return;
        var from = owner;
        foreach (var target in m_calcTarget)
        {
            uint id = owner.PlayVFX(path, slot, false, null, 1, size * (proto.m_isScaleForBody ? owner.BodyScale : 1));
            if (id != 0) skill.VFXs.Add(new(0, id));
            VFXManager.Instance.SetVFXLifeTrimTime(id, 1);
            m_lightningList.Add(new Lightning(from, target, id));
            from = target;
        }
    }
}
