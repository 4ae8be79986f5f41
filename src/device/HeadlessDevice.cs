namespace Mirad.Devices;

/// <summary>
/// A machine without screen and speakers, for tests and servers. It runs the same drawing code down to the driver's
/// functions, which only count, and measures text with the same fonts.
/// </summary>
public sealed class HeadlessDevice(int width = 1280, int height = 720) : IHardware
{
    IWindow IHardware.Window => Window;

    public HeadlessWindow Window { get; } = new(width, height);

    public IRenderer Renderer { get; } = new GlRenderer(SilentDriver.FindFunction);

    public IGlyphSource Glyphs { get; } = new SkiaGlyphs();

    public IPictureFiles Pictures { get; } = new SkiaPictures();

    public ISoundOutput Sound { get; } = new SilentSpeakers();

    IMicrophone IHardware.Microphone => Microphone;

    public ScriptedMicrophone Microphone { get; } = new();

    /// <summary>Makes a headless machine the one that this process runs on.</summary>
    public static HeadlessDevice Use(int width = 1280, int height = 720)
    {
        var device = new HeadlessDevice(width, height);
        Hardware.Current = device;
        return device;
    }
}
