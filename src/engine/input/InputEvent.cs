namespace Mirad.Engine;

public enum InputEventKind
{
    FingerDown, FingerMove, FingerUp, FingerCancel, MouseMove, MouseDown, MouseUp, Wheel, KeyDown, KeyUp, Text, Composition,
    Resized, FocusGained, FocusLost, CloseRequested, LowMemory,
}

/// <summary>An event of the window.</summary>
public record struct InputEvent(InputEventKind Kind)
{
    /// <summary>The lowest number that was free when it came down. The mouse is a finger, too.</summary>
    public int Finger;

    /// <summary>In pixels from the lower left; for the wheel, the steps.</summary>
    public Vector2 Position;
    public int Button;

    /// <summary>By its place on an American keyboard.</summary>
    public KeyCode Key;

    /// <summary>The letter that the key types, for shortcuts: A for <see cref="KeyCode.Q"/> on a French keyboard.</summary>
    public KeyCode Letter;

    /// <summary>True for the repeats of a held key.</summary>
    public bool IsRepeat;
    public string? Text;
}
