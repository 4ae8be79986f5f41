using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>What all effects of one camera share.</summary>
public sealed class PostProcessingContext
{
    public PostProcessingProfile? profile;
    public Camera? camera;

    /// <summary>No further effect is drawn in this frame.</summary>
    public bool interrupted { get; private set; }

    public MaterialManager materialManager => MaterialManager.Instance;
    public int width => camera != null ? camera.PixelWidth : 0;
    public int height => camera != null ? camera.PixelHeight : 0;
    public Rect viewport => camera != null ? camera.Viewport : default;

    public void Interrupt() => interrupted = true;

    public PostProcessingContext Reset()
    {
        (profile, camera, interrupted) = (null, null, false);
        return this;
    }
}
