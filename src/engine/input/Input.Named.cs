namespace Mirad.Engine;

// Named axes and buttons. Unknown names are never pressed.
public static partial class Input
{
    /// <summary>"Horizontal" and "Vertical" from -1 to 1, by the arrow keys or WASD; "Wheel" in steps.</summary>
    public static float Axis(string name) => name switch
    {
        "Horizontal" => Held(KeyCode.RightArrow, KeyCode.D) - Held(KeyCode.LeftArrow, KeyCode.A),
        "Vertical" => Held(KeyCode.UpArrow, KeyCode.W) - Held(KeyCode.DownArrow, KeyCode.S),
        "Wheel" => MouseWheel.y,
        _ => 0f,
    };

    /// <summary>Same as <see cref="Axis"/>, since axes aren't smoothed.</summary>
    public static float RawAxis(string name) => Axis(name);

    /// <summary>"Confirm", "Back" or "Point".</summary>
    public static bool Button(string name) => Key(KeyFor(name));

    public static bool ButtonDown(string name) => KeyDown(KeyFor(name));

    public static bool ButtonUp(string name) => KeyUp(KeyFor(name));

    private static float Held(KeyCode one, KeyCode other) => Key(one) || Key(other) ? 1f : 0f;

    private static KeyCode KeyFor(string button) => button switch
    {
        "Confirm" => KeyCode.Return,
        "Back" => KeyCode.Escape,
        "Point" => KeyCode.Mouse0,
        _ => KeyCode.None,
    };
}
