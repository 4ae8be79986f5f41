namespace Mirad;

/// <summary>Casts a skill. Only driving on ends it.</summary>
public sealed class SA_CarrierUseSkill() : SA_UseSkill((SA_Condition.Move, EntityState.MoveWithSkill));
