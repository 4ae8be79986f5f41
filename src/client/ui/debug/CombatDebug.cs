namespace Mirad;

/// <summary>The display name of a battle property.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class CombatDebug(string name) : Attribute
{
    public string Name => name;
}
