namespace Mirad;

/// <summary>Calls a script function for the previous or next page after a swipe. Scripts maintain the counts.</summary>
public sealed class UIPage : Behaviour, IBeginDrag, IDrag, IEndDrag
{
    public enum MovementType { Type_Hor = 0, Type_Ver = 1 }

    private const int Sideways = 1;

    /// <summary>The number of pages.</summary>
    public int m_count;

    /// <summary>The first, the last and the current page.</summary>
    public int m_currCount, m_maxcount, m_index;

    /// <summary>The length of a page.</summary>
    public int m_position;

    /// <summary>1 for horizontal swipes, anything else for vertical ones.</summary>
    public int m_type = Sideways;

    private LuaFunction? m_forwardFunc, m_nextFunc;
    private float m_begin_position, m_end_position;
    private bool m_Horizontal = true, m_Vertical;
    private MovementType m_MovementType;

    public RectTransform? content { get; set; }

    /// <summary>Only stored, for the scripts that move the pages.</summary>
    public bool horizontal { get => m_Horizontal; set => m_Horizontal = value; }
    public bool vertical { get => m_Vertical; set => m_Vertical = value; }
    public MovementType movementType { get => m_MovementType; set => m_MovementType = value; }

    public void Init(int length, LuaFunction? forward, LuaFunction? next, int type = Sideways) =>
        (m_position, m_forwardFunc, m_nextFunc, m_type) = (length, forward, next, type);

    public void OnBeginDrag(PointerEvent e) => m_begin_position = Along(e);

    // Empty, but required: the begin and end of a drag are only sent to components that also handle the drag.
    public void OnDrag(PointerEvent e) { }

    public void OnEndDrag(PointerEvent e)
    {
        var x = content != null ? content.LocalPosition.x : 0;
        m_end_position = Along(e);
        if (m_end_position > m_begin_position)
        {
            if (x > -m_position / 2 && m_index > m_currCount) m_forwardFunc?.Tell();
        }
        else if (x > m_count * -m_position && m_index < m_maxcount) m_nextFunc?.Tell();
    }

    private float Along(PointerEvent e) => m_type == Sideways ? e.Position.x : e.Position.y;
}
