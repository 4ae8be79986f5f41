/*
 * Puts a summoned character next to its owner and keeps it out of the monster pool.
 * InitRelatedAttributes applies the record and finds the owner before InitCommon asks GetTargetPos
 * for the place.
 */
using Mirad;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Summoned by another character, behind which it appears. It has no AI.</summary>
public class SummonMonster : SingleMonster
{
    private Character? m_owner;

    public override bool IsLocal() => m_owner?.IsLocal() ?? false;
    public override int GetCharacterType() => (int)CharacterType.Summon;

    protected override void InitRelatedAttributes(EntityInitInfo info)
    {
        if (info is CharacterUtils.SummonInitInfo record)
        {
            AppearAs(record);
            m_owner = GameSceneManager.Instance.FindEntity(record.m_owner_id) as Character;
        }
        InitCommon(info);
    }

    /// <summary>
    /// Doesn't call the base method, which would create the AI and play the entrance cinematic.
    /// </summary>
    protected override void InitCommon(EntityInitInfo info)
    {
        EnsureController();
        SetPosition(GetTargetPos(), true);
    }

    /// <summary>Its position behind its owner; zero without an owner.</summary>
    public Vector3 GetTargetPos()
    {
        if (m_owner?.transform.OrNull() is not { } root) return Vector3.Zero;
        // The offset is in the owner's own space; without an AI manager it is zero, which is the
        // owner's place.
        var place = root.TransformPoint(m_owner.AIManager?.GetHoleEx(this) ?? Vector3.Zero);
        return Skill.IsBlocked(place.ToVector2()) ? m_owner.position : place;
    }
}
