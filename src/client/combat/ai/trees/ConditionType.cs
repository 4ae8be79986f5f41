/*
 * Numbers each kind of condition as the tree files store it; NodeManager picks the class by it,
 * and that class must pass the same number to its base constructor.
 */
namespace CharacterBT;

/// <summary>The ids of the conditions in the files.</summary>
public static class ConditionType
{
    public const int None = 0;
    public const int TargetDis = 1;
    public const int OwnerDis = 2;
    public const int IsPause = 3;
    public const int HaveForce = 4;
    public const int HaveFlag = 5;
    public const int HaveCharacterType = 6;
    public const int CharacterType = 7;
    public const int AttackPos = 8;
    public const int IsLocal = 9;
    public const int OwnerIsBattle = 10;
    public const int BossHPCheck = 11;
    public const int CollectionDis = 12;
}
