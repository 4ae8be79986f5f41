using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>The character can't act. The reason with the highest priority decides what it does, until none is left.</summary>
public sealed class SA_HardControl : CharacterAutomatState
{
    private const EHardControlType EndsByItself = EHardControlType.Float | EHardControlType.LieDown | EHardControlType.StandUp;

    private SA_Child? m_hardControlState;

    public SA_HardControl() => RegisterTransitions([(SA_Condition.StateEnd, EntityState.Idle), (SA_Condition.Dead, EntityState.Dead)]);

    public override uint stateID() => (uint)EntityState.HardControl;

    public override bool IsCanTransition(int condition) =>
        m_owner != null && (condition != SA_Condition.StateEnd || !m_owner.HasHardControl());

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        CalmMount();
        m_hardControlState = CreateHardControl();
        m_hardControlState?.SA_OnFocusGain(state);
    }

    /// <summary>The character has a new body, or a mount came or went.</summary>
    public override void Refresh(bool flag)
    {
        CalmMount();
        m_hardControlState?.Refresh(flag);
    }

    // A mount without a clip for what its rider suffers would run on the spot.
    private void CalmMount() => m_owner.PlayMountAnimation("idle", WrapMode.Loop, true, AnimationPlayer.DefaultCrossFadeTime, 1, 0);

    private SA_Child? CreateHardControl()
    {
        if (Has(EHardControlType.Float)) return new HC_Float(m_owner);
        if (Has(EHardControlType.Dizzy)) return new HC_Dizzy(m_owner);
        if (Has(EHardControlType.LieDown)) return new HC_LieDown(m_owner);
        if (Has(EHardControlType.Charm)) return new HC_Charm(m_owner);
        // A character that is pushed back is moved by the skill itself.
        if (Has(EHardControlType.Repel)) return null;
        if (Has(EHardControlType.Suction)) return new HC_Suction(m_owner);
        if (Has(EHardControlType.Fear)) return new HC_Fear(m_owner);
        if (Has(EHardControlType.Ice)) return new HC_Ice(m_owner);
        if (Has(EHardControlType.DatingAnim)) return new HC_DatingAnim(m_owner);
        if (Has(EHardControlType.Transfer)) return new HC_Transfer(m_owner);
        if (Has(EHardControlType.StandUp)) return new HC_StandUp(m_owner);
        return null;

        bool Has(EHardControlType bit) => m_owner.HasHardControl(bit);
    }

    public override void Update(float dt)
    {
        if (GameSceneManager.Instance.IsAtRest) return;
        m_hardControlState?.Update(dt);
        // A knock-down that came during another control still has to be played: only its animation ends it, and the character could never act again.
        if (m_hardControlState is HC_Timed { IsOver: false } || !m_owner.HasHardControl(EndsByItself) || m_owner.HasHardControl(~EndsByItself))
            return;
        SA_OnFocusLost(this, this);
        SA_OnFocusGain(this, m_owner);
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState) =>
        m_hardControlState?.SA_OnFocusLost(state, nextState);
}
