namespace Mirad;

/// <summary>The loaded tables by name. Main thread only.</summary>
public static class ConfigManager
{
    private static readonly Dictionary<string, ConfigBase> m_configs = [];

    /// <summary>Opens a file by its place in the game's data, such as "GenerateData/Item.bin". Null when it isn't there.</summary>
    public static Func<string, Stream?> Open { get; set; } = static _ => null;

    /// <summary>A table could not be read: its file and why. The game logs it and offers to repair its data.</summary>
    public static Action<string, Exception> Broken { get; set; } = static (_, _) => { };

    /// <summary>A table has a key twice, and so has lost a row.</summary>
    public static Action<string> Repeated { get; set; } = static _ => { };

    /// <summary>Something is wrong with a table that can be used all the same.</summary>
    public static Action<string> Odd { get; set; } = static _ => { };

    /// <summary>
    /// The table, from its files at the first call. Null when it has none; the next call looks again. A broken table gives the rows before
    /// the broken place.
    /// </summary>
    public static ConfigBase? Load<T>(string name) where T : ConfigCache, new()
    {
        if (m_configs.TryGetValue(name, out var known)) return known;
        var file = $"GenerateData/{name}.bin";
        ConfigBase? table = null;
        try
        {
            if (TableFile.Read(Open, name, ref file) is not { } bytes) return null;
            // Known from the start, so that a table that breaks off is dropped with the others.
            m_configs.Add(name, table = new(bytes));
            table.Load<T>(key => Repeated($"the config have the same key = {key}"));
            if (TableCatalog.Difference(name, table) is { } difference) Odd(difference);
        }
        catch (Exception failure) when (failure is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Broken(file, failure);
        }
        return table;
    }

    public static ConfigBase? LoadConfig(string name) => Load<ConfigCache>(name);

    public static ConfigBase? GetConfig(string name) => m_configs.GetValueOrDefault(name);

    /// <summary>Forgets the texts and lists that were read so far, when memory is short.</summary>
    public static void UnloadCachedFieldData()
    {
        foreach (var table in m_configs.Values) table.ReleaseCachedFieldData();
    }

    /// <summary>Drops all tables. Their row classes load them anew at the next use.</summary>
    public static void UnLoad()
    {
        foreach (var name in m_configs.Keys.ToList()) UnLoad(name);
    }

    public static void UnLoad(string name)
    {
        if (m_configs.Remove(name, out var table)) table.Dispose();
    }
}
