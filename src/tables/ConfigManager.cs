namespace Mirad;

/// <summary>The loaded tables by name. Main thread only.</summary>
public static class ConfigManager
{
    private static readonly Dictionary<string, ConfigBase> m_configs = [];

    /// <summary>Opens a file of the game's data, such as "GenerateData/Item.bin". Null if it doesn't exist.</summary>
    public static Func<string, Stream?> Open { get; set; } = static _ => null;

    /// <summary>Called with file and reason when a table can't be read. The game logs it and offers to repair its data.</summary>
    public static Action<string, Exception> LoadFailed { get; set; } = static (_, _) => { };

    /// <summary>Called when a table has a duplicate key, which loses a row.</summary>
    public static Action<string> DuplicateKey { get; set; } = static _ => { };

    /// <summary>Called for errors that don't prevent a table from being used.</summary>
    public static Action<string> ColumnsDiffer { get; set; } = static _ => { };

    /// <summary>
    /// Returns the table, and loads it at the first call. Null if it has no file; the next call tries again. A corrupt table has the rows before
    /// the error, or none.
    /// </summary>
    public static ConfigBase? Load<T>(string name) where T : ConfigCache, new()
    {
        if (m_configs.TryGetValue(name, out var known)) return known;
        var file = $"GenerateData/{name}.bin";
        ConfigBase? table = null;
        try
        {
            if (TableFile.Read(Open, name, ref file) is not { } bytes) return null;
            // Registered before loading, so that a table with an error is unloaded like all others.
            m_configs.Add(name, table = new(bytes));
            table.Load<T>(TableCatalog.Find(name)?.Columns ?? [], key => DuplicateKey($"the config have the same key = {key}"));
            if (TableCatalog.Difference(name, table) is { } difference) ColumnsDiffer(difference);
        }
        catch (Exception failure) when (failure is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            LoadFailed(file, failure);
            // Reported once: the game asks the player what to do, and some tables are read in every frame.
            if (table == null) m_configs.Add(name, table = new([]));
        }
        return table;
    }

    public static ConfigBase? LoadConfig(string name) => Load<ConfigCache>(name);

    public static ConfigBase? GetConfig(string name) => m_configs.GetValueOrDefault(name);

    /// <summary>Clears all cached strings and lists when memory runs low.</summary>
    public static void UnloadCachedFieldData()
    {
        foreach (var table in m_configs.Values) table.ReleaseCachedFieldData();
    }

    /// <summary>Unloads all tables. Their row classes load them again at the next access.</summary>
    public static void UnLoad()
    {
        foreach (var name in m_configs.Keys.ToList()) UnLoad(name);
    }

    public static void UnLoad(string name)
    {
        if (m_configs.Remove(name, out var table)) table.Dispose();
    }
}
