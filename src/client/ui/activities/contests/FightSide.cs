namespace Mirad;

/// <summary>A camp of the arena. The first is blue and on the left, the second is yellow.</summary>
internal enum FightSide { Nobody = 0, First = 1, Second = 2 }
