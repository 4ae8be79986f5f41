namespace Mirad;

/// <summary>A row of the panel table.</summary>
public record struct UIPrefabInfo
{
    /// <summary>Resource path of the template, without extension.</summary>
    public string prefabPath;

    /// <summary>Panels that are shown together with this one when it is opened asynchronously.</summary>
    public string[]? dependencyPrefab;

    // Not used to open the panel: callers pass these values. They only document what the panel's author intended.
    public int cameralayer;
    public int sortLayer;

    public bool persistentPanel;
    public bool childOfMainmenuPanel;
}
