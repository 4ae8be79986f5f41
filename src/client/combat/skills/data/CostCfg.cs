namespace Mirad;

/// <summary>What a use costs.</summary>
public readonly record struct CostCfg(ECostType type, int value);
