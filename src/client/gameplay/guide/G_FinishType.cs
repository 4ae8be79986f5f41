namespace Mirad;

/// <summary>What a guide step waits for.</summary>
public enum G_FinishType
{
    ClickUI = 1,
    Drag = 2,
    /// <summary>Something that the player does in the scene.</summary>
    ClickSc = 3,
    /// <summary>The joystick.</summary>
    Four = 4,
    /// <summary>A widget that comes and goes again.</summary>
    ClickSpace = 5,
    ClickAnywhere = 6,
    PadButton = 7,
}
