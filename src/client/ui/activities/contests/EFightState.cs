namespace Mirad;

/// <summary>How far a fight in the ring has come, as the server numbers it.</summary>
public enum EFightState { None = 0, Ready = 2, Fight = 3, Settle = 4, CancelSettle = 5 }
