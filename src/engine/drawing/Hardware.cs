namespace Mirad.Engine;

/// <summary>
/// The engine's interface to the machine. The device project implements it twice: with SDL and OpenGL, and headless, which
/// runs every phase of a frame, measures text with the same font code and shows nothing.
/// </summary>
public interface IHardware
{
    IWindow Window { get; }

    IRenderer Renderer { get; }

    IGlyphSource Glyphs { get; }

    IPictureFiles Pictures { get; }

    ISoundOutput Sound { get; }

    IMicrophone Microphone { get; }
}

/// <summary>The hardware of this process. Set once, before the first frame.</summary>
public static class Hardware
{
    private static IHardware? _current;

    public static IHardware Current
    {
        get => _current ?? throw new InvalidOperationException("No hardware yet: set Hardware.Current to the real or the headless device first.");
        set => _current = value;
    }

    public static bool Present => _current != null;

    /// <summary>Called by a device that closes; the engine continues without one.</summary>
    public static void Release(IHardware device)
    {
        if (ReferenceEquals(_current, device)) _current = null;
    }
}
