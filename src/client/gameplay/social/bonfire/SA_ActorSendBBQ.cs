/*
 * Shows the plate and moves the servant with a looping walk clip while its controller holds a Move
 * command. When that command is gone, the delivery is ended once, and needReBorn then permits the
 * change to Dead.
 */
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A servant carries a plate, and disappears where its walk ends.</summary>
public sealed class SA_ActorSendBBQ() : SA_Move((SA_Condition.Dead, EntityState.Dead))
{
    private const string BaseAnimWalk = "JQ_kabobmove";

    private bool needReBorn;

    private GuildActor Servant => (GuildActor)m_owner;

    public override bool IsCanTransition(int condition) => needReBorn;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        Begin(host);
        needReBorn = false;
        Servant.ShowPlate();
        Refresh(false);
    }

    public override void Refresh(bool flag)
    {
        Enter();
        PlayMoveAnimation();
    }

    public override void PlayMoveAnimation() => m_owner.PlayAnimation(BaseAnimWalk, WrapMode.Loop);

    public override void Update(float dt)
    {
        if (needReBorn) return;
        // Without a controller the type is null, which also differs from Move and ends the walk.
        needReBorn = m_owner.actionCmdController?.GetCmdType() != (int)EActionCmdId.Move;
        if (needReBorn) Servant.EndDelivery();
        else Move(dt);
    }
}
