/*
 * Maps the two numbers that a file stores for each node to a new object. The first picks the kind;
 * the second matters only for decorators, conditions and actions. Composite.Exchange calls this
 * while reading, then sets the owner, adds the node to its parent and lets it read its own fields.
 * Null makes that reading stop with an exception, so a new class needs its case here before any
 * file may use it.
 */
namespace CharacterBT;

/// <summary>Creates nodes from their ids in the files.</summary>
public static class NodeManager
{
    /// <returns>Null for unknown ids.</returns>
    public static Node? CreateNode(int type, int typeEx) => (NodeType)type switch
    {
        NodeType.Root => new BTRoot(),
        NodeType.Selector => new Selector(),
        NodeType.Sequence => new Sequence(),
        NodeType.Decorator => typeEx switch { DecoratorType.None => new Dec_Until(), DecoratorType.Once => new Dec_Once(), _ => null },
        NodeType.Random => new Random(),
        NodeType.Parallel => new Parallel(),
        NodeType.Condition => CreateCondition(typeEx),
        NodeType.Action => CreateAction(typeEx),
        _ => null,
    };

    /// <summary>
    /// The constructor of each class must pass on the id of its case, or a saved tree would load as
    /// something else: 11 creates Con_BossHPCheck, which writes 11 again.
    /// </summary>
    private static Node? CreateCondition(int type) => type switch
    {
        ConditionType.TargetDis => new Con_TargetDis(),
        ConditionType.OwnerDis => new Con_OwnerDis(),
        ConditionType.IsPause => new Con_IsPause(),
        ConditionType.HaveForce => new Con_HaveForce(),
        ConditionType.HaveFlag => new Con_HaveFlag(),
        ConditionType.HaveCharacterType => new Con_HaveCharacterType(),
        ConditionType.CharacterType => new Con_CharacterType(),
        ConditionType.AttackPos => new Con_AttackPos(),
        ConditionType.IsLocal => new Con_IsLocal(),
        ConditionType.OwnerIsBattle => new Con_OwnerIsBattle(),
        ConditionType.BossHPCheck => new Con_BossHPCheck(),
        ConditionType.CollectionDis => new Con_CollectionDis(),
        _ => null,
    };

    /// <summary>
    /// None has no case and gives null like any unknown id. The same pairing of id and constructor
    /// holds as for conditions.
    /// </summary>
    private static Node? CreateAction(int type) => type switch
    {
        ActionType.AttackTarget => new Act_AttackTarget(),
        ActionType.FindAttackTarget => new Act_FindAttackTarget(),
        ActionType.FindPickTarget => new Act_FindPickTarget(),
        ActionType.Idle => new Act_Idle(),
        ActionType.MoveToOwnerPos => new Act_MoveToOwnerPos(),
        ActionType.MoveToTargetPos => new Act_MoveToTargetPos(),
        ActionType.Wait => new Act_Wait(),
        ActionType.SetFlag => new Act_SetFlag(),
        ActionType.SetTargetWithLocal => new Act_SetTargetWithLocal(),
        ActionType.Horn => new Act_Horn(),
        ActionType.FindCollectionTarget => new Act_FindCollectionTarget(),
        ActionType.MoveToCollectionPos => new Act_MoveToCollectionPos(),
        ActionType.Collection => new Act_Collection(),
        ActionType.Revive => new Act_Revive(),
        ActionType.FindAttackTarget_FirstBoss => new Act_FindAttackTarget_FirstBoss(),
        _ => null,
    };
}
