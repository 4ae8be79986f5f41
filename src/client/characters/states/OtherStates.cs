using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Casts the skill of the use-skill command.</summary>
public class SA_UseSkill : CharacterAutomatState
{
    public SA_UseSkill() => RegisterTransition(SA_Condition.StateEnd, EntityState.Idle);

    public override uint stateID() => (uint)EntityState.UseSkill;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host) => Unbuilt.Report();
}

/// <summary>Shows a hit.</summary>
public class SA_BeAttacked : CharacterAutomatState
{
    public SA_BeAttacked() => RegisterTransition(SA_Condition.StateEnd, EntityState.Idle);

    public override uint stateID() => (uint)EntityState.BeAttacked;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host) => Unbuilt.Report();
}

/// <summary>Dies, and lies dead until revived.</summary>
public class SA_Dead : CharacterAutomatState
{
    public override uint stateID() => (uint)EntityState.Dead;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host) => Unbuilt.Report();
}

/// <summary>How doors, drops and collection points go.</summary>
public class SA_SpecialDead : CharacterAutomatState
{
    public override uint stateID() => (uint)EntityState.Dead;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        m_owner.Dead();
    }
}

/// <summary>Flies along a jump trigger.</summary>
public class SA_SceneJump : CharacterAutomatState
{
    public SA_SceneJump() => RegisterTransition(SA_Condition.StateEnd, EntityState.Idle);

    public override uint stateID() => (uint)EntityState.SceneJump;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host) => Unbuilt.Report();
}

/// <summary>Sits at the guild's bonfire.</summary>
public class SA_Bonfire : CharacterAutomatState
{
    public SA_Bonfire() => RegisterTransition(SA_Condition.StateEnd, EntityState.Idle);

    public override uint stateID() => (uint)EntityState.Bonfire;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host) => Unbuilt.Report();
}
