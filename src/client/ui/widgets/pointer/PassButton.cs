namespace Mirad;

/// <summary>Passes touches on to the control below its object.</summary>
public sealed class PassButton : Behaviour, IPointerDown, IPointerUp, IPointerClick
{
    private readonly List<UiHit> _hits = [];
    private GameObject? _pressed;

    public void OnPointerDown(PointerEvent e)
    {
        _pressed = Below(e);
        EventSystem.Execute<IPointerDown>(_pressed, e, static (below, data) => below.OnPointerDown(data));
    }

    // Also after the finger has left, as the control would remain pressed.
    public void OnPointerUp(PointerEvent e) => EventSystem.Execute<IPointerUp>(_pressed, e, static (below, data) => below.OnPointerUp(data));

    // A submit event also clicks the button, but without playing the click sound a second time.
    public void OnPointerClick(PointerEvent e) => PassEvent<ISubmit>(e, static (below, _) => below.OnSubmit());

    /// <summary>Passes an event to the next object under the finger, if the finger is on this one.</summary>
    public void PassEvent<T>(PointerEvent data, Action<T, PointerEvent> function) where T : class, IUiEventHandler =>
        EventSystem.Execute(Below(data), data, function);

    private GameObject? Below(PointerEvent data)
    {
        if (data.Current != GameObject) return null;
        EventSystem.CastAll(data.Position, _hits);
        return _hits.Find(hit => hit.GameObject != GameObject).Graphic.OrNull()?.GameObject;
    }
}
