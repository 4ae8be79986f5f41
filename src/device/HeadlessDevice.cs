namespace Mirad.Devices;

/// <summary>
/// A device without screen and audio, for tests and servers. It runs the same drawing code with a stub OpenGL driver that only
/// counts calls, and measures text with the same fonts.
/// </summary>
public sealed class HeadlessDevice(int width = 1920, int height = 1080) : IHardware
{
    IWindow IHardware.Window => Window;

    public HeadlessWindow Window { get; } = new(width, height);

    public IRenderer Renderer { get; } = new GlRenderer(SilentDriver.FindFunction);

    public IGlyphSource Glyphs { get; } = new SkiaGlyphs();

    public IPictureFiles Pictures { get; } = new SkiaPictures();

    public ISoundOutput Sound { get; } = new SilentSpeakers();

    IMicrophone IHardware.Microphone => Microphone;

    public ScriptedMicrophone Microphone { get; } = new();

    /// <summary>Creates a headless device and sets it as the current hardware.</summary>
    public static HeadlessDevice Use(int width = 1920, int height = 1080)
    {
        var device = new HeadlessDevice(width, height);
        Hardware.Current = device;
        return device;
    }
}
