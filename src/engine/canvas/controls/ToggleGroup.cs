namespace Mirad.Engine;

/// <summary>Keeps at most one of its toggles on, as in a row of tabs.</summary>
public sealed class ToggleGroup : Behaviour
{
    /// <summary>Hidden ones too, as scripts choose a page before they show it.</summary>
    private readonly List<Toggle> _toggles = [];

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
        if (toggle.On) SwitchOthersOff(toggle);
    }

    internal void Remove(Toggle toggle) => _toggles.Remove(toggle);

    internal bool MaySwitchOff(Toggle toggle) => AllowsAllOff || !Enabled || _toggles.Exists(other => other != toggle && other.On);

    internal void SwitchOthersOff(Toggle toggle)
    {
        if (!Enabled) return;
        // A listener may add or remove toggles, or switch another one on.
        for (var i = _toggles.Count - 1; i >= 0 && toggle.On; i--)
        {
            if (i < _toggles.Count && _toggles[i] != toggle) _toggles[i].On = false;
        }
    }
}
