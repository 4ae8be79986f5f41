namespace VeRazov;

/// <summary>The skills of one character.</summary>
public partial class SkillComponent;
