namespace Mirad;

/// <summary>What a notice about a boss speaks of.</summary>
public enum EBossState : byte { None = 0, WeakNess = 1, Call = 2, AddBuff = 3, Trap = 4, Rage = 5 }
