namespace Mirad;

/// <summary>For doors, collection points and other objects on the map that can only be used.</summary>
public sealed class SA_SpecialIdle() : SA_Idle(
    (SA_Condition.UseSkill, EntityState.UseSkill), (SA_Condition.Move, EntityState.Move), (SA_Condition.Dead, EntityState.Dead));
