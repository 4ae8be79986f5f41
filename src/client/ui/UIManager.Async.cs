using System.Runtime.CompilerServices;

namespace Mirad;

// Opening panels in the background.
public sealed partial class UIManager
{
    public delegate void UISceneCallback(UIScene scene);

    /// <summary>While one of these dialogue panels is open, new panels wait.</summary>
    private static readonly string[] m_checkPanelNames = ["TaskExplorePanel", "TaskDialoguePanel"];

    /// <summary>Panels on their way, with those that shall appear together with them.</summary>
    private readonly Dictionary<string, string[]> m_curAsyncMultiPrefabInfo = new(2);

    private readonly List<UIScene> m_beHideAsyncPanelList = [];

    /// <summary>Those who wait for a panel. Closing it meanwhile takes them out.</summary>
    private readonly List<AsyncOpen> _waiting = [];

    /// <summary>Opens a panel without stopping the game while its template loads.</summary>
    /// <param name="uISceneCallback">Gets the panel once it is there.</param>
    /// <param name="showLoaindgState">Shows the small waiting panel meanwhile.</param>
    public void OpenSceneAsyncInternal<T>(string prefabName, UISceneCallback? uISceneCallback, int cameraLayer, int sortLayerID,
        bool play = true, bool showLoaindgState = true, UIScene? parentObject = null, bool persistentPanel = false) where T : UIScene, new() =>
        OpenAsync<T>(new AsyncOpen(prefabName, cameraLayer, sortLayerID, play, parentObject, persistentPanel), showLoaindgState, null,
            scene => uISceneCallback?.Invoke(scene), false);

    /// <summary>The same for a panel that a script drives; the script's function gets the panel.</summary>
    public void OpenSceneInLuaAsync(string prefabName, string luaFilePath, LuaFunction? luaf, int cameraLayer, int sortLayerID,
        bool play = true, bool showLoaindgState = true, UIScene? parentObject = null, bool persistentPanel = false) =>
        OpenSceneInLuaAsyncInternal(new AsyncOpen(prefabName, cameraLayer, sortLayerID, play, parentObject, persistentPanel), luaFilePath, luaf,
            showLoaindgState);

    /// <summary>Closes a panel that is still on its way: it won't open.</summary>
    public void StopOpening(string name) => _waiting.RemoveAll(open => open.Name == name);

    /// <summary>The loads were dropped, and nobody may wait for panels that won't arrive.</summary>
    public void CancelOpening()
    {
        if (_waiting.Count > 0) LuaCallCS.CloseSampleWait();
        _waiting.Clear();
        foreach (var name in m_curAsyncMultiPrefabInfo.Keys.ToArray()) MayShow(name);
    }

    /// <summary>A task's dialogue is on the screen, and new panels have to wait.</summary>
    public bool IgnoreAsyncLoadPanel() =>
        Array.Exists(m_checkPanelNames, name => FindUISceneByName(name) is { IsActiveAndEnabled: true });

    /// <summary>Brings back the panels that waited for a dialogue to end.</summary>
    public void CheakbeHideAsyncPanel()
    {
        if (m_beHideAsyncPanelList.Count == 0 || IgnoreAsyncLoadPanel()) return;
        foreach (var name in m_needReShowPanels ?? [])
        {
            foreach (var scene in m_beHideAsyncPanelList)
            {
                if (scene != null && scene.GameObject.Name == name) scene.SetActive(true);
            }
        }
        m_beHideAsyncPanelList.Clear();
    }

    private sealed record AsyncOpen(string Name, int CameraLayer, int Order, bool Play, UIScene? Parent, bool Persistent)
    {
        // Two who ask alike are still two.
        public bool Equals(AsyncOpen? other) => ReferenceEquals(this, other);

        public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
    }

    private void OpenSceneInLuaAsyncInternal(AsyncOpen open, string luaFilePath, LuaFunction? luaf, bool showWaiting)
    {
        OpenAsync<LuaUIBaseExecutor>(open, showWaiting, Prepare, scene => luaf?.CallWithO_V(scene), true);

        void Prepare(LuaUIBaseExecutor scene)
        {
            SetScript(scene, open.Name, luaFilePath);
            scene.SetAlpha1();
        }
    }

    /// <param name="prepare">Sets the panel up before it is seen.</param>
    /// <param name="announce">Hands the panel to whoever asked for it.</param>
    /// <param name="forScript">Scripts get a new panel before it is shown, and fill it then.</param>
    private void OpenAsync<T>(AsyncOpen open, bool showWaiting, Action<T>? prepare, Action<T> announce, bool forScript) where T : UIScene, new()
    {
        if (FindUISceneByName(open.Name) is { } cached)
        {
            if (cached is T panel) ShowAgain(panel, open, prepare, announce, forScript);
            return;
        }
        if (!m_dicUIPrefabPath.TryGetValue(open.Name, out var info))
        {
            Log.Error($"There is no panel \"{open.Name}\" in the table of panels.{Lua.Caller}");
            return;
        }
        open = open with { Persistent = open.Persistent || info.persistentPanel };
        if (info.dependencyPrefab != null) m_curAsyncMultiPrefabInfo.TryAdd(open.Name, info.dependencyPrefab);
        if (showWaiting) LuaCallCS.ShowSampeWait();
        _waiting.Add(open);
        ResourcesManager.sharedInstance.AsyncLoadUIPrefab(info.prefabPath, AssetsUtils.m_extPrefab, open.Persistent,
            (instance, _) => Arrive(instance, open, showWaiting, prepare, announce, forScript), () => StopWaiting(open, showWaiting));
    }

    // Nobody else may go on waiting for a panel that won't arrive.
    private void StopWaiting(AsyncOpen open, bool showWaiting)
    {
        _waiting.Remove(open);
        MayShow(open.Name);
        if (showWaiting) LuaCallCS.CloseSampleWait();
    }

    private void ShowAgain<T>(T panel, AsyncOpen open, Action<T>? prepare, Action<T> announce, bool forScript) where T : UIScene
    {
        if (panel.chainId != open.Order)
        {
            if (open.Parent != null) panel.SetParent(open.Parent.Transform);
            else panel.SetParent(GetCanvasChain(open.CameraLayer));
            panel.Init(open.Order);
        }
        prepare?.Invoke(panel);
        Show(panel, open.Play);
        announce(panel);
        // The script's function may have hidden it.
        if (forScript && open.Play) panel.ShowUIScene();
    }

    private void Arrive<T>(GameObject instance, AsyncOpen open, bool showWaiting, Action<T>? prepare, Action<T> announce, bool forScript)
        where T : UIScene, new()
    {
        // The panel around it may have gone meanwhile.
        var isWanted = _waiting.Remove(open) && (ReferenceEquals(open.Parent, null) || open.Parent != null);
        var opened = FindUISceneByName(open.Name);
        if (!isWanted || opened != null)
        {
            EngineObject.Destroy(instance);
            StopWaiting(open, showWaiting);
            if (!isWanted || opened is not T sooner) return;
            ShowAgain(sooner, open, prepare, announce, forScript);
            WaitForDialogue(sooner);
            return;
        }
        var panel = MakePanel<T>(instance, open.Name);
        var chain = GetCanvasChain(open.CameraLayer);
        if (open.Parent != null)
        {
            panel.SetParent(open.Parent.Transform);
            panel.SetCanvasChin(chain);
        }
        else panel.SetParent(chain);

        var mayShow = MayShow(open.Name);
        showWaiting &= mayShow;
        panel.NewInstanceId();
        panel.Init(open.Order);
        panel.IsPersistentPanel = open.Persistent;
        EnCacheUIScene(panel, open.Name);
        prepare?.Invoke(panel);
        if (forScript) announce(panel);
        if (mayShow) Show(panel, open.Play);
        else panel.SetActive(false);
        if (!forScript) announce(panel);
        WaitForDialogue(panel);
        if (showWaiting) LuaCallCS.CloseSampleWait();
    }

    private void WaitForDialogue(UIScene panel)
    {
        if (!IgnoreAsyncLoadPanel() || !panel.CanHide()) return;
        panel.HideUIScene();
        m_beHideAsyncPanelList.Add(panel);
    }

    /// <summary>Shows what waited for this panel. False when the panel itself has to wait for another one.</summary>
    private bool MayShow(string name)
    {
        if (m_curAsyncMultiPrefabInfo.Remove(name, out var companions))
        {
            foreach (var companion in companions)
            {
                if (FindUISceneByName(companion) is { } waiting && !IgnoreAsyncLoadPanel()) waiting.ShowUIScene();
            }
            return true;
        }
        foreach (var others in m_curAsyncMultiPrefabInfo.Values)
        {
            if (others.Contains(name)) return false;
        }
        return true;
    }

    private static void Show(UIScene panel, bool play)
    {
        if (play) panel.ShowUIScene();
        else panel.SetActive(true);
    }
}
