namespace Mirad;

// Opening panels in the background.
public sealed partial class UIManager
{
    public delegate void UISceneCallback(UIScene scene);

    public void OpenSceneAsyncInternal<T>(string prefabName, UISceneCallback? uISceneCallback, int cameraLayer, int sortLayerID,
        bool play = true, bool showLoaindgState = true, UIScene? parentObject = null, bool persistentPanel = false) where T : UIScene, new() =>
        Unbuilt.Report();

    /// <summary>A task's dialogue is on the screen, and new panels have to wait.</summary>
    public bool IgnoreAsyncLoadPanel() => Unbuilt.Report<bool>();

    public void CheakbeHideAsyncPanel() => Unbuilt.Report();
}
