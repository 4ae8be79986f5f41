namespace Mirad;

/// <summary>The event after which a character speaks when entering a map.</summary>
public enum EnterMapSpeakType { None = 0, Normal = 1, DialogueEnd = 2, CinemaEnd = 3 }
