/*
 * Scales from the current local scale to a target, eased by the six basic methods instead of the
 * larger set.
 */
namespace GameUI;

/// <summary>Scales a widget.</summary>
public sealed class UITweenScale : TweenBase
{
    public Vector3 from = Vector3.One;
    public Vector3 to = Vector3.One;

    [NotData]
    public Vector3 scale { get => Transform.LocalScale; set => Transform.LocalScale = value; }

    public static UITweenScale Begin(GameObject go, float duration, Vector3 scale)
    {
        var tween = Begin<UITweenScale>(go, duration);
        (tween.from, tween.to) = (tween.scale, scale);
        tween.EndAtOnceWithoutDuration();
        return tween;
    }

    /// <summary>
    /// Unclamped, so a curve that exceeds 1 overshoots: from 1 to 2, a factor of 1.1 gives 2.1.
    /// </summary>
    protected override void OnUpdate(float factor, bool isFinished) => scale = Vector3.LerpUnclamped(from, to, factor);
}
