namespace Mirad;

/// <summary>Ends a list that spans the screen before the cut-out.</summary>
public sealed class IphoneXListRectAdapter : CutoutAdapter
{
    protected override void KeepClear(float left, float right)
    {
        if (Transform is RectTransform list && Get<ScrollRect>() != null)
            (list.OffsetMin, list.OffsetMax) = (new(left, list.OffsetMin.y), new(-right, list.OffsetMax.y));
    }
}
