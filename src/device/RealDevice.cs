namespace Mirad.Devices;

/// <summary>The player's hardware: a window with OpenGL, fonts, audio output and a microphone.</summary>
public sealed class RealDevice : IHardware, IDisposable
{
    private readonly SdlWindow _window;
    private readonly GlRenderer _renderer;
    private readonly SdlMicrophone _microphone = new();
    private readonly SdlSpeakers _speakers = new();

    private RealDevice(SdlWindow window)
    {
        _window = window;
        _renderer = new GlRenderer(window.FindFunction);
    }

    public IWindow Window => _window;

    public IRenderer Renderer => _renderer;

    public IGlyphSource Glyphs { get; } = new SkiaGlyphs();

    public IPictureFiles Pictures { get; } = new SkiaPictures();

    public ISoundOutput Sound => _speakers;

    public IMicrophone Microphone => _microphone;

    /// <summary>Null if there is no screen or no OpenGL 3.3; the reason is a text for the player.</summary>
    /// <param name="hidden">Only renders to textures, which needs no screen.</param>
    /// <param name="scaled">The window grows with the desktop's scaling, as far as the screen has room.</param>
    public static RealDevice? TryOpen(string title, int width, int height, out string problem, bool hidden = false, bool scaled = false)
    {
        // The system's volume control shows this name.
        SDL.SDL3.SDL_SetAppMetadata(title, null, null);
        var window = SdlWindow.TryOpen(title, width, height, hidden, scaled, out problem);
        return window == null ? null : new RealDevice(window);
    }

    /// <summary>Shows a system message box, if available, until the player closes it.</summary>
    public static unsafe void ShowProblem(string title, string text) =>
        SDL.SDL3.SDL_ShowSimpleMessageBox(SDL.SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);

    public void Dispose()
    {
        Hardware.Release(this);
        _microphone.Stop();
        _speakers.Dispose();
        _renderer.Dispose();
        _window.Dispose();
    }
}
