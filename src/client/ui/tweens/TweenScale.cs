/*
 * Scales from the current local scale to a target through the shared vector tween.
 */
namespace Mirad;

/// <summary>Scales an object.</summary>
public sealed class TweenScale : TweenVector
{
    /// <summary>
    /// The inherited ends default to zero, which would make the object vanish if none were set.
    /// </summary>
    public TweenScale() => from = to = Vector3.One;

    public override Vector3 value { get => Transform.LocalScale; set => Transform.LocalScale = value; }

    public static TweenScale Begin(GameObject go, float duration, Vector3 scale) => BeginTo<TweenScale>(go, duration, scale);

    public void ResetAnimationCurve() => animationCurve = null;
}
