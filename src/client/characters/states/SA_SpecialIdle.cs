namespace Mirad;

/// <summary>For doors, collection points and what else stands in a map and can only be used.</summary>
public sealed class SA_SpecialIdle() : SA_Idle(
    (SA_Condition.UseSkill, EntityState.UseSkill), (SA_Condition.Move, EntityState.Move), (SA_Condition.Dead, EntityState.Dead));
