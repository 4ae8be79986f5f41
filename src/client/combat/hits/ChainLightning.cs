using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A basic skill whose hits are connected by lightning: from the caster to the first target, and from there to the next.</summary>
public sealed class ChainLightning : Melee
{
    private readonly record struct Lightning(Character m_owner, Character m_target, uint m_vfx);

    private readonly List<Lightning> m_lightningList = [];

    public override void OnTick(float dt)
    {
        UpdateVFX();
        base.OnTick(dt);
    }

    private void UpdateVFX()
    {
        foreach (var line in m_lightningList)
        {
            if (!line.m_target.IsDead() && !line.m_owner.IsDead()) Stretch(line);
        }
    }

    // The effect is a line of one metre, which is scaled to the distance.
    private static void Stretch(Lightning line)
    {
        if (VFXManager.Instance.Get(line.m_vfx)?.transform is not { } shape) return;
        if (line.m_owner.GetSlot(HitSlot) is not { } from || line.m_target.GetSlot(HitSlot) is not { } to) return;
        shape.Position = from.Position;
        if (from.Position != to.Position) shape.LookAt(to.Position);
        var scale = shape.LocalScale;
        shape.LocalScale = new Vector3(scale.x, scale.y, Vector3.Distance(from.Position, to.Position));
    }

    public override void OnHit(List<Character>? targets, bool checkRange, bool offset)
    {
        base.OnHit(targets, checkRange, offset);
        PlayLineVFX();
    }

    private void PlayLineVFX()
    {
        if (Owner is not { } from) return;
        foreach (var target in m_calcTarget)
        {
            var line = new Lightning(from, target, PlayVFX());
            m_lightningList.Add(line);
            // Also to those whom it has just killed.
            Stretch(line);
            from = target;
        }
    }

    private uint PlayVFX()
    {
        if (Owner is not { } owner) return 0;
        if (SkillDef is not { m_missileVfx: [var path, ..], m_missileSfxScale: [var size, ..], m_missileSfxSlots: [var slot, ..] })
            return 0;
        var id = owner.PlayVFX(path, slot, false, null, 1, size * BodyFactor(owner));
        if (id == 0) return 0;
        m_skill!.VFXs.Add(new(0, id));
        VFXManager.Instance.SetVFXLifeTrimTime(id, 1);
        return id;
    }
}
