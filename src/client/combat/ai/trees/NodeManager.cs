namespace CharacterBT;

/// <summary>Makes nodes by the numbers under which files know them.</summary>
public static class NodeManager
{
    /// <returns>Null for numbers without a node.</returns>
    public static Node? CreateNode(int type, int typeEx) => (NodeType)type switch
    {
        NodeType.Root => new BTRoot(),
        NodeType.Selector => new Selector(),
        NodeType.Sequence => new Sequence(),
        NodeType.Decorator => typeEx switch { 0 => new Dec_Until(), 1 => new Dec_Once(), _ => null },
        NodeType.Random => new Random(),
        NodeType.Parallel => new Parallel(),
        NodeType.Condition => typeEx switch
        {
            1 => new Con_TargetDis(), 2 => new Con_OwnerDis(), 3 => new Con_IsPause(), 4 => new Con_HaveForce(), 5 => new Con_HaveFlag(),
            6 => new Con_HaveCharacterType(), 7 => new Con_CharacterType(), 8 => new Con_AttackPos(), 9 => new Con_IsLocal(),
            10 => new Con_OwnerIsBattle(), 11 => new Con_BossHPCheck(), 12 => new Con_CollectionDis(), _ => null,
        },
        NodeType.Action => typeEx switch
        {
            1 => new Act_AttackTarget(), 2 => new Act_FindAttackTarget(), 3 => new Act_FindPickTarget(), 4 => new Act_Idle(),
            5 => new Act_MoveToOwnerPos(), 6 => new Act_MoveToTargetPos(), 7 => new Act_Wait(), 8 => new Act_SetFlag(),
            9 => new Act_SetTargetWithLocal(), 10 => new Act_Horn(), 11 => new Act_FindCollectionTarget(), 12 => new Act_MoveToCollectionPos(),
            13 => new Act_Collection(), 14 => new Act_Revive(), 15 => new Act_FindAttackTarget_FirstBoss(), _ => null,
        },
        _ => null,
    };
}
