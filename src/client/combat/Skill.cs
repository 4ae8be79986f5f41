/*
 * Describes a cast by its owner, targets, state and definition, which only this class and its
 * subclasses can set, while callers steer it through methods.
 */
using VeRazov;

namespace Mirad;

/// <summary>One cast of a skill.</summary>
public class Skill
{
    public Character? Owner { get; protected set; }
    public uint SkillID { get; protected set; }
    /// <summary>
    /// Both the list and its entries can be null, so check each target before using it.
    /// </summary>
    public List<Character?>? allTargets { get; protected set; }
    public SkillState? CurState { get; protected set; }
    public SkillProtoClient? SkillDef { get; protected set; }
    public bool IsWillBreak { get; private set; }
    public bool IsChanged { get; protected set; }
    /// <summary>
    /// Only records the wish; breaking the cast is a separate call to BreakSkill.
    /// </summary>
    public void SetWillBreak(bool willBreak) => IsWillBreak = willBreak;
    public void BreakSkill() => Unbuilt.Report();
    public void FinishSkill() => Unbuilt.Report();
    public bool CanMove() => Unbuilt.Report<bool>();
    public void SetDir(float x, float y) => Unbuilt.Report();
    public void SetNextSkill(uint skill) => Unbuilt.Report();
    public bool m_isAutoUse;
    public int m_usePriority;
}
