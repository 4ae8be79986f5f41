namespace Mirad.Engine;

public enum ImeMode { Auto, On, Off }

/// <summary>Touches, keys and typed text, taken once at the start of a frame and the same until its end.</summary>
public static class Input
{
    public static IReadOnlyList<Touch> Touches => Unbuilt.Report<Touch[]>();

    public static int TouchCount => Touches.Count;

    /// <summary>In pixels from the lower left.</summary>
    public static Vector3 MousePosition => Unbuilt.Report<Vector3>();

    public static Vector2 MouseWheel => Unbuilt.Report<Vector2>();

    public static bool AnyKey => Unbuilt.Report<bool>();

    public static bool AnyKeyDown => Unbuilt.Report<bool>();

    /// <summary>What was typed in this frame, with '\b' for backspace and '\n' for return.</summary>
    public static string TypedText => Unbuilt.Report<string>();

    /// <summary>Text that an input method is still composing.</summary>
    public static string Composition => Unbuilt.Report<string>();

    public static bool BackLeavesApp { get; set; }

    public static bool MultiTouch { get; set; } = true;

    public static Touch GetTouch(int index) => Touches[index];

    /// <summary>True as long as the key is held.</summary>
    public static bool Key(KeyCode key) => Unbuilt.Report<bool>();

    /// <summary>True in the frame in which the key went down.</summary>
    public static bool KeyDown(KeyCode key) => Unbuilt.Report<bool>();

    public static bool KeyUp(KeyCode key) => Unbuilt.Report<bool>();

    public static bool Key(string name) => Unbuilt.Report<bool>();

    public static bool KeyDown(string name) => Unbuilt.Report<bool>();

    public static bool KeyUp(string name) => Unbuilt.Report<bool>();

    public static bool MouseButton(int button) => Key(KeyCode.Mouse0 + button);

    public static bool MouseButtonDown(int button) => KeyDown(KeyCode.Mouse0 + button);

    public static bool MouseButtonUp(int button) => KeyUp(KeyCode.Mouse0 + button);

    /// <summary>Takes what the window saw since the last frame. The frame calls it once, before anything else.</summary>
    public static void Take() => Unbuilt.Report();
}
