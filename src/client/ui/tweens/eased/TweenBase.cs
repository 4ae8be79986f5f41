using Mirad;

namespace GameUI;

/// <summary>A tween that supports the first six methods, from linear to bouncing, and treats all others as linear.</summary>
public abstract class TweenBase : Mirad.TweenBase
{
    public bool steeperCurves;

    public static float BounceLogic(float val) => Easing.Bounce(val);

    protected override float Eased(float value) => Easing.Sample(value, method, steeperCurves);
}
