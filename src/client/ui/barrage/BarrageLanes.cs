namespace Mirad;

/// <summary>Comments that run over the screen. A new one takes the lane that has carried the least text so far.</summary>
internal sealed class BarrageLanes
{
    private const float Margin = 30, WidthForSpeed = 20;

    private readonly RectTransform m_barrageViewRect;
    private readonly Vector2 m_normalPos;
    private readonly BarragePool<BarrageNode> m_hideNormalBarrages, m_hideIconBarrages;
    private readonly List<(BarrageNode Node, BarragePool<BarrageNode> Pool)> _moving = [];

    // By lane: the widths of all texts that it has ever taken.
    private readonly float[] _carried;

    public BarrageLanes(RectTransform view)
    {
        var normal = view.At<RectTransform>("NormalItem");
        (m_barrageViewRect, m_normalPos) = (view, normal.AnchoredPosition);
        m_hideNormalBarrages = new(normal, view.At("CacheNode"), static clone => new BarrageNode(clone));
        m_hideIconBarrages = new(view.At("IconItem"), view.At("CacheNode"), static clone => new BarrageNode(clone));
        _carried = new float[Math.Max((int)MathF.Ceiling(view.SizeDelta.y / normal.SizeDelta.y), 1)];
    }

    public int Count => _moving.Count;

    /// <summary>Starts a comment and returns it, for its pictures to be set. Null for a colour that the table lacks.</summary>
    /// <param name="speed">Null to let longer comments run faster.</param>
    public Transform? Add(string text, int colorIndex, bool withIcon, float? speed = null)
    {
        if (DanmuColorData.Get(colorIndex) is not { } style) return null;
        var pool = withIcon ? m_hideIconBarrages : m_hideNormalBarrages;
        var node = pool.Take();
        node.Text.Color = ColorOf(style) ?? node.Text.Color;
        node.Text.Value = text;
        var width = node.Text.PreferredWidth;
        node.Rect.SetWidth(width + Margin);
        node.Rect.At<RectTransform>("BackGround").SetWidth(width + Margin);
        node.Speed = speed ?? width / WidthForSpeed + style.speed;

        var lane = Array.IndexOf(_carried, _carried.Min());
        _carried[lane] += width;
        node.Rect.AnchoredPosition = m_normalPos - new Vector2(0, lane * node.Rect.SizeDelta.y);
        _moving.Add((node, pool));
        return node.Rect;
    }

    public void Move(float seconds)
    {
        var leftEdge = -m_barrageViewRect.Rect.Width;
        for (var i = _moving.Count - 1; i >= 0; i--)
        {
            var (node, pool) = _moving[i];
            node.Move(seconds);
            if (node.X >= leftEdge - node.Width) continue;
            pool.GiveBack(node);
            _moving.RemoveAt(i);
        }
    }

    public void Clear()
    {
        foreach (var (node, pool) in _moving) pool.GiveBack(node);
        _moving.Clear();
    }

    public static Color? ColorOf(DanmuColorData style) => style.colorValue is [[var r, var g, var b], ..] ? new Color(r / 255f, g / 255f, b / 255f, 1) : null;

    public static int AnyColor() => DanmuColorData.Keys() is { Count: > 0 } colors ? colors[Dice.Range(0, colors.Count)] : 0;
}
