/*
 * Fades by writing an interpolated alpha to a canvas group that is looked up on first use and then
 * kept; Begin starts from the alpha currently shown.
 */
namespace Mirad;

/// <summary>Fades the first canvas group on an object or below it.</summary>
public sealed class TweenAlpha : TweenBase
{
    public float from = 1f;
    public float to = 1f;

    private CanvasGroup? mWidget;

    /// <summary>0 without a group.</summary>
    [NotData]
    public float value
    {
        get => Group.OrNull()?.Alpha ?? 0f;
        set
        {
            if (Group.OrNull() is { } group) group.Alpha = value;
        }
    }

    private CanvasGroup? Group => mWidget != null ? mWidget : mWidget = GameObject.GetInChildren<CanvasGroup>(true);

    public static TweenAlpha Begin(GameObject go, float duration, float alpha)
    {
        var tween = Begin<TweenAlpha>(go, duration);
        (tween.from, tween.to) = (tween.value, alpha);
        // Needs from and to set first, because without a duration it applies the end alpha here
        // and disables the tween.
        tween.EndAtOnceWithoutDuration();
        return tween;
    }

    protected override void OnUpdate(float factor, bool isFinished) => value = from + (to - from) * factor;
}
