namespace Mirad;

/// <summary>Stretches a background on screens that are wider than 16:9.</summary>
public sealed class BgScaleXAdapter : WideScreenAdapter
{
    protected override void Fit(float from, float to) => Transform.LocalScale = Transform.LocalScale with { x = Transform.LocalScale.x * to / from };
}
