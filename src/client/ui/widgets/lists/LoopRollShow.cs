namespace Mirad;

/// <summary>Rolls a text or a grid to and fro behind its parent, when it is too long for that.</summary>
public sealed class LoopRollShow : Behaviour
{
    private const int Sideways = 1;
    private const float TextMargin = 10;

    /// <summary>Seconds for each unit of the content's length.</summary>
    public float m_unitSpeed;
    public bool m_isText;

    /// <summary>1 rolls sideways, anything else up and down.</summary>
    public int m_axisType = 2;

    private float m_maskLength;

    private RectTransform Content => (RectTransform)Transform;

    private int Along => (int)(m_axisType == Sideways ? Axis.Horizontal : Axis.Vertical);

    public void Init()
    {
        m_maskLength = Transform.Parent is RectTransform mask ? mask.Rect.Size[Along] : 0;
        if (!m_isText && Get<GridLayoutGroup>() == null) Log.Error("Lack of <GridLayoutGroup> component");
    }

    /// <summary>Measures the content anew, and rolls it or lets it rest.</summary>
    public void BeginTween()
    {
        if (m_isText && m_axisType == Sideways)
        {
            Log.Error("Text only support for vertical scrolling!");
            return;
        }
        var length = m_isText ? LuaCallCS.GetTextContentHeight(this) + TextMargin : GridLength();
        Content.SizeDelta = With(Content.SizeDelta, length);
        Content.AnchoredPosition = With(Content.AnchoredPosition, 0);
        var hidden = length - m_maskLength;
        if (hidden <= 0)
        {
            LuaCallCS.SetEnabled(Get<TweenAnchoredPosition>(), false);
            return;
        }
        var end = With(Content.AnchoredPosition, m_axisType == Sideways ? -hidden : hidden);
        TweenAnchoredPosition.Begin(GameObject, length * m_unitSpeed, end).style = TweenBase.Style.PingPong;
    }

    private float GridLength() =>
        Get<GridLayoutGroup>() is { } grid ? Transform.ChildCount * (grid.CellSize[Along] + grid.Spacing[Along]) - grid.Spacing[Along] : 0;

    private Vector2 With(Vector2 vector, float along)
    {
        vector[Along] = along;
        return vector;
    }
}
