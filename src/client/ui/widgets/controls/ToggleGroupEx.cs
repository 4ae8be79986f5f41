namespace Mirad;

/// <summary>
/// An accordion: a column of toggles. The active one shows its entries, and the ones below are moved down.
/// The headers are the toggles that exist at the first layout.
/// </summary>
public sealed class ToggleGroupEx : LayoutGroup
{
    /// <summary>A header, with its distances from the group's upper edge.</summary>
    private sealed class ToggleChild(Toggle toggle, float position)
    {
        public readonly Toggle m_toggle = toggle;
        public readonly ToggleGroupExItem? m_toggleItem = toggle.Get<ToggleGroupExItem>();
        public float m_curPos = position, m_tarPos = position;
    }

    private readonly List<ToggleChild> m_toggleChilds = [];
    private UITreeAligment m_nodeAligment;
    private float m_spacing;
    private Vector2 m_cellSize;
    private float m_speed = 30;
    private bool m_isNeedUpdatePos;
    private bool m_isInited;
    private Action<Toggle, bool>? m_stateChangeCall;

    /// <summary>The opened header, and the height of the gap for its entries.</summary>
    private int _openIndex;
    private float _openGap;

    public UITreeAligment NodeAligment { get => m_nodeAligment; set => Set(ref m_nodeAligment, value); }

    public float Spacing { get => m_spacing; set => Set(ref m_spacing, value); }

    /// <summary>The size of a header.</summary>
    public Vector2 CellSize { get => m_cellSize; set => Set(ref m_cellSize, value); }

    /// <summary>The speed of the headers, in units per frame.</summary>
    public float Speed { get => m_speed; set => Set(ref m_speed, value); }

    /// <summary>The callback of the <see cref="UITree"/> that built the group. Kept here, as destroyed components release theirs.</summary>
    internal Action<int, int, bool>? EntryChosen { get; set; }

    private float Pitch => m_spacing + m_cellSize.y;

    /// <summary>The callback is called for each header that opens or closes.</summary>
    public void RegisterStateChange(Action<Toggle, bool>? callback) => m_stateChangeCall = callback;

    /// <summary>Opens one header and closes all others. An invalid index closes all.</summary>
    public void ResetToggleState(int index)
    {
        if (!m_isInited) Place(Axis.Vertical);
        if (index < 0 || index >= m_toggleChilds.Count)
        {
            Get<ToggleGroup>()?.SwitchAllOff();
            return;
        }
        m_toggleChilds[index].m_toggle.On = true;
        for (var i = 0; i < m_toggleChilds.Count; i++)
            if (i != index) OnToggleValueChange(i, false);
    }

    public void OnToggleValueChange(int index, bool isOn)
    {
        if (index < 0 || index >= m_toggleChilds.Count) return;
        var header = m_toggleChilds[index];
        m_stateChangeCall?.Invoke(header.m_toggle, isOn);
        if (isOn) Open(index);
        else if (header.m_toggleItem != null)
        {
            header.m_toggleItem.ResetItem();
            header.m_toggleItem.HideView();
        }
        if (!m_toggleChilds.Exists(static child => child.m_toggle.On)) SlideApart(index, 0);
    }

    protected override float Measure(Axis axis) => 0;

    protected override void Arrange(Axis axis)
    {
        if (m_isInited)
        {
            SetTargets();
            return;
        }
        if (Children.Count == 0) return;
        m_isInited = true;
        for (var i = 0; i < Children.Count; i++)
            if (Children[i].Get<Toggle>() is { } toggle) AddHeader(toggle, i);
    }

    protected override void OnFrame()
    {
        if (!m_isNeedUpdatePos) return;
        m_isNeedUpdatePos = false;
        foreach (var header in m_toggleChilds)
        {
            if (header.m_toggle == null) continue;
            header.m_curPos = Math.Clamp(header.m_tarPos, header.m_curPos - m_speed, header.m_curPos + m_speed);
            Put((RectTransform)header.m_toggle.Transform, Axis.Vertical, header.m_curPos, m_cellSize.y);
            m_isNeedUpdatePos |= header.m_curPos != header.m_tarPos;
        }
    }

    private float ClosedPosition(int index) => Around(Axis.Vertical) + index * Pitch;

    private void AddHeader(Toggle toggle, int index)
    {
        toggle.Changed.Clear();
        toggle.Changed.Add(isOn => OnToggleValueChange(index, isOn));
        Put(Children[index], Axis.Horizontal, 0, m_cellSize.x);
        Put(Children[index], Axis.Vertical, ClosedPosition(index), m_cellSize.y);
        m_toggleChilds.Add(new ToggleChild(toggle, ClosedPosition(index)));
    }

    private void Open(int index)
    {
        var item = m_toggleChilds[index].m_toggleItem;
        var free = RectTransform.Rect.Height - ClosedPosition(m_toggleChilds.Count);
        if (item != null) item.ShowView(free);
        SlideApart(index, m_nodeAligment == UITreeAligment.Heel ? HeightOfEntries(item) : free);
    }

    /// <summary>Moves the headers to their positions, with a gap behind one of them.</summary>
    private void SlideApart(int index, float gap)
    {
        (_openIndex, _openGap) = (index, gap);
        SetTargets();
    }

    private void SetTargets()
    {
        var place = 0;
        for (var i = 0; i < m_toggleChilds.Count; i++)
        {
            var header = m_toggleChilds[i];
            header.m_tarPos = ClosedPosition(place) + (i > _openIndex ? _openGap : 0);
            m_isNeedUpdatePos |= header.m_tarPos != header.m_curPos;
            // A hidden header leaves no gap.
            if (LuaCallCS.IsActiveSelf(header.m_toggle)) place++;
        }
    }

    private static float HeightOfEntries(ToggleGroupExItem? item)
    {
        if (item == null || item.Transform.Find("View/Group")?.Get<GridLayoutGroup>() is not { } grid) return 0;
        var entries = grid.Transform;
        var hasTemplate = entries.ChildCount > 0 && !entries.Child(0).GameObject.ActiveSelf;
        return (entries.ChildCount - (hasTemplate ? 1 : 0)) * (grid.CellSize.y + grid.Spacing.y) + grid.Spacing.y;
    }
}
