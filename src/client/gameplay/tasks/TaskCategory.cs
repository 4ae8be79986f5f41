namespace Mirad;

/// <summary>The values of the task column "type" for which the game keeps a list.</summary>
public enum TaskCategory { Main = 0, Daily = 1, Award = 2, Bounty = 6, Guild = 7 }
