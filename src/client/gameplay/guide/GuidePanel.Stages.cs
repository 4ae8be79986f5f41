/*
 * Takes a step through the states of Step, one per frame, driven by OnFrame. Begin enters check,
 * Search goes on to ready once the widget is found, and enter leads to show. A press, a lost
 * target or running out of time leads to End, which leaves Step at none and cur set, so OnFrame
 * calls GoOn until the chain moves on or stops.
 */
namespace Mirad;

// One step, from searching its widget to its end.
public sealed partial class GuidePanel
{
    private const int SearchMilliseconds = 1000, HighestPanelThatStays = 102;
    private const string StoryVoices = "jq_";

    private bool screenClicked;

    /// <summary>Seconds since the player first touched the screen in this step.</summary>
    private float lifeTime;
    private float m_delayTime;
    private string lastSound = "";
    private int lastEndGuideId;

    /// <summary>A voice was started in this chain.</summary>
    public bool HasSpoken => lastSound.Length > 0 && lastEndGuideId > 0;

    private void Begin(GuideItem item)
    {
        (curGuideItem, cur) = (null, null);
        if (GuideData.Get(item.id) is not { guidetype: not 0 } row)
        {
            SetActive(false);
            return;
        }
        var step = new GuideStep(item, row, mi);
        if (step.FinishType == G_FinishType.ClickSpace)
        {
            BeginWait(item, step.NextStep());
            return;
        }
        if (row.last_ID != lastEndGuideId) lastEndGuideId = 0;
        (cur, curID, Step) = (step, item.id, StepStatue.check);
        // Check keeps a true m_Check, so without this reset the new step would count as found
        // before any search.
        screenClicked = breakGuide = m_Check = false;
        m_delayTime = lifeTime = 0;
        mi.ResetLightBox();
        mi.Locked = true;
        _pointer.Prepare(row);
        RemoveFinger();
    }

    // A player who keeps pressing elsewhere is released from the step after a while.
    private void CheckPatience(GuideData row)
    {
        // A single touch starts the count, and row.time is in milliseconds: with 3000 the step is
        // given up once lifeTime passes 3 seconds. A time below 1 sets no limit.
        if (!screenClicked) return;
        lifeTime += Clock.Delta;
        if (row.time >= 1 && lifeTime * 1000 > row.time) GiveUp();
    }

    private void GiveUp() => (Step, breakGuide) = (StepStatue.exit, true);

    private void UpdateStep(GuideStep step, float dt)
    {
        if (Step is StepStatue.ready or StepStatue.enter or StepStatue.show && step is { FinishType: G_FinishType.ClickUI, ShowRect: { } target })
            _pointer.Follow(target, dt);
        switch (Step)
        {
            case StepStatue.check:
                Search(step, dt);
                break;
            case StepStatue.ready:
                Step = StepStatue.enter;
                ShowFinger(step);
                if (step.Row.CloseUI == 1) UIManager.Instance.ClearScreen(Holder.Guide, HighestPanelThatStays, true);
                break;
            case StepStatue.enter:
                Enter(step);
                break;
            case StepStatue.show when step.Finish:
                End(step);
                break;
            // Unlike GiveUp, this leaves breakGuide as it is, so GoOn may still continue with the
            // next step.
            case StepStatue.show when step.HasLostTarget:
                Step = StepStatue.exit;
                break;
            case StepStatue.show:
                step.EnterStep();
                break;
            case StepStatue.exit:
                End(step);
                break;
        }
    }

    private void Search(GuideStep step, float dt)
    {
        m_delayTime += dt;
        // Milliseconds of actual searching: with a delaytime of 500 the first try comes after 0.5
        // seconds, and a try that fails after 1.5 seconds gives up.
        var searched = m_delayTime * 1000 - step.Row.delaytime;
        if (searched < 0) return;
        if (Check())
        {
            _veil.SetActive(step.FinishType is not (G_FinishType.Four or G_FinishType.PadButton));
            guideArrPanel.SetActive(true);
            mi.Locked = false;
            Step = StepStatue.ready;
        }
        else if (searched > SearchMilliseconds)
        {
            maskTransform.SetActive(false);
            GiveUp();
        }
    }

    private void Enter(GuideStep step)
    {
        // CheckGuide also passes without a widget for a ClickSc step, or for a Four step whose
        // joystick is missing; such a step ends here.
        Step = step.LockOjbect == null ? StepStatue.exit : StepStatue.show;
        if (Step == StepStatue.exit) return;
        maskTransform.SetActive(false);
        step.EnterStep();
        // A silent step keeps the earlier voice's fields, so HasSpoken stays true until Begin
        // meets another last_ID.
        if (step.Row.music is not { Length: > 0 } voice) return;
        var sounds = SFXManager.Instance;
        sounds.StopSoundByPrefixName(StoryVoices);
        sounds.StopSound(lastSound);
        sounds.Play2DSound(voice);
        (lastSound, lastEndGuideId) = (voice, step.Row.last_ID);
    }

    private void LeaveStep()
    {
        cur?.ExitStep();
        UIManager.Instance.GiveScreenBack(Holder.Guide);
    }

    private void End(GuideStep step)
    {
        LeaveStep();
        Step = StepStatue.none;
        _veil.SetActive(false);
        // The scripts may hold the chain here, also after a step that never found its widget.
        maskTransform.SetActive(false);
        // GoOn ends the chain for any scene above 0, but only when the scripts agree; 1 closes the
        // panel at once.
        if (step.Row.scene == 1) SetActive(false);
    }
}
