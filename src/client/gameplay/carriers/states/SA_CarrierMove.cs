using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Drives, and measures the distance. A car has no states for being hit or stunned, so there are no transitions to them.</summary>
public sealed class SA_CarrierMove() : SA_Move((SA_Condition.UseSkill, EntityState.UseSkill), (SA_Condition.StateEnd, EntityState.Idle))
{
    private Carrier Car => (Carrier)m_owner;

    /// <summary>Only the player's own car makes a sound.</summary>
    private string? Sound => (m_owner as LocalConvoyCar)?.carBaseData?.MoveSound;

    private SoundSource? _sound;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        Begin(host);
        Refresh(false);
        EnableUpdateSceneBlock(true);
        _sound = SFXManager.Instance.Play2DSound(Sound, loop: true, type: ESoundType.EST_Wav);
    }

    public override void Refresh(bool flag)
    {
        Enter();
        PlayMoveAnimation();
    }

    public override void Update(float dt)
    {
        Car.UpdateCurrentDistance(Move(dt));
        CheckSendRequest();
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        m_controlCmd = null;
        EnableUpdateSceneBlock(false);
        SFXManager.Instance.StopSound(_sound);
        _sound = null;
    }
}
