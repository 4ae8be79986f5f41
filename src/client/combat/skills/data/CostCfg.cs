namespace Mirad;

/// <summary>What a use costs.</summary>
public readonly record struct CostCfg(ECostType type, int value);

public enum ECostType { None = 0, Anger = 1 }
