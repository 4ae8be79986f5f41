namespace Mirad;

/// <summary>Moves a widget in relation to its anchors, in its own plane.</summary>
public sealed class TweenAnchoredPosition : TweenPlace
{
    public override Vector3 value { get => ((RectTransform)Transform).AnchoredPosition; set => ((RectTransform)Transform).AnchoredPosition = value; }

    public static TweenAnchoredPosition Begin(GameObject go, float duration, Vector3 pos) => BeginTo<TweenAnchoredPosition>(go, duration, pos);
}
