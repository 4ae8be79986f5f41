using Mirad;

namespace GameUI;

/// <summary>A tween that knows the six plain methods, from linear to bouncing, and takes all others for linear.</summary>
public abstract class TweenBase : Mirad.TweenBase
{
    public bool steeperCurves;

    public static float BounceLogic(float val) => Easing.Bounce(val);

    protected override float Eased(float value) => Easing.Sample(value, method, steeperCurves);
}
