namespace Mirad;

/// <summary>Where the search for a place around a target begins: on the fighter's side, on the target itself, or at its back.</summary>
public enum EAttackPosPrior { Normal = 0, PlayerFace = 1, Behind = 2 }
