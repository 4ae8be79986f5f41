namespace Common;

/// <summary>Decides when a cache entry expires. Entries in long use are promoted to higher generations, which live longer.</summary>
public interface IGcGenerationStrategy
{
    int GetMaxGenerationCount();

    /// Milliseconds from the creation of the entry to its last use.
    bool NextGeneration(int gen, int lived);

    /// The tick of its last use.
    bool Collectable(int gen, int last);
}
