namespace Mirad;

/// <summary>Whether a boss's state is about to begin, begins or ends.</summary>
public enum EBossNotifyType : byte { None = 0, Early = 1, Start = 2, End = 3 }
