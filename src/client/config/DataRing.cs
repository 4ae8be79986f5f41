using System.Text;
using Common;

namespace Mirad;

/// <summary>The last 50 records of one kind, each in a file of its own. Where the ring begins and ends stands in the stored settings.</summary>
public sealed class DataRing
{
    public const int Slots = 50;

    private readonly string _folder;
    private readonly string _name;
    private readonly string _oldestKey;
    private readonly string _newestKey;
    private int _oldest;

    /// <param name="name">Of the files, before the number of the slot.</param>
    /// <param name="unusedOldest">The oldest slot as long as nothing was stored.</param>
    public DataRing(string folder, string name, string oldestKey, string newestKey, int unusedOldest)
    {
        _folder = folder;
        _name = name;
        _oldestKey = oldestKey;
        _newestKey = newestKey;
        FileUtils.CreateDirectory(folder);
        _oldest = StoredSettings.GetInt(oldestKey, unusedOldest);
        Newest = StoredSettings.GetInt(newestKey, -1);
    }

    /// <summary>The slot written last, -1 while there is none.</summary>
    public int Newest { get; private set; }

    public string PathOf(int slot) => $"{_folder}{_name}{slot}.data";

    public void Add(Action<BinaryWriter> write)
    {
        Newest = (Newest + 1) % Slots;
        // A file in the next slot means that the ring is full.
        var next = (Newest + 1) % Slots;
        if (File.Exists(PathOf(next))) _oldest = next;
        using (var writer = new BinaryWriter(File.Create(PathOf(Newest)), Encoding.UTF8)) write(writer);
        StoredSettings.SetInt(_oldestKey, _oldest);
        StoredSettings.SetInt(_newestKey, Newest);
    }

    /// <summary>What the reader makes of each record, the oldest first. It ends at a record that cannot be read.</summary>
    public List<T> ReadAll<T>(Func<string, T?> read) where T : class
    {
        var all = new List<T>();
        var first = Math.Max(_oldest, 0);
        while (all.Count < Slots && read(PathOf((first + all.Count) % Slots)) is { } record) all.Add(record);
        if (all.Count < Slots)
        {
            Newest = all.Count == 0 ? -1 : (first + all.Count - 1) % Slots;
            StoredSettings.SetInt(_newestKey, Newest);
        }
        return all;
    }
}
