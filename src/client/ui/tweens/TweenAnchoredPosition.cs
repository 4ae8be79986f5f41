/*
 * Supplies the anchored position to the shared position tween, which reads it as the start and
 * writes each interpolated value back.
 */
namespace Mirad;

/// <summary>Moves a widget relative to its anchors, in two dimensions.</summary>
public sealed class TweenAnchoredPosition : TweenPlace
{
    private RectTransform? mTrans;

    public RectTransform cachedTransform => mTrans != null ? mTrans : mTrans = (RectTransform)Transform;

    /// <summary>
    /// Only x and y are stored, so the z of a target has no effect.
    /// </summary>
    public override Vector3 value { get => cachedTransform.AnchoredPosition; set => cachedTransform.AnchoredPosition = value; }

    [NotData]
    public Vector3 position { get => value; set => this.value = value; }

    public static TweenAnchoredPosition Begin(GameObject go, float duration, Vector3 pos) => BeginTo<TweenAnchoredPosition>(go, duration, pos);
}
