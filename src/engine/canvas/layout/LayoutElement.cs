/*
 * Holds the size and exclusion settings of one object and requests a new layout whenever they
 * change. Every setter goes through Set, which stores the value and marks the Transform. Enabling
 * and disabling mark it too, because a LayoutGroup only honours Ignore while this component is
 * enabled.
 */
namespace Mirad.Engine;

/// <summary>Layout settings for the group above. Negative sizes are ignored.</summary>
[Needs(typeof(RectTransform))]
public sealed class LayoutElement : Behaviour
{
    private bool _ignore;
    private float _minWidth = -1, _minHeight = -1, _preferredWidth = -1, _preferredHeight = -1;

    /// <summary>Excludes the object from the layout.</summary>
    public bool Ignore
    {
        get => _ignore;
        set => Set(ref _ignore, value);
    }

    public float MinWidth
    {
        get => _minWidth;
        set => Set(ref _minWidth, value);
    }

    public float MinHeight
    {
        get => _minHeight;
        set => Set(ref _minHeight, value);
    }

    public float PreferredWidth
    {
        get => _preferredWidth;
        set => Set(ref _preferredWidth, value);
    }

    public float PreferredHeight
    {
        get => _preferredHeight;
        set => Set(ref _preferredHeight, value);
    }

    protected override void OnEnabled() => Layout.Mark(Transform);

    protected override void OnDisabled() => Layout.Mark(Transform);

    private void Set<T>(ref T field, T value)
    {
        // Setting an equal value ends here, so repeating the same size each frame requests no
        // further layout.
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Layout.Mark(Transform);
    }
}
