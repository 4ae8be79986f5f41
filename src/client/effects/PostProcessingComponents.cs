/*
 * Groups the effects on the whole picture under one abstract base, so that code can hold any of
 * them as a PostProcessingComponentBase. The setters here hand over to Unbuilt.Report and pass on
 * none of their arguments, so a call leaves no setting behind in these classes. Curves and
 * callbacks are declared nullable where they occur, so a caller may have none to give. The classes
 * are partial and sealed: they can be extended in place but not derived from.
 */
namespace VisualEffect.PostProcessing;

/// <summary>One effect on the whole picture.</summary>
public abstract partial class PostProcessingComponentBase;

public sealed partial class ScreenComponent : PostProcessingComponentBase
{
    public void Set(float seconds, float saturation, float contrast, float brightness, Action? done) => Unbuilt.Report();
}

public sealed partial class GlowComponent : PostProcessingComponentBase
{
    public void Set(float intensity, float pixelOffset, int iterations, bool downSample, int layers) => Unbuilt.Report();
}

public sealed partial class WiggleComponent : PostProcessingComponentBase
{
    public void SetRangeWiggle(float intensity, int size, Vector2 center, float range) => Unbuilt.Report();
    public void SetDynmicWiggle(float intensity, float seconds, float size, Curve? rise, Curve? fall, Action? done) => Unbuilt.Report();
}

public sealed partial class RippleComponent : PostProcessingComponentBase
{
    public void Set(float seconds, Curve? curve, Action? done) => Unbuilt.Report();
}

public sealed partial class RadiaBlurComponent : PostProcessingComponentBase
{
    public void SetStrength(float strength) => Unbuilt.Report();
}

public sealed partial class DepthOfFieldComponent : PostProcessingComponentBase
{
    public void Set(float pixelOffset, int sampleLevel, float distance, float range, float intensity) => Unbuilt.Report();
}
