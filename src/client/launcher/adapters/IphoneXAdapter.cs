namespace Mirad;

/// <summary>Stretches something that was made to fill 16:9 over a wider screen.</summary>
public sealed class IphoneXAdapter : WideScreenAdapter
{
    /// <summary>It fits itself some other way.</summary>
    public bool isAdjustBy18_9;

    protected override float Width => isAdjustBy18_9 ? 1 : Launcher.Launcher.WideScreenFactor;

    protected override void Fit(float from, float to) => Transform.LocalScale += new Vector3(to - from, 0, 0);
}
