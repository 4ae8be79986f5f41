namespace Mirad;

/// <summary>Keeps the proportions of an object on a background with a <see cref="BgScaleXAdapter"/>.</summary>
public sealed class BgScaleXAdapterRevert : WideScreenAdapter
{
    protected override void Fit(float from, float to) => Transform.LocalScale = Transform.LocalScale with { x = Transform.LocalScale.x * from / to };
}
