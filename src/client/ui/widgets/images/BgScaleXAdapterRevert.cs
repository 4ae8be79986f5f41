namespace Mirad;

/// <summary>Keeps the shape of something that stands on a backdrop with a <see cref="BgScaleXAdapter"/>.</summary>
public sealed class BgScaleXAdapterRevert : WideScreenAdapter
{
    protected override void Fit(float from, float to) => Transform.LocalScale = Transform.LocalScale with { x = Transform.LocalScale.x * from / to };
}
