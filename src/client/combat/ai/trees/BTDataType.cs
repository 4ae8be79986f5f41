namespace CharacterBT;

/// <summary>Slots of the blackboard through which the nodes of a tree share their results.</summary>
public enum BTDataType { TargetCode = 0, UseSkillID = 1, AttackPos = 2 }
