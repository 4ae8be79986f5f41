namespace Mirad;

/// <summary>Moves a widget in relation to its anchors.</summary>
public sealed class TweenPositionRectTransform : TweenPlace
{
    public override Vector3 value
    {
        get => ((RectTransform)Transform).AnchoredPosition3D;
        set => ((RectTransform)Transform).AnchoredPosition3D = value;
    }

    /// <summary>Scripts rely on it moving the thing within its parent.</summary>
    public static TweenPosition Begin(GameObject go, float duration, Vector3 pos) => TweenPosition.Begin(go, duration, pos);
}
