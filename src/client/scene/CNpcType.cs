namespace Mirad;

/// <summary>What the server says a person is there for.</summary>
public enum CNpcType
{
    /// <summary>One of a wedding's parade, whom the parade brings itself.</summary>
    CruiseNpc = 3,
}
