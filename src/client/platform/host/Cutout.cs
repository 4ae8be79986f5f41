namespace Mirad;

/// <summary>Whether a piece of the screen is cut out, in the host's numbers.</summary>
public enum Cutout { Unknown = 0, Absent = 1, Present = 2 }
