namespace Mirad;

/// <summary>All pools of the scene.</summary>
public static class PoolManager
{
    public static SpawnPoolsDict Pools { get; } = new();
}
