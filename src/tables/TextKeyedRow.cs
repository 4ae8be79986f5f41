namespace Mirad;

/// <summary>A row of a table whose keys are texts, with the table itself as static members. It is loaded at its first use.</summary>
public abstract class TextKeyedRow<T> : ConfigCache where T : ConfigCache, new()
{
    private static readonly string m_fileName = typeof(T).Name[..^"Data".Length];
    private static ConfigBase? m_config;

    public static void Load()
    {
        if (m_config is null or { IsUnloaded: true }) m_config = ConfigManager.Load<T>(m_fileName);
    }

    /// <summary>Null when the table has no such row, or has no file.</summary>
    public static T? Get(string id)
    {
        Load();
        return m_config?.Get(id) as T;
    }

    /// <summary>The table's own list, repeated keys too. Null without a file.</summary>
    public static List<string>? Keys()
    {
        Load();
        return m_config?.m_stringKeys;
    }

    public static int Count => Keys()?.Count ?? 0;
}
