/*
 * Lets sets serve as keys by their contents, passing equality to HashSetEquals and combining
 * element hashes itself.
 */
namespace Common.Collections.Generic;

/// <summary>Treats sets with the same elements as equal.</summary>
public sealed class HashSetEqualityComparer<T>(IEqualityComparer<T>? comparer = null) : IEqualityComparer<HashSet<T>>
{
    private readonly IEqualityComparer<T> m_comparer = comparer ?? EqualityComparer<T>.Default;

    public bool Equals(HashSet<T>? x, HashSet<T>? y) => HashSet<T>.HashSetEquals(x, y, m_comparer);

    public int GetHashCode(HashSet<T>? set)
    {
        var hash = 0;
        // XOR makes the order irrelevant: hashes 5 and 3 give 6 either way. A null set hashes to
        // 0, like an empty one.
        foreach (var element in set ?? []) hash ^= element is null ? 0 : m_comparer.GetHashCode(element) & 0x7FFFFFFF;
        return hash;
    }

    public override bool Equals(object? obj) => obj is HashSetEqualityComparer<T> other && other.m_comparer == m_comparer;

    public override int GetHashCode() => m_comparer.GetHashCode();
}
