namespace Mirad;

/// <summary>Passes the pointer events of its object on to listeners.</summary>
public sealed class CanvasEventListener : Behaviour, IPointerClick, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, IDrag, ISelect,
    IUpdateSelected
{
    public delegate void VoidDelegate(GameObject go);
    public delegate void BoolDelegate(GameObject go, bool state);

    public VoidDelegate? onClick, onDown, onEnter, onExit, onUp, onDrag, onSelect, onUpdateSelect;
    public BoolDelegate? onValueChanged;

    // A list is scrolled by its rows, too. That releases what is pressed, so whoever waits for the release keeps the drag.
    bool IDrag.TakesDrag => onDrag is not null || onUp is not null;

    /// <summary>The listener of an object, added if necessary.</summary>
    public static CanvasEventListener Get(GameObject go) => go.GetOrAdd<CanvasEventListener>();

    public void OnPointerClick(PointerEvent e) => onClick?.Invoke(GameObject);
    public void OnPointerDown(PointerEvent e) => onDown?.Invoke(GameObject);
    public void OnPointerUp(PointerEvent e) => onUp?.Invoke(GameObject);
    public void OnPointerEnter(PointerEvent e) => onEnter?.Invoke(GameObject);
    public void OnPointerExit(PointerEvent e) => onExit?.Invoke(GameObject);
    public void OnDrag(PointerEvent e) => onDrag?.Invoke(GameObject);
    public void OnSelect() => onSelect?.Invoke(GameObject);
    public void OnUpdateSelected() => onUpdateSelect?.Invoke(GameObject);
}
