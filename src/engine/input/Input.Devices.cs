namespace Mirad.Engine;

public enum CompositionMode { Automatic, On, Off }

/// <summary>A phone's sensor. On a desktop, scripts can switch it on, but it measures nothing.</summary>
public sealed class Sensor
{
    public bool IsPresent => false;
    public bool Enabled { get; set; }
}

// Capabilities that scripts query before they use a device. The settings are stored and have no effect.
public static partial class Input
{
    public static bool HasMouse => true;

    /// <summary>True: the mouse counts as a finger.</summary>
    public static bool HasTouch => true;

    public static bool HasTouchPressure => false;
    public static bool HasStylus => false;
    public static bool IsComposing => Composition.Length > 0;

    public static Sensor Gyroscope { get; } = new();
    public static Sensor Location { get; } = new();
    public static Sensor Compass { get; } = new();
    public static ScreenOrientation DeviceOrientation => ScreenOrientation.Unknown;
    public static Vector3 Acceleration => Vector3.Zero;
    public static int AccelerationCount => 0;

    public static bool TurnsSensorsWithScreen { get; set; } = true;
    public static bool TouchesMoveMouse { get; set; } = true;
    public static bool BackLeavesApp { get; set; }
    public static CompositionMode CompositionMode { get; set; }
    public static Vector2 CompositionPlace { get; set; }

    public static Vector3 GetAcceleration(int index) =>
        throw new ArgumentOutOfRangeException(nameof(index), index, "There is no accelerometer.");
}
