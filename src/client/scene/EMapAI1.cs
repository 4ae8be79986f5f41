namespace Mirad;

/// <summary>Distinguishes maps of the same kind: by the aim of a dungeon, or by the guide that takes place there.</summary>
public enum EMapAI1
{
    Normal = 0, Compared = 1, Escape = 2, Boom = 3, Competition = 4, Defend = 5,
    TheOmenGuide = 6, DemonSquareGuid = 7, BattleFieldGuide = 8, YanMoGuide = 9,
}
