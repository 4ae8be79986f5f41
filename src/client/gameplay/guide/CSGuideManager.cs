using System.Collections;
using VeRazov;

namespace Mirad;

/// <summary>Starts guide steps if the scripts allow it, and knows whether one is being shown.</summary>
public sealed class CSGuideManager : Singleton<CSGuideManager>
{
    private const int PanelOrder = 1995;
    private const string SpacePanelTemplate = "UI/Prefabs/GuidePanel/GuideSpacePanel";

    private LuaFunction? LuaFuncCheckNewTask, LuaFuncCheckFinishTask, LuaFuncCallOnShow, LuaFuncCallOnGuideStepFinish,
        LuaFuncCallOnGuideStepContinue, LuaFuncCallOnGuidePanelShow, LuaFuncCallOnGuidePanelClose;

    private sealed record WaitingStep(GuideItem Item)
    {
        public bool IsFinished;
    }

    private GuidePanel? _panel;
    private int curDelayKey;
    private string curShowText = "";

    // A step that still waits for its turn belongs to the chain of its time.
    private int _endedChains;
    private WaitingStep? _waiting;

    /// <summary>The steps that start with a cinematic, by its name.</summary>
    public Dictionary<string, int> CinematicGuide { get; } = [];

    /// <summary>Opened on demand, since returning to the login closes even the persistent panels.</summary>
    public GuidePanel? panel
    {
        get => _panel != null ? _panel : _panel = OpenPanel();
        set => _panel = value;
    }

    public GuideSpacePanel? spacepanel { get; private set; }

    /// <summary>A step is about to begin, so all presses are ignored.</summary>
    public bool LimitClick
    {
        get => _panel.OrNull() is { BlocksPresses: true };
        set => _panel.OrNull()?.BlocksPresses = value;
    }

    /// <summary>A step pauses the tutorial map.</summary>
    public bool Working => GameSceneManager.Instance.IsGuideScene && IsOnStep && !_panel!.WaitsForLife;

    public bool OnGuide => IsOnStep || spacepanel.OrNull() is { active: true };

    /// <summary>Nothing else that needs the player's whole attention may begin now.</summary>
    public bool TakesScreen => Working || _panel.OrNull() is { TakesScreen: true } || spacepanel.OrNull() is { active: true };

    /// <summary>The step being shown, in whichever panel; 0 for none.</summary>
    public int ShownGuideId => IsOnStep ? _panel!.curID : spacepanel.OrNull() is { active: true } space ? space.curGuideId : 0;

    internal string? ExplainedPanel => spacepanel.OrNull() is { active: true } space ? space.Explained : _panel.OrNull()?.Explained;

    private bool IsOnStep => _panel.OrNull() is { IsBusy: true };

    public bool IsSpeaking() => _panel.OrNull() is { IsActiveAndEnabled: true, HasSpoken: true };

    /// <summary>The step that the guide panel ran last.</summary>
    public int GetGuideId() => _panel.OrNull()?.GetCurGuideId() ?? 0;

    /// <summary>Stores the scripts' functions. No step is shown before that.</summary>
    public void RigistCallBack()
    {
        const string manager = "GuideManager", steps = "GuideTask";
        LuaFuncCheckNewTask = ScriptTables.Find(manager, "CheckNewTask");
        LuaFuncCheckFinishTask = ScriptTables.Find(manager, "CheckFinishTask");
        LuaFuncCallOnShow = ScriptTables.Find(steps, "OnShowGuide");
        LuaFuncCallOnGuideStepFinish = ScriptTables.Find(steps, "OnFinishGuide");
        LuaFuncCallOnGuideStepContinue = ScriptTables.Find(steps, "OnGuideContinue");
        LuaFuncCallOnGuidePanelShow = ScriptTables.Find(steps, "ShowPanel");
        LuaFuncCallOnGuidePanelClose = ScriptTables.Find(steps, "HidePanel");
    }

    /// <summary>Shows a step in place of the running one, after what the player is watching. False when the scripts refuse it. In both cases the
    /// player stops casting.</summary>
    public bool ShowGuide(int key)
    {
        // The cinematic of a great skill is seen to its end.
        if (GameSceneManager.Instance.localPlayer is { CurrentSkill: not null } player && player.IsCinematicEnd())
            GameSceneManager.Instance.StopLocalPlayer();
        BattleUIManager.Instance.CloseExitBattle();
        var item = GuideGroups.Instance.Get(key);
        if (LuaFuncCallOnShow?.Ask(false, key) != true || panel.OrNull() is not { } shown) return false;
        // The map would hide what a step points at, unless that is the map or a panel which closes with it.
        if (item.ui is not (nameof(WorldMapPanel) or WorldMapPanel.BorderMap or nameof(GhostMapPanel) or GhostMapPanel.BuildPanel))
            BattleUIManager.Instance.CloseWorldMap();
        if (CanBeSeen(item))
        {
            // An explanation would go on to its own successor.
            spacepanel.OrNull()?.SetActive(false);
            shown.ShowGuideStep(item);
            return true;
        }
        var (chain, step) = (_endedChains, _waiting = new(item));
        GameSceneManager.Instance.WhenScreenIsFree(() =>
        {
            if (chain == _endedChains) panel.OrNull()?.ShowGuideStep(item, step.IsFinished);
        });
        return true;
    }

    /// <summary>A step needs the screen, unless it explains a dialogue.</summary>
    internal static bool CanBeSeen(GuideItem item) => item.ui == DialogueAction.Panel || !GameSceneManager.Instance.IsStoryRunning;

    public void ShowGuideBySomeName(string str)
    {
        if (CinematicGuide.TryGetValue(str, out var key)) ShowGuide(key);
    }

    public void ShowGuideSpace(GuideItem item)
    {
        if (spacepanel == null)
        {
            spacepanel = UIManager.Instance.FindUISceneByName<GuideSpacePanel>(nameof(GuideSpacePanel)).OrNull()
                ?? UIManager.Instance.OpenScene<GuideSpacePanel>(SpacePanelTemplate, UIManager.LayerUI_3, UISceneChain.UnDefine,
                    persistentPanel: true);
        }
        spacepanel.OrNull()?.ShowGuide(item);
    }

    /// <summary>Shows a step after some seconds. If several are waiting, all of them show the step requested last.</summary>
    public bool DelayShowGuide(int key, float tiem)
    {
        curDelayKey = key;
        After(tiem, () => ShowGuide(curDelayKey));
        return true;
    }

    public void DelayShowText(string str, float tim)
    {
        curShowText = str;
        After(tim, () => LuaCallCS.ShowFloatText(curShowText));
    }

    /// <summary>Ends the chain.</summary>
    public void Hide()
    {
        _endedChains++;
        spacepanel.OrNull()?.SetActive(false);
        _panel.OrNull()?.StopPreview();
    }

    /// <summary>For the way back to the login.</summary>
    public void CloseGuide()
    {
        if (_panel == null) return;
        _panel.GameObject.SetActive(false);
        SinglePanelManger.Instance.inputControlPanel.OrNull()?.GameObject.SetActive(false);
    }

    /// <summary>Ends the step as if the player had completed it, even before it is seen.</summary>
    public void FinishCur()
    {
        _waiting?.IsFinished = true;
        FinishShown();
    }

    /// <summary>For what the player does, which answers only a step that has begun.</summary>
    internal void FinishShown() => _panel.OrNull()?.FinishCur();

    public void FinishId(int fid)
    {
        if (_waiting?.Item.id == fid) _waiting.IsFinished = true;
        _panel.OrNull()?.FinishId(fid);
    }

    public bool OnGuideFinish(int key) => LuaFuncCallOnGuideStepFinish?.Ask(true, key) ?? true;
    public bool OnGuideContinue(int key) => LuaFuncCallOnGuideStepContinue?.Ask(true, key) ?? true;
    public void CheckNewTask(uint taskId) => LuaFuncCheckNewTask?.TellNumber(taskId);
    public void CheckFinishTask(int taskId) => LuaFuncCheckFinishTask?.TellNumber(taskId);
    public void OnPanelShow() => LuaFuncCallOnGuidePanelShow?.Tell();

    public void OnPanelHide()
    {
        if (!GameSceneManager.Instance.IsGuideScene) LuaFuncCallOnGuidePanelClose?.Tell();
    }

    public override void Uninitialize() => _panel.OrNull()?.manager_ins = null;

    private GuidePanel? OpenPanel()
    {
        var opened = UIManager.Instance.OpenScene<GuidePanel>(nameof(GuidePanel), UIManager.LayerUI_2, PanelOrder, persistentPanel: true,
            play: false);
        if (opened == null) return null;
        opened.Transform.SetAsFirstSibling();
        opened.SetActive(false);
        opened.manager_ins = this;
        return opened;
    }

    private static void After(float seconds, Action action)
    {
        LuaScriptManager.GetInstance().StartTask(Run());

        IEnumerator Run()
        {
            yield return Wait.Seconds(seconds);
            action();
        }
    }
}
