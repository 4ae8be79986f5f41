namespace Common;

/// <summary>Decides how long an entry of a cache may lie unused. Entries that are used for long rise through the generations and stay
/// longer.</summary>
public interface IGcGenerationStrategy
{
    int GetMaxGenerationCount();

    /// <param name="lived">Milliseconds from the entry's beginning to its last use.</param>
    bool NextGeneration(int gen, int lived);

    /// <param name="last">The tick of its last use.</param>
    bool Collectable(int gen, int last);
}
