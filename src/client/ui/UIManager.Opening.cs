namespace Mirad;

// Opening, finding and closing panels.
public sealed partial class UIManager
{
    private readonly Dictionary<string, UIScene> m_dicUIScenes = [];

    /// <summary>Opens a panel, or shows the open one of this name again. Null when it has no template.</summary>
    /// <param name="persistentPanel">The panel stays when all panels are closed.</param>
    /// <param name="play">Shows it with its transition.</param>
    public T? OpenScene<T>(string prefabName, bool persistentPanel = false, bool play = true) where T : UIScene, new() =>
        OpenScene<T>(prefabName, LayerUI_0, UISceneChain.UnDefine, persistentPanel, play);

    public T? OpenScene<T>(string prefabName, int cameraLayer, int sortLayerID, bool persistentPanel = false, bool play = true) where T : UIScene, new() =>
        OpenSceneInternal<T>(prefabName, cameraLayer, sortLayerID, play, persistentPanel);

    public T? OpenSceneInternal<T>(string prefabName, int cameralayer, int sortLayerID, bool play, bool persistentPanel) where T : UIScene, new() =>
        Unbuilt.Report<T?>();

    /// <summary>The open panel of this name; null when there is none.</summary>
    public UIScene? FindUISceneByName(string? name) => string.IsNullOrEmpty(name) ? null : m_dicUIScenes.GetValueOrDefault(name);

    public T? FindUISceneByName<T>(string? name) where T : UIScene => FindUISceneByName(name) as T;

    /// <summary>False when the panel isn't open under its own name.</summary>
    public bool CloseScene(UIScene? scene, bool play = true) => Unbuilt.Report<bool>();

    /// <summary>Closes all panels but the persistent ones.</summary>
    public void CloseAllScene(bool allPanel = false) => Unbuilt.Report();

    /// <summary>Moves an open panel under another camera layer.</summary>
    public void ModifyCanvasChain(string prefabName, int m_chainId) => Unbuilt.Report();

    /// <summary>Loads a panel without showing it.</summary>
    public void PreLoadUI(string prefabName, string script, int cameraLayer, int sortLayerID, bool show) => Unbuilt.Report();
}
