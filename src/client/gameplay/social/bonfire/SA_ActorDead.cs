using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A servant sinks into the ground, and reappears at a free position by the fire.</summary>
public sealed class SA_ActorDead : CharacterAutomatState
{
    private const string animation1 = "JQ_idle", animation2 = "born";

    private bool _isBack, _playsClip;

    public SA_ActorDead() => RegisterTransition(SA_Condition.StateEnd, EntityState.Idle);

    private bool IsClipOver => !_playsClip || m_owner.IsPlayEnd();

    public override uint stateID() => (uint)EntityState.Dead;
    public override bool IsCanTransition(int condition) => _isBack && IsClipOver;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        _isBack = false;
        // The clips must also advance off-screen, because the state waits for their end.
        m_owner.SetAnimationCullingType(CullingType.AlwaysAnimate);
        _playsClip = m_owner.PlayAnimation(animation1, WrapMode.Once);
    }

    public override void Update(float dt)
    {
        if (_isBack || !IsClipOver) return;
        _isBack = true;
        var servant = (GuildActor)m_owner;
        servant.BirthRandomPosition();
        _playsClip = servant.PlayAnimation(animation2, WrapMode.Once);
        servant.ShowBBQ();
    }
}
