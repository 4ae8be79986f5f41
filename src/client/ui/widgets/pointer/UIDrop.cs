/*
 * Reacts to a drag through the image on the object where the drag began. Entering with a sprite
 * stores the container's colour and highlights it; leaving, dropping or disabling all restore it
 * through EndHighlight. A drop then copies or swaps sprites.
 */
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

    /// <summary>The container's colour before it was highlighted.</summary>
    private Color? m_NormalColor;

    public Sprite? GetDropSprite(PointerEvent data) => SourceOf(data)?.Sprite.OrNull();

    public void OnPointerEnter(PointerEvent e)
    {
        if (!e.Dragging || GetDropSprite(e) == null || m_ContainerImage == null) return;
        // Keeps the first stored colour, since a second enter without an exit would otherwise
        // store the highlight as the normal colour.
        m_NormalColor ??= m_ContainerImage.Color;
        m_ContainerImage.Color = m_HighlightColor;
    }

    public void OnPointerExit(PointerEvent e) => EndHighlight();

    public void OnDrop(PointerEvent e)
    {
        EndHighlight();
        if (m_ReceivingImage == null || SourceOf(e) is not { } source) return;
        // Both sprites are read before either is written. A swap also moves an empty sprite, while
        // a plain drop ignores one.
        if (m_IsExchange) (m_ReceivingImage.Sprite, source.Sprite) = (source.Sprite, m_ReceivingImage.Sprite);
        else if (source.Sprite != null) m_ReceivingImage.Sprite = source.Sprite;
    }

    protected override void OnDisabled() => EndHighlight();

    private static Image? SourceOf(PointerEvent e) => e.DragSource.OrNull()?.Get<Image>();

    private void EndHighlight()
    {
        if (m_ContainerImage != null) m_ContainerImage.Color = m_NormalColor ?? m_ContainerImage.Color;
        m_NormalColor = null;
    }
}
