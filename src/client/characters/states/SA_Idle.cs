/*
 * Loops the idle clip while a character stands and, in the main scene, counts how long the local
 * player has been standing until automatic play starts. Gaining focus starts the clip, copies the
 * player's AutoHostState and zeroes the timer; Update adds to the timer, and losing focus breaks
 * automatic play if m_autoHostState is 1. ReferenceHost has to run first on focus, because the
 * steps after it work on m_owner.
 */
using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Stands still. In the main city gestures return to the idle loop, and a player who stands long enough starts automatic play.</summary>
public class SA_Idle : CharacterAutomatState
{
    protected const float DefaultCrossFade = AnimationPlayer.DefaultCrossFadeTime;

    private readonly int m_autoHostTime = LuaCallCS.GetGlobalSetupParam("Hook_StayTime", 0);
    private bool m_switchIdelAnimation;
    // 1 once automatic play was started since the character stopped.
    private int m_autoHostState;
    private float m_autoHostWaitTime;

    public SA_Idle() : this(
        (SA_Condition.SceneJump, EntityState.SceneJump), (SA_Condition.BeAttacked, EntityState.BeAttacked),
        (SA_Condition.Dead, EntityState.Dead), (SA_Condition.HardControl, EntityState.HardControl),
        (SA_Condition.Move, EntityState.Move), (SA_Condition.UseSkill, EntityState.UseSkill),
        (SA_Condition.Bonfire, EntityState.Bonfire), (SA_Condition.MoveBreak, EntityState.MoveBreak))
    {
    }

    protected SA_Idle(params ReadOnlySpan<(int, EntityState)> transitions) => RegisterTransitions(transitions);

    public override uint stateID() => (uint)EntityState.Idle;

    /// <summary>
    /// Null for a follow object and for anyone but the LocalPlayer, so the pattern matches on it
    /// skip the automatic play logic for them.
    /// </summary>
    private LocalPlayer? Local => m_owner.IsFollowObject() ? null : m_owner as LocalPlayer;

    public void SetHostState(int state) => m_autoHostState = state;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        if (m_owner.IsLocalPlayer())
        {
            SceneLoader.Instance.EnableUpdateSceneBlock(false);
            SceneLoader.Instance.DoUpdateSceneBlock(m_owner.position);
        }
        PlayIdle(Math.Max(m_nextParam, DefaultCrossFade));
        // Set only on focus: outside the main scene, Update leaves out both the return from
        // gestures and the waiting time for the whole stay.
        m_switchIdelAnimation = m_owner.animation != null && GameSceneManager.Instance.IsMainScene;
        if (Local is { } player)
        {
            m_autoHostState = player.AutoHostState;
            m_autoHostWaitTime = 0;
        }
        Listeners.Tell(m_owner.IdleAction);
    }

    public override void Update(float dt)
    {
        // The camera of its own cinematic turns with the character.
        if (m_owner.HasFlag(ECharacterFlag.FaceToCamera) && m_owner.IsCinematicEnd() && CameraManager.Instance.mainCamera.OrNull() is { } camera)
            m_owner.LookAtPosition(camera.Transform.Position);
        if (!m_switchIdelAnimation || m_owner.animation is not { } clips || m_owner.IsInFlyState()) return;
        // A clip that doesn't loop and has ended is a finished gesture.
        if (m_owner.IsPlayer() && !clips.IsLoop() && clips.IsPlayEnd()) PlayIdle(DefaultCrossFade);
        if (Local is { } player && !MarryManager.Instance.isSelfLovers()) WaitForAutoHost(player, dt);
    }

    private void WaitForAutoHost(LocalPlayer player, float dt)
    {
        m_autoHostWaitTime += dt;
        // The limit itself still waits: with a limit of 30, a sum of 30 does nothing and 30.1
        // starts. The time also runs on while the state isn't 0, so a later SetHostState(0) can
        // start automatic play in the next counted frame.
        if (m_autoHostState != 0 || m_autoHostWaitTime <= m_autoHostTime) return;
        player.EnterStateAutoHost();
        m_autoHostWaitTime = 0;
        m_autoHostState = 1;
    }

    public override void Refresh(bool flag) => PlayIdle(DefaultCrossFade);

    // A loop that is already playing isn't restarted.
    private void PlayIdle(float crossFade)
    {
        if (m_owner == null) return;
        var clips = m_owner.animation;
        if (clips?.AnimationName != m_owner.SwitchAnimation("idle") || clips.AnimationWrapMode() != WrapMode.Loop)
            m_owner.PlayAnimation("idle", WrapMode.Loop, true, crossFade);
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        // The 1 can come from WaitForAutoHost, from SetHostState or from the player on focus;
        // other values leave automatic play alone.
        if (m_autoHostState == 1) Local?.BreakStateAutoHost();
    }
}
