namespace Mirad;

/// <summary>Stretches a backdrop over a screen that is wider than 16 to 9.</summary>
public sealed class BgScaleXAdapter : WideScreenAdapter
{
    protected override void Fit(float from, float to) => Transform.LocalScale = Transform.LocalScale with { x = Transform.LocalScale.x * to / from };
}
