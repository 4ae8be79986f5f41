namespace Mirad;

/// <summary>
/// Manages a stack of chat messages: adjusts its height, destroys the oldest messages if there are
/// too many, and scrolls to the newest. Its parent is the view.
/// </summary>
[Needs(typeof(RectTransform))]
public sealed class ChatAreaSizeFitter : Behaviour
{
    /// <summary>From the top.</summary>
    private readonly List<(RectTransform Child, float Height)> m_ChildHeights = [];
    private float m_MinHeight, m_Spacing, m_TotalHeight;
    private float? m_ChatAreaHeight;
    private int m_MaxChildCount = int.MaxValue;
    private bool m_IsLock;

    public RectTransform rectTransform => (RectTransform)Transform;

    /// <summary>True if the player has scrolled away, so that new messages don't scroll the stack.</summary>
    public bool isLock
    {
        get => m_IsLock;
        set
        {
            m_IsLock = value;
            SetDirty(false);
        }
    }

    public bool canScroll => m_TotalHeight > chatAreaHeight;

    public int childCount => m_ChildHeights.Count;

    public int maxChildCount { get => m_MaxChildCount; set => m_MaxChildCount = value; }

    /// <summary>The height of the view, unless a script has set another one.</summary>
    [NotData]
    public float chatAreaHeight
    {
        get => m_ChatAreaHeight ?? (Transform.Parent as RectTransform)?.Rect.Height ?? 0;
        set => m_ChatAreaHeight = value;
    }

    private float m_ChildrenHeight => m_ChildHeights.Sum(entry => entry.Height);

    public void SetMaxChildCount(int value) => maxChildCount = value;

    /// <param name="needInsert">True for an older message, which is added at the top.</param>
    /// <param name="ignoreResetPos">If true, keeps the scroll position instead of showing the newest message.</param>
    public void AddChild(RectTransform child, float height, bool needInsert = false, bool ignoreResetPos = false)
    {
        m_ChildHeights.Insert(needInsert ? 0 : childCount, (child, height));
        if (needInsert) child.SetAsFirstSibling();
        if (childCount > maxChildCount) RemoveFirstChild();
        SetDirty(ignoreResetPos);
    }

    public void AddHeight(RectTransform trans, float addHeight)
    {
        var index = m_ChildHeights.FindLastIndex(entry => ReferenceEquals(entry.Child, trans));
        if (index < 0) return;
        m_ChildHeights[index] = (trans, m_ChildHeights[index].Height + addHeight);
        SetDirty(true);
    }

    public void RemoveFirstChild()
    {
        if (childCount == 0) return;
        LuaCallCS.DestroyObj(m_ChildHeights[0].Child);
        m_ChildHeights.RemoveAt(0);
    }

    public void RemoveChildren()
    {
        while (childCount > 0) RemoveFirstChild();
        SetDirty(false);
    }

    public void SetLayoutVertical()
    {
        Resize();
        if (!m_IsLock && canScroll) rectTransform.AnchoredPosition = new Vector2(0, m_TotalHeight - chatAreaHeight);
    }

    public void ResetSize()
    {
        var before = m_TotalHeight;
        Resize();
        rectTransform.AnchoredPosition = new Vector2(0, rectTransform.AnchoredPosition.y + m_TotalHeight - before);
    }

    protected override void OnCreated()
    {
        if (Get<RowLayoutGroup>() is { } rows)
            (m_MinHeight, m_Spacing) = (rows.Padding.Top + rows.Padding.Bottom, rows.Spacing);
    }

    protected override void OnEnabled() => SetDirty(false);

    private void SetDirty(bool ignoreResetPos)
    {
        if (!IsActiveAndEnabled) return;
        if (ignoreResetPos) ResetSize();
        else SetLayoutVertical();
    }

    private void Resize()
    {
        m_TotalHeight = m_MinHeight + m_ChildrenHeight + Math.Max(0, childCount - 1) * m_Spacing;
        rectTransform.SizeDelta += new Vector2(0, m_TotalHeight - rectTransform.Rect.Height);
    }
}
