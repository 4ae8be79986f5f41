namespace VeRazov;

/// <summary>The rage of a boss.</summary>
public partial class BossRage(Monster owner)
{
    public Monster Owner { get; } = owner;
}
