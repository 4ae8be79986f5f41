namespace Mirad;

/// <summary>The careers; a player's data id is one of them.</summary>
public static class CharacterDefine
{
    public const int Sword = 1004, Staff = 1005, Bow = 1006, Killer = 1007;
}
