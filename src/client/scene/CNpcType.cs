namespace Mirad;

/// <summary>What the server says a person is there for.</summary>
public enum CNpcType
{
    /// <summary>An NPC of a wedding parade, which the parade creates itself.</summary>
    CruiseNpc = 3,
}
