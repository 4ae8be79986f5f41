namespace Mirad;

/// <summary>A mark on a map, with a caption below it.</summary>
public sealed class MapImageNode(GameObject node)
{
    public RectTransform m_rect { get; } = (RectTransform)node.Transform;
    public Image m_image { get; } = node.Get<Image>()!;
    public Text m_text { get; } = node.Transform.At<Text>("Text");

    /// <summary>Shows a sprite at its native size.</summary>
    public void Show(string sprite)
    {
        SpriteLoader.SetSprite(m_image, sprite);
        m_image.SetNativeSize();
    }
}
