/*
 * Drains SDL's event queue into the engine's list, in the order of arrival. Take polls until
 * nothing is left and Translate turns each event into zero, one or two entries; types it doesn't
 * list are dropped. Positions are converted to pixels with the origin at the bottom left, using
 * the window's current size and density. Real fingers and the left mouse button end in the same
 * Touch method, which gives out small finger numbers from a shared list.
 */
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Mirad.Devices;

/// <summary>Converts SDL events to the engine's. The mouse with its left button held is a finger, too.</summary>
internal sealed unsafe class SdlEvents(SdlWindow window)
{
    /// <summary>
    /// Must differ from the default value, which marks a free place in the list of fingers.
    /// </summary>
    private const SDL_FingerID Mouse = (SDL_FingerID)ulong.MaxValue;
    /// <summary>
    /// The index is the finger's number in the engine. Lifted fingers leave a free place instead of
    /// being removed, since removal would renumber those behind them.
    /// </summary>
    private readonly List<SDL_FingerID> _fingers = [];

    public void Take(List<InputEvent> into)
    {
        SDL_Event sdlEvent;
        while (SDL_PollEvent(&sdlEvent)) Translate(sdlEvent, into);
    }

    private void Translate(in SDL_Event sdlEvent, List<InputEvent> into)
    {
        switch ((SDL_EventType)sdlEvent.type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                into.Add(new InputEvent(InputEventKind.CloseRequested));
                break;
            case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                into.Add(new InputEvent(InputEventKind.LowMemory));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                // The window measures itself first, so that the conversion of later events in the
                // same batch already uses the new height.
                window.OnResized();
                into.Add(new InputEvent(InputEventKind.Resized));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                into.Add(new InputEvent(InputEventKind.FocusGained));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                into.Add(new InputEvent(InputEventKind.FocusLost));
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
            case SDL_EventType.SDL_EVENT_KEY_UP:
                var kind = sdlEvent.key.down ? InputEventKind.KeyDown : InputEventKind.KeyUp;
                var key = KeyNames.Of(sdlEvent.key.scancode);
                // Key follows the position on the keyboard and Letter the layout. Held keys arrive
                // as further KeyDown events with IsRepeat set.
                into.Add(new InputEvent(kind) { Key = key, Letter = KeyNames.LetterOf(sdlEvent.key.key, key), IsRepeat = sdlEvent.key.repeat });
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                // The text is copied into a managed string at once, because SDL's memory for it is
                // only temporary.
                into.Add(new InputEvent(InputEventKind.Text) { Text = Marshal.PtrToStringUTF8((nint)sdlEvent.text.text) });
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                into.Add(new InputEvent(InputEventKind.Composition) { Text = Marshal.PtrToStringUTF8((nint)sdlEvent.edit.text) });
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                // Position carries the scrolled distance here, not a place in the window, so it
                // isn't converted.
                into.Add(new InputEvent(InputEventKind.Wheel) { Position = new Vector2(sdlEvent.wheel.x, sdlEvent.wheel.y) });
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                var position = FromWindow(sdlEvent.motion.x, sdlEvent.motion.y);
                into.Add(new InputEvent(InputEventKind.MouseMove) { Position = position });
                // The mouse is in the list only while its left button is held; moving it without
                // the button touches nothing.
                if (_fingers.Contains(Mouse)) Touch(Mouse, InputEventKind.FingerMove, position, into);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                Press(sdlEvent.button, into);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
            case SDL_EventType.SDL_EVENT_FINGER_UP:
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                Touch(sdlEvent.tfinger, into);
                break;
        }
    }

    private void Press(in SDL_MouseButtonEvent button, List<InputEvent> into)
    {
        var position = FromWindow(button.x, button.y);
        // SDL numbers the buttons left 1, middle 2, right 3; the game left 0, right 1, middle 2.
        var number = button.button switch { 1 => 0, 3 => 1, 2 => 2, _ => -1 };
        // Side buttons, which SDL numbers from 4, are ignored.
        if (number < 0) return;
        var kind = button.down ? InputEventKind.MouseDown : InputEventKind.MouseUp;
        into.Add(new InputEvent(kind) { Button = number, Position = position });
        // The left button yields two entries, the mouse event before the finger event, both at the
        // same position.
        if (number == 0) Touch(Mouse, button.down ? InputEventKind.FingerDown : InputEventKind.FingerUp, position, into);
    }

    private void Touch(in SDL_TouchFingerEvent finger, List<InputEvent> into)
    {
        // These are also reported as the mouse.
        if (finger.touchID is SDL_PEN_TOUCHID or SDL_MOUSE_TOUCHID) return;
        var kind = finger.type switch
        {
            SDL_EventType.SDL_EVENT_FINGER_DOWN => InputEventKind.FingerDown,
            SDL_EventType.SDL_EVENT_FINGER_MOTION => InputEventKind.FingerMove,
            SDL_EventType.SDL_EVENT_FINGER_UP => InputEventKind.FingerUp,
            _ => InputEventKind.FingerCancel,
        };
        // SDL gives finger positions as fractions of the window, with y pointing down. In a window
        // 800 pixels high, a y of 0.25 becomes 600.
        Touch(finger.fingerID, kind, new Vector2(finger.x * window.Width, (1 - finger.y) * window.Height), into);
    }

    private void Touch(SDL_FingerID finger, InputEventKind kind, Vector2 position, List<InputEvent> into)
    {
        var number = _fingers.IndexOf(finger);
        if (number < 0)
        {
            // A finger gets the lowest free number and keeps it until it is lifted.
            number = _fingers.IndexOf(default);
            // With fingers 0 and 1 down and 0 lifted, the next finger takes 0 again while the
            // other stays 1. The list grows only when no place is free.
            if (number < 0)
            {
                number = _fingers.Count;
                _fingers.Add(default);
            }
            _fingers[number] = finger;
        }
        into.Add(new InputEvent(kind) { Finger = number, Position = position });
        // The place is freed after the event has been added, so the last event of a finger still
        // carries its number.
        if (kind is InputEventKind.FingerUp or InputEventKind.FingerCancel) _fingers[number] = default;
    }

    /// <summary>
    /// Mouse positions come in window coordinates and must be scaled before the flip, as Height is
    /// in pixels. With a density of 2 and a height of 1200, a y of 100 becomes 1000.
    /// </summary>
    private Vector2 FromWindow(float x, float y) => new(x * window.PixelDensity, window.Height - y * window.PixelDensity);
}
