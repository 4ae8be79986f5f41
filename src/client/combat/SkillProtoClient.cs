namespace Mirad;

/// <summary>What all casts of a skill have in common.</summary>
public partial class SkillProtoClient
{
    public SkillShowType m_showType;
    /// <summary>The first number is 0 for one that holds its caster in place.</summary>
    public List<int>? m_canMove;
    public string m_cinematic = "";
    /// <summary>A boss that casts it shows beforehand where it will hit.</summary>
    public bool m_bossEarly;
    /// <summary>Reach of its first hit in metres.</summary>
    public float FirstRange => Unbuilt.Report<float>();
}
