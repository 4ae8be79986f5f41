/*
 * Numbers the slots of a body from 0; AvatarController sizes its array by AvatarUnitCount, which
 * must stay one above the highest slot.
 */
namespace Mirad;

/// <summary>The pieces of a player's body.</summary>
public static class CAvatarDef
{
    public const int AvatarUnitHead = 0;
    public const int AvatarUnitCloth = 1;
    public const int AvatarUnitHand = 2;
    public const int AvatarUnitShoulder = 3;
    public const int AvatarUnitLeg = 4;
    public const int AvatarUnitFoot = 5;
    public const int AvatarUnitCount = 6;
}
