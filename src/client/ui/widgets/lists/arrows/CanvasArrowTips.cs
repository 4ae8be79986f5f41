/*
 * Compares one edge of the content with the same edge of its range in world space and switches the
 * arrow to match. This happens on enabling and again in each late frame, so a state set through
 * SetArrow from outside is soon overwritten. Disabling hides the arrow.
 */
using Common;

namespace Mirad;

/// <summary>Shows an arrow while the content exceeds an edge of its visible area.</summary>
public sealed class CanvasArrowTips : Behaviour
{
    public enum AlineType { Top = 0, Bottom = 1, Left = 2, Right = 3 }

    /// <summary>Shows the arrow while the content is within the edge, or while it exceeds the edge.</summary>
    public enum AlineCheckType { Inline = 0, OverLine = 1 }

    public RectTransform? rangeTransform, childTransform, arrowTransform;
    public AlineType alineType = AlineType.Bottom;
    public AlineCheckType alineCheckType = AlineCheckType.OverLine;

    /// <summary>In metres.</summary>
    public float sensitivity = 0.2f;

    public void UpdateArrow(Vector2 position = default)
    {
        if (rangeTransform == null || childTransform == null)
        {
            SetArrow(false);
            return;
        }
        var (area, content) = (InWorld(rangeTransform), InWorld(childTransform));
        SetArrow(alineType switch
        {
            AlineType.Top => CheckByalineCheckType(content.YMax, area.YMax),
            AlineType.Bottom => CheckByalineCheckType(area.YMin, content.YMin),
            AlineType.Left => CheckByalineCheckType(area.XMin, content.XMin),
            AlineType.Right => CheckByalineCheckType(content.XMax, area.XMax),
            _ => false,
        });
    }

    public void SetArrow(bool show) => KivoUtils.SetActiveSelf(arrowTransform, show);

    /// <summary>
    /// The operands are ordered so that a - b is how far the content sticks out, negative if it is
    /// inside. With the range's bottom at 1 and the content's at 0.7, it is 0.3: at the default
    /// sensitivity, OverLine shows the arrow and Inline hides it.
    /// </summary>
    public bool CheckByalineCheckType(float a, float b) => alineCheckType == AlineCheckType.OverLine ? a - b >= sensitivity : a - b <= sensitivity;

    protected override void OnEnabled() => UpdateArrow();

    protected override void OnLateFrame() => UpdateArrow();

    protected override void OnDisabled() => SetArrow(false);

    private static Rect InWorld(RectTransform rect)
    {
        var (min, max) = (rect.TransformPoint(rect.Rect.Min), rect.TransformPoint(rect.Rect.Max));
        return Rect.FromEdges(min.x, min.y, max.x, max.y);
    }
}
