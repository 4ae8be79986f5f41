namespace Mirad;

/// <summary>Why fingers may not act.</summary>
[Flags]
public enum EventDisableType
{
    None = 0,

    /// <summary>A button was pressed a moment ago.</summary>
    ButtonCD = 1,

    /// <summary>A panel is coming or going.</summary>
    InTransition = 2,
    Other = 3,
}
