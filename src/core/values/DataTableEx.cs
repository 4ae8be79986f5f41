using System.Text;

namespace Common;

/// <summary>
/// Like <see cref="DataTable"/>, with support for vectors, rotations and colours, and without 64-bit integers. Values are accessed by
/// index or by name; missing ones are read as the default.
/// </summary>
public sealed partial class DataTableEx
{
    private readonly Dictionary<string, Value> m_table = [];

    // Null for a slot that was never written.
    private readonly List<Value?> m_array = [];

    public Value? GetValue(string name) => m_table.GetValueOrDefault(name);
    public Value? GetValue(int index) => (uint)index < (uint)m_array.Count ? m_array[index] : null;

    public int GetInteger(string name) => GetValue(name)?.ToInteger() ?? 0;
    public int GetInteger(int index) => GetValue(index)?.ToInteger() ?? 0;
    public double GetNumber(string name) => GetValue(name)?.ToNumber() ?? 0;
    public double GetNumber(int index) => GetValue(index)?.ToNumber() ?? 0;
    public bool GetBoolean(string name) => GetValue(name)?.ToBoolean() ?? false;
    public bool GetBoolean(int index) => GetValue(index)?.ToBoolean() ?? false;
    public string? GetString(string name) => GetValue(name) is { } value ? value.ToString() : "";
    public string? GetString(int index) => GetValue(index) is { } value ? value.ToString() : "";
    public object? GetUserData(string name) => GetValue(name)?.ToUserData();
    public object? GetUserData(int index) => GetValue(index)?.ToUserData();
    public DataTableEx? GetTable(string name) => GetValue(name)?.ToTable();
    public DataTableEx? GetTable(int index) => GetValue(index)?.ToTable();

    public T? Get<T>(string name) => GetValue(name) is { } value ? Reader<T>.invoke(value) : default;
    public T? Get<T>(int index) => GetValue(index) is { } value ? Reader<T>.invoke(value) : default;

    public bool TryGet<T>(string name, out T? value)
    {
        value = Get<T>(name);
        return m_table.ContainsKey(name);
    }

    public void Set<T>(string name, T value)
    {
        if (GetValue(name) is { } present) Writer<T>.invoke(present, value);
        else Add(name, value);
    }

    /// <summary>False for a negative index.</summary>
    public bool Set<T>(int index, T value)
    {
        if (index < 0) return false;
        while (m_array.Count <= index) m_array.Add(null);
        Writer<T>.invoke(m_array[index] ??= new(), value);
        return true;
    }

    /// <summary>False, and unchanged, if the name exists.</summary>
    public bool Add<T>(string name, T value)
    {
        if (m_table.ContainsKey(name)) return false;
        var added = new Value();
        Writer<T>.invoke(added, value);
        m_table.Add(name, added);
        return true;
    }

    /// <summary>Same as <see cref="Set{T}(int, T)"/>: an existing value is replaced.</summary>
    public bool Add<T>(int index, T value) => Set(index, value);

    /// <summary>True if there is a value of this type; nil accepts any.</summary>
    public bool Contains(string name, DataType type = DataType.Nil) => Is(GetValue(name), type);

    /// <inheritdoc cref="Contains(string, DataType)"/>
    public bool Contains(int index, DataType type = DataType.Nil) => Is(GetValue(index), type);

    private static bool Is(Value? value, DataType type) =>
        value != null && (type == DataType.Nil ? value.valueType != DataType.Nil : value.valueType == type);

    public List<string> GetTableKeys() => [.. m_table.Keys];
    public int GetArrayCount() => m_array.Count;
    public int GetTableCount() => m_table.Count;
    public void ClearArray() => m_array.Clear();
    public void ClearTable() => m_table.Clear();

    public void Clear()
    {
        ClearArray();
        ClearTable();
    }

    public bool Remove(string name) => m_table.Remove(name);

    /// <summary>Clears a slot; the others keep their index.</summary>
    public bool Remove(int index)
    {
        if ((uint)index >= (uint)m_array.Count) return false;
        m_array[index] = new();
        return true;
    }

    /// <summary>One line per value; nested tables are indented by a tab.</summary>
    public override string ToString()
    {
        var text = new StringBuilder();
        Write(text, 0, []);
        return text.ToString();
    }

    private void Write(StringBuilder text, int level, List<DataTableEx> parents)
    {
        parents.Add(this);
        foreach (var (name, value) in m_table) WriteLine(text, level, parents, name, value);
        if (m_array.Count > 0) text.Append('\n');
        for (var i = 0; i < m_array.Count; i++)
        {
            if (m_array[i] is { valueType: not DataType.Nil } value) WriteLine(text, level, parents, $"[{i}]", value);
        }
        parents.Remove(this);
    }

    private static void WriteLine(StringBuilder text, int level, List<DataTableEx> parents, string name, Value value)
    {
        text.Append('\t', level).Append(name);
        // A table that contains itself would recurse endlessly.
        if (value.ToTable() is { } table && !parents.Contains(table))
        {
            text.Append(":\n");
            table.Write(text, level + 1, parents);
            text.Append('\n');
        }
        else
        {
            text.Append(" = ").Append(value).Append('\n');
        }
    }
}
