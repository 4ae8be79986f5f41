namespace Mirad.Engine;

/// <summary>Shows the chosen option, and a list of all of them when tapped.</summary>
public class Dropdown : Selectable, IPointerClick, ISubmit
{
    /// <inheritdoc cref="Button.ClickAudioCall"/>
    public static Action? ClickAudioCall;

    private int _index;
    private GameObject? _list;

    public bool PlayClickAudio { get; set; } = true;

    public UiEvent<int> Changed { get; } = new();

    /// <summary>Call <see cref="Show"/> after changing it.</summary>
    public List<string> Options { get; } = [];

    /// <summary>Defaults to the child "Text".</summary>
    public Text? Caption { get; set; }

    /// <summary>
    /// The list, inactive while closed. Defaults to the child "List". It needs a row named "Item" with a toggle or button and a text anywhere
    /// below it; the other rows are copies of that one.
    /// </summary>
    public RectTransform? Template { get; set; }

    /// <summary>Leaves out the first option, which is only shown until something is chosen.</summary>
    public bool HidesFirstItem { get; set; }

    public int Index
    {
        // There may be fewer options than before.
        get => Math.Min(_index, Math.Max(0, Options.Count - 1));
        set
        {
            value = Math.Clamp(value, 0, Math.Max(0, Options.Count - 1));
            var isOther = value != _index;
            _index = value;
            // The options may have changed since.
            Show();
            if (isOther) Changed.Invoke(value);
        }
    }

    public bool IsOpen => _list != null;

    public void Show()
    {
        if (Caption != null) Caption.Value = Options.Count > 0 ? Options[Index] : "";
    }

    public void OnPointerClick(PointerEvent e)
    {
        OnSubmit();
        if (PlayClickAudio) ClickAudioCall?.Invoke();
    }

    public void OnSubmit()
    {
        if (IsOpen)
            Close();
        else if (IsActiveAndEnabled && IsInteractable)
            Open();
    }

    public void Open()
    {
        if (IsOpen || Template == null) return;
        _list = Clone(Template.GameObject, Template.Parent);
        _list.Name = "List";
        _list.SetActive(true);
        var item = _list.GetAllInChildren<Selectable>(true).FirstOrDefault(row => row.Name == "Item")
            ?? throw new InvalidOperationException($"The list of the drop-down \"{Name}\" has no row \"Item\" with a button or toggle.");
        for (var i = HidesFirstItem ? 1 : 0; i < Options.Count; i++) AddRow(item.GameObject, i);
        item.GameObject.SetActive(false);
    }

    public void Close()
    {
        Destroy(_list);
        _list = null;
    }

    public override void OnDeselect()
    {
        // A tap on a row takes the selection away first; the row closes the list itself.
        var selected = EventSystem.Current is { } system ? system.Selected : null;
        if (_list != null && (selected == null || !selected.Transform.IsChildOf(_list.Transform))) Close();
    }

    protected override void OnCreated()
    {
        if (Caption == null && Transform.Find("Text") is { } text) Caption = text.Get<Text>();
        if (Template == null) Template = Transform.Find("List") as RectTransform;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    protected override void OnDisabled()
    {
        Close();
        base.OnDisabled();
    }

    private void AddRow(GameObject item, int index)
    {
        var row = Clone(item, item.Transform.Parent);
        row.Name = "Item " + index;
        row.SetActive(true);
        if (row.GetInChildren<Text>(true) is { } text) text.Value = Options[index];
        if (row.Get<Toggle>() is { } toggle)
        {
            toggle.SetWithoutNotice(index == Index);
            toggle.Changed.Add(_ => Choose(index));
        }
        else if (row.Get<Button>() is { } button)
            button.Clicked.Add(() => Choose(index));
    }

    private void Choose(int index)
    {
        Index = index;
        Close();
    }
}
