namespace Mirad;

/// <summary>Something that runs over the screen from right to left.</summary>
internal class BarrageNode(Transform clone)
{
    public RectTransform Rect { get; } = (RectTransform)clone;
    public Text Text { get; } = clone.At<Text>("Text");

    /// <summary>In units of the interface a second.</summary>
    public float Speed { get; set; }

    public float X => Rect.AnchoredPosition.x;
    public float Width => Rect.SizeDelta.x;

    public void Move(float seconds) => Rect.SetX(X - Speed * seconds);
}
