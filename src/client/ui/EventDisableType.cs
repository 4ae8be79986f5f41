namespace Mirad;

/// <summary>The reasons why touch input is disabled.</summary>
[Flags]
public enum EventDisableType
{
    None = 0,

    /// <summary>A button was pressed a moment ago.</summary>
    ButtonCD = 1,

    /// <summary>A panel's show or hide transition is running.</summary>
    InTransition = 2,
    Other = 3,
}
