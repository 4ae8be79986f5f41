namespace Mirad.Engine;

public class Toggle : Selectable, IPointerClick, ISubmit
{
    /// <inheritdoc cref="Button.ClickAudioCall"/>
    public static Action? ClickAudioCall;

    private bool _isOn;
    private ToggleGroup? _group;

    public bool PlayClickAudio { get; set; } = true;

    /// <summary>Raised with the new state, whether the player or code changed it.</summary>
    public UiEvent<bool> Changed { get; } = new();

    /// <summary>Visible only while it is on. Defaults to the child "Mark".</summary>
    public Graphic? Mark { get; set; }

    /// <summary>At most one toggle of a group is on.</summary>
    public ToggleGroup? Group
    {
        get => _group;
        set
        {
            if (_group != null) _group.Remove(this);
            _group = value;
            if (_group != null) _group.Add(this);
        }
    }

    public bool On
    {
        get => _isOn;
        set => Switch(value, true);
    }

    public void SetWithoutNotice(bool on) => Switch(on, false);

    public virtual void OnPointerClick(PointerEvent e)
    {
        OnSubmit();
        if (PlayClickAudio) ClickAudioCall?.Invoke();
    }

    public virtual void OnSubmit()
    {
        if (IsActiveAndEnabled && IsInteractable) On = !On;
    }

    protected override void OnCreated()
    {
        if (Mark == null && Transform.Find("Mark") is { } child) Mark = child.Get<Graphic>();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowMark();
    }

    protected override void OnReleased()
    {
        if (_group != null) _group.Remove(this);
    }

    private void Switch(bool on, bool notify)
    {
        if (_isOn == on || (!on && _group != null && !_group.MaySwitchOff(this))) return;
        _isOn = on;
        ShowMark();
        if (on && _group != null) _group.SwitchOthersOff(this);
        // A listener of another toggle may have chosen differently.
        if (notify && _isOn == on) Changed.Invoke(on);
    }

    private void ShowMark()
    {
        if (Mark != null) Mark.Enabled = _isOn;
    }
}
