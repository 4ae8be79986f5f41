namespace Mirad;

/// <summary>The name under which a battle property is shown.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class CombatDebug(string name) : Attribute
{
    public string Name => name;
}
