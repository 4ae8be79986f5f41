/*
 * Adds skills to the buttons while the guide map is played. UpdateGuideSceneSkill shows a roll or
 * active skill immediately, but starts a presentation for an XP skill: BeginXPArrival holds the
 * fight and waits, a dialogue follows, BeginFlight creates the curve, UpdateCurve moves the effect
 * and GrantXPSkill fills the button. The steps share the two effects and m_curveData, which is set
 * only during the flight. EndXPArrival clears them and releases the hold.
 */
using Curves3D;
using VeRazov;

namespace Mirad;

// The guide map unlocks skills one by one. The last one is presented on a dark screen with a dialogue, and then flies to its button.
public sealed partial class UseSkillPanel
{
    private const string ReadyFlash = Effects + "Fx_UI_SkillReady";
    private const int XPArrivedGuide = 1007;
    private const uint GuideRage = 100;
    private const float FlightSeconds = 1;

    private VFXBase? m_xpGetVFX, m_xpCurveVFX;
    private CurvesData? m_curveData;
    /// <summary>
    /// Seconds since the start of the flight.
    /// </summary>
    private float m_updateCurveTime;

    public void UpdateGuideSceneSkill(uint skill)
    {
        if (Local is not { skillComponent: { } skills } player || skills.FindSkillProto(skill) is not { } proto) return;
        switch (proto.m_showType)
        {
            case SkillShowType.ForwardRoll:
                _roll.ShowSkill(proto);
                PlayGuideVFX(_roll);
                break;
            case SkillShowType.ActiveSkill:
                // A transformed player has another set of buttons, so the skill must go to the
                // visible one.
                GrantActive(player.TransformID != 0 ? m_tranActiveSkillList : m_activeSkillList, proto);
                break;
            case SkillShowType.XPSkill:
                BeginXPArrival(proto);
                break;
        }
    }

    public void StopXPGuideVFX()
    {
        StopVFX(ref m_xpGetVFX);
        StopVFX(ref m_xpCurveVFX);
    }

    private void PlayGuideVFX(ButtonObject button) => PlayOn(button, ReadyFlash);

    private void GrantActive(List<ActiveSkillButton> set, SkillProtoClient skill)
    {
        // Takes the first button that has this skill or none. A skill that is already shown is
        // refreshed without a flash; if all buttons have other skills, nothing happens.
        if (set.Find(button => button.m_id == skill.m_id || button.m_id == 0) is not { } found) return;
        var isNew = found.m_id == 0;
        found.ShowSkill(skill);
        if (isNew) PlayGuideVFX(found);
    }

    private void BeginXPArrival(SkillProtoClient skill)
    {
        // The first row holds a time in milliseconds, followed by the dialogue: 3000, 7, 8 waits 3
        // seconds and then plays 7 and 8.
        if (globalSetupTextData.Get("yindaoguanka_syj_dialogue")?.Param2 is not [[var milliseconds, .. var talk], ..])
            return;
        ClearMonsterAction();
        StopXPGuideVFX();
        // Checked before the fight is held, so there is nothing to release if the effect is
        // missing.
        if ((m_xpGetVFX = PlayArrival("A")) == null) return;
        ShowArrival(true);
        Scene.FightHold.Set(Holder.Guide, true);
        Safely.Run(() => SkillManager.Instance.PreloadSkill(true, skill, 0));
        var wholeSeconds = milliseconds / 1000;
        After(wholeSeconds, () =>
        {
            if (talk.Count > 0) Scene.PlayDialogue(talk, BeginFlight);
            else EndXPArrival();
        });
    }

    private void BeginFlight()
    {
        // The dialogue ends much later than it was started; by then the panel may be gone or
        // StopXPGuideVFX may have ended the presentation.
        if (m_destroyed || m_xpGetVFX == null) return;
        ShowArrival(false);
        m_xpCurveVFX = PlayArrival("B");
        // The curve ends at the button's position at this moment.
        m_curveData = m_xpCurveVFX == null ? null : CreateBezier(m_xpButton.m_object.Transform.Position);
        m_updateCurveTime = 0;
        // Without a curve there is no flight, so the fight continues immediately.
        if (m_curveData == null) GrantXPSkill();
    }

    private void UpdateCurve(float dt)
    {
        if (m_curveData == null) return;
        // The position is set before the time advances, so the flight starts exactly at 0; after
        // half a second it is at 0.5. GrantXPSkill clears m_curveData, which ends these updates.
        m_xpCurveVFX?.SetPosition(m_curveData.GetPositionInternal(m_updateCurveTime / FlightSeconds));
        m_updateCurveTime += dt;
        if (m_updateCurveTime >= FlightSeconds) GrantXPSkill();
    }

    private void GrantXPSkill()
    {
        // Comes before the check, so that the fight continues even if the player or the skill is
        // missing.
        EndXPArrival();
        if (Local is not { skillComponent: { } skills } player || skills.FindSkillProto(skills.XPSkill) is not { } skill)
            return;
        LuaConfigManager.Instance.ShowPopupText(LuaCallCS.String1("guide_skill_text1", skill.m_name));
        player.MaxRage = GuideRage;
        // Equal to the maximum, so the player starts with full rage.
        player.CurrentRage = GuideRage;
        InitXPSkill(player, skill);
        CSGuideManager.Instance.ShowGuide(XPArrivedGuide);
    }

    private void EndXPArrival()
    {
        m_curveData = null;
        StopXPGuideVFX();
        Scene.FightHold.Set(Holder.Guide, false);
    }

    /// <summary>The settings have an effect and a sound for each of the two steps.</summary>
    private VFXBase? PlayArrival(string step)
    {
        // Without a path or an effect the sound is skipped too, while a missing sound doesn't
        // affect the effect.
        if (Setting("UI_shengyuanjing_nuqi_" + step) is not { } path || PlayVFX(path, Transform) is not { } effect)
            return null;
        if (Setting("Sound_shengyuanjing_nuqi_" + step) is { } sound) SFXManager.Instance.Play2DSound(sound);
        return effect;
    }

    /// <summary>The dark screen and the crystal each have objects for their appearance and removal.</summary>
    private void ShowArrival(bool coming)
    {
        foreach (var part in (ReadOnlySpan<string>)["heibeijing", "shengyuanjing"])
        {
            // The two objects of a part are switched in opposite directions, so one of them is
            // active at a time. Missing objects are skipped.
            m_xpGetVFX?.transform.OrNull()?.Find(part + "_chuxian")?.GameObject.SetActive(coming);
            m_xpGetVFX?.transform.OrNull()?.Find(part + "_xiaoshi")?.GameObject.SetActive(!coming);
        }
    }

    private static CurvesData? CreateBezier(Vector3 end)
    {
        if (CurvesPlayer.Instance.GetCurvesData("XP") is not { } curve) return null;
        curve.interpolationMode = InterpolationMode.Bezier;
        curve.curvesNodesInternal.Add(new CurveNode(end, 1));
        // Must follow the added node, so that the end at the button is part of the calculation.
        curve.ReparameterizeCurve();
        curve.m_needUpdate = false;
        return curve;
    }
}
