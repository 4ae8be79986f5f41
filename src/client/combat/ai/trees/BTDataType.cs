namespace CharacterBT;

/// <summary>Places on the blackboard, through which the nodes of a tree tell each other what they found.</summary>
public enum BTDataType { TargetCode = 0, UseSkillID = 1, AttackPos = 2 }
