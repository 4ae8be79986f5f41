/*
 * Keys under which states register their next state and which IsCanTransition receives; StateEnd
 * is typically held back until a clip or break is over.
 */
namespace Mirad;

/// <summary>The conditions that can end a state.</summary>
public static class SA_Condition
{
    public const int StateEnd = 1000;
    public const int Birth = 2000;
    public const int Move = 3000;
    public const int UseSkill = 3002;
    public const int BeAttacked = 3004;
    public const int Dead = 3017;
    public const int Bonfire = 3020;
    public const int SceneJump = 3024;
    public const int HardControl = 3026;
    public const int MoveBreak = 3027;
}
