namespace Mirad.Engine;

/// <summary>Turns touches and keys into interface events, at the start of the frame.</summary>
public sealed class EventSystem : Behaviour
{
    /// <summary>Seconds within which a second click counts as a double click.</summary>
    private const float DoubleClickTime = 0.3f;

    /// <summary>How far apart the two taps of a double tap may be, in <see cref="DragThreshold"/>s.</summary>
    private const float DoubleTapReach = 5;

    private readonly Dictionary<int, PointerEvent> _pointers = [];
    private readonly List<UiHit> _hits = [];
    private GameObject? _selected;
    private bool _selecting;

    /// <summary>The enabled event system; null while the interface takes no input.</summary>
    public static EventSystem? Current => Canvases.Current.EventSystem;

    /// <summary>How far a finger may move, in pixels, and still click: equally far on a screen with more pixels.</summary>
    public static float DragThreshold => Math.Max(10, Screen.Height / 72f);

    /// <summary>The object that receives typed text, usually the last pressed control.</summary>
    public GameObject? Selected => _selected != null ? _selected : null;

    /// <summary>The finger whose event is being handled; null outside of event handlers.</summary>
    public PointerEvent? Handled { get; private set; }

    /// <summary>Runs the enabled event system. Called once a frame, after the input was read.</summary>
    internal static void Run()
    {
        if (Current is { IsActiveAndEnabled: true } system) system.Process();
    }

    public void Select(GameObject? target)
    {
        if (_selecting || ReferenceEquals(target, _selected)) return;
        // Ignores a handler's own call of Select, which would recurse.
        _selecting = true;
        var before = _selected;
        _selected = target;
        Execute<IDeselect>(before, null, static (handler, _) => handler.OnDeselect());
        Execute<ISelect>(target, null, static (handler, _) => handler.OnSelect());
        _selecting = false;
    }

    /// <summary>True if the finger is over an interface element. -1 means finger 0, as the mouse is if nothing else touches the screen.</summary>
    public bool IsOverInterface(int finger = -1) =>
        _pointers.TryGetValue(Math.Max(0, finger), out var pointer)
        && (pointer.IsStray || pointer.Current != null && pointer.Current.ActiveInHierarchy);

    /// <summary>The finger's state, for code outside of an event handler.</summary>
    public PointerEvent? PointerOf(int finger) => _pointers.GetValueOrDefault(finger);

    /// <summary>Fingers that are on this widget won't click it when they are lifted, because it may stand for something else by then.</summary>
    public static void ForgetPresses(Transform widget)
    {
        if (Current is not { } system) return;
        foreach (var pointer in system._pointers.Values)
            if (WillClick(pointer, widget)) pointer.ClickTarget = null;
    }

    /// <summary>The same for a widget that does stand for something else: the second tap of a double tap won't click it either.</summary>
    public static void ForgetClicks(Transform widget)
    {
        ForgetPresses(widget);
        if (Current is not { } system) return;
        foreach (var pointer in system._pointers.Values)
            if ((pointer.Clicked.OrNull()?.Transform ?? pointer.ClickedIn.OrNull())?.IsChildOf(widget) == true)
                (pointer.Clicked, pointer.ClickedIn) = (null, null);
    }

    /// <summary>True while a finger is on this widget that will click it.</summary>
    public static bool IsPressed(Transform widget)
    {
        if (Current is not { } system) return false;
        foreach (var pointer in system._pointers.Values)
            if (WillClick(pointer, widget)) return true;
        return false;
    }

    /// <summary>All graphics under a screen point that take touches, front to back.</summary>
    public static void CastAll(Vector2 screen, List<UiHit> hits)
    {
        hits.Clear();
        foreach (var tester in Canvases.Current.HitTesters)
        {
            var canvas = tester.Get<Canvas>();
            if (canvas == null || !canvas.IsActiveAndEnabled) continue;
            var camera = canvas.ViewCamera;
            if (camera != null && camera.IsActiveAndEnabled && (camera.CullingMask >> canvas.GameObject.Layer & 1) != 0)
                canvas.HitTest(screen, camera, hits);
        }
        hits.Sort(static (a, b) => b.Front.CompareTo(a.Front));
    }

    /// <summary>Calls all components of the object that handle the event. False if there are none.</summary>
    public static bool Execute<T>(GameObject? target, PointerEvent? e, Action<T, PointerEvent> call, bool evenHidden = false)
        where T : class, IUiEventHandler
    {
        if (target == null || !target.ActiveInHierarchy && !evenHidden) return false;
        var handled = false;
        // By index: a handler may add components, or destroy its object.
        for (var i = 0; i < target.Components.Count; i++)
        {
            if (target.Components[i] is not T handler || handler is Behaviour { Enabled: false }) continue;
            handled = true;
            try
            {
                call(handler, e!);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, target);
            }
        }
        return handled;
    }

    /// <summary>The nearest object from here upwards that handles the event.</summary>
    public static GameObject? HandlerOf<T>(GameObject? target, Predicate<T>? takes = null) where T : class, IUiEventHandler
    {
        if (target == null) return null;
        for (var transform = target.Transform; transform != null; transform = transform.Parent)
        {
            foreach (var part in transform.GameObject.Components)
            {
                if (part is T handler and not Behaviour { Enabled: false } && takes?.Invoke(handler) != false) return transform.GameObject;
            }
        }
        return null;
    }

    protected override void OnEnabled() => Canvases.Current.EventSystem = this;

    protected override void OnDisabled()
    {
        foreach (var pointer in _pointers.Values) Cancel(pointer);
        if (ReferenceEquals(Current, this)) Canvases.Current.EventSystem = null;
    }

    private void Process()
    {
        Execute<IUpdateSelected>(_selected, null, static (handler, _) => handler.OnUpdateSelected());
        if ((Input.KeyDown(KeyCode.Return) || Input.KeyDown(KeyCode.KeypadEnter)) && IsWithinReach(_selected))
            Execute<ISubmit>(_selected, null, static (handler, _) => handler.OnSubmit());

        var mouseIsDown = false;
        for (var i = 0; i < Input.TouchCount; i++)
        {
            var touch = Input.GetTouch(i);
            mouseIsDown |= touch.FingerId == 0;
            var pointer = Handled = Pointer(touch.FingerId);
            Move(pointer, touch.Position, touch.Phase == TouchPhase.Began);
            if (touch.Phase == TouchPhase.Began) Press(pointer);
            Drag(pointer);
            if (touch.Phase == TouchPhase.Ended)
                Release(pointer);
            else if (touch.Phase == TouchPhase.Canceled)
                Cancel(pointer);
        }
        var mouse = Handled = Pointer(0);
        if (!mouseIsDown) Move(mouse, Input.MousePosition, false);
        if (Input.MouseWheel != Vector2.Zero)
        {
            mouse.ScrollDelta = Input.MouseWheel;
            Execute<IScroll>(HandlerOf<IScroll>(mouse.Current), mouse, static (handler, e) => handler.OnScroll(e));
        }
        Handled = null;
    }

    /// <summary>Whether a finger could press the control: it is neither hidden nor covered.</summary>
    private bool IsWithinReach(GameObject? control)
    {
        if (control.OrNull()?.Transform is not RectTransform place || Canvas.Above(place)?.ViewCamera is not { } camera) return false;
        CastAll(camera.WorldToScreen(place.TransformPoint(place.Rect.Center)), _hits);
        return _hits.Count > 0 && _hits[0].GameObject.Transform.IsChildOf(place);
    }

    private PointerEvent Pointer(int finger)
    {
        if (!_pointers.TryGetValue(finger, out var pointer)) _pointers.Add(finger, pointer = new PointerEvent(finger));
        return pointer;
    }

    private void Move(PointerEvent pointer, Vector2 position, bool isPress)
    {
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        // While neither the finger moves nor a canvas changes, the object under the finger stays the same.
        var rebuilds = Canvases.Current.Rebuilds;
        if (!isPress && pointer.Delta.Equals(Vector2.Zero) && pointer.SeenRebuilds == rebuilds) return;
        pointer.SeenRebuilds = rebuilds;
        CastAll(position, _hits);
        var current = _hits.Count > 0 ? _hits[0].GameObject : null;
        pointer.HitCamera = _hits.Count > 0 ? _hits[0].Camera : null;
        pointer.HitFront = _hits.Count > 0 ? _hits[0].Front : (float.NegativeInfinity, 0, 0, 0);
        if (ReferenceEquals(current, pointer.Current)) return;
        pointer.Current = current;

        // The finger is over an object as long as it is over anything below it.
        for (var i = pointer.Hovered.Count - 1; i >= 0; i--)
        {
            var left = pointer.Hovered[i];
            if (left != null && current != null && current.Transform.IsChildOf(left.Transform)) continue;
            pointer.Hovered.RemoveAt(i);
            Execute<IPointerExit>(left, pointer, static (handler, e) => handler.OnPointerExit(e));
        }
        for (var transform = current == null ? null : current.Transform; transform != null; transform = transform.Parent)
        {
            if (pointer.Hovered.Contains(transform.GameObject)) continue;
            pointer.Hovered.Add(transform.GameObject);
            Execute<IPointerEnter>(transform.GameObject, pointer, static (handler, e) => handler.OnPointerEnter(e));
        }
    }

    private void Press(PointerEvent pointer)
    {
        pointer.IsStray = IsStray(pointer);
        if (pointer.IsStray) pointer.Current = null;
        var target = pointer.Current;
        pointer.Delta = Vector2.Zero;
        pointer.PressPosition = pointer.Position;
        pointer.PressCamera = pointer.HitCamera;
        pointer.PressFront = pointer.HitFront;
        pointer.EligibleForClick = true;
        pointer.UseDragThreshold = true;
        pointer.Dragging = false;
        Select(HandlerOf<ISelect>(target));

        pointer.ClickTarget = HandlerOf<IPointerClick>(target);
        pointer.Pressed = HandlerOf<IPointerDown>(target);
        Execute<IPointerDown>(pointer.Pressed, pointer, static (handler, e) => handler.OnPointerDown(e));
        pointer.DragSource = HandlerOf<IDrag>(target, static handler => handler.TakesDrag);
        Execute<IPotentialDrag>(pointer.DragSource, pointer, static (handler, e) => handler.OnPotentialDrag(e));
    }

    private void Drag(PointerEvent pointer)
    {
        if (pointer.DragSource == null) return;
        if (!pointer.Dragging)
        {
            var offset = pointer.Position - pointer.PressPosition;
            if (offset == Vector2.Zero || (pointer.UseDragThreshold && offset.LengthSquared < DragThreshold * DragThreshold))
                return;
            pointer.Dragging = true;
            // A finger that scrolls a list doesn't click what lies in it. One that slips on a slider still clicks the card around it.
            if (pointer.ClickTarget != pointer.DragSource && WillClick(pointer, pointer.DragSource.Transform)) pointer.EligibleForClick = false;
            Execute<IBeginDrag>(pointer.DragSource, pointer, static (handler, e) => handler.OnBeginDrag(e));
        }
        // Once a parent is being dragged, the pressed control is released and gets no click.
        if (!ReferenceEquals(pointer.Pressed, pointer.DragSource) && pointer.Pressed != null)
        {
            Execute<IPointerUp>(pointer.Pressed, pointer, static (handler, e) => handler.OnPointerUp(e));
            pointer.Pressed = null;
            pointer.EligibleForClick = false;
        }
        if (pointer.Delta != Vector2.Zero)
            Execute<IDrag>(pointer.DragSource, pointer, static (handler, e) => handler.OnDrag(e));
    }

    private void Release(PointerEvent pointer)
    {
        Execute<IPointerUp>(pointer.Pressed, pointer, static (handler, e) => handler.OnPointerUp(e));
        var clicked = WasLeftBehind(pointer) ? pointer.ClickTarget : HandlerOf<IPointerClick>(pointer.Current);
        if (pointer.EligibleForClick && clicked != null && ReferenceEquals(clicked, pointer.ClickTarget))
        {
            pointer.ClickCount = Clock.UnscaledTime - pointer.ClickTime < DoubleClickTime ? pointer.ClickCount + 1 : 1;
            (pointer.Clicked, pointer.ClickedIn, pointer.ClickTime) = (clicked, clicked.Transform.Parent, Clock.UnscaledTime);
            pointer.ClickedOn = Canvas.Above(clicked.Transform)?.Transform ?? clicked.Transform;
            pointer.LastIdAtClick = EngineObject.LastId;
            Execute<IPointerClick>(clicked, pointer, static (handler, e) => handler.OnPointerClick(e));
        }
        else if (pointer.Dragging)
            Execute<IDrop>(HandlerOf<IDrop>(pointer.Current), pointer, static (handler, e) => handler.OnDrop(e));
        EndDrag(pointer);
    }

    // A pressed button may shrink away from a finger at its edge, which still counts as a click
    // unless something has come in front of the button meanwhile.
    private bool WasLeftBehind(PointerEvent pointer) =>
        (pointer.Position - pointer.PressPosition).LengthSquared < DragThreshold * DragThreshold
        && pointer.HitFront.CompareTo(pointer.PressFront) < 0;

    // The second tap of a double tap is meant for what the first one has clicked. Where that has closed its panel or opened another one,
    // it would hit something that the player hasn't seen yet.
    private bool IsStray(PointerEvent pointer)
    {
        // The finger came down during the last frame, which was a long one if the first tap had much to do.
        var pause = Clock.UnscaledTime - Clock.UnscaledDelta - pointer.ClickTime;
        if (pause >= DoubleClickTime || Vector2.Distance(pointer.Position, pointer.PressPosition) > DoubleTapReach * DragThreshold) return false;
        return !IsOnClicked(pointer.Position) && !IsOnClicked(pointer.PressPosition);

        bool IsOnClicked(Vector2 place)
        {
            CastAll(place, _hits);
            var control = _hits.Count > 0 ? HandlerOf<IPointerClick>(_hits[0].GameObject) : null;
            // A pooled control may stand on another panel by now.
            return control != null
                && (control == pointer.Clicked && control.Transform.IsChildOf(pointer.ClickedOn!) || IsClickedAnew(control, pointer));
        }
    }

    // Scripts may make a button anew at each tap. Something with a canvas is the next panel instead.
    private static bool IsClickedAnew(GameObject control, PointerEvent pointer) =>
        pointer.Clicked == null && control.InstanceId > pointer.LastIdAtClick
        && ReferenceEquals(control.Transform.Parent, pointer.ClickedIn) && control.Get<Canvas>() == null;

    private static bool WillClick(PointerEvent pointer, Transform widget) => pointer.ClickTarget.OrNull()?.Transform.IsChildOf(widget) == true;

    private static void Cancel(PointerEvent pointer)
    {
        Execute<IPointerUp>(pointer.Pressed, pointer, static (handler, e) => handler.OnPointerUp(e));
        EndDrag(pointer);
    }

    private static void EndDrag(PointerEvent pointer)
    {
        // A control that was hidden meanwhile would remain dragged.
        if (pointer.Dragging)
            Execute<IEndDrag>(pointer.DragSource, pointer, static (handler, e) => handler.OnEndDrag(e), evenHidden: true);
        pointer.Dragging = false;
        pointer.EligibleForClick = pointer.IsStray = false;
        pointer.Pressed = pointer.DragSource = pointer.ClickTarget = null;
    }
}
