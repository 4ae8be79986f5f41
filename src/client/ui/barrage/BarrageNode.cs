namespace Mirad;

/// <summary>A widget that moves across the screen from right to left.</summary>
internal class BarrageNode(Transform clone)
{
    public RectTransform m_rect { get; } = (RectTransform)clone;
    public Text m_text { get; } = clone.At<Text>("Text");

    /// <summary>In canvas units per second.</summary>
    public float m_speed { get; set; }

    public float X => m_rect.AnchoredPosition.x;
    public float Width => m_rect.SizeDelta.x;

    public void Move(float seconds) => m_rect.SetX(X - m_speed * seconds);
}
