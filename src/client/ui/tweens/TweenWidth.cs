/*
 * Animates width and height together by writing SizeDelta through the shared vector tween.
 */
namespace Mirad;

/// <summary>Changes the size of a widget.</summary>
public sealed class TweenWidth : TweenVector
{
    public TweenWidth() => from = to = Vector3.One;

    /// <summary>
    /// x is the width and y the height; z has no effect.
    /// </summary>
    public override Vector3 value { get => ((RectTransform)Transform).SizeDelta; set => ((RectTransform)Transform).SizeDelta = value; }

    public static TweenWidth Begin(GameObject go, float duration, Vector3 sizeData) => BeginTo<TweenWidth>(go, duration, sizeData);
}
