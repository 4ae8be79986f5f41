namespace Mirad;

/// <summary>Takes over the sprite that is dropped on it.</summary>
public sealed class UIDrop : Behaviour, IDrop, IPointerEnter, IPointerExit
{
    /// <summary>Highlighted while a picture is dragged over it.</summary>
    public Image? m_ContainerImage;
    public Image? m_ReceivingImage;
    public Color m_HighlightColor = Color.Red;

    /// <summary>If true, swaps the sprites.</summary>
    public bool m_IsExchange;

    private Color m_NormalColor;

    public Sprite? GetDropSprite(PointerEvent data) => SourceOf(data)?.Sprite.OrNull();

    public void OnPointerEnter(PointerEvent e)
    {
        if (e.Dragging && GetDropSprite(e) != null) Paint(m_HighlightColor);
    }

    public void OnPointerExit(PointerEvent e) => Paint(m_NormalColor);

    public void OnDrop(PointerEvent e)
    {
        Paint(m_NormalColor);
        if (m_ReceivingImage == null || SourceOf(e) is not { } source) return;
        if (m_IsExchange) (m_ReceivingImage.Sprite, source.Sprite) = (source.Sprite, m_ReceivingImage.Sprite);
        else if (source.Sprite != null) m_ReceivingImage.Sprite = source.Sprite;
    }

    protected override void OnEnabled()
    {
        if (m_ContainerImage != null) m_NormalColor = m_ContainerImage.Color;
    }

    protected override void OnDisabled() => Paint(m_NormalColor);

    private static Image? SourceOf(PointerEvent e) => e.DragSource.OrNull()?.Get<Image>();

    private void Paint(Color colour)
    {
        if (m_ContainerImage != null) m_ContainerImage.Color = colour;
    }
}
