namespace Mirad;

/// <summary>A ring buffer of the last records of one kind, each in its own file. Its start and end are saved in the stored settings.</summary>
/// <param name="pathOf">The file of a slot.</param>
/// <param name="unusedOldest">The oldest slot while nothing has been stored.</param>
public sealed class DataRing(int slots, Func<int, string> pathOf, string oldestKey, string newestKey, int unusedOldest)
{
    private int _oldest = StoredSettings.GetInt(oldestKey, unusedOldest);

    /// <summary>The slot written last; -1 for none.</summary>
    public int Newest { get; private set; } = StoredSettings.GetInt(newestKey, -1);

    /// <param name="write">Called with the path of the slot. If it returns false, the ring doesn't change.</param>
    /// <returns>Whether the record was written.</returns>
    public bool Add(Func<string, bool> write)
    {
        var slot = (Newest + 1) % slots;
        if (!write(pathOf(slot))) return false;
        Newest = slot;
        // If the next slot has a file, the ring is full and that is now the oldest.
        var next = (slot + 1) % slots;
        if (File.Exists(pathOf(next))) _oldest = next;
        Save();
        // Saved immediately, since the records would be mixed up if the position were lost.
        StoredSettings.Save();
        return true;
    }

    /// <summary>Reads all records, the oldest first. Stops at one that can't be read.</summary>
    public List<T> ReadAll<T>(Func<string, T?> read) where T : class
    {
        var all = new List<T>();
        var first = Math.Max(_oldest, 0);
        while (all.Count < slots && read(pathOf((first + all.Count) % slots)) is { } record) all.Add(record);
        if (all.Count == slots) return all;
        // The next record overwrites the unreadable one.
        Newest = first + all.Count == 0 ? -1 : (first + all.Count - 1) % slots;
        Save();
        return all;
    }

    public void Save()
    {
        StoredSettings.SetInt(oldestKey, _oldest);
        StoredSettings.SetInt(newestKey, Newest);
    }
}
