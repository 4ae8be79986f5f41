namespace Common.Collections.Generic;

// The other side may hold an element several times; what counts is how this set's comparer sees it.
public partial class HashSet<T> : ISet<T>
{
    public void UnionWith(IEnumerable<T> other)
    {
        foreach (var element in NotNull(other, nameof(other)))
            Add(element);
    }

    public void IntersectWith(IEnumerable<T> other)
    {
        var shared = Shared(other);
        RemoveWhere(element => !shared.Contains(element));
    }

    public void ExceptWith(IEnumerable<T> other)
    {
        if (NotNull(other, nameof(other)) == this)
            Clear();
        else
            foreach (var element in other)
                Remove(element);
    }

    public void SymmetricExceptWith(IEnumerable<T> other)
    {
        foreach (var element in new HashSet<T>(NotNull(other, nameof(other)), Comparer))
            if (!Remove(element))
                Add(element);
    }

    public bool IsSubsetOf(IEnumerable<T> other) => Compare(other) is var (shared, _) && shared == Count;

    public bool IsProperSubsetOf(IEnumerable<T> other) => Compare(other) is var (shared, foreign) && shared == Count && foreign;

    public bool IsSupersetOf(IEnumerable<T> other) => NotNull(other, nameof(other)).All(Contains);

    public bool IsProperSupersetOf(IEnumerable<T> other) => Compare(other) is var (shared, foreign) && shared < Count && !foreign;

    public bool Overlaps(IEnumerable<T> other) => NotNull(other, nameof(other)).Any(Contains);

    public bool SetEquals(IEnumerable<T> other) => Compare(other) is var (shared, foreign) && shared == Count && !foreign;

    private (int Shared, bool AnyForeign) Compare(IEnumerable<T> other)
    {
        var distinct = new HashSet<T>(NotNull(other, nameof(other)), Comparer);
        var shared = distinct.Count(Contains);
        return (shared, shared < distinct.Count);
    }

    private HashSet<T> Shared(IEnumerable<T> other) => new(NotNull(other, nameof(other)).Where(Contains), Comparer);
}
