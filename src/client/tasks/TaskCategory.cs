namespace Mirad;

/// <summary>The column "type" of a task, as far as the game keeps a list for it.</summary>
public enum TaskCategory { Main = 0, Daily = 1, Award = 2, Bounty = 6, Guild = 7 }
