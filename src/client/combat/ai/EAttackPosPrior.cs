namespace Mirad;

/// <summary>Where the search for a position around a target starts: on the fighter's side, at the target itself, or behind it.</summary>
public enum EAttackPosPrior { Normal = 0, PlayerFace = 1, Behind = 2 }
