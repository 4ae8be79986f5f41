namespace Mirad.Engine;

/// <summary>Calls for fingers that come and go. A caller may set a list to null to drop everybody's calls and add its own.</summary>
public static class Gestures
{
    /// <summary>Finger and position in pixels.</summary>
    public static Action<int, Vector2>? FingerDown { get; set; }

    /// <summary>Finger, position and the seconds it was held.</summary>
    public static Action<int, Vector2, float>? FingerUp { get; set; }

    /// <summary>A finger that went up soon and near to where it came down.</summary>
    public static Action<int, Vector2>? Tap { get; set; }

    /// <summary>A finger that was held still for a while.</summary>
    public static Action<int, Vector2>? LongPress { get; set; }

    /// <summary>Raises the calls for this frame's touches. The frame runs it after the interface has had its events.</summary>
    public static void Raise() => Unbuilt.Report();
}
