namespace Mirad;

/// <summary>The skills that the game knows.</summary>
public sealed class SkillManager : Singleton<SkillManager>
{
    public override void Initialize() => Unbuilt.Report();
}
