namespace Mirad;

/// <summary>Stretches a full-screen object designed for 16:9 to a wider screen.</summary>
public sealed class IphoneXAdapter : WideScreenAdapter
{
    /// <summary>True if the object is fitted in another way. This component then does nothing.</summary>
    public bool isAdjustBy18_9;

    protected override float Width => isAdjustBy18_9 ? 1 : Launcher.Launcher.WideScreenFactor;

    protected override void Fit(float from, float to) => Transform.LocalScale += new Vector3(to - from, 0, 0);
}
