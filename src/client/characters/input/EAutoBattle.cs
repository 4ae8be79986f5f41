namespace VeRazov;

/// <summary>How much of the fight runs by itself.</summary>
public enum EAutoBattle { Close = 1, Semi = 2, Auto = 3 }
