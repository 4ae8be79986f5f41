namespace Mirad;

/// <summary>What the panel table says about a panel.</summary>
public record struct UIPrefabInfo
{
    /// <summary>Resource path of the template, without extension.</summary>
    public string prefabPath;

    /// <summary>Panels that appear together with this one when it is opened in the background.</summary>
    public string[]? dependencyPrefab;

    // Not used to open the panel: callers pass these values. They only document what the panel's author intended.
    public int cameralayer;
    public int sortLayer;

    public bool persistentPanel;
    public bool childOfMainmenuPanel;
}
