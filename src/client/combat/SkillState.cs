namespace VeRazov;

/// <summary>What a skill is doing at the moment.</summary>
public class SkillState
{
    public Vector2 AttackDir { get; protected set; }
    public bool IsFinish { get; protected set; }
}
