/*
 * Gives typed access to one row without holding its values: a row is only its index, its table and
 * the table's array of cached columns. Getters by index end in Number or Object, which look in
 * that array first and otherwise let ConfigBase decode the field and fill the array. Getters by
 * name look up the index and call the getter by index. Get<T> picks one of the getters by its
 * return type. SetBase has to run before any of them, since the fields are null until then.
 */
using System.Collections;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Mirad.Schemas;

namespace Mirad;

/// <summary>
/// A row of a table. Columns are accessed by their index in the schema or by name. A missing column, or a value of a different
/// type, is read as 0, the empty string or null.
/// </summary>
public class ConfigCache
{
    /// <summary>
    /// Keeps the table and its bytes in memory for as long as the row is referenced, so fields can
    /// still be decoded after the table is disposed.
    /// </summary>
    private ConfigBase m_base = null!;
    private Array?[] _cache = null!; // the table's, copied here to save an indirection
    /// <summary>
    /// The zero-based position in the file, which is also the index into each cached column. Rows
    /// with duplicate keys have their own.
    /// </summary>
    private int _row;

    /// <summary>
    /// ConfigBase.NextRow calls this right after creating the row, because the new() constraint
    /// allows no constructor arguments. The cache must be the table's own array: columns are filled
    /// and cleared in place, so all rows see the change. Replacing the array later would leave the
    /// rows with the old one.
    /// </summary>
    internal void SetBase(ConfigBase table, Array?[] cache, int row)
    {
        m_base = table;
        _cache = cache;
        _row = row;
    }

    public ConfigBase Table => m_base;

    /// <summary>Reads the column as type T.</summary>
    public T Get<T>(int index) => ConfigReader<T>.invoke(this, index);

    /// <summary>Clears this row's cached strings and lists. The next access decodes them again.</summary>
    public void ReleaseTable()
    {
        foreach (var column in _cache)
        {
            // Strings and lists are stored in object arrays. An array of numbers, such as int[],
            // doesn't match this pattern and stays cached for the whole column.
            if (column is object?[] values) values[_row] = null;
        }
    }

    /// <summary>
    /// A Flag takes two bytes in the file, but only the first is read; any value other than 0 is
    /// true.
    /// </summary>
    public bool GetBool(int index) => Number<sbyte>(index, ColumnType.Flag) != 0;
    /// <summary>
    /// If the file has another number type, the value is truncated to the low bits: 300 in an I32
    /// column is read as 44.
    /// </summary>
    public sbyte GetByte(int index) => Number<sbyte>(index, ColumnType.I8);
    public short GetShort(int index) => Number<short>(index, ColumnType.I16);
    public int GetInt(int index) => Number<int>(index, ColumnType.I32);
    public uint GetUint(int index) => Number<uint>(index, ColumnType.U32);
    public float GetFloat(int index) => Number<float>(index, ColumnType.F32);
    public ulong GetUInt64(int index) => Number<ulong>(index, ColumnType.U64);

    /// <summary>
    /// Never null: a number column or a list fails the cast and gives the empty string.
    /// </summary>
    public string GetString(int index) => Object(index) as string ?? "";
    /// <summary>
    /// The column's type in the file decides between ASCII and UTF-8, not the getter, so both names
    /// give the same result.
    /// </summary>
    public string GetUTFString(int index) => GetString(index);

    /// <summary>A list or a list of lists, with elements of any type.</summary>
    public IList? GetList(int index) => Object(index) as IList;

    /// <summary>
    /// Elements aren't converted as single numbers are: a column of List&lt;int&gt; read as
    /// List&lt;uint&gt; gives null. The list returned is the cached instance, so a change to it is
    /// seen by later readers until the cache is released.
    /// </summary>
    public List<sbyte>? GetSingleByte(int index) => Object(index) as List<sbyte>;
    public List<short>? GetSingleShort(int index) => Object(index) as List<short>;
    public List<int>? GetSingleInt(int index) => Object(index) as List<int>;
    public List<uint>? GetSingleUInt(int index) => Object(index) as List<uint>;
    public List<float>? GetSingleFloat(int index) => Object(index) as List<float>;
    public List<ulong>? GetSingleUInt64(int index) => Object(index) as List<ulong>;
    public List<string>? GetSingleString(int index) => Object(index) as List<string>;
    public List<string>? GetSingleStringUTF(int index) => GetSingleString(index);

    /// <summary>
    /// Null stands for an empty or absent outer list, while empty inner lists are kept as empty
    /// ones.
    /// </summary>
    public List<List<sbyte>>? GetMutilByte(int index) => Object(index) as List<List<sbyte>>;
    public List<List<short>>? GetMutilShort(int index) => Object(index) as List<List<short>>;
    public List<List<int>>? GetMutilInt(int index) => Object(index) as List<List<int>>;
    public List<List<uint>>? GetMutilUInt(int index) => Object(index) as List<List<uint>>;
    public List<List<float>>? GetMutilFloat(int index) => Object(index) as List<List<float>>;
    public List<List<ulong>>? GetMutilUInt64(int index) => Object(index) as List<List<ulong>>;
    public List<List<string>>? GetMutilString(int index) => Object(index) as List<List<string>>;
    public List<List<string>>? GetMutilUTFString(int index) => GetMutilString(index);

    /// <summary>
    /// An unknown name has the index -1 and stops here. Passing -1 to the getter by index would
    /// throw instead. Names are case-sensitive, and each call costs a dictionary lookup.
    /// </summary>
    public bool GetBool(string param) => GetIndex(param) is >= 0 and var index && GetBool(index);
    public sbyte GetByte(string param) => GetIndex(param) is >= 0 and var index ? GetByte(index) : default;
    public short GetShort(string param) => GetIndex(param) is >= 0 and var index ? GetShort(index) : default;
    public int GetInt(string param) => GetIndex(param) is >= 0 and var index ? GetInt(index) : 0;
    public uint GetUint(string param) => GetIndex(param) is >= 0 and var index ? GetUint(index) : 0;
    public float GetFloat(string param) => GetIndex(param) is >= 0 and var index ? GetFloat(index) : 0;
    public ulong GetUInt64(string param) => GetIndex(param) is >= 0 and var index ? GetUInt64(index) : 0;

    public string GetString(string param) => GetIndex(param) is >= 0 and var index ? GetString(index) : "";
    public string GetUTFString(string param) => GetString(param);

    /// <summary>
    /// Null can mean an unknown name, another type or an empty list; callers can't tell them apart.
    /// </summary>
    public List<sbyte>? GetSingleByte(string param) => GetIndex(param) is >= 0 and var index ? GetSingleByte(index) : null;
    public List<short>? GetSingleShort(string param) => GetIndex(param) is >= 0 and var index ? GetSingleShort(index) : null;
    public List<int>? GetSingleInt(string param) => GetIndex(param) is >= 0 and var index ? GetSingleInt(index) : null;
    public List<uint>? GetSingleUInt(string param) => GetIndex(param) is >= 0 and var index ? GetSingleUInt(index) : null;
    public List<float>? GetSingleFloat(string param) => GetIndex(param) is >= 0 and var index ? GetSingleFloat(index) : null;
    public List<ulong>? GetSingleUInt64(string param) => GetIndex(param) is >= 0 and var index ? GetSingleUInt64(index) : null;
    public List<string>? GetSingleString(string param) => GetIndex(param) is >= 0 and var index ? GetSingleString(index) : null;
    public List<string>? GetSingleStringUTF(string param) => GetSingleString(param);

    public List<List<sbyte>>? GetMutilByte(string param) => GetIndex(param) is >= 0 and var index ? GetMutilByte(index) : null;
    public List<List<short>>? GetMutilShort(string param) => GetIndex(param) is >= 0 and var index ? GetMutilShort(index) : null;
    public List<List<int>>? GetMutilInt(string param) => GetIndex(param) is >= 0 and var index ? GetMutilInt(index) : null;
    public List<List<uint>>? GetMutilUInt(string param) => GetIndex(param) is >= 0 and var index ? GetMutilUInt(index) : null;
    public List<List<float>>? GetMutilFloat(string param) => GetIndex(param) is >= 0 and var index ? GetMutilFloat(index) : null;
    public List<List<ulong>>? GetMutilUInt64(string param) => GetIndex(param) is >= 0 and var index ? GetMutilUInt64(index) : null;
    public List<List<string>>? GetMutilString(string param) => GetIndex(param) is >= 0 and var index ? GetMutilString(index) : null;
    public List<List<string>>? GetMutilUTFString(string param) => GetMutilString(param);

    // A cached column has an entry for every row, so no bounds check is needed.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private T Number<T>(int column, ColumnType type) where T : unmanaged, INumberBase<T>
    {
        var cache = _cache;
        // As uint, a negative column is larger than any length, so one comparison covers both
        // ends; Decode then throws for it. The type test fails for a column not decoded yet or of
        // another type. Only the first case fills the cache, so converted numbers are decoded at
        // each access. At run time an int[] also passes as uint[], and reading its bits gives what
        // the conversion would: -1 becomes 4294967295.
        return (uint)column < (uint)cache.Length && cache[column] is T[] values
            ? Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(values), _row)
            : m_base.Decode<T>(_row, column, type);
    }

    /// <summary>
    /// A null entry means not decoded yet or an absent list, so an absent list is decoded again at
    /// each access. Unlike numbers, only this row's entry is filled, not the whole column. Decoding
    /// moves the reader that the table's rows share.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private object? Object(int column) =>
        (uint)column < (uint)_cache.Length && _cache[column] is object?[] values && values[_row] is { } value
            ? value
            : m_base.DecodeObject(_row, column);

    private int GetIndex(string param) => m_base.GetIndex(param);

    /// <summary>The getter for columns of type T.</summary>
    private static class ConfigReader<T>
    {
        /// <summary>
        /// Runs once per type T, so later calls of Get&lt;T&gt; cost only a delegate call. The
        /// return type is compared because a delegate returning string also counts as one returning
        /// object.
        /// </summary>
        private static readonly Func<ConfigCache, int, T>? _invoke = Getters().OfType<Func<ConfigCache, int, T>>()
            .FirstOrDefault(getter => getter.Method.ReturnType == typeof(T));

        /// <summary>
        /// Reached for types such as double or object, which no getter returns exactly.
        /// </summary>
        public static Func<ConfigCache, int, T> invoke => _invoke ?? throw new NotSupportedException($"No column is of the type {typeof(T)}.");
    }

    /// <summary>
    /// Each lambda has the natural type Func&lt;ConfigCache, int, TResult&gt;, which the search
    /// relies on. GetUTFString and the like would add nothing, since the first getter with a given
    /// return type wins.
    /// </summary>
    private static Delegate[] Getters() =>
    [
        (ConfigCache row, int index) => row.GetBool(index),
        (ConfigCache row, int index) => row.GetByte(index),
        (ConfigCache row, int index) => row.GetShort(index),
        (ConfigCache row, int index) => row.GetInt(index),
        (ConfigCache row, int index) => row.GetUint(index),
        (ConfigCache row, int index) => row.GetFloat(index),
        (ConfigCache row, int index) => row.GetUInt64(index),
        (ConfigCache row, int index) => row.GetString(index),
        (ConfigCache row, int index) => row.GetSingleByte(index),
        (ConfigCache row, int index) => row.GetSingleShort(index),
        (ConfigCache row, int index) => row.GetSingleInt(index),
        (ConfigCache row, int index) => row.GetSingleUInt(index),
        (ConfigCache row, int index) => row.GetSingleFloat(index),
        (ConfigCache row, int index) => row.GetSingleUInt64(index),
        (ConfigCache row, int index) => row.GetSingleString(index),
        (ConfigCache row, int index) => row.GetMutilByte(index),
        (ConfigCache row, int index) => row.GetMutilShort(index),
        (ConfigCache row, int index) => row.GetMutilInt(index),
        (ConfigCache row, int index) => row.GetMutilUInt(index),
        (ConfigCache row, int index) => row.GetMutilFloat(index),
        (ConfigCache row, int index) => row.GetMutilUInt64(index),
        (ConfigCache row, int index) => row.GetMutilString(index),
    ];
}
