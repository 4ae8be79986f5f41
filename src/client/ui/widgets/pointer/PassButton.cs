namespace Mirad;

/// <summary>Passes touches on to the control below its object.</summary>
public sealed class PassButton : Behaviour, IPointerDown, IPointerUp, IPointerClick
{
    private readonly List<UiHit> _hits = [];

    public void OnPointerDown(PointerEvent e) => PassEvent<IPointerDown>(e, static (below, data) => below.OnPointerDown(data));

    public void OnPointerUp(PointerEvent e) => PassEvent<IPointerUp>(e, static (below, data) => below.OnPointerUp(data));

    // A submit event also clicks the button, but without playing the click sound a second time.
    public void OnPointerClick(PointerEvent e) => PassEvent<ISubmit>(e, static (below, _) => below.OnSubmit());

    /// <summary>Passes an event to the next object under the finger, if the finger is on this one.</summary>
    public void PassEvent<T>(PointerEvent data, Action<T, PointerEvent> function) where T : class, IUiEventHandler
    {
        if (data.Current != GameObject) return;
        EventSystem.CastAll(data.Position, _hits);
        var below = _hits.FindIndex(hit => hit.GameObject != GameObject);
        if (below >= 0) EventSystem.Execute(_hits[below].GameObject, data, function);
    }
}
