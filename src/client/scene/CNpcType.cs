namespace Mirad;

/// <summary>The purpose of an NPC, as sent by the server.</summary>
public enum CNpcType
{
    /// <summary>An NPC of a wedding parade, which the parade creates itself.</summary>
    CruiseNpc = 3,
}
