/*
 * Turns what the pointer does to a control, and whether it may react, into one of four looks. The
 * pointer handlers, enabling, disabling and Interactable change a flag or the list of enabled
 * controls and then call ShowState, which works the state out afresh and applies it to the target
 * graphic as a tint, sprite or clip. Derived controls that override a handler must call the base,
 * or the flags go stale.
 */
namespace Mirad.Engine;

/// <summary>How a control shows that it is pressed or disabled.</summary>
public enum Transition { None = 0, Tint = 1, Sprite = 2, Animation = 3 }

/// <summary>The base of all controls: can be pressed and disabled.</summary>
[Needs(typeof(RectTransform))]
public class Selectable : Behaviour, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, ISelect, IDeselect
{
    /// <summary>
    /// The member names double as clip names in ShowState, so renaming one also changes which clip
    /// is played.
    /// </summary>
    private enum State { Normal, Highlighted, Pressed, Disabled }

    private bool _interactable = true;
    private bool _hovered;
    private bool _held;
    /// <summary>
    /// The picture to return to, and the one ShowState set last. If the image holds anything but
    /// the latter, other code has changed it.
    /// </summary>
    private Sprite? _normalSprite, _shownSprite;
    private State _shown;

    /// <summary>All enabled controls, in no particular order.</summary>
    public static List<Selectable> AllSelectables => Canvases.Current.Selectables;

    public bool Interactable
    {
        get => _interactable;
        set
        {
            if (_interactable == value) return;
            _interactable = value;
            ShowState();
        }
    }

    public Transition Transition { get; set; } = Transition.Tint;

    /// <summary>The graphic that shows the state. Defaults to the one on the control's own object.</summary>
    public Graphic? Target { get; set; }

    public Color NormalColor { get; set; } = Color.White;

    public Color HighlightedColor { get; set; } = Color.White;

    public Color PressedColor { get; set; } = new(0.78f, 0.78f, 0.78f);

    public Color DisabledColor { get; set; } = new(0.5f, 0.5f, 0.5f, 0.8f);

    public Sprite? HighlightedSprite { get; set; }

    public Sprite? PressedSprite { get; set; }

    public Sprite? DisabledSprite { get; set; }

    /// <summary>The target as an image, for code that changes a button's picture.</summary>
    public Image? Image => TargetGraphic as Image;

    /// <summary>
    /// Looked up on each use, so a Target set or cleared later takes effect at the next ShowState.
    /// </summary>
    private Graphic? TargetGraphic => Target != null ? Target : Get<Graphic>();

    /// <summary>True if it reacts to input: interactable itself and in all groups above.</summary>
    public bool IsInteractable => _interactable && CanvasGroup.AllowsInput(Transform);

    public virtual void OnPointerDown(PointerEvent e)
    {
        _held = true;
        ShowState();
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        _held = false;
        ShowState();
    }

    public virtual void OnPointerEnter(PointerEvent e)
    {
        _hovered = true;
        ShowState();
    }

    public virtual void OnPointerExit(PointerEvent e)
    {
        _hovered = false;
        ShowState();
    }

    public virtual void OnSelect()
    {
    }

    public virtual void OnDeselect()
    {
    }

    protected override void OnEnabled()
    {
        AllSelectables.Add(this);
        ShowState();
    }

    protected override void OnDisabled()
    {
        AllSelectables.Remove(this);
        // Without this, a control disabled in the middle of a press would look pressed when
        // enabled again.
        _held = _hovered = false;
        ShowState();
    }

    /// <summary>
    /// Nothing here watches the groups above, so a change in one of them shows only when this is
    /// called again.
    /// </summary>
    internal void ShowState()
    {
        // Disabled wins over the pointer. A held control looks normal while the finger is off it
        // and pressed again once it returns, as the hold lasts until pointer up.
        var state = !IsInteractable ? State.Disabled
            : _held && _hovered ? State.Pressed
            : _hovered ? State.Highlighted
            : State.Normal;
        if (Transition == Transition.None || TargetGraphic is not { } target) return;
        switch (Transition)
        {
            // Applied even if the state is the same, so a colour changed in the meantime appears
            // at the next call.
            case Transition.Tint:
                target.Tint = state switch
                {
                    State.Disabled => DisabledColor,
                    State.Pressed => PressedColor,
                    State.Highlighted => HighlightedColor,
                    _ => NormalColor,
                };
                break;
            case Transition.Sprite when target is Image image && state != _shown:
                // Listeners may change the picture while the control is pressed.
                if (image.Sprite != _shownSprite) _normalSprite = image.Sprite;
                var sprite = state switch
                {
                    State.Disabled => DisabledSprite,
                    State.Pressed => PressedSprite,
                    State.Highlighted => HighlightedSprite,
                    _ => null,
                };
                // A state without its own sprite shows the normal one. If A is normal, P is shown
                // while pressed and a listener sets B, the release finds B instead of P, keeps it
                // as normal and shows it.
                image.Sprite = _shownSprite = sprite != null ? sprite : _normalSprite;
                break;
            // A missing player or clip leaves the look as it is, but the state still counts as
            // shown.
            case Transition.Animation when state != _shown && Get<ClipPlayer>() is { } player && player[state.ToString()] is not null:
                player.Play(state.ToString());
                break;
        }
        _shown = state;
    }
}
