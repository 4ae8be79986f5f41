/*
 * Runs the timeline of a cast. UpdateSkillEvent turns the cast's time into a frame and hands each
 * event that is due, and not yet in m_eventList, to ActionSkillEvent, which passes it on to the
 * hits, visuals or effects. Time scales and freezes go to _warp, with a duration from
 * SecondsUntilNext. Events that fall due together run in list order, whatever their frames.
 */
using VeRazov;

namespace Mirad;

// The timeline: events at certain frames, at 30 frames a second.
public sealed partial class Skill
{
    // The longest freeze of the game, in case no later event ends it.
    private const float LongestStop = 1;

    /// <summary>
    /// Events that have already run. They are compared by reference, so two events with equal
    /// values both run.
    /// </summary>
    private readonly HashSet<SkillEventData> m_eventList = new(ReferenceEqualityComparer.Instance);
    private readonly TimeWarp _warp = new();

    private void UpdateSkillEvent()
    {
        if (ConfigData?.AnimEventList is not { } events) return;
        var cast = InstID;
        // Rounding lets an event run up to half a frame early: 0.25 s is frame 7.5 and counts as
        // 8, but 0.75 s is 22.5 and counts as 22.
        var frame = FrameAt(_time);
        for (var i = 0; i < events.Count && InstID == cast; i++)   // a hit may end the fight, and the cast goes back to its pool
            if (frame >= events[i].m_frame && m_eventList.Add(events[i])) ActionSkillEvent(events[i]);
    }

    /// <summary>Rounds to the nearest frame, and halves to the even one.</summary>
    internal static int FrameAt(float seconds) => (int)Math.Round((double)(seconds * SkillConfigData.FramesPerSecond));

    private void ActionSkillEvent(SkillEventData anim)
    {
        // Kind and data type must both fit. An event without a matching case does nothing and
        // isn't tried again, as it is already in m_eventList.
        switch (anim.m_eventID, anim.m_data)
        {
            case (SkillEventID.PlayVFX, SE_VFX effect): OnVFX(effect.m_int, effect.m_bool); break;
            case (SkillEventID.Hit, SE_Bool hit): OnHit(hit.m_bool); break;
            case (SkillEventID.Missile, SE_Int missile): OnMissile(missile.m_int); break;
            case (SkillEventID.TimeScale, SE_Float scale): _warp.Set(scale.m_float, SecondsUntilNext(anim)); break;
            case (SkillEventID.PostProcess, SE_Process process):
                if (process.m_open) SetStartPostProcess(process);
                else SetEndPostProcess(process.m_type);
                break;
            case (SkillEventID.ChangePoint, _): OnChangeSkill(); break;
            case (SkillEventID.HideBody, SE_Bool hide): HideBody(hide.m_bool); break;
            case (SkillEventID.BodyScale, SE_Float scale): ScaleBody(scale.m_float); break;
            case (SkillEventID.TriggerBuff, SE_Int): ActiveEffect(ESkillTriggerTime.AnimFrame, ESkillTriggerEffect.Buff); break;
            case (SkillEventID.TriggerSkill, SE_Int): ActiveEffect(ESkillTriggerTime.AnimFrame, ESkillTriggerEffect.Skill); break;
            case (SkillEventID.StopVFX, SE_Int effect): StopVFX(effect.m_int); break;
            case (SkillEventID.ChangeDir, _): OnChangeDirction(); break;
            case (SkillEventID.HitLight, SE_Int light): StartHitLight(light.m_int); break;
            case (SkillEventID.FrameFreeze, SE_Int freeze) when ConfigData!.IsOpenFrameFreeze:
                _warp.Set(freeze.m_int == 0 ? 1 : 0, SecondsUntilNext(anim));
                break;
            case (SkillEventID.Recal, SE_Recal recal): Mark(recal); break;
        }
    }

    public void OnVFX(int index, bool isTarget) => m_state?.OnVFX(index, isTarget);
    public void StopVFX(int index) => m_state?.OnStopVFX(index);
    public void OnChangeDirction() => m_state?.ChangeDirction();

    private void Mark(SE_Recal recal)
    {
        if (Owner?.skillComponent is not { } skills) return;
        if (recal.m_int != 0) skills.ResetRecalPos();
        else if (recal.m_target) skills.InsertTargetRecal(this, Target, recal.m_offset);
        else skills.InsertRecal(this, recal.m_offset);
    }

    // The time from an event to the next one of the same kind, which ends it.
    private float SecondsUntilNext(SkillEventData anim)
    {
        // int.MaxValue means that no later event was found. Events on the same frame don't count,
        // so the result is above 0.
        var next = int.MaxValue;
        foreach (var other in ConfigData!.AnimEventList)
            if (other.m_eventID == anim.m_eventID && other.m_frame > anim.m_frame) next = Math.Min(next, other.m_frame);
        // Events at frames 12 and 18 give 6 / 30 = 0.2 s; without the cast to float the division
        // would give 0.
        return next == int.MaxValue ? LongestStop : (next - anim.m_frame) / (float)SkillConfigData.FramesPerSecond;
    }
}
