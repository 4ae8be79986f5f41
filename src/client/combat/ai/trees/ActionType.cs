/*
 * Numbers each kind of action as the tree files store it. NodeManager turns such a number into a
 * node, and the node hands the same number back through NodeTypeEx when written, so both must
 * agree; None has no class.
 */
namespace CharacterBT;

/// <summary>The ids of the actions in the files.</summary>
public static class ActionType
{
    public const int None = 0;
    public const int AttackTarget = 1;
    public const int FindAttackTarget = 2;
    public const int FindPickTarget = 3;
    public const int Idle = 4;
    public const int MoveToOwnerPos = 5;
    public const int MoveToTargetPos = 6;
    public const int Wait = 7;
    public const int SetFlag = 8;
    public const int SetTargetWithLocal = 9;
    public const int Horn = 10;
    public const int FindCollectionTarget = 11;
    public const int MoveToCollectionPos = 12;
    public const int Collection = 13;
    public const int Revive = 14;
    public const int FindAttackTarget_FirstBoss = 15;
}
