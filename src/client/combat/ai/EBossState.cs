namespace Mirad;

/// <summary>What a notification about a boss refers to.</summary>
public enum EBossState : byte { None = 0, WeakNess = 1, Call = 2, AddBuff = 3, Trap = 4, Rage = 5 }
