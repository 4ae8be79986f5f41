namespace Mirad;

/// <summary>A dark overlay over the screen with a hole that shrinks to a widget. Only presses inside the hole get through.</summary>
public sealed class MagicImage : Image, IPointerDown
{
    private const string VeilShader = "Carvane/Effect/AlphaValueShow";
    private const float totalPlayTime = 1, WholeScreen = 780, WholeScreenRadius = 900;

    private static readonly int s_minX = Shader.PropertyId("_MinX"), s_minY = Shader.PropertyId("_MinY"), s_maxX = Shader.PropertyId("_MaxX"),
        s_maxY = Shader.PropertyId("_MaxY"), s_center = Shader.PropertyId("_CenterPos"), s_radius = Shader.PropertyId("_Distance"),
        s_cycle = Shader.PropertyId("_Cycle");

    public int mShowType;

    private RectTransform? showRect, showRectEnd;
    private G_FinishType m_FinishType;
    private G_GuideCaseType m_GuideCaseType;

    // In canvas units: the hole that is drawn, and the area that lets presses through.
    private Rect _hole, checkXYZW;
    private Vector2 m_v4;
    private float m_distance;

    private ImageStatus curStatu = ImageStatus.Normal;
    private bool m_IsForServerOpen;
    private float curShowScale = 1, maxShowScale = 1, playUpdateTime;

    /// <summary>Whether the hole is growing, shrinking or at rest.</summary>
    public enum ImageStatus { Bigger = 0, Smaller = 1, Normal = 2 }

    /// <summary>Blocks all presses, even inside the hole.</summary>
    public bool Locked { get; set; }

    /// <summary>Turns an object into a guide's dark overlay.</summary>
    public static MagicImage VeilOn(GameObject thing)
    {
        var veil = thing.GetOrAdd<MagicImage>();
        veil.Material = MaterialManager.Instance.Get(VeilShader);
        veil.Color = new Color(0, 0, 0, 0.4f);
        // Without a shape it has no hole, and darkens everything until it has found its first widget.
        veil.Shaped(MaterialManager.RectAlphaValueKeyWords);
        return veil;
    }

    /// <summary>From now on the hole only highlights: it isn't animated, and all presses get through.</summary>
    public void SetForServerOpen(bool isso) => m_IsForServerOpen = isso;

    public void SetLockObjct(G_FinishType ftype, G_GuideCaseType gtype, RectTransform? rect, RectTransform? rectEnd)
    {
        (m_FinishType, m_GuideCaseType, showRect, showRectEnd) = (ftype, gtype, rect, rectEnd);
        if (ftype != G_FinishType.ClickUI || rect == null)
        {
            curStatu = ImageStatus.Normal;
            SetRectValue(1);
            return;
        }
        ResetPosition();
        Focus();
    }

    /// <summary>Follows a widget that moves.</summary>
    public void ResetPosition()
    {
        if (m_FinishType != G_FinishType.ClickUI || showRect == null) return;
        var size = showRect.Rect.Size;
        if (CanvasPoint(showRect) is { } point) (m_v4, checkXYZW) = (point, Around(point, showRect.Rect, 1));
        m_distance = size.x / 2;
        maxShowScale = 2 * Math.Max(RectTransform.Rect.Width / Math.Max(size.x, 1), RectTransform.Rect.Height / Math.Max(size.y, 1));
    }

    public void SetAnimStart() => (curStatu, playUpdateTime) = (ImageStatus.Smaller, 0);

    /// <summary>Nothing is darkened, and all presses are blocked.</summary>
    public void ResetLightBox()
    {
        checkXYZW = default;
        (showRect, curStatu) = (null, ImageStatus.Normal);
        if (Material == null) return;
        Write(Material, new Rect(-WholeScreen, -WholeScreen, 2 * WholeScreen, 2 * WholeScreen));
        Material.Set(s_center, default(Vector4));
        Material.Set(s_radius, WholeScreenRadius);
    }

    /// <summary>Draws the hole as a rectangle, at a multiple of the widget's size.</summary>
    public bool SetRectValue(float value)
    {
        var dimsNothing = m_FinishType is G_FinishType.ClickSc or G_FinishType.Four;
        if (!dimsNothing && !MeasureHole(m_IsForServerOpen ? 1 : value)) return false;
        if (Shaped(MaterialManager.RectAlphaValueKeyWords) is not { } material) return false;
        material.Set(s_cycle, mShowType);
        Write(material, dimsNothing ? RectTransform.Rect : new Rect(_hole.X, _hole.Y + 0.5f, _hole.Width, _hole.Height - 0.5f));
        return true;
    }

    /// <summary>Draws the hole as a circle, at a multiple of the widget's width.</summary>
    public void SetRoundnessValue(float value)
    {
        if (Shaped(MaterialManager.RoundnessAlphaValueKeyWords) is not { } material) return;
        material.Set(s_center, new Vector4(m_v4.x, m_v4.y, 0, 0));
        material.Set(s_radius, (m_IsForServerOpen ? 1 : value) * m_distance);
    }

    /// <summary>Pressing outside the hole replays its animation.</summary>
    public void OnPointerDown(PointerEvent e)
    {
        if (!Locked && !m_IsForServerOpen && m_FinishType == G_FinishType.ClickUI && curStatu == ImageStatus.Normal)
            Focus();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Handles clicks on the veil, which would otherwise reach a parent's button.
        var localButton = GameObject.GetOrAdd<Button>();
        (localButton.Transition, localButton.PlayClickAudio) = (0, false);
    }

    protected override bool Hits(Vector2 point)
    {
        if (Locked) return true;
        if (m_IsForServerOpen || m_FinishType == G_FinishType.ClickSc) return false;
        return showRect == null || !checkXYZW.Contains((Vector2)Canvas!.Transform.InverseTransformPoint(Transform.TransformPoint(point)));
    }

    protected override void OnFrame()
    {
        if (showRect == null) return;
        if (m_FinishType != G_FinishType.ClickUI)
        {
            SetRectValue(1);
            return;
        }
        ResetPosition();
        if (curStatu != ImageStatus.Normal) MoveHole(curStatu == ImageStatus.Smaller ? 1 : maxShowScale);
        if (m_GuideCaseType == G_GuideCaseType.Square) SetRectValue(curShowScale);
        else SetRoundnessValue(m_GuideCaseType == G_GuideCaseType.HalfRound ? curShowScale / 2 : curShowScale);
    }

    private void MoveHole(float scale)
    {
        playUpdateTime += Clock.Delta;
        if (playUpdateTime >= totalPlayTime) curStatu = ImageStatus.Normal;
        curShowScale = curStatu == ImageStatus.Normal ? scale : Numbers.Lerp(curShowScale, scale, playUpdateTime / totalPlayTime);
    }

    private void Focus()
    {
        curShowScale = maxShowScale;
        SetAnimStart();
    }

    private bool MeasureHole(float scale)
    {
        if (showRect == null || CanvasPoint(showRect) is not { } point) return false;
        if (m_FinishType == G_FinishType.ClickUI) _hole = Around(point, showRect.Rect, scale);
        if (m_FinishType != G_FinishType.Drag) return true;
        if (showRectEnd == null || CanvasPoint(showRectEnd) is not { } end) return false;
        checkXYZW = _hole = Spanning(Around(point, showRect.Rect, 1), Around(end, showRectEnd.Rect, 1));
        return true;
    }

    private Vector2? CanvasPoint(RectTransform widget) =>
        Canvas.OrNull() is { } canvas && GuidePointer.ScreenPoint(widget) is { } screen ? canvas.ScreenToLocal(screen, canvas.RectTransform) : null;

    private Material? Shaped(string keyword)
    {
        if (Material == null) return null;
        Material.ClearKeywords();
        Material.EnableKeyword(keyword);
        return Material;
    }

    private static Rect Around(Vector2 pivot, Rect rect, float scale) =>
        new(pivot.x + scale * rect.X, pivot.y + scale * rect.Y, scale * rect.Width, scale * rect.Height);

    private static Rect Spanning(Rect one, Rect other)
    {
        float left = Math.Min(one.XMin, other.XMin), bottom = Math.Min(one.YMin, other.YMin);
        return new(left, bottom, Math.Max(one.XMax, other.XMax) - left, Math.Max(one.YMax, other.YMax) - bottom);
    }

    private static void Write(Material material, Rect hole)
    {
        material.Set(s_minX, hole.XMin);
        material.Set(s_minY, hole.YMin);
        material.Set(s_maxX, hole.XMax);
        material.Set(s_maxY, hole.YMax);
    }
}
