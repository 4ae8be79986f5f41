namespace Mirad;

/// <summary>A row of a table with integer keys. The table's functions are static members; it is loaded at the first access.</summary>
public abstract class IntKeyedRow<T> : ConfigCache where T : ConfigCache, new()
{
    private static readonly string m_fileName = typeof(T).Name[..^"Data".Length];
    private static ConfigBase? m_config;

    public static void Load()
    {
        if (m_config is null or { IsUnloaded: true }) m_config = ConfigManager.Load<T>(m_fileName);
    }

    /// <summary>Null if the table has no such row, or no file.</summary>
    public static T? Get(int id)
    {
        Load();
        return m_config?.Get(id) as T;
    }

    /// <summary>All keys, including duplicates. Null without a file.</summary>
    public static List<int>? Keys()
    {
        Load();
        return m_config?.m_intKeys;
    }

    public static int Count => Keys()?.Count ?? 0;
}
