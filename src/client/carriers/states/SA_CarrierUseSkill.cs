namespace Mirad;

/// <summary>Casts a skill. It has to end by itself: while the order of a skill that is cast standing lasts, the car can't be steered.</summary>
public sealed class SA_CarrierUseSkill() : SA_UseSkill((SA_Condition.StateEnd, EntityState.Idle), (SA_Condition.Move, EntityState.MoveWithSkill));
