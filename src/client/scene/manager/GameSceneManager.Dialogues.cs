using Common;
using MapElement;
using VeRazov;

namespace Mirad;

// Dialogues. The world is paused during one.
public partial class GameSceneManager
{
    private const int DialogueStartPoint = 3003, DialogueEndPoint = 3004;

    // Guides that are started after certain lines, for new players.
    private static readonly (int line, int guide)[] s_guidesWhileWaiting = [(30220, 6020), (30223, 6110)],
        s_guides = [(MoveLine, MoveGuide), (30218, 6010)];

    private const int MoveLine = 30216, MoveGuide = 6000, GuideOfTask = 6030;

    private DialogueAction? m_Dialogue;
    private Action? m_DialogueEndAction;

    /// <summary>The map's dialogue or a task's is open.</summary>
    internal bool IsTalking => m_Dialogue != null || TaskManager.Instance.IsCurrentTaskHideUI();

    /// <summary>Starts the map's dialogue for players who enter.</summary>
    public void TryStartEnterDialogue(Action? action)
    {
        if (!IsGuideScene)
        {
            PlayDialogue(m_mapSettingData?.EnterCutsenceID, action);
            return;
        }
        GuideSteps.Count(DialogueStartPoint);
        PlayDialogue(m_mapSettingData?.EnterCutsenceID, () =>
        {
            GuideSteps.Count(DialogueEndPoint);
            action?.Invoke();
        });
    }

    /// <summary>Starts a dialogue when the screen is free.</summary>
    /// <param name="action">Called at its end.</param>
    public void PlayDialogue(List<int>? cutSceneIDList, Action? action)
    {
        if (cutSceneIDList is { Count: > 0 }) WhenScreenIsFree(() => BeginDialogue(cutSceneIDList, action));
    }

    /// <summary>Starts a dialogue during which everybody stands still, unless the same lines are being said, or wait.</summary>
    public void DoWaitDialogue(List<int>? idList)
    {
        if (idList is { Count: > 0 } && m_Dialogue?.m_CutSceneIDList.SequenceEqual(idList) != true)
            WhenScreenIsFree(() => NormalPlayDialogue(idList), "lines " + string.Join('-', idList));
    }

    private void NormalPlayDialogue(List<int> list)
    {
        StopLoaclCharacterAction(Holder.Dialogue, false);
        StopLocalMonsterMove();
        BeginDialogue(list, null);
    }

    private void BeginDialogue(List<int> lines, Action? end)
    {
        m_DialogueEndAction = end;
        m_Dialogue = new DialogueAction(lines);
        m_Dialogue.Initialize();
        m_Dialogue.Enter();
    }

    /// <summary>Updates the dialogue; true while there is one.</summary>
    public bool UpdateGuideTalk()
    {
        if (m_Dialogue == null) return false;
        if (!IsTalkOver(out var line)) return true;
        ClearDialogueData();
        EndTalk(line);
        ShowGuides(s_guidesWhileWaiting, line);
        if (GuideData.Get(GuideOfTask) is { } guide && guide.trigger_task == line)
            CSGuideManager.Instance.ShowGuide(GuideOfTask);
        return true;
    }

    /// <summary>The same for a dialogue that has started in this frame.</summary>
    public bool UpdateDialogue()
    {
        if (m_Dialogue == null) return false;
        if (!IsTalkOver(out var line)) return true;
        ClearDialogueData();
        EndTalk(line);
        ShowGuides(s_guides, line);
        if (line == MoveLine && GuideData.Get(MoveGuide) != null)
            LuaCallCS.GetUpFloatTextPanel()?.ShowText(TextManager.Instance.GetStringByName("guide_move_text1"));
        return true;
    }

    private bool IsTalkOver(out int lastLine)
    {
        m_Dialogue!.Update();
        lastLine = m_Dialogue.m_CutSceneIDList[^1];
        return m_Dialogue.GetActionState() is TaskActionState.Finish or TaskActionState.Exception;
    }

    private void EndTalk(int line)
    {
        // Whoever hears of the end may begin the next dialogue.
        var end = m_DialogueEndAction;
        m_DialogueEndAction = null;
        GameSig.Dymic.emit_OnTalkEnd((uint)line);
        end?.Invoke();
    }

    private static void ShowGuides((int line, int guide)[] guides, int line)
    {
        foreach (var (after, guide) in guides)
            if (after == line && GuideData.Get(guide) != null) CSGuideManager.Instance.ShowGuide(guide);
    }

    public void ClearDialogueData()
    {
        var ended = m_Dialogue;
        m_Dialogue = null;
        ended?.Exit();
    }
}
