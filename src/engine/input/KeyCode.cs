/*
 * Numbers the keys and mouse buttons that Input keeps in its sets of held, pressed and released
 * keys, and whose names scripts can pass as text.
 */
namespace Mirad.Engine;

/// <summary>The keys that the game uses. <see cref="Input.Key(string)"/> accepts their names, ignoring case.</summary>
public enum KeyCode
{
    /// <summary>
    /// Also what Input looks up when a name matches no key or button.
    /// </summary>
    None,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Alpha0, Alpha1, Alpha2, Alpha3, Alpha4, Alpha5, Alpha6, Alpha7, Alpha8, Alpha9,
    Keypad0, Keypad1, Keypad2, Keypad3, Keypad4, Keypad5, Keypad6, Keypad7, Keypad8, Keypad9,
    KeypadPeriod, KeypadDivide, KeypadMultiply, KeypadMinus, KeypadPlus, KeypadEnter,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    UpArrow, DownArrow, LeftArrow, RightArrow, Home, End, PageUp, PageDown, Insert, Delete,
    Backspace, Tab, Return, Escape, Space,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt, CapsLock,
    Minus, Equals, LeftBracket, RightBracket, Backslash, Semicolon, Quote, BackQuote, Comma, Period, Slash,
    Print, Pause, Menu,
    /// <summary>
    /// Consecutive and in button order, because Input computes a mouse button's key as Mouse0 +
    /// button: button 2 gives Mouse2.
    /// </summary>
    Mouse0, Mouse1, Mouse2,
}
