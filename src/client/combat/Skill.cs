using VeRazov;

namespace Mirad;

/// <summary>One cast of a skill.</summary>
public class Skill
{
    public Character? Owner { get; protected set; }
    public uint SkillID { get; protected set; }
    public List<Character?>? allTargets { get; protected set; }
    public SkillState? CurState { get; protected set; }
}
