namespace Mirad.Engine;

/// <summary>Keeps at most one of its toggles on, as in a row of tabs.</summary>
public sealed class ToggleGroup : Behaviour
{
    /// <summary>Only the active ones.</summary>
    private readonly List<Toggle> _toggles = [];

    private Toggle? _latest;

    /// <summary>True if a tap may switch off the active toggle.</summary>
    public bool AllowsAllOff { get; set; }

    public IReadOnlyList<Toggle> Toggles => _toggles;

    public void SwitchAllOff()
    {
        var allowed = AllowsAllOff;
        AllowsAllOff = true;
        foreach (var toggle in _toggles.ToArray()) toggle.On = false;
        AllowsAllOff = allowed;
    }

    internal void Add(Toggle toggle)
    {
        if (_toggles.Contains(toggle)) return;
        _toggles.Add(toggle);
        // While toggles are hidden, several can be on. The one that was switched on last remains.
        if (toggle.On) SwitchOthersOff(_latest != null && _latest.On && _latest.Group == this ? _latest : toggle);
    }

    internal void Remove(Toggle toggle) => _toggles.Remove(toggle);

    internal bool MaySwitchOff(Toggle toggle) => AllowsAllOff || !Enabled || _toggles.Exists(other => other != toggle && other.On);

    internal void SwitchOthersOff(Toggle toggle)
    {
        _latest = toggle;
        if (!Enabled) return;
        // A listener may add or remove toggles, or switch another one on.
        for (var i = _toggles.Count - 1; i >= 0 && toggle.On; i--)
        {
            if (i < _toggles.Count && _toggles[i] != toggle) _toggles[i].On = false;
        }
    }
}
