using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Mirad.Devices;

/// <summary>A window with an OpenGL 3.3 context that is current on the main thread.</summary>
internal sealed unsafe class SdlWindow : IWindow, IDisposable
{
    private readonly SDL_Window* _window;
    private readonly SDL_GLContextState* _context;
    private readonly SdlEvents _events;
    private bool? _vsync;
    private float _aspectRatio;

    private SdlWindow(SDL_Window* window, SDL_GLContextState* context)
    {
        _window = window;
        _context = context;
        _events = new SdlEvents(this);
        MeasureSize();
        LockAspectRatio();
    }

    public int Width { get; private set; }

    public int Height { get; private set; }

    public string Title
    {
        get => SDL_GetWindowTitle(_window) ?? "";
        set => SDL_SetWindowTitle(_window, value);
    }

    public float Dpi => 96 * Math.Max(SDL_GetWindowDisplayScale(_window), 1);

    public bool FullScreen
    {
        get => SDL_GetWindowFlags(_window).HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);
        set
        {
            bool changed = SDL_SetWindowFullscreen(_window, value);
            if (!changed) Log.Warning($"The window can't be resized: {SDL_GetError()}");
            MeasureSize();
        }
    }

    public bool HasFocus => SDL_GetWindowFlags(_window).HasFlag(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);

    public string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    /// <summary>Pixels per window coordinate, the unit of mouse positions.</summary>
    public float PixelDensity { get; private set; } = 1;

    public static SdlWindow? TryOpen(string title, int width, int height, bool hidden, bool scaled, out string problem)
    {
        // Rendering without a screen needs EGL, which Windows lacks; a hidden window works there.
        if (hidden && !OperatingSystem.IsWindows()) SDL_SetHint("SDL_VIDEO_DRIVER", "offscreen");
        // Without a desktop there is no Wayland, and its library would print an error at each attempt.
        else if (OperatingSystem.IsLinux() && string.IsNullOrEmpty(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR")))
            SDL_SetHint("SDL_VIDEO_DRIVER", "x11");
        else SDL_ResetHint("SDL_VIDEO_DRIVER");
        // A finger on a touch screen must not also count as the mouse.
        SDL_SetHint("SDL_TOUCH_MOUSE_EVENTS", "0");
        bool started = SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        if (!started) return Fail("There is no display to open a window on", out problem);

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_ALPHA_SIZE, 0);
        var scale = scaled ? ScaleFor(width, height) : 1;
        int fullWidth = (int)(width * scale), fullHeight = (int)(height * scale);
        // Some drivers refuse antialiasing. Without a graphics card it is too slow, and so is a large window.
        var opened = hidden ? null : TryOpen(title, fullWidth, fullHeight, 4) ?? TryOpen(title, fullWidth, fullHeight, 0);
        if (opened == null || opened.IsSoftwareRenderer)
        {
            opened?.Close();
            opened = TryOpen(title, width, height, 0);
        }
        if (opened == null) return Fail("This machine does not support OpenGL 3.3", out problem);
        if (!hidden) SDL_ShowWindow(opened._window);
        SDL_SetWindowMinimumSize(opened._window, 320, 180);
        problem = "";
        return opened;
    }

    /// <summary>X11 and Windows count real pixels, so that a window has to grow with the desktop's scaling itself.</summary>
    private static float ScaleFor(int width, int height)
    {
        var display = SDL_GetPrimaryDisplay();
        SDL_Rect free;
        bool known = SDL_GetDisplayUsableBounds(display, &free);
        if (!known) return 1;
        // The title bar needs some of the room.
        var most = 0.9f * Math.Min((float)free.w / width, (float)free.h / height);
        // Steps of a sixteenth keep 16:9, since the game has another layout for wider windows.
        return Math.Max(MathF.Floor(Math.Min(SDL_GetDisplayContentScale(display), most) * 16) / 16, 1);
    }

    private static SdlWindow? TryOpen(string title, int width, int height, int samples)
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_MULTISAMPLEBUFFERS, samples > 0 ? 1 : 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_MULTISAMPLESAMPLES, samples);
        const SDL_WindowFlags flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        var window = SDL_CreateWindow(title, width, height, flags);
        if (window == null) return null;
        var context = SDL_GL_CreateContext(window);
        if (context != null) return new SdlWindow(window, context);
        SDL_DestroyWindow(window);
        return null;
    }

    private bool IsSoftwareRenderer
    {
        get
        {
            const uint renderer = 0x1F01;
            var getString = (delegate* unmanaged<uint, nint>)FindFunction("glGetString");
            var name = Marshal.PtrToStringUTF8(getString(renderer)) ?? "";
            return name.Contains("llvmpipe") || name.Contains("softpipe") || name.Contains("SwiftShader");
        }
    }

    public nint FindFunction(string name) => SDL_GL_GetProcAddress(name);

    public void Resize(int width, int height)
    {
        bool changed = SDL_SetWindowSize(_window, (int)(width / PixelDensity), (int)(height / PixelDensity));
        if (!changed) Log.Warning($"The window can't be resized: {SDL_GetError()}");
        SDL_SyncWindow(_window);
        MeasureSize();
        LockAspectRatio();
    }

    // The game reads the screen's aspect ratio only once, as on a phone, so the window has to keep it.
    private void LockAspectRatio()
    {
        _aspectRatio = (float)Width / Height;
        SDL_SetWindowAspectRatio(_window, _aspectRatio, _aspectRatio);
    }

    /// <summary>Called after the player has resized the window. Not every window manager keeps the aspect ratio.</summary>
    public void OnResized()
    {
        MeasureSize();
        if (FullScreen || SDL_GetWindowFlags(_window).HasFlag(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED)) return;
        int width = Math.Min(Width, (int)MathF.Round(Height * _aspectRatio)), height = Math.Min(Height, (int)MathF.Round(Width / _aspectRatio));
        if (Width - width <= 1 && Height - height <= 1) return;
        SDL_SetWindowSize(_window, (int)(width / PixelDensity), (int)(height / PixelDensity));
    }

    public void TakeEvents(List<InputEvent> into) => _events.Take(into);

    public void StartTyping(Rect area)
    {
        var inputRect = new SDL_Rect
        {
            x = (int)(area.X / PixelDensity), y = (int)((Height - area.YMax) / PixelDensity),
            w = (int)(area.Width / PixelDensity), h = (int)(area.Height / PixelDensity),
        };
        SDL_SetTextInputArea(_window, &inputRect, 0);
        SDL_StartTextInput(_window);
    }

    public void StopTyping() => SDL_StopTextInput(_window);

    public void Present()
    {
        // While playing, each frame waits for vertical sync to avoid tearing. While loading, the frame rate is unlimited.
        var vsync = App.TargetFrameRate is > 0 and <= 60;
        if (vsync != _vsync)
        {
            SDL_GL_SetSwapInterval(vsync ? 1 : 0);
            _vsync = vsync;
        }
        bool shown = SDL_GL_SwapWindow(_window);
        if (!shown) Log.Warning($"The frame can't be presented: {SDL_GetError()}");
    }

    public void MeasureSize()
    {
        int width, height;
        bool known = SDL_GetWindowSizeInPixels(_window, &width, &height);
        if (known) (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));
        PixelDensity = Math.Max(SDL_GetWindowPixelDensity(_window), 0.01f);
    }

    private void Close()
    {
        SDL_GL_DestroyContext(_context);
        SDL_DestroyWindow(_window);
    }

    public void Dispose()
    {
        Close();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    private static SdlWindow? Fail(string what, out string problem)
    {
        problem = $"{what} ({SDL_GetError()}).";
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        return null;
    }
}
