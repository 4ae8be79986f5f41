using System.Runtime.CompilerServices;

namespace Mirad;

// Opening panels in the background.
public sealed partial class UIManager
{
    public delegate void UISceneCallback(UIScene scene);

    /// <summary>While one of these dialogue panels is open, new panels are opened hidden.</summary>
    private static readonly string[] m_checkPanelNames = ["TaskExplorePanel", "TaskDialoguePanel"];

    /// <summary>Panels that are loading, with those that are shown together with them.</summary>
    private readonly Dictionary<string, string[]> m_curAsyncMultiPrefabInfo = new(2);

    private readonly List<UIScene> m_beHideAsyncPanelList = [];

    /// <summary>Pending requests to open a panel. Closing the panel removes them.</summary>
    private readonly List<AsyncOpen> _waiting = [];

    /// <summary>Opens a panel, loading its template asynchronously.</summary>
    /// <param name="uISceneCallback">Called with the panel once it is open.</param>
    /// <param name="showLoaindgState">Shows the small waiting panel until then.</param>
    public void OpenSceneAsyncInternal<T>(string prefabName, UISceneCallback? uISceneCallback, int cameraLayer, int sortLayerID,
        bool play = true, bool showLoaindgState = true, UIScene? parentObject = null, bool persistentPanel = false) where T : UIScene, new() =>
        OpenAsync<T>(new AsyncOpen(prefabName, cameraLayer, sortLayerID, play, parentObject, persistentPanel), showLoaindgState, null,
            scene => uISceneCallback?.Invoke(scene), false);

    /// <summary>The same for a panel with a script; the script's function gets the panel.</summary>
    public void OpenSceneInLuaAsync(string prefabName, string luaFilePath, LuaFunction? luaf, int cameraLayer, int sortLayerID,
        bool play = true, bool showLoaindgState = true, UIScene? parentObject = null, bool persistentPanel = false) =>
        OpenSceneInLuaAsyncInternal(new AsyncOpen(prefabName, cameraLayer, sortLayerID, play, parentObject, persistentPanel), luaFilePath, luaf,
            showLoaindgState);

    /// <summary>Cancels the opening of a panel that is still loading.</summary>
    public void StopOpening(string name) => _waiting.RemoveAll(open => open.Name == name);

    /// <summary>Cancels all pending requests, because their loads were cancelled.</summary>
    public void CancelOpening()
    {
        if (_waiting.Count > 0) LuaCallCS.CloseSampleWait();
        _waiting.Clear();
        foreach (var name in m_curAsyncMultiPrefabInfo.Keys.ToArray()) MayShow(name);
    }

    /// <summary>True while a task's dialogue is open, which hides new panels.</summary>
    public bool IgnoreAsyncLoadPanel() =>
        Array.Exists(m_checkPanelNames, name => FindUISceneByName(name) is { IsActiveAndEnabled: true });

    /// <summary>Shows the panels that were hidden during a dialogue.</summary>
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
        // Two equal requests are still two requests.
        public bool Equals(AsyncOpen? other) => ReferenceEquals(this, other);

        public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
    }

    private void OpenSceneInLuaAsyncInternal(AsyncOpen open, string luaFilePath, LuaFunction? luaf, bool showWaiting)
    {
        OpenAsync<LuaUIBaseExecutor>(open, showWaiting, Prepare, scene => luaf?.Tell(scene), true);

        void Prepare(LuaUIBaseExecutor scene)
        {
            SetScript(scene, open.Name, luaFilePath);
            scene.SetAlpha1();
        }
    }

    /// <param name="prepare">Sets the panel up before it is shown.</param>
    /// <param name="announce">Passes the panel to the caller.</param>
    /// <param name="forScript">If true, the callback runs before a new panel is shown, because scripts fill it there.</param>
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

    // The panel won't be opened, so no other request may wait for it.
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
        // The parent panel may have been closed meanwhile.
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

    /// <summary>Shows the panels that depend on this one. False if it depends on another panel itself.</summary>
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
