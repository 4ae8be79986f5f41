namespace Mirad;

/// <summary>What all casts of a skill have in common.</summary>
public partial class SkillProtoClient
{
    public SkillShowType m_showType;
    /// <summary>The first number is 0 for one that holds its caster in place.</summary>
    public List<int>? m_canMove;
    public string m_cinematic = "";
}
