namespace Mirad;

/// <summary>Whether the screen has a notch, with the host's numbers.</summary>
public enum Cutout { Unknown = 0, Absent = 1, Present = 2 }
