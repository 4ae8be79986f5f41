namespace Common;

/// <summary>Decides when a cache entry expires. Entries in long use are promoted to higher generations, which live longer.</summary>
public interface IGcGenerationStrategy
{
    int GetMaxGenerationCount();

    /// <param name="lived">Milliseconds from the creation of the entry to its last use.</param>
    bool NextGeneration(int gen, int lived);

    /// <param name="last">The tick of its last use.</param>
    bool Collectable(int gen, int last);
}
