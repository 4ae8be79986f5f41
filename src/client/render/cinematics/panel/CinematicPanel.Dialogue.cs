/*
 * Shows queued table lines one after another through the states Init, Show, Switch and End.
 * ShowDialog fills the queue, and UpdateDialog handles one state per call: Init displays the front
 * line, Show waits for a touch or the time limit, Switch drops that line, and End cleans up and
 * calls the end action. SwitchToNextDialog and SwitchToEndDialog merely set the state, so their
 * effect comes with the next update. The state field is shared with the aside and the boss banner.
 */
namespace Mirad;

// Lines of the cut-scene table, with the speaker's name and, unless the black bars need the room, its head.
public sealed partial class CinematicPanel
{
    public const int SideLeft = 0;

    /// <summary>The head id that stands for the player.</summary>
    private const int Self = 0;

    [Child("Dialogue")] private Image m_dialogContentBG = null!;
    [Child("Dialogue/Panel_Mine/LeftHeadImage")] private RawImage m_leftHeadImage = null!;
    [Child("Dialogue/Panel_Others/RightHeadImage")] private RawImage m_rightHeadImage = null!;
    [Child("Dialogue/Panel_Mine/Text_Name")] private Text m_leftName = null!;
    [Child("Dialogue/Panel_Others/Text_Name")] private Text m_rightName = null!;
    [Child("Dialogue/Panel_Mine/Text_Content")] private Text m_leftContent = null!;
    [Child("Dialogue/Panel_Others/Text_Content")] private Text m_rightContent = null!;

    /// <summary>
    /// The front id belongs to the visible line; it is peeked at in Init and removed in Switch.
    /// </summary>
    private readonly Queue<int> m_dialogCutsceneIDs = [];
    private readonly SpeakerHeads _heads = new();
    private float m_intervalTime = 3;

    public bool IsDialogEnd => m_state == ECinematicPanelState.End;

    /// <param name="ids">Rows of the table; anything that isn't a number above 0 is skipped.</param>
    /// <param name="intervalTime">Seconds for each line. Below 0 each line waits for a touch.</param>
    public void ShowDialog(string[]? ids, bool autoSwitch, float intervalTime, EndAction? endAction)
    {
        if (ids is not { Length: > 0 }) return;
        m_endAction = endAction;
        // Must precede the loop, since ReStart empties the queue.
        ReStart(intervalTime);
        foreach (var text in ids)
            if (int.TryParse(text, out var id) && id > 0) m_dialogCutsceneIDs.Enqueue(id);
    }

    public void ReStart(float intervalTime)
    {
        m_dialogCutsceneIDs.Clear();
        (m_intervalTime, m_time) = (intervalTime, 0);
        Show(m_dialogContentBG, true);
        m_dialogContentBG.Enabled = !HasMargins;
        Begin(ECinematicPanelType.Dialog);
    }

    /// <summary>Keeps the line visible, and doesn't call the end action.</summary>
    public void StopDialog()
    {
        Stop();
        m_dialogCutsceneIDs.Clear();
    }

    public void EndDialog()
    {
        _heads.Release();
        HideDialog();
        Stop();
        // Comes last, so that an end action which opens another dialogue isn't undone by the
        // hiding and stopping above.
        CallEndAction();
    }

    /// <summary>Touching the screen shows the next line.</summary>
    public bool CheckTouchDialogUI()
    {
        if (IsTouched) SwitchToNextDialog();
        return IsTouched;
    }

    public void SwitchToNextDialog() => m_state = ECinematicPanelState.Switch;

    public void SwitchToEndDialog() => m_state = ECinematicPanelState.End;

    private void UpdateDialog()
    {
        switch (m_state)
        {
            case ECinematicPanelState.Init:
                // An empty queue, or an id without a row, leads to End.
                var line = m_dialogCutsceneIDs.TryPeek(out var id) ? CutsenceData.Get(id) : null;
                if (line != null) ShowLine(line);
                m_state = line != null ? ECinematicPanelState.Show : ECinematicPanelState.End;
                break;
            // The guard itself acts: on a touch it sets Switch, and no other case matches any more
            // in this call, because the state was read before. Time counts just in calls without a
            // touch.
            case ECinematicPanelState.Show when !CheckTouchDialogUI():
                m_time += Clock.Delta;
                if (m_intervalTime >= 0 && m_time > m_intervalTime) SwitchToNextDialog();
                break;
            case ECinematicPanelState.Switch:
                // Gives the next line its full time.
                m_time = 0;
                m_dialogCutsceneIDs.TryDequeue(out _);
                m_state = m_dialogCutsceneIDs.Count > 0 ? ECinematicPanelState.Init : ECinematicPanelState.End;
                break;
            case ECinematicPanelState.End:
                EndDialog();
                break;
        }
    }

    private void ShowLine(CutsenceData line)
    {
        var isLeft = line.Side == SideLeft;
        var (head, name, content) = isLeft ? (m_leftHeadImage, m_leftName, m_leftContent) : (m_rightHeadImage, m_rightName, m_rightContent);
        // Clears both sides first, since the previous line may have used the other one.
        HideSpeakers();
        Show(name, true);
        Show(content, true);
        content.Value = TextOf(line.Message);
        if (line.HeadID == Self) name.Value = GameSceneManager.Instance.localPlayer?.Name ?? "";
        else if (NpcData.Get(line.HeadID) is { } npc) name.Value = TextOf(npc.name);
        // With black bars the head isn't even requested; name and text are already in place by
        // now.
        if (HasMargins || _heads.Show(line.HeadID, isLeft) is not { } picture) return;
        Show(head, true);
        head.Picture = picture;
        // Divides pixels by the canvas scale: a picture 512 wide at a scale of 2 gets 256 units.
        // Without a canvas the scale counts as 1.
        head.RectTransform.SizeDelta = new Vector2(picture.Width, picture.Height) / (canvas.OrNull()?.ScaleFactor ?? 1);
    }

    private void HideDialog()
    {
        HideSpeakers();
        m_leftContent.Value = m_rightContent.Value = "";
        m_leftHeadImage.Picture = m_rightHeadImage.Picture = null;
        Show(m_dialogContentBG, false);
    }

    private void HideSpeakers()
    {
        foreach (var widget in (ReadOnlySpan<Component>)[m_leftHeadImage, m_rightHeadImage, m_leftName, m_rightName, m_leftContent, m_rightContent])
            Show(widget, false);
    }
}
