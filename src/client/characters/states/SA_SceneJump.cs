/*
 * Carries the owner along a computed arc in three phases: the take-off clip on the ground, the
 * flight loop, and the landing clip, which starts while the character is still in the air. Gaining
 * focus reads the target from the command and fixes the durations. Update advances the phases by
 * m_curTime, and reaching the target sets m_jumpEnd, which lets StateEnd through. Losing focus
 * removes the effects, puts an unfinished jump at its target and turns on again what
 * EnableJumpRelate turned off.
 */
using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Moves a player through the air to the command's target, in an arc half as high as it is long.</summary>
public sealed class SA_SceneJump : CharacterAutomatState
{
    private enum JumpState { JumpStart = 0, JumpInSky = 1, JumpLand = 2 }

    private readonly record struct JumpVFXInfo(string vfxPath, string vfxSlot);

    // Indices into the career's row, which lists the frames of its clips.
    private const int JumpStartEventIndex = 0, JumpLandEventIndex = 2;
    private const int DefaultSpeed = 10;
    private const float m_aniamtionCrossTime = 0.05f;
    private const string TakeOffClip = "jump1", FlightClip = "jump2", LandingClip = "jump3", LentWings = "common/Fx_Common_jumpwing_slot_wing";

    private JumpState m_jumpState;
    private bool m_jumpEnd;
    private Vector3 m_startPosition, m_targetPosition;
    /// <summary>
    /// m_curTime first counts the take-off and restarts at 0 in TakeOff, so m_jumpTime covers the
    /// flight alone, without m_startJumpTime.
    /// </summary>
    private float m_curTime, m_jumpTime, m_startJumpTime, m_landTime;
    private uint m_jump1VFXID, m_jump2VFXID, m_commonVFXID;

    public SA_SceneJump() => RegisterTransition(SA_Condition.StateEnd, EntityState.Idle);

    public override uint stateID() => (uint)EntityState.SceneJump;

    public override bool IsCanTransition(int condition) => condition != SA_Condition.StateEnd || m_jumpEnd;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        m_controlCmd = m_owner.actionCmdController?.GetCmd();
        // EnterJump has to read the target before EnableJumpRelate, which clears the queue and
        // resets the command of players who aren't local.
        EnterJump();
        EnableJumpRelate(false);
    }

    private void EnterJump()
    {
        (m_owner as Player)?.GetOff();
        SpreadWings();
        m_startPosition = m_owner.position;
        // Without a readable command the jump goes to where the owner stands: the flight time is
        // 0, and the phases still run through to the landing.
        m_targetPosition = m_controlCmd?.CreateReader()?.Read<Vector3>() ?? m_startPosition;
        m_owner.LookAtPosition(m_targetPosition, false);
        // A distance of 30 at speed 10 gives a flight time of 3.
        m_jumpTime = Vector3.Distance(m_startPosition, m_targetPosition) / m_jumpSpeed;
        m_startJumpTime = SecondsOf(JumpStartEventIndex, TakeOffClip);
        m_landTime = SecondsOf(JumpLandEventIndex, LandingClip);
        (m_curTime, m_jumpEnd) = (0, false);
        PlayJumpStartAnimation();
        if (m_owner.IsLocalPlayer()) SceneLoader.Instance.DoUpdateSceneBlock(m_targetPosition);
    }

    /// <summary>
    /// A setting of 0 or less falls back to DefaultSpeed, since the flight time is a division by
    /// this value.
    /// </summary>
    private static float m_jumpSpeed => LuaCallCS.GetGlobalSetupParam("JumpSpeed", DefaultSpeed) is > 0 and var speed ? speed : DefaultSpeed;

    private void PlayJumpStartAnimation() => Enter(JumpState.JumpStart, TakeOffClip, WrapMode.Once);

    private void SpreadWings()
    {
        m_owner.PlayWingShaw();
        if (!m_owner.IsEquipWithWing() && m_owner.transform.OrNull() is { } body)
            m_commonVFXID = VFXManager.Instance.Play(LentWings, SlotTool.GetSlotTransform(body, SlotTool.Slot.wing));
    }

    private float SecondsOf(int jumpEvent, string clip)
    {
        // The row counts in frames: 15 frames at a rate of 30 last 0.5 seconds. Without a rate, a
        // row or an entry the clip's own length counts, and without an animation the result is 0.
        var rate = GameSceneManager.Instance.GameFPS;
        if (rate > 0 && CharacterSwitchData.Get(m_owner.dataId)?.JumpEvent is { } frames && jumpEvent < frames.Count)
            return (float)frames[jumpEvent] / rate;
        return m_owner.animation?.GetClipLength(clip) ?? 0;
    }

    private void Enter(JumpState phase, string clip, WrapMode wrap)
    {
        m_jumpState = phase;
        m_owner.PlayAnimation(clip, wrap, true, m_aniamtionCrossTime);
    }

    public override void Update(float dt) => Jump(dt);

    private void Jump(float dt)
    {
        m_curTime += dt;
        if (m_jumpState == JumpState.JumpStart)
        {
            // Whichever comes first ends the take-off. The owner isn't moved in this frame; the
            // arc begins with the next one.
            if (m_owner.IsAnimationEnd() || m_curTime >= m_startJumpTime) TakeOff();
            return;
        }
        // This also guards the division below: with a flight time of 0 the target is used
        // directly.
        var flies = m_curTime < m_jumpTime;
        m_owner.SetPosition(flies ? OnArc(m_curTime / m_jumpTime) : m_targetPosition, true);
        if (m_jumpState == JumpState.JumpLand)
        {
            // The end is tested only in the landing phase, so even the shortest flight enters the
            // landing clip before StateEnd is allowed.
            m_jumpEnd = !flies;
        }
        else if (m_jumpTime - m_curTime <= m_landTime)
        {
            // With a flight time of 3 and a landing time of 0.5, the landing clip starts at 2.5
            // and ends together with the flight.
            Enter(JumpState.JumpLand, LandingClip, WrapMode.Once);
            Remove(ref m_jump2VFXID);
        }
    }

    /// <summary>
    /// The added height is 0 at both ends and greatest in the middle: for a length of 20 it is 7.5
    /// at a quarter of the way and 10 at half.
    /// </summary>
    private Vector3 OnArc(float part) =>
        Vector3.Lerp(m_startPosition, m_targetPosition, part) + Vector3.Up
        * (2 * part * (1 - part) * Vector3.Distance(m_startPosition, m_targetPosition));

    private void TakeOff()
    {
        m_curTime = 0;
        Enter(JumpState.JumpInSky, FlightClip, WrapMode.Loop);
        // The first effect is played at the take-off point and stays there, while the second is
        // bound to the owner and flies along.
        if (m_jump1VFXInfo is ({ Length: > 0 } dust, _))
            m_jump1VFXID = VFXManager.Instance.Play(dust, m_owner.position, LayerUtils.OnTerrainObjs);
        if (m_jump2VFXInfo is ({ Length: > 0 } trail, var slot))
            m_jump2VFXID = m_owner.PlayVFX(trail, slot, bind: true);
    }

    private static JumpVFXInfo m_jump1VFXInfo => EffectOf("jump1vfx");
    private static JumpVFXInfo m_jump2VFXInfo => EffectOf("jump2vfx");

    private static JumpVFXInfo EffectOf(string setting)
    {
        // A setting "a|b" gives path a and slot b. Without the separator the slot is empty, and
        // TakeOff skips an empty path.
        var parts = LuaCallCS.GetGlobalSetupTextParam(setting).Split('|');
        return new(parts[0], parts.Length > 1 ? parts[1] : "");
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        Remove(ref m_jump1VFXID);
        Remove(ref m_jump2VFXID);
        Remove(ref m_commonVFXID);
        // Below a jump the ground is mostly blocked, and nobody gets away from there.
        if (!m_jumpEnd) m_owner.SetPosition(m_targetPosition, true);
        // Comes after the owner is put at the target, so that ForceSyncLocalHerosPosition runs
        // with the final position.
        EnableJumpRelate(true);
        if (nextState != null && m_owner is Player player) GameSceneManager.Instance.ForceOutOfBarrier(player);
    }

    private static void Remove(ref uint effect)
    {
        // 0 means that no effect is held. Resetting the id lets the flight effect be removed at
        // landing and asked for again when focus is lost.
        if (effect != 0) VFXManager.Instance.Remove(effect);
        effect = 0;
    }

    /// <summary>Turns off what must not run in the air, or turns it on again.</summary>
    private void EnableJumpRelate(bool enable)
    {
        if (m_owner is not Player player) return;
        // The local player's commands are cleared only after the jump, those of other players at
        // both ends.
        if (enable || !player.IsLocalPlayer())
        {
            player.actionCmdController?.Clear();
            player.actionCmdController?.GetCmd()?.Reset();
        }
        if (!player.IsLocalPlayer()) return;
        if (enable) GiveControlBack(player);
        (SinglePanelManger.Instance.inputControlPanel.OrNull()?.GetControlButton(ControlPadInput.ESlotType.Mount)
            as MountButton)?.MountButtonSetActive(enable);
        SceneLoader.Instance.EnableUpdateSceneBlock(enable);
        if (CameraManager.Instance.cameraControl.OrNull() is { } camera) camera.FollowMoveWithZPosition = !enable;
        if (enable)
        {
            player.SetShowRelic();
            player.SetShowPet();
            player.SetShowGuard();
        }
        else
        {
            player.SetHideRelic();
            player.SetHidePet();
            player.SetHideGuard();
        }
        player.Pet?.SetActive(enable);
        player.Guard?.SetActive(enable);
    }

    private static void GiveControlBack(Player player)
    {
        player.AIManager?.ClearTarget();
        GameSceneManager.Instance.DropLocalOrders();
        GameSceneManager.Instance.ForceSyncLocalHerosPosition();
    }
}
