namespace Mirad;

/// <summary>Moves a widget relative to its anchors.</summary>
public sealed class TweenPositionRectTransform : TweenPlace
{
    public override Vector3 value
    {
        get => ((RectTransform)Transform).AnchoredPosition3D;
        set => ((RectTransform)Transform).AnchoredPosition3D = value;
    }

    /// <summary>Moves the object relative to its parent, which scripts rely on.</summary>
    public static TweenPosition Begin(GameObject go, float duration, Vector3 pos) => TweenPosition.Begin(go, duration, pos);
}
