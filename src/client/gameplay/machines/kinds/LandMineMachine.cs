/*
 * Triggering shows the effect, casts the skill and disables the collider. When the state automat
 * leaves the skill state, the mine is hidden and its removal is scheduled.
 */
using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Goes off once, and is gone soon after.</summary>
public sealed class LandMineMachine : CastingTrap
{
    private const float RemoveSeconds = 2;

    public override MachineType GetDungeonType() => MachineType.LandMine;

    protected override void InitDungeon(EntityInitInfo info) => AddSphereCollider();

    public override void OnTrigger()
    {
        LoadActiveEffect();
        CreateUseSkillAction(m_skillID);
        DisableCollider();
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        base.SA_OnFocusLost(state, nextState);
        // This runs on leaving any state, but only the end of the skill may remove the mine.
        if (state.stateID() != (uint)EntityState.UseSkill) return;
        SetRender(false, -1);
        KivoUtils.WaitDo(() =>
        {
            // The mine may have been removed during the 2 seconds of waiting.
            if (!IsGone) Scene.PostRemove(code);
        }, RemoveSeconds);
    }
}
