namespace Mirad;

/// <summary>Undoes the stretching by an <see cref="IphoneXAdapter"/> among its parents.</summary>
public sealed class IphoneXAdapterRevert : WideScreenAdapter
{
    protected override float Width => Launcher.Launcher.WideScreenFactor;

    protected override void Fit(float from, float to) => Transform.LocalScale -= new Vector3(to - from, 0, 0);
}
