namespace Mirad;

/// <summary>Passes drags on a control to the lists above it. A moved finger doesn't click.</summary>
public sealed class EventTransmitter : Behaviour, IBeginDrag, IDrag, IEndDrag
{
    public delegate void UIEventDelegate(PointerEvent e);

    /// <summary>In pixels.</summary>
    private const float MinMovement = 0.2f;

    public UIEventDelegate? onDrag, onBeginDrag, onEndDrag;
    public ScrollRect?[] scrolls = [];
    private PointerEvent? _drag;

    /// <summary>Setting one of these three adds a listener.</summary>
    public UIEventDelegate DragEvent { set => onDrag += value; }
    public UIEventDelegate BeginDragEvent { set => onBeginDrag += value; }
    public UIEventDelegate EndDragEvent { set => onEndDrag += value; }

    public void AddDragEvent(ScrollRect scroll) => DragEvent = scroll.OnDrag;
    public void AddBeginDragEvent(ScrollRect scroll) => BeginDragEvent = scroll.OnBeginDrag;
    public void AddEndDragEvent(ScrollRect scroll) => EndDragEvent = scroll.OnEndDrag;

    public void ClearEvent() => onDrag = onBeginDrag = onEndDrag = null;

    public void OnBeginDrag(PointerEvent e)
    {
        _drag = e;
        onBeginDrag?.Invoke(e);
    }

    public void OnDrag(PointerEvent e)
    {
        if (e.Delta.Length > MinMovement) e.EligibleForClick = false;
        onDrag?.Invoke(e);
    }

    public void OnEndDrag(PointerEvent e)
    {
        _drag = null;
        onEndDrag?.Invoke(e);
        e.EligibleForClick = true;
    }

    // A list may destroy its row during the drag, and still waits for the end.
    protected override void OnDestroyed()
    {
        if (_drag is { } drag) OnEndDrag(drag);
    }

    protected override void OnCreated()
    {
        foreach (var scroll in scrolls)
        {
            if (scroll == null) continue;
            AddBeginDragEvent(scroll);
            AddDragEvent(scroll);
            AddEndDragEvent(scroll);
        }
    }
}
