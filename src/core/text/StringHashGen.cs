namespace Common;

/// <summary>Assigns a unique small number to each string. Not thread-safe.</summary>
public sealed class StringHashGen(uint mask, StringHashGen.HashString? hasher = null)
{
    public delegate uint HashString(string s);

    private readonly HashSet<uint> m_hashBank = [];
    private readonly Dictionary<string, uint> m_hashStrBank = [];
    private readonly HashString m_hasher = hasher ?? DefaultHashString;

    /// <summary>The largest number: a power of two minus 1.</summary>
    public uint mask { get; set; } = mask;

    /// <summary>False if all numbers are in use.</summary>
    public bool GetValue(string s, out uint value)
    {
        if (m_hashStrBank.TryGetValue(s, out value)) return true;
        if (m_hashBank.Count >= mask) return false;
        value = m_hasher(s) & mask;
        while (!m_hashBank.Add(value)) value = (value + 1) & mask;
        m_hashStrBank.Add(s, value);
        return true;
    }

    public void ReserveValue(string key, uint value)
    {
        m_hashBank.Add(value);
        m_hashStrBank[key] = value;
    }

    /// <summary>Data files contain these hashes, so the formula can't change.</summary>
    public static uint DefaultHashString(string s)
    {
        var hash = 0u;
        foreach (var letter in s) hash = (hash + letter * 193951u) * 399283u;
        return hash;
    }
}
