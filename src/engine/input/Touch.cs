namespace Mirad.Engine;

public enum TouchPhase { Began = 0, Moved = 1, Stationary = 2, Ended = 3, Canceled = 4 }

/// <summary>A finger on the screen, or the mouse with its left button held.</summary>
public record struct Touch
{
    public int FingerId;
    public TouchPhase Phase;

    /// <summary>In pixels from the lower left.</summary>
    public Vector2 Position;

    /// <summary>Movement since the last frame.</summary>
    public Vector2 Delta;

    /// <summary>Seconds since the finger went down.</summary>
    public float Held;
}
