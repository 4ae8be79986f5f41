using Mirad;
using Network;
using ZuzOzidi;

namespace VeRazov;

// One skill marks a position, and another one jumps back to it.
public sealed partial class SkillComponent
{
    private const float DefaultSeconds = 3;

    private RecalData? m_recal;

    /// <summary>The marked position; null when there is none.</summary>
    public RecalData? Recal { get => m_recal; set => m_recal = value; }

    /// <summary>Marks a position in front of the owner.</summary>
    public void InsertRecal(Skill skill, float offset)
    {
        if (m_owner is { } owner && !owner.IsPatternEntity() && skill.SkillDef is { } proto)
            InsertRecal(proto, owner.position + owner.GetFacingDirection() * offset);
    }

    /// <summary>Marks a position behind the target, or the owner's own position when the target is out of reach.</summary>
    public void InsertTargetRecal(Skill skill, Character? target, float offset)
    {
        if (m_owner is not { } owner || owner.IsPatternEntity() || skill.SkillDef is not { } proto) return;
        var reached = target != null && owner.GetDistance2d(target.position) <= (skill.ConfigData?.LimitRange ?? 0);
        InsertRecal(proto, reached ? target!.position + (target.position - owner.position).Normalized * offset
            : owner.position2d.GetTerrainPosition());
    }

    public void InsertRecal(SkillProtoClient proto, Vector3 pos)
    {
        if (m_owner is not { } owner) return;
        if (GameSceneManager.Instance.navigator?.Raycast2d(owner.position2d, pos.ToVector2(), out var hit, true) == true)
            pos = hit.GetTerrainPosition();
        ClearRecalData();
        var seconds = proto.m_combSkills is [_, var window, ..] ? window / 1000f : DefaultSeconds;
        m_recal = new RecalData(pos, WallClock.Now.AddSeconds(seconds));
        if (proto.m_recalVFX.Length == 0) return;
        m_recal.m_vfx = owner.PlayPointVFX(proto.m_recalVFX, pos, owner.GetFacingDirection(), 1, 1, false, true);
        VFXManager.Instance.SetVFXLifeTrimTime(m_recal.m_vfx, 1);
    }

    /// <summary>Jumps back to the marked place.</summary>
    public void ResetRecalPos()
    {
        if (m_recal is not { } point || m_owner is not { } owner) return;
        owner.SetPosition(new Vector3(point.m_pos.x, owner.position.y, point.m_pos.z), true);
        if (owner.IsLocalPlayer()) NetSender.Instance.SendRequestFlyMoveTo(point.m_pos.x, point.m_pos.z);
        GameSceneManager.Instance.ForceOutOfBarrier(owner);
        ClearRecalData();
    }

    public void ClearRecalData()
    {
        if (m_recal is { m_vfx: not 0 } point) VFXManager.Instance.Remove(point.m_vfx);
        m_recal = null;
    }
}
