/*
 * Sets the object's length to that of its content and, if this exceeds the parent's, moves it to
 * and fro by the difference with a position tween. Init comes first, as it measures the parent and
 * finds the grid. Nothing here watches the content, so BeginTween has to be called after each
 * change.
 */
namespace Mirad;

/// <summary>Scrolls a text or grid back and forth if it is too long for its parent.</summary>
public sealed class LoopRollShow : Behaviour
{
    private const int Sideways = 1;
    private const float TextMargin = 10;

    /// <summary>Seconds per unit of the content's length.</summary>
    public float m_unitSpeed;
    public bool m_isText;

    /// <summary>1 for horizontal, anything else for vertical.</summary>
    public int m_axisType = 2;

    private float m_maskLength;
    private GridLayoutGroup? m_gridLayout;
    private TweenAnchoredPosition? m_tweenPosition;

    private RectTransform m_rtf => (RectTransform)Transform;

    private int Along => (int)(m_axisType == Sideways ? Axis.Horizontal : Axis.Vertical);

    public void Init()
    {
        // Measured only here. Without a rectangle as parent it is 0, so content of any positive
        // length scrolls.
        m_maskLength = Transform.Parent is RectTransform mask ? mask.Rect.Size[Along] : 0;
        (m_gridLayout, m_tweenPosition) = (Get<GridLayoutGroup>(), Get<TweenAnchoredPosition>());
        if (!m_isText && m_gridLayout == null) Log.Error("Lack of <GridLayoutGroup> component");
    }

    /// <summary>Measures the content again, and starts or stops scrolling.</summary>
    public void BeginTween()
    {
        if (m_isText && m_axisType == Sideways)
        {
            Log.Error("Text only support for vertical scrolling!");
            return;
        }
        var length = m_isText ? LuaCallCS.GetTextContentHeight(this) + TextMargin : GridLength();
        m_rtf.SizeDelta = With(m_rtf.SizeDelta, length);
        // Back to the start, so that content which now fits isn't left shifted by an earlier
        // scroll.
        m_rtf.AnchoredPosition = With(m_rtf.AnchoredPosition, 0);
        var hidden = length - m_maskLength;
        if (hidden <= 0)
        {
            LuaCallCS.SetEnabled(m_tweenPosition, false);
            return;
        }
        // Content 300 long in a parent of 200 moves by 100: to -100 if horizontal, to +100 if
        // vertical.
        var end = With(m_rtf.AnchoredPosition, m_axisType == Sideways ? -hidden : hidden);
        m_tweenPosition = TweenAnchoredPosition.Begin(GameObject, length * m_unitSpeed, end);
        m_tweenPosition.style = TweenBase.Style.PingPong;
    }

    private float GridLength()
    {
        // A length of 0 makes BeginTween stop the tween.
        if (m_gridLayout.OrNull() is not { } grid) return 0;
        var cells = 0;
        foreach (var child in Transform)
            if (child.GameObject.ActiveSelf) cells++;
        // The last cell has no gap after it: 3 active cells of 100 with a spacing of 10 give 3 *
        // 110 - 10 = 320.
        return cells * (grid.CellSize[Along] + grid.Spacing[Along]) - grid.Spacing[Along];
    }

    private Vector2 With(Vector2 vector, float along)
    {
        vector[Along] = along;
        return vector;
    }
}
