namespace Mirad;

/// <summary>Lets the player drag a copy of the image to a <see cref="UIDrop"/>.</summary>
public sealed class UIDrag : Behaviour, IBeginDrag, IDrag, IEndDrag
{
    private static readonly Vector2 IconSize = new(60, 60);

    /// <summary>If true, the icon is placed in the plane of the object under the finger.</summary>
    public bool m_DragOnSurfaces;
    public bool m_IsExchange;

    private GameObject? m_DraggingIcon;
    private RectTransform? m_DraggingPlane;

    /// <summary>The nearest canvas from here upwards.</summary>
    public Transform? GetCurRoot() => Canvas.Above(Transform)?.Transform;

    public void OnBeginDrag(PointerEvent e)
    {
        if (UIManager.Instance.GetCanvasChain(0)?.chainObject is not { } root) return;
        DropIcon();
        m_DraggingIcon = MakeIcon(root);
        m_DraggingPlane = (RectTransform)(m_DragOnSurfaces ? Transform : root.Transform);
        OnDrag(e);
    }

    public void OnDrag(PointerEvent e)
    {
        if (m_DragOnSurfaces && e.Current.OrNull()?.Transform is RectTransform surface) m_DraggingPlane = surface;
        if (m_DraggingIcon == null || m_DraggingPlane == null) return;
        if (!LuaCallCS.ScreenPointToLocal(m_DraggingPlane, e.Position, e.PressCamera, out var point)) return;
        (m_DraggingIcon.Transform.Position, m_DraggingIcon.Transform.Rotation) = (m_DraggingPlane.TransformPoint(point), m_DraggingPlane.Rotation);
    }

    public void OnEndDrag(PointerEvent e) => DropIcon();

    protected override void OnDisabled() => DropIcon();

    private GameObject MakeIcon(GameObject root)
    {
        var icon = new GameObject("DraggingIcon", typeof(RectTransform));
        icon.Transform.SetParent(root.Transform, false);
        var picture = icon.Add<Image>();
        (picture.Sprite, picture.TakesHits, picture.RectTransform.SizeDelta) = (Get<Image>()?.Sprite, false, IconSize);
        // Panels have their own sorting orders, so being the last child is not enough to be drawn on top.
        LuaCallCS.SetDepth(icon, true, short.MaxValue);
        icon.Layer = LayerUtils.UI;
        return icon;
    }

    private void DropIcon()
    {
        Destroy(m_DraggingIcon);
        m_DraggingIcon = null;
    }
}
