using System.Text;

namespace Common;

/// <summary>
/// Values of any type, by index or by name. Missing values are read as the default; writing by index extends the table.
/// Not thread-safe.
/// </summary>
public sealed partial class DataTable
{
    private Dictionary<string, Value>? m_table;

    // Null for a slot that was never written.
    private List<Value?>? m_array;

    /// <summary>Null if the slot is empty, nil or missing.</summary>
    public Value? GetValue(int index) =>
        m_array is { } slots && (uint)index < (uint)slots.Count && slots[index] is { valueType: not DataType.Nil } value ? value : null;

    /// <summary>Null for an unknown name.</summary>
    public Value? GetValue(string name) => m_table?.GetValueOrDefault(name);

    public int GetInteger(int index) => GetValue(index)?.ToInteger() ?? 0;
    public int GetInteger(string name) => GetValue(name)?.ToInteger() ?? 0;
    public double GetNumber(int index) => GetValue(index)?.ToNumber() ?? 0.0;
    public double GetNumber(string name) => GetValue(name)?.ToNumber() ?? 0.0;
    public bool GetBoolean(int index) => GetValue(index)?.ToBoolean() ?? false;
    public bool GetBoolean(string name) => GetValue(name)?.ToBoolean() ?? false;
    public string? GetString(int index) => GetValue(index) is { } value ? value.ToString() : "";
    public string? GetString(string name) => GetValue(name) is { } value ? value.ToString() : "";
    public object? GetUserData(int index) => GetValue(index)?.ToUserData();
    public object? GetUserData(string name) => GetValue(name)?.ToUserData();
    public DataTable? GetTable(int index) => GetValue(index)?.ToTable();
    public DataTable? GetTable(string name) => GetValue(name)?.ToTable();

    public T? Get<T>(int index) => GetValue(index) is { } value ? Reader<T>.invoke(value) : default;

    public T? Get<T>(string name) => GetValue(name) is { } value ? Reader<T>.invoke(value) : default;

    /// <summary>False if the value is null.</summary>
    public bool TryGet<T>(int index, out T? value)
    {
        value = Get<T>(index);
        return value is not null && GetValue(index) is not null;
    }

    /// <summary>True even if the value is null.</summary>
    public bool TryGet<T>(string name, out T? value)
    {
        value = Get<T>(name);
        return GetValue(name) is not null;
    }

    /// <summary>False for a negative index.</summary>
    public bool Set<T>(int index, T value)
    {
        if (index < 0) return false;
        var slots = m_array ??= [];
        while (slots.Count <= index) slots.Add(null);
        Writer<T>.invoke(slots[index] ??= new(), value);
        return true;
    }

    /// <inheritdoc cref="Set{T}(int, T)"/>
    public bool Add<T>(int index, T value) => Set(index, value);

    public void Set<T>(string name, T value)
    {
        if (GetValue(name) is { } present)
            Writer<T>.invoke(present, value);
        else
            Add(name, value);
    }

    /// <summary>False, and unchanged, if the name exists.</summary>
    public bool Add<T>(string name, T value)
    {
        m_table ??= [];
        if (m_table.ContainsKey(name)) return false;
        var added = new Value();
        Writer<T>.invoke(added, value);
        m_table.Add(name, added);
        return true;
    }

    /// <summary>True if there is a value of this type; nil accepts any.</summary>
    public bool Contains(int index, DataType type) => GetValue(index) is { } value && (type == DataType.Nil || value.valueType == type);

    /// <inheritdoc cref="Contains(int, DataType)"/>
    public bool Contains(string name, DataType type) =>
        GetValue(name) is { } value && (type == DataType.Nil ? value.valueType != DataType.Nil : value.valueType == type);

    /// <summary>Clears a slot; the others keep their index.</summary>
    public bool Remove(int index)
    {
        if ((uint)index >= (uint)GetArrayCount()) return false;
        m_array![index] = new();
        return true;
    }

    public bool Remove(string name) => m_table?.Remove(name) ?? false;

    /// <summary>The number of slots, including empty ones.</summary>
    public int GetArrayCount() => m_array?.Count ?? 0;

    public void ClearArray() => m_array?.Clear();

    /// <summary>Sets the capacity of the list.</summary>
    public void SetArrayCapacity(int size)
    {
        m_array ??= [];
        m_array.Capacity = m_array.Capacity < size ? size : m_array.Count;
    }

    /// <summary>Null until the first value is written by name.</summary>
    public List<string>? GetTableKeys() => m_table is null ? null : [.. m_table.Keys];

    public int GetTableCount() => m_table?.Count ?? 0;

    public void ClearTable() => m_table?.Clear();

    public void Clear()
    {
        m_array?.Clear();
        m_array?.TrimExcess();
        m_table?.Clear();
    }

    public override string ToString() => ToString(0);

    /// <summary>One line per value, indented by this many tabs.</summary>
    public string ToString(int level) => ToString(level, []);

    internal string ToString(int level, List<DataTable> parents)
    {
        // A table that contains itself would recurse endlessly.
        if (parents.Contains(this)) return "...";
        parents.Add(this);
        var text = new StringBuilder();
        foreach (var (name, value) in m_table ?? [])
            Print(name, value);
        if (m_array is { Count: > 0 } slots)
        {
            text.Append('\n');
            for (var i = 0; i < slots.Count; i++)
                if (GetValue(i) is { } value) Print($"[{i}]", value);
        }
        parents.RemoveAt(parents.Count - 1);
        return text.ToString();

        void Print(string name, Value value)
        {
            text.Append('\t', level).Append(name);
            if (value.ToTable() is { } table)
                text.Append(":\n").Append(table.ToString(level + 1, parents));
            else
                text.Append(" = ").Append(value.ToString(parents));
            text.Append('\n');
        }
    }
}
