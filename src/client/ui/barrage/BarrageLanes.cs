namespace Mirad;

/// <summary>Comments that move across the screen. A new one is added to the lane with the least text so far.</summary>
internal sealed class BarrageLanes
{
    private const float Margin = 30, WidthForSpeed = 20, OffTheScreen = 3000;

    private readonly RectTransform m_barrageViewRect;
    private readonly Vector2 m_normalPos;
    private readonly BarragePool<NormalBarrage> m_hideNormalBarrages, m_hideIconBarrages;
    private readonly BarrageRow[] m_barrageRows;

    public BarrageLanes(RectTransform view)
    {
        var (normal, withIcon) = (view.At<RectTransform>("NormalItem"), view.At("IconItem"));
        (m_barrageViewRect, m_normalPos) = (view, normal.AnchoredPosition);
        m_hideNormalBarrages = new(normal, view.At("CacheNode"), static clone => new(clone, BarrageType.Normal));
        m_hideIconBarrages = new(withIcon, view.At("CacheNode"), static clone => new(clone, BarrageType.Icon));
        var lanes = Math.Max((int)MathF.Ceiling(view.Rect.Height / normal.SizeDelta.y), 1);
        m_barrageRows = [.. Enumerable.Range(0, lanes).Select(index => new BarrageRow(index))];
    }

    /// <summary>Only a text, or a text with a picture.</summary>
    public enum BarrageType { Normal = 0, Icon = 1 }

    public int Count => m_barrageRows.Sum(lane => lane.m_barrageList.Count);

    public static Color? ColorOf(DanmuColorData style) =>
        style.colorValue is [[var r, var g, var b], ..] ? new Color(r / 255f, g / 255f, b / 255f, 1) : null;

    public static int AnyColor() => DanmuColorData.Keys() is { Count: > 0 } colors ? colors[Dice.Range(0, colors.Count)] : 0;

    /// <summary>Starts a comment and returns it, so that its pictures can be set. Null for an unknown colour.</summary>
    /// <param name="speed">Null means that longer comments are faster.</param>
    public NormalBarrage? SetBarrageBaseInfo(BarrageType type, string text, int colorIndex, float? speed = null)
    {
        if (DanmuColorData.Get(colorIndex) is not { } style) return null;
        var node = PoolOf(type).GetBarrageNode();
        node.m_text.Color = ColorOf(style) ?? node.m_text.Color;
        node.m_text.Value = text;
        var width = node.m_text.PreferredWidth;
        node.m_rect.SetWidth(width + Margin);
        node.m_backGround.RectTransform.SetWidth(width + Margin);
        node.m_speed = speed ?? width / WidthForSpeed + style.speed;

        var lane = m_barrageRows.MinBy(lane => lane.m_length)!;
        // Many comments arrive at once, so the next one in a lane waits behind the last, but not for longer than a screen's width.
        var start = lane.m_barrageList is not [.., var last] ? m_normalPos.x
            : Math.Clamp(last.X + last.Width, m_normalPos.x, m_normalPos.x + m_barrageViewRect.Rect.Width);
        lane.m_length += width;
        lane.m_barrageList.Add(node);
        node.m_rect.AnchoredPosition = new Vector2(start, m_normalPos.y - lane.m_index * node.m_rect.SizeDelta.y);
        return node;
    }

    public void Move(float seconds)
    {
        foreach (var lane in m_barrageRows) Move(lane.m_barrageList, seconds);
    }

    /// <summary>Moves all comments off the screen. The next update removes them.</summary>
    public void Clear()
    {
        foreach (var node in m_barrageRows.SelectMany(lane => lane.m_barrageList))
            node.m_rect.SetX(Math.Min(node.X, m_normalPos.x) - OffTheScreen);
    }

    private void Move(List<NormalBarrage> nodes, float seconds)
    {
        for (var i = nodes.Count - 1; i >= 0; i--)
        {
            var node = nodes[i];
            node.Move(seconds);
            if (node.X >= -m_barrageViewRect.Rect.Width - node.Width) continue;
            PoolOf(node.m_type).GiveBack(node);
            nodes.RemoveAt(i);
        }
    }

    private BarragePool<NormalBarrage> PoolOf(BarrageType type) => type == BarrageType.Icon ? m_hideIconBarrages : m_hideNormalBarrages;

    public sealed class NormalBarrage(Transform clone, BarrageType type) : BarrageNode(clone)
    {
        public readonly BarrageType m_type = type;
        public readonly Image m_backGround = clone.At<Image>("BackGround");
    }

    private sealed class BarrageRow(int index)
    {
        public readonly int m_index = index;
        public readonly List<NormalBarrage> m_barrageList = [];

        /// <summary>The total width of all texts shown in this lane.</summary>
        public float m_length;
    }
}
