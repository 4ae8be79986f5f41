namespace Mirad;

/// <summary>The moment at which the aim of a map is shown.</summary>
public enum TaskTargetType { None = -1, Normal = 0, DialogueEnd = 1, CinemaEnd = 2, GuideScene = 3 }
