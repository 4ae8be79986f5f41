using System.Runtime.InteropServices;
using System.Text;

namespace Mirad.Engine;

/// <summary>Touches, keys and typed text, sampled once at the start of a frame.</summary>
public static partial class Input
{
    private static readonly List<InputEvent> _events = [];
    private static readonly List<Touch> _touches = [];
    private static readonly HashSet<KeyCode> _held = [], _down = [], _up = [], _typed = [], _withControl = [];
    private static readonly StringBuilder _text = new();

    public static ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(_touches);

    public static int TouchCount => _touches.Count;

    /// <summary>In pixels from the lower left.</summary>
    public static Vector3 MousePosition { get; private set; }

    /// <summary>Steps to the right and up.</summary>
    public static Vector2 MouseWheel { get; private set; }

    public static bool AnyKey => _held.Count > 0;

    public static bool AnyKeyDown => _down.Count > 0;

    /// <summary>Text typed in this frame, with '\b' for backspace and '\n' for return.</summary>
    public static string TypedText { get; private set; } = "";

    /// <summary>Text still being composed by an input method.</summary>
    public static string Composition { get; private set; } = "";

    /// <summary>When off, only the first finger counts.</summary>
    public static bool MultiTouch { get; set; } = true;

    public static Touch GetTouch(int index) => _touches[index];

    /// <summary>True as long as the key is held.</summary>
    public static bool Key(KeyCode key) => _held.Contains(key);

    /// <summary>True in the frame in which the key went down.</summary>
    public static bool KeyDown(KeyCode key) => _down.Contains(key);

    public static bool KeyUp(KeyCode key) => _up.Contains(key);

    /// <summary>Like <see cref="KeyDown(KeyCode)"/>, and repeatedly while the key is held: for moving a cursor.</summary>
    public static bool KeyTyped(KeyCode key) => _typed.Contains(key);

    /// <summary>True in the frame in which the key that types this letter went down while Control was held,
    /// even if Control was released in the same frame.</summary>
    public static bool KeyDownWithControl(KeyCode letter) => _withControl.Contains(letter);

    /// <summary>By the key's name, ignoring case; false for unknown names.</summary>
    public static bool Key(string name) => Key(ParseKey(name));

    public static bool KeyDown(string name) => KeyDown(ParseKey(name));

    public static bool KeyUp(string name) => KeyUp(ParseKey(name));

    public static bool MouseButton(int button) => Key(KeyCode.Mouse0 + button);

    public static bool MouseButtonDown(int button) => KeyDown(KeyCode.Mouse0 + button);

    public static bool MouseButtonUp(int button) => KeyUp(KeyCode.Mouse0 + button);

    /// <summary>Reads the window's events since the last frame. Called once, at the start of the frame.</summary>
    internal static void Take()
    {
        _down.Clear();
        _up.Clear();
        _typed.Clear();
        _withControl.Clear();
        _text.Clear();
        MouseWheel = default;
        UpdateTouches();
        if (Hardware.Present) Hardware.Current.Window.TakeEvents(_events);
        var applied = 0;
        while (applied < _events.Count && Apply(_events[applied])) applied++;
        _events.RemoveRange(0, applied);
        TypedText = _text.Length == 0 ? "" : _text.ToString();
    }

    /// <summary>Releases all keys and buttons without reporting them as released.</summary>
    public static void ResetAxes()
    {
        _held.Clear();
        _down.Clear();
        _up.Clear();
        _typed.Clear();
        _withControl.Clear();
        MouseWheel = default;
    }

    /// <summary>For a new game: clears held keys and pending events.</summary>
    internal static void Reset()
    {
        _events.Clear();
        _touches.Clear();
        ResetAxes();
        (TypedText, Composition) = ("", "");
    }

    private static KeyCode ParseKey(string name) => Enum.TryParse<KeyCode>(name, true, out var key) ? key : KeyCode.None;

    private static void UpdateTouches()
    {
        _touches.RemoveAll(static t => t.Phase is TouchPhase.Ended or TouchPhase.Canceled);
        foreach (ref var touch in CollectionsMarshal.AsSpan(_touches))
        {
            touch.Phase = TouchPhase.Stationary;
            touch.Delta = default;
            touch.Held += Clock.UnscaledDelta;
        }
    }

    /// <returns>False if this event and all later ones have to wait for the next frame.</returns>
    private static bool Apply(in InputEvent inputEvent)
    {
        switch (inputEvent.Kind)
        {
            case InputEventKind.FingerDown:
            case InputEventKind.FingerMove:
            case InputEventKind.FingerUp:
            case InputEventKind.FingerCancel:
                return ApplyTouch(inputEvent);
            case InputEventKind.MouseMove:
                MousePosition = inputEvent.Position;
                break;
            case InputEventKind.MouseDown:
                MousePosition = inputEvent.Position;
                Press(KeyCode.Mouse0 + inputEvent.Button);
                break;
            case InputEventKind.MouseUp:
                MousePosition = inputEvent.Position;
                Release(KeyCode.Mouse0 + inputEvent.Button);
                break;
            case InputEventKind.Wheel:
                MouseWheel += inputEvent.Position;
                break;
            case InputEventKind.KeyDown:
                if (!inputEvent.IsRepeat) Press(inputEvent.Key);
                if (!inputEvent.IsRepeat && (Key(KeyCode.LeftControl) || Key(KeyCode.RightControl))) _withControl.Add(inputEvent.Letter);
                _typed.Add(inputEvent.Key);
                if (inputEvent.Key == KeyCode.Backspace) _text.Append('\b');
                if (inputEvent.Key is KeyCode.Return or KeyCode.KeypadEnter) _text.Append('\n');
                break;
            case InputEventKind.KeyUp:
                Release(inputEvent.Key);
                break;
            case InputEventKind.Text:
                _text.Append(inputEvent.Text);
                break;
            case InputEventKind.Composition:
                Composition = inputEvent.Text ?? "";
                break;
            case InputEventKind.FocusLost:
                ReleaseAll();
                if (!App.RunInBackground) App.ReportPause(true);
                break;
            case InputEventKind.FocusGained:
                if (!App.HasFocus) App.ReportPause(false);
                break;
            case InputEventKind.CloseRequested:
                App.Quit();
                break;
            case InputEventKind.LowMemory:
                App.ReportLowMemory();
                break;
        }
        return true;
    }

    private static bool ApplyTouch(in InputEvent inputEvent)
    {
        var touches = CollectionsMarshal.AsSpan(_touches);
        var at = 0;
        while (at < touches.Length && touches[at].FingerId != inputEvent.Finger) at++;
        // A touch that is over stays over, and the finger's next one begins in the next frame.
        if (at < touches.Length && touches[at].Phase is TouchPhase.Ended or TouchPhase.Canceled)
            return inputEvent.Kind != InputEventKind.FingerDown;
        if (inputEvent.Kind == InputEventKind.FingerDown)
        {
            if (at == touches.Length && (MultiTouch || at == 0))
                _touches.Add(new Touch { FingerId = inputEvent.Finger, Phase = TouchPhase.Began, Position = inputEvent.Position });
            return true;
        }
        if (at == touches.Length) return true;
        ref var touch = ref touches[at];
        // A tap within a single frame would never be seen, so its end is reported in the next one.
        if (touch.Phase == TouchPhase.Began && inputEvent.Kind != InputEventKind.FingerMove) return false;
        touch.Delta += inputEvent.Position - touch.Position;
        touch.Position = inputEvent.Position;
        touch.Phase = inputEvent.Kind switch
        {
            InputEventKind.FingerUp => TouchPhase.Ended,
            InputEventKind.FingerCancel => TouchPhase.Canceled,
            _ => touch.Phase == TouchPhase.Began ? TouchPhase.Began : TouchPhase.Moved,
        };
        return true;
    }

    private static void Press(KeyCode key)
    {
        _held.Add(key);
        _down.Add(key);
    }

    private static void Release(KeyCode key)
    {
        if (_held.Remove(key)) _up.Add(key);
    }

    /// <summary>When the window loses focus, it no longer receives the keys' release events.</summary>
    private static void ReleaseAll()
    {
        foreach (var key in _held) _up.Add(key);
        _held.Clear();
        foreach (ref var touch in CollectionsMarshal.AsSpan(_touches))
            if (touch.Phase != TouchPhase.Ended) touch.Phase = TouchPhase.Canceled;
    }
}
