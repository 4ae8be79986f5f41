/*
 * Keeps a list of captions and the index of the chosen one, and builds the rows anew each time the
 * list opens. A click on the widget toggles the list; a click on a row goes through Choose, which
 * stores the index, closes the list and raises the events. Captions added while it is open get a
 * row at the next opening.
 */
namespace Mirad;

/// <summary>
/// A drop-down list. Its child "Text" shows the selected entry; "Overlay" is the list, whose rows are copies of the button
/// "Overlay/Content/Item".
/// </summary>
public sealed class ComboBox : Behaviour, IPointerClick
{
    private const string Rows = "Overlay/Content";

    /// <summary>Called when the selected entry has changed.</summary>
    public Action<int>? OnSelectionChanged;

    /// <summary>Called when an entry was selected, even if it is the same one.</summary>
    public Action<int>? OnItemSelected;

    public bool _interactable = true;

    /// <summary>Longer lists scroll.</summary>
    public int _itemsToDisplay = 4;

    /// <summary>
    /// May lie outside Items, for example while the list is empty; the caption is then null.
    /// </summary>
    private int _selectedIndex;
    private bool m_autoHide = true;
    private RectTransform? _itemsRectTransfrom;

    public List<string> Items
    {
        get;
        set
        {
            field = value;
            ShowChoice();
        }
    } = [];

    /// <summary>If true, touching another widget closes the open list.</summary>
    public bool AutoHide { get => m_autoHide; set => m_autoHide = value; }

    public bool IsOpen => LuaCallCS.IsActiveSelf(overlayGO);

    private GameObject? overlayGO => LuaCallCS.GetChildObject(this, "Overlay");

    public void AddItem(string caption)
    {
        Items.Add(caption);
        ShowChoice();
    }

    /// <summary>
    /// Selecting from code raises only OnItemSelected; OnSelectionChanged comes from Choose alone.
    /// </summary>
    public void SelectItem(int index)
    {
        _selectedIndex = index;
        ShowChoice();
        OnItemSelected?.Invoke(index);
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (IsOpen) Close();
        else if (_interactable) Open();
    }

    protected override void OnEnabled()
    {
        Close();
        ShowChoice();
    }

    protected override void OnFrame()
    {
        if (!AutoHide || !IsOpen) return;
        foreach (var touch in Input.Touches)
            if (touch.Phase == TouchPhase.Began && IsOutside(touch)) Close();
    }

    /// <summary>
    /// A touch that is on no object gives null and does not count as outside.
    /// </summary>
    private bool IsOutside(Touch touch) =>
        EventSystem.Current.OrNull()?.PointerOf(touch.FingerId)?.Current.OrNull() is { } pressed
        && !pressed.Transform.IsChildOf(Transform);

    private void ShowChoice() => LuaCallCS.SetText(this, "Text", Items.ElementAtOrDefault(_selectedIndex));

    private void Close() => LuaCallCS.SetActive(overlayGO, false);

    private void Open()
    {
        var (window, template) = (Transform.At<RectTransform>("Overlay"), Transform.At<RectTransform>(Rows + "/Item"));
        template.Show(false);
        _itemsRectTransfrom = (RectTransform)template.Parent!;
        var height = template.SizeDelta.y;
        LuaCallCS.ClearAllChild(_itemsRectTransfrom);
        for (var i = 0; i < Items.Count; i++) ShowRow(template, i);
        // With 6 entries of height 30 and 4 to display, the content is 180 high and the window
        // 120.
        _itemsRectTransfrom.SizeDelta = _itemsRectTransfrom.SizeDelta with { y = height * Items.Count };
        window.SizeDelta = window.SizeDelta with { y = height * Math.Min(Items.Count, _itemsToDisplay) };
        window.Show(true);
    }

    private void ShowRow(RectTransform template, int index)
    {
        // The template is the first child.
        var row = (RectTransform)LuaCallCS.Instantiate(_itemsRectTransfrom, template, index + 1)!;
        row.AnchoredPosition = template.AnchoredPosition + Vector2.Down * (index * template.SizeDelta.y);
        row.Write("Text", Items[index]);
        var clicked = row.GetOrAdd<Button>().Clicked;
        // Added only if the button has no handler yet, so that one click does not choose twice.
        if (clicked.IsEmpty) clicked.Add(() => Choose(index));
    }

    private void Choose(int index)
    {
        // Compared first, because SelectItem overwrites the old index.
        var changed = index != _selectedIndex;
        SelectItem(index);
        Close();
        if (changed) OnSelectionChanged?.Invoke(index);
    }
}
