namespace Mirad;

/// <summary>A drop-down list.</summary>
public partial class ComboBox : Behaviour
{
    /// <summary>A click chose another entry than before.</summary>
    public Action<int>? OnSelectionChanged;

    /// <summary>An entry was chosen, the same one too.</summary>
    public Action<int>? OnItemSelected;

    /// <summary>A press elsewhere closes the open list.</summary>
    public bool AutoHide { get; set; } = true;
}
