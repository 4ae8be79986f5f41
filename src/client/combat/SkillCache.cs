using Mirad;

namespace VeRazov;

/// <summary>The skills that a character has cast lately.</summary>
public partial class SkillCache
{
    public Skill? Get(uint id) => Unbuilt.Report<Skill?>();
}
