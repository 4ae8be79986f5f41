namespace Mirad;

/// <summary>The moment after which somebody speaks on entering a map.</summary>
public enum EnterMapSpeakType { None = 0, Normal = 1, DialogueEnd = 2, CinemaEnd = 3 }
