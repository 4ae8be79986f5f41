/*
 * Combines and compares the set with another collection. AsCompatibleSet picks the path where it
 * matters: a HashSet with an equal comparer is handled by counts and direct lookups, while other
 * input is walked element by element, with a bit per slot where duplicates would distort the
 * result. Those bits rely on elements keeping their slots while others are added or removed.
 */
namespace Common.Collections.Generic;

// The other collection may have duplicates, as defined by this set's comparer. A set with the same comparer has none, which
// allows faster algorithms.
public partial class HashSet<T> : ISet<T>
{
    // Up to this many integers are allocated on the stack.
    private const int StackAllocThreshold = 100;

    private readonly record struct ElementCount(int uniqueCount, int unfoundCount);

    private int MarkWords => BitHelper.ToIntArrayLength(m_lastIndex);

    public void UnionWith(IEnumerable<T> other)
    {
        // Passing this set itself works: no element is new, so the version stays the same and the
        // enumerator goes on.
        foreach (var element in Guard.NotNull(other)) AddIfNotPresent(element);
    }

    public void IntersectWith(IEnumerable<T> other)
    {
        if (Guard.NotNull(other) is ICollection<T> { Count: 0 } && m_count > 0)
            Clear();
        else if (AsCompatibleSet(other) is { } set)
            IntersectWithHashSetWithSameEC(set);
        else if (m_count > 0)
            IntersectWithEnumerable(other);
    }

    public void ExceptWith(IEnumerable<T> other)
    {
        Guard.NotNull(other);
        if (m_count == 0) return;
        // Remove raises m_version, so removing from the set while walking it would throw at the
        // next MoveNext.
        if (other == this)
            Clear();
        else
            foreach (var element in other)
                Remove(element);
    }

    public void SymmetricExceptWith(IEnumerable<T> other)
    {
        Guard.NotNull(other);
        if (m_count == 0)
            UnionWith(other);
        else if (other == this)
            Clear();
        else if (AsCompatibleSet(other) is { } set)
            SymmetricExceptWithUniqueHashSet(set);
        else
            SymmetricExceptWithEnumerable(other);
    }

    /// <summary>
    /// With 1, 2 here and 1, 1, 2, 5 in the other, uniqueCount is 2 and equals m_count, so this is
    /// a subset; the unfound 5 makes it a proper one.
    /// </summary>
    public bool IsSubsetOf(IEnumerable<T> other) => AsCompatibleSet(other) is { } set
        ? m_count <= set.Count && IsSubsetOfHashSetWithSameEC(set)
        : CheckUniqueAndUnfoundElements(other, returnIfUnfound: false).uniqueCount == m_count;

    public bool IsProperSubsetOf(IEnumerable<T> other) => AsCompatibleSet(other) is { } set
        ? m_count < set.Count && IsSubsetOfHashSetWithSameEC(set)
        : CheckUniqueAndUnfoundElements(other, returnIfUnfound: false) is { unfoundCount: > 0 } found && found.uniqueCount == m_count;

    /// <summary>
    /// Only a compatible set can be ruled out by its count, as other input may repeat elements. For
    /// that input the comparison with null is false, and the elements decide.
    /// </summary>
    public bool IsSupersetOf(IEnumerable<T> other) => !(AsCompatibleSet(other)?.Count > m_count) && ContainsAllElements(other);

    public bool IsProperSupersetOf(IEnumerable<T> other) => AsCompatibleSet(other) is { } set
        ? set.Count < m_count && ContainsAllElements(set)
        : CheckUniqueAndUnfoundElements(other, returnIfUnfound: true) is { unfoundCount: 0 } found && found.uniqueCount < m_count;

    public bool Overlaps(IEnumerable<T> other) => Guard.NotNull(other).Any(Contains);

    public bool SetEquals(IEnumerable<T> other) => AsCompatibleSet(other) is { } set
        ? set.Count == m_count && ContainsAllElements(set)
        : CheckUniqueAndUnfoundElements(other, returnIfUnfound: true) is { unfoundCount: 0 } found && found.uniqueCount == m_count;

    /// <summary>Sets with different comparers are compared with a third one.</summary>
    internal static bool HashSetEquals(HashSet<T>? set1, HashSet<T>? set2, IEqualityComparer<T> comparer)
    {
        if (set1 is null || set2 is null) return set1 == set2;
        if (AreEqualityComparersEqual(set1, set2)) return set1.SetEquals(set2);
        // Checked both ways; else every set would equal its supersets.
        return set2.All(element => set1.Contains(element, comparer)) && set1.All(element => set2.Contains(element, comparer));
    }

    private static bool AreEqualityComparersEqual(HashSet<T> set1, HashSet<T> set2) => set1.m_comparer.Equals(set2.m_comparer);

    private HashSet<T>? AsCompatibleSet(IEnumerable<T> other) =>
        Guard.NotNull(other) is HashSet<T> set && AreEqualityComparersEqual(this, set) ? set : null;

    private bool ContainsAllElements(IEnumerable<T> other) => other.All(Contains);

    private bool IsSubsetOfHashSetWithSameEC(HashSet<T> other) => other.ContainsAllElements(this);

    private void IntersectWithHashSetWithSameEC(HashSet<T> other) => RemoveWhere(element => !other.Contains(element));

    private void IntersectWithEnumerable(IEnumerable<T> other)
    {
        // Removal waits until the other collection has been read, so that its elements are looked
        // up in the unchanged set.
        var shared = new BitHelper(MarkWords <= StackAllocThreshold ? stackalloc int[MarkWords] : new int[MarkWords]);
        foreach (var element in other)
            if (InternalIndexOf(element) is not NoSlot and var slot) shared.MarkBit(slot);
        for (var slot = 0; slot < m_lastIndex; slot++)
            if (IsHeld(slot) && !shared.IsMarked(slot)) Remove(m_slots[slot].value);
    }

    /// <summary>
    /// Toggling works because the other set has no duplicates by this comparer; a repeated element
    /// would be removed and then added again.
    /// </summary>
    private void SymmetricExceptWithUniqueHashSet(HashSet<T> other)
    {
        foreach (var element in other)
            if (!Remove(element)) AddIfNotPresent(element);
    }

    /// <summary>
    /// With 1, 2 in slots 0 and 1 and the input 2, 3, 3, the 2 is marked as leaving, 3 is added at
    /// slot 2, and the second 3 is ignored because its slot isn't below end. The result is 1, 3.
    /// </summary>
    private void SymmetricExceptWithEnumerable(IEnumerable<T> other)
    {
        var (end, words) = (m_lastIndex, MarkWords);
        var marks = 2 * words <= StackAllocThreshold ? stackalloc int[2 * words] : new int[2 * words];
        var added = new BitHelper(marks[..words]);
        var leaving = new BitHelper(marks[words..]);
        foreach (var element in other)
        {
            // A new element may reuse a freed slot below end, so the slot number alone can't tell
            // it from one held before. The added mark does, and keeps a later duplicate from
            // removing it.
            if (AddOrGetLocation(element, out var slot))
                added.MarkBit(slot);
            else if (slot < end && !added.IsMarked(slot))
                leaving.MarkBit(slot);
        }
        for (var slot = 0; slot < end; slot++)
            if (leaving.IsMarked(slot)) Remove(m_slots[slot].value);
    }

    /// <summary>Counts the elements that both have, and those that only the other collection has.</summary>
    private ElementCount CheckUniqueAndUnfoundElements(IEnumerable<T> other, bool returnIfUnfound)
    {
        var seen = new BitHelper(MarkWords <= StackAllocThreshold ? stackalloc int[MarkWords] : new int[MarkWords]);
        var (unique, unfound) = (0, 0);
        foreach (var element in other)
        {
            var slot = InternalIndexOf(element);
            if (slot == NoSlot)
            {
                // Repeated unfound elements count each time, so callers only test this number
                // against zero. After an early break the unique count is partial, but those
                // callers reject the result by the unfound count first.
                unfound++;
                if (returnIfUnfound) break;
            }
            else if (!seen.IsMarked(slot))
            {
                seen.MarkBit(slot);
                unique++;
            }
        }
        return new(unique, unfound);
    }
}
