/*
 * Runs a dialogue in a scripted panel as one step of a task, or for a map without a task. Enter
 * clears the screen, opens the panel, hands the line ids to its script and turns the partner NPC
 * to the dialogue. Update then polls the script's CheckFinish function until it reports the end,
 * and Exit hides the panel and gives the screen back. ReplyDialogAction reuses this flow with
 * another partner and another script function.
 */
using VeRazov;

namespace Mirad;

/// <summary>Shows a dialogue, and waits until the panel's script reports its end. Maps also use it without a task.</summary>
public class DialogueAction(List<int>? cutSceneIDList) : BasicTaskAction
{
    public const string Panel = "TaskDialoguePanel";

    private const int HighestPanelThatStays = 20;
    private const string GuideVoices = "yd_";

    private LuaUIBaseExecutor? m_DialoguePanel;
    private LuaFunction? m_FinishFun, m_loadNextCutscene;
    private Npc? m_npc;

    /// <summary>
    /// A null list becomes an empty one, which Enter treats as a failed dialogue.
    /// </summary>
    public List<int> m_CutSceneIDList { get; } = cutSceneIDList ?? [];

    /// <summary>The row of the NPC in the dialogue; 0 for none.</summary>
    protected virtual int Partner => m_Task?.taskData.trigerid ?? 0;

    /// <summary>
    /// While the map runs a story, a task's dialogue returns with its state still Ready, so Update
    /// calls this again until the story is over.
    /// </summary>
    public override void Enter()
    {
        // The map's dialogue uses the same panel.
        if (m_Task != null && Scene.IsStoryRunning) return;
        // Set in advance so that each early return below counts as a failure; only the last line
        // changes it to Doing.
        m_CurrentState = TaskActionState.Exception;
        if (m_CutSceneIDList is [] or [0, ..]) return;
        // From here on the screen is held for Holder.Dialogue, and only Exit gives it back, even
        // if the panel then fails to open.
        ClearScreen();
        m_DialoguePanel = ShowPanel(Panel);
        if (m_DialoguePanel.OrNull()?.GetLuaTable() is not { } script) return;
        m_FinishFun = script.RawGetFunction("CheckFinish");
        m_loadNextCutscene = script.RawGetFunction("LoadNextCutscene");
        if (!Begin(script)) return;
        SetDialogSkipAllButton(script);
        TurnPartner();
        m_CurrentState = TaskActionState.Doing;
    }

    /// <summary>Passes the lines to the script; false when it can't show them.</summary>
    protected virtual bool Begin(LuaTable script)
    {
        UIManager.Instance.HideMainMenuUIScene();
        return script.RawGetFunction("Enter")?.Tell(m_CutSceneIDList) == true;
    }

    private static void ClearScreen()
    {
        var panels = UIManager.Instance;
        panels.ClearScreen(Holder.Dialogue, HighestPanelThatStays);
        SFXManager.Instance.StopSoundByPrefixName(GuideVoices);
        SinglePanelManger.Instance.SysInfoPanel.OrNull()?.Hide(Holder.Dialogue, true);
        panels.CloseScene(panels.FindUISceneByName("SkyGodHeroPanel"), false);
    }

    // Only players from a certain level on can skip all lines.
    private void SetDialogSkipAllButton(LuaTable script)
    {
        // The level is compared here, but the delay is left to the script.
        var (delay, level) = SkipRule();
        if (m_Host?.Level >= level) script.RawGetFunction("SetSkipAllButtonTime")?.TellNumber(delay);
    }

    /// <summary>
    /// Takes the first row of Param2 as milliseconds and level: [3000, 40] gives 3 seconds from
    /// level 40 on. A missing or shorter row gives 0 for both.
    /// </summary>
    private static (float Seconds, int FromLevel) SkipRule() =>
        globalSetupTextData.Get("JumpTalkTimeAndLevel")?.Param2 is [[var milliseconds, var level, ..], ..] ? (milliseconds / 1000f, level) : default;

    private void TurnPartner()
    {
        if (Partner == 0) return;
        // Needs an NPC that is present in the scene; if none matches, m_npc stays null and Exit
        // has nobody to release.
        foreach (var npc in Scene.npcs.OfType<Npc>().Where(npc => npc.dataId == Partner))
        {
            npc.EnterDialogAction();
            m_npc = npc;
        }
    }

    public override void Update()
    {
        if (m_CurrentState == TaskActionState.Ready) Enter();
        if (m_CurrentState != TaskActionState.Doing) return;
        // A missing panel or CheckFinish function could never report an end, so the step fails
        // instead of waiting forever.
        if (m_DialoguePanel == null || m_FinishFun == null) m_CurrentState = TaskActionState.Exception;
        else if (m_FinishFun.Ask(true)) m_CurrentState = TaskActionState.Finish;
    }

    public override bool IsCurrentTaskHideUI() => m_DialoguePanel != null;

    public override void OnCinematicStart() => m_DialoguePanel.OrNull()?.HideUIScene();

    public override void OnCinematicEnd()
    {
        m_DialoguePanel.OrNull()?.ShowUIScene();
        // The script moves on to the next lines only after the panel is visible again.
        m_loadNextCutscene?.Tell();
    }

    public override void Exit()
    {
        m_DialoguePanel.OrNull()?.HideUIScene();
        // Also makes IsCurrentTaskHideUI return false from now on.
        m_DialoguePanel = null;
        TaskManager.Instance.CloseDialogTime = LuaScriptManager.Instance.OrNull()?.serverTime ?? 0;
        Scene.localPlayer?.HoldStill(Holder.Dialogue, false);
        UIManager.Instance.GiveScreenBack(Holder.Dialogue);
        m_npc?.OutDialogAction();
    }
}
