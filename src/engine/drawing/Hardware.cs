namespace Mirad.Engine;

/// <summary>
/// What the engine needs of the machine, in its own words. The device project has two of them: the real one, and a
/// headless one that runs every phase of a frame, measures text with the same font code and shows nothing.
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

/// <summary>The machine that this process runs on. Set once, before the first frame.</summary>
public static class Hardware
{
    private static IHardware? _current;

    public static IHardware Current
    {
        get => _current ?? throw new InvalidOperationException("No hardware yet: set Hardware.Current to the real or the headless device first.");
        set => _current = value;
    }

    public static bool Present => _current != null;

    /// <summary>For a device that closes: the engine goes on without one.</summary>
    public static void Leave(IHardware device)
    {
        if (ReferenceEquals(_current, device)) _current = null;
    }
}
