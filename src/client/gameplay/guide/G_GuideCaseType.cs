namespace Mirad;

/// <summary>The shape of the hole in the veil.</summary>
public enum G_GuideCaseType { Square = 0, Round = 1, HalfRound = 2 }
