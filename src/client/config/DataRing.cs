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
        // The ring is full: the oldest record was overwritten.
        if (Newest >= 0 && slot == First) _oldest = (slot + 1) % slots;
        Newest = slot;
        Save();
        // Saved immediately, since the records would be mixed up if the position were lost.
        StoredSettings.Save();
        return true;
    }

    /// <summary>Reads all records, the oldest first. Those that are missing or can't be read are left out.</summary>
    public List<T> ReadAll<T>(Func<string, T?> read) where T : class
    {
        var filled = Enumerable.Range(0, slots).Select(i => (First + i) % slots).Where(slot => File.Exists(pathOf(slot))).ToList();
        Newest = filled.Count > 0 ? filled[^1] : -1;
        Save();
        return [.. filled.Select(slot => read(pathOf(slot))).OfType<T>()];
    }

    private int First => Math.Max(_oldest, 0);

    public void Save()
    {
        StoredSettings.SetInt(oldestKey, _oldest);
        StoredSettings.SetInt(newestKey, Newest);
    }
}
