namespace Mirad;

// Clearing the screen for cinematics and dialogues, and hiding the world behind full-screen panels.
public sealed partial class UIManager
{
    /// <summary>The world isn't drawn, because a panel covers it.</summary>
    public bool HasHideCharactersSceneOpen { get; private set; }

    /// <summary>Hides the open panels above a sorting order.</summary>
    public void HideTopScene(int id, bool ignoreMain = false, string ignoreName = "") => Unbuilt.Report();

    public void HideAllUIScene(UIScene? controlScene, string ignorePanel) => Unbuilt.Report();

    /// <summary>Brings back what was hidden and is meant to return.</summary>
    public void ShowBeHideScene(bool useAnimtion = false) => Unbuilt.Report();

    public void HideMainMenuUIScene() => Unbuilt.Report();

    public void CheckHideLevelUIScene() => Unbuilt.Report();

    /// <summary>Whether a panel is on the screen that automatic tasks wait for.</summary>
    public bool IsHaveStopTaskPanel() => Unbuilt.Report<bool>();

    public bool IsOtherUIOpen(int id, bool ignoreMain = false) => Unbuilt.Report<bool>();

    public void EnableAllSceneCanvas(bool enable) => Unbuilt.Report();

    public void RemoveHideLevelUIScene(UIScene scene) => Unbuilt.Report();
}
