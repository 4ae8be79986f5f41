/*
 * A state that registers one way out, to Idle on StateEnd, and identifies itself by the number of
 * EntityState.Bonfire.
 */
using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Sits at the guild's bonfire.</summary>
public class SA_Bonfire : CharacterAutomatState
{
    public SA_Bonfire() => RegisterTransition(SA_Condition.StateEnd, EntityState.Idle);

    public override uint stateID() => (uint)EntityState.Bonfire;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host) => Unbuilt.Report();
}
