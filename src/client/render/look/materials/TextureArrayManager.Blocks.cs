namespace Mirad;

// The areas of the atlas. Icons use a fixed grid; a binary tree divides an area for textures of different sizes.
public sealed partial class TextureArrayManager
{
    private const int LayerOfOneBlock = 9;

    /// <summary>A place, in pixels of the atlas.</summary>
    public sealed class TextureBlock(int layer, int x, int y, int width, int height)
    {
        public bool Free { get; set; } = true;
        public int Layer { get; set; } = layer;
        public int X { get; set; } = x;
        public int Y { get; set; } = y;
        public int Width { get; set; } = width;
        public int Height { get; set; } = height;

        /// <summary>Of the picture that was drawn into it.</summary>
        public int RealWidth { get; set; }
        public int RealHeight { get; set; }

        /// <summary>How many widgets it was given to.</summary>
        public int UseCount { get; set; }

        public Rect UvRect =>
            new((float)X / m_textureWidth, (float)Y / m_textureHeight, (float)RealWidth / m_textureWidth, (float)RealHeight / m_textureHeight);
    }

    /// <summary>A block and its two halves.</summary>
    public sealed class TreeNode
    {
        public TextureBlock? Data { get; set; }
        public TreeNode? LChild { get; set; }
        public TreeNode? RChild { get; set; }

        public void SetFree(bool free)
        {
            Data?.Free = free;
            LChild?.SetFree(free);
            RChild?.SetFree(free);
        }
    }

    /// <summary>Divides an area down to single blocks: halves its width on odd layers, its height on even ones.</summary>
    public static void Fill(TreeNode node, int layer, int x, int y, int width, int height)
    {
        node.Data = new TextureBlock(layer, x, y, width, height);
        node.LChild = node.RChild = null;
        if (width <= m_blockSize && height <= m_blockSize) return;

        var sideBySide = layer % 2 == 1;
        if (sideBySide) width /= 2;
        else height /= 2;
        Fill(node.LChild = new(), layer + 1, x, y, width, height);
        Fill(node.RChild = new(), layer + 1, sideBySide ? x + width : x, sideBySide ? y : y + height, width, height);
    }

    /// <summary>Is nothing taken of it, on any layer?</summary>
    public static bool IsFree(TreeNode? node) => node == null || node.Data is { Free: true } && IsFree(node.LChild) && IsFree(node.RChild);

    /// <summary>The first completely free area on that layer.</summary>
    public static TreeNode? Find(TreeNode? node, int layer)
    {
        if (node?.Data is not { } block) return null;
        return block.Layer == layer && IsFree(node) ? node : Find(node.LChild, layer) ?? Find(node.RChild, layer);
    }

    /// <summary>The layer with the smallest area that fits a texture. The root is layer 1.</summary>
    public static int CalcLayer(int width, int height)
    {
        for (int layer = LayerOfOneBlock, side = m_blockSize; layer > 1; layer -= 2, side *= 2)
            if (height <= side) return width <= side ? layer : layer - 1;
        return 1;
    }
}
