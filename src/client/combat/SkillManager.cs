/*
 * Gives shared access to skill definitions by id, independent of any character. Only SkillFixData
 * is stored here.
 */
using VeRazov;
using Network.Messages;

namespace Mirad;

/// <summary>The skills that the game knows.</summary>
public sealed class SkillManager : Singleton<SkillManager>
{
    public override void Initialize() => Unbuilt.Report();
    /// <summary>
    /// Null until assigned; the setter keeps the caller's list itself, so later changes to that
    /// list show here too.
    /// </summary>
    public List<SkillFix>? SkillFixData { get; set; }
    public SkillProtoClient? GetSkillProto(uint id) => Unbuilt.Report<SkillProtoClient?>();
    public void ChangeSkillCDTimeByIndex(Character? character, int index, int change) => Unbuilt.Report();
    public void UpdatePreloadSkill() => Unbuilt.Report();
    public void Release() => Unbuilt.Report();
}
