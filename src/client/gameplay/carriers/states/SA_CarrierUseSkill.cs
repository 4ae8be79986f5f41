namespace Mirad;

/// <summary>Casts a skill. It has to end by itself, because the car can't be steered while the command of a standing cast is active.</summary>
public sealed class SA_CarrierUseSkill() : SA_UseSkill((SA_Condition.StateEnd, EntityState.Idle), (SA_Condition.Move, EntityState.MoveWithSkill));
