/*
 * Translates SDL's keys to the engine's in two ways. Of looks up a key's position in a table built
 * once at start, while LetterOf goes by what the key types and uses the position only as a
 * substitute. On a French keyboard, the key right of Tab is Q to Of but A to LetterOf. Digits and
 * punctuation up to the Delete code have no letter and give None.
 */
using SDL;

namespace Mirad.Devices;

/// <summary>Maps keys by their position on the keyboard, so that W, A, S and D are together on every layout.</summary>
internal static class KeyNames
{
    /// <summary>
    /// Indexed by scancode, with one slot for each value below SDL_SCANCODE_COUNT.
    /// </summary>
    private static readonly KeyCode[] _keys = MakeTable();

    /// <summary>
    /// The unsigned comparison covers both ends of the range: a negative code turns into a huge
    /// number and gives None, as one past the end does.
    /// </summary>
    public static KeyCode Of(SDL_Scancode code) => (uint)code < (uint)_keys.Length ? _keys[(int)code] : KeyCode.None;

    /// <summary>The Latin letter that a key types. One with an accent counts by its place, since a layout with ç may have no c.
    /// Where there are no Latin letters at all, SDL takes those of the American layout.</summary>
    public static KeyCode LetterOf(SDL_Keycode typed, KeyCode place) => typed switch
    {
        >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z => KeyCode.A + (int)(typed - SDL_Keycode.SDLK_A),
        > SDL_Keycode.SDLK_DELETE => place,
        _ => KeyCode.None,
    };

    /// <summary>
    /// Fills the consecutive runs first and then the single keys. A scancode that appears in
    /// neither keeps the default value of KeyCode, so a new key has to be entered here to be
    /// recognised.
    /// </summary>
    private static KeyCode[] MakeTable()
    {
        var keys = new KeyCode[(int)SDL_Scancode.SDL_SCANCODE_COUNT];
        // Maps a run of keys by their distance from the first. It holds only where both
        // enumerations list the keys in the same order without gaps: for C, two after A, the slot
        // is SDL_SCANCODE_A + 2.
        void Row(SDL_Scancode first, KeyCode from, KeyCode to)
        {
            for (var key = from; key <= to; key++) keys[(int)first + (key - from)] = key;
        }
        Row(SDL_Scancode.SDL_SCANCODE_A, KeyCode.A, KeyCode.Z);
        // SDL places 0 after 9, on the main keys and on the keypad alike. Both zeros are therefore
        // single entries below, not part of these runs.
        Row(SDL_Scancode.SDL_SCANCODE_1, KeyCode.Alpha1, KeyCode.Alpha9);
        Row(SDL_Scancode.SDL_SCANCODE_KP_1, KeyCode.Keypad1, KeyCode.Keypad9);
        // The run ends at F12 because SDL's code for F13 doesn't follow directly.
        Row(SDL_Scancode.SDL_SCANCODE_F1, KeyCode.F1, KeyCode.F12);
        (SDL_Scancode Code, KeyCode Key)[] others =
        [
            (SDL_Scancode.SDL_SCANCODE_0, KeyCode.Alpha0), (SDL_Scancode.SDL_SCANCODE_KP_0, KeyCode.Keypad0),
            (SDL_Scancode.SDL_SCANCODE_KP_PERIOD, KeyCode.KeypadPeriod), (SDL_Scancode.SDL_SCANCODE_KP_DIVIDE, KeyCode.KeypadDivide),
            (SDL_Scancode.SDL_SCANCODE_KP_MULTIPLY, KeyCode.KeypadMultiply), (SDL_Scancode.SDL_SCANCODE_KP_MINUS, KeyCode.KeypadMinus),
            (SDL_Scancode.SDL_SCANCODE_KP_PLUS, KeyCode.KeypadPlus), (SDL_Scancode.SDL_SCANCODE_KP_ENTER, KeyCode.KeypadEnter),
            (SDL_Scancode.SDL_SCANCODE_UP, KeyCode.UpArrow), (SDL_Scancode.SDL_SCANCODE_DOWN, KeyCode.DownArrow),
            (SDL_Scancode.SDL_SCANCODE_LEFT, KeyCode.LeftArrow), (SDL_Scancode.SDL_SCANCODE_RIGHT, KeyCode.RightArrow),
            (SDL_Scancode.SDL_SCANCODE_HOME, KeyCode.Home), (SDL_Scancode.SDL_SCANCODE_END, KeyCode.End),
            (SDL_Scancode.SDL_SCANCODE_PAGEUP, KeyCode.PageUp), (SDL_Scancode.SDL_SCANCODE_PAGEDOWN, KeyCode.PageDown),
            (SDL_Scancode.SDL_SCANCODE_INSERT, KeyCode.Insert), (SDL_Scancode.SDL_SCANCODE_DELETE, KeyCode.Delete),
            (SDL_Scancode.SDL_SCANCODE_BACKSPACE, KeyCode.Backspace), (SDL_Scancode.SDL_SCANCODE_TAB, KeyCode.Tab),
            (SDL_Scancode.SDL_SCANCODE_RETURN, KeyCode.Return), (SDL_Scancode.SDL_SCANCODE_ESCAPE, KeyCode.Escape),
            // The back key of a phone or keyboard acts as Escape.
            (SDL_Scancode.SDL_SCANCODE_AC_BACK, KeyCode.Escape), (SDL_Scancode.SDL_SCANCODE_SPACE, KeyCode.Space),
            (SDL_Scancode.SDL_SCANCODE_LSHIFT, KeyCode.LeftShift), (SDL_Scancode.SDL_SCANCODE_RSHIFT, KeyCode.RightShift),
            (SDL_Scancode.SDL_SCANCODE_LCTRL, KeyCode.LeftControl), (SDL_Scancode.SDL_SCANCODE_RCTRL, KeyCode.RightControl),
            (SDL_Scancode.SDL_SCANCODE_LALT, KeyCode.LeftAlt), (SDL_Scancode.SDL_SCANCODE_RALT, KeyCode.RightAlt),
            (SDL_Scancode.SDL_SCANCODE_CAPSLOCK, KeyCode.CapsLock), (SDL_Scancode.SDL_SCANCODE_MINUS, KeyCode.Minus),
            (SDL_Scancode.SDL_SCANCODE_EQUALS, KeyCode.Equals), (SDL_Scancode.SDL_SCANCODE_LEFTBRACKET, KeyCode.LeftBracket),
            (SDL_Scancode.SDL_SCANCODE_RIGHTBRACKET, KeyCode.RightBracket), (SDL_Scancode.SDL_SCANCODE_BACKSLASH, KeyCode.Backslash),
            (SDL_Scancode.SDL_SCANCODE_SEMICOLON, KeyCode.Semicolon), (SDL_Scancode.SDL_SCANCODE_APOSTROPHE, KeyCode.Quote),
            (SDL_Scancode.SDL_SCANCODE_GRAVE, KeyCode.BackQuote), (SDL_Scancode.SDL_SCANCODE_COMMA, KeyCode.Comma),
            (SDL_Scancode.SDL_SCANCODE_PERIOD, KeyCode.Period), (SDL_Scancode.SDL_SCANCODE_SLASH, KeyCode.Slash),
            (SDL_Scancode.SDL_SCANCODE_PRINTSCREEN, KeyCode.Print), (SDL_Scancode.SDL_SCANCODE_PAUSE, KeyCode.Pause),
            (SDL_Scancode.SDL_SCANCODE_APPLICATION, KeyCode.Menu),
        ];
        // A later entry would overwrite an earlier one with the same scancode, so each code should
        // be listed once. Several codes may share a key, as the two for Escape do.
        foreach (var (code, key) in others) keys[(int)code] = key;
        return keys;
    }
}
