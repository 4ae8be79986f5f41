using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.CompilerServices;
using Mirad.Schemas;

namespace Mirad;

/// <summary>
/// A loaded table: its bytes and the offsets of each row. Numbers are decoded per column at the first access; strings and lists
/// one by one. Both are cached until memory runs low.
/// </summary>
public sealed class ConfigBase : IDisposable
{
    private readonly byte[] m_buff;
    private readonly ConfigBinaryReader m_reader;
    private readonly Dictionary<string, int> m_typeName = [];
    private readonly Dictionary<int, ConfigCache> m_intConfigs = [];
    private readonly Dictionary<string, ConfigCache> m_stringConfigs = [];
    private ColumnLocation[] _locations = [];
    private Segment[] _segments = [];
    private int[] _starts = [];      // per row, the offset of each segment
    private int _rows;               // the number of complete rows
    private Array?[] _cache = [];    // by column, then by row: numbers of the column's type, or strings and lists

    /// <summary>The location of a column: its offset from the start of one of the row's segments.</summary>
    private readonly record struct ColumnLocation(ColumnType Type, int Segment, int Offset);

    /// <summary>Part of a row: columns of fixed size, followed by one of variable size.</summary>
    private readonly record struct Segment(int FixedSize, ColumnType Last);

    public ConfigBase(byte[] buffer)
    {
        m_buff = buffer;
        m_reader = new(buffer);
    }

    /// <summary>A table in several pieces with a total size of <paramref name="length"/> bytes.</summary>
    public ConfigBase(byte[] buff, int length, byte[][] childBuff) : this(Concatenate(length, [buff, .. childBuff])) { }

    private static byte[] Concatenate(int length, byte[][] pieces)
    {
        var all = new byte[length];
        using var target = new MemoryStream(all);
        foreach (var piece in pieces) target.Write(piece);
        return all;
    }

    /// <summary>The keys in file order, including duplicates; null if the keys are strings.</summary>
    public List<int>? m_intKeys;

    /// <summary>The keys in file order, including duplicates; null if the keys are integers.</summary>
    public List<string>? m_stringKeys;

    public bool m_isIntKey { get; private set; } = true;

    /// <summary>The names and types of the columns, in file order.</summary>
    public IEnumerable<(string Name, ColumnType Type)> Columns => m_typeName.Select(column => (column.Key, _locations[column.Value].Type));

    /// <summary>True after the table was removed from the registry; its row class then loads it again.</summary>
    public bool IsUnloaded { get; private set; }

    public ConfigCache? Get(int id) => m_intConfigs.GetValueOrDefault(id);

    public ConfigCache? Get(string key) => m_stringConfigs.GetValueOrDefault(key);

    /// <summary>The column's index, or -1.</summary>
    public int GetIndex(string column) => m_typeName.GetValueOrDefault(column, -1);

    public ColumnType TypeOf(int column) => LocationOf(column).Type;

    /// <summary>Clears the cached strings and lists. The next access decodes them again.</summary>
    public void ReleaseCachedFieldData() => Array.Clear(_cache);

    /// <summary>Removes all rows. Row objects still in use keep their values.</summary>
    public void Dispose()
    {
        IsUnloaded = true;
        m_intConfigs.Clear();
        m_stringConfigs.Clear();
        (m_intKeys, m_stringKeys) = (null, null);
        ReleaseCachedFieldData();
    }

    /// <summary>Finds the rows. Throws if the file is truncated or corrupt; the rows before the error remain.</summary>
    /// <param name="known">The columns that the program reads by index. A file of another version may have them elsewhere, or not at all.</param>
    /// <param name="duplicate">Called for each duplicate key.</param>
    public void Load<T>(IReadOnlyList<TableColumn> known, Action<string> duplicate) where T : ConfigCache, new()
    {
        LoadType(known);
        int rows = m_reader.ReadUInt16();
        // Each row has at least a key, so a corrupt count can't allocate more than the file's size allows.
        var maxRows = Math.Min(rows, (m_buff.Length - m_reader.Current) / 2);
        _starts = new int[maxRows * _segments.Length];
        if (m_isIntKey) m_intConfigs.EnsureCapacity(maxRows);
        else m_stringConfigs.EnsureCapacity(maxRows);
        if (m_isIntKey) LoadIntData<T>(rows, duplicate);
        else LoadStringData<T>(rows, duplicate);
    }

    private void LoadIntData<T>(int rows, Action<string> duplicate) where T : ConfigCache, new()
    {
        while (_rows < rows)
        {
            var key = m_reader.ReadInt32();
            var row = NextRow<T>();
            m_intKeys!.Add(key);
            if (!m_intConfigs.TryAdd(key, row)) duplicate(key.ToString());
        }
    }

    private void LoadStringData<T>(int rows, Action<string> duplicate) where T : ConfigCache, new()
    {
        while (_rows < rows)
        {
            var key = m_reader.ReadString();
            var row = NextRow<T>();
            m_stringKeys!.Add(key);
            if (!m_stringConfigs.TryAdd(key, row)) duplicate(key);
        }
    }

    private T NextRow<T>() where T : ConfigCache, new()
    {
        FindSegments(_rows);
        var row = new T();
        row.SetBase(this, _cache, _rows++);
        return row;
    }

    private void LoadType(IReadOnlyList<TableColumn> known)
    {
        m_isIntKey = m_reader.ReadInt16() == 0;
        if (m_isIntKey) m_intKeys = [];
        else m_stringKeys = [];

        int columns = m_reader.ReadInt16();
        if (columns < 0) throw new InvalidDataException($"The table has {columns} columns.");
        var indices = known.Index().ToDictionary(column => column.Item.Name, column => column.Index);
        var locations = new List<ColumnLocation>(new ColumnLocation[known.Count]);
        var segments = new List<Segment>();
        var offset = 0;
        for (var i = 0; i < columns; i++)
        {
            var type = (ColumnType)m_reader.ReadInt16();
            var name = m_reader.ReadString();
            if (!indices.TryGetValue(name, out var index))
            {
                index = locations.Count;
                locations.Add(default);
            }
            if (!m_typeName.TryAdd(name, index)) throw new InvalidDataException($"The column \"{name}\" exists twice.");
            locations[index] = new(type, segments.Count, offset);
            if (FixedSize(type) is var size and >= 0)
            {
                offset += size;
                continue;
            }
            segments.Add(new(offset, type));
            offset = 0;
        }
        if (offset > 0 || segments.Count == 0) segments.Add(new(offset, 0));
        _locations = [.. locations];
        _segments = [.. segments];
        _cache = new Array?[locations.Count];
    }

    private void FindSegments(int row)
    {
        var at = m_reader.Current;
        var start = row * _segments.Length;
        foreach (var segment in _segments)
        {
            _starts[start++] = at;
            at += segment.FixedSize;
            if (segment.Last != 0) at = EndOffset(segment.Last, at);
        }
        if (at > m_buff.Length)
            throw new EndOfStreamException($"Row {row + 1} ends at {at}, but the table ends at {m_buff.Length}.");
        m_reader.Current = at;
    }

    /// <summary>The offset after a string or list.</summary>
    private int EndOffset(ColumnType type, int at)
    {
        if (type is ColumnType.Ascii or ColumnType.Utf8) return at + 2 + 2 * CountAt(at);
        int count = CountAt(at);
        at += 2;
        if (count is 0 or > short.MaxValue) return at;
        switch (type)
        {
            case ColumnType.AsciiList or ColumnType.Utf8List:
                while (count-- > 0) at += 2 + 2 * CountAt(at);
                return at;
            case ColumnType.TextLists:
                while (count-- > 0)
                {
                    var texts = CountAt(at);
                    for (at += 2; texts > 0; texts--) at += 2 + 2 * CountAt(at);
                }
                return at;
            case ColumnType.I8List or ColumnType.I16List or ColumnType.I32List or ColumnType.F32List or ColumnType.U32List or ColumnType.U64List:
                return at + count * ElementSize(type);
            default:
                var size = ElementSize(type);
                while (count-- > 0)
                {
                    var inner = CountAt(at);
                    if (inner > short.MaxValue)
                        throw new InvalidDataException($"An inner list at {at} has a count below zero.");
                    at += 2 + inner * size;
                }
                return at;
        }
    }

    private ushort CountAt(int at) => at + 2 <= m_buff.Length
        ? BinaryPrimitives.ReadUInt16LittleEndian(m_buff.AsSpan(at))
        : throw new EndOfStreamException($"A count is expected at {at}, but the table ends at {m_buff.Length}.");

    /// <summary>-1 if it depends on the value. Unknown types have size 0.</summary>
    private static int FixedSize(ColumnType type) => type switch
    {
        ColumnType.I8 => 1,
        ColumnType.Flag or ColumnType.I16 => 2,
        ColumnType.I32 or ColumnType.U32 or ColumnType.F32 => 4,
        ColumnType.U64 => 8,
        >= ColumnType.Ascii and <= ColumnType.Utf8List => -1,
        _ => 0,
    };

    private static int ElementSize(ColumnType type) => type switch
    {
        ColumnType.I8List or ColumnType.I8Lists => 1,
        ColumnType.I16List or ColumnType.I16Lists => 2,
        ColumnType.U64List or ColumnType.U64Lists => 8,
        _ => 4,
    };

    private ref readonly ColumnLocation LocationOf(int column)
    {
        if ((uint)column >= (uint)_locations.Length)
            throw new ArgumentOutOfRangeException(nameof(column), column, $"This table has {_locations.Length} columns.");
        return ref _locations[column];
    }

    /// <summary>Decodes and caches the number's column. Numbers of another type in the file are converted, anything else is 0.</summary>
    internal T Decode<T>(int row, int column, ColumnType type) where T : unmanaged, INumberBase<T>
    {
        ref readonly var location = ref LocationOf(column);
        if (location.Type != type) return Converted<T>(location.Type, AddressOf(row, location));
        var values = new T[_rows];
        for (var i = 0; i < values.Length; i++) values[i] = Unsafe.ReadUnaligned<T>(ref m_buff[AddressOf(i, location)]);
        _cache[column] = values;
        return values[row];
    }

    private int AddressOf(int row, in ColumnLocation location) => _starts[row * _segments.Length + location.Segment] + location.Offset;

    private T Converted<T>(ColumnType type, int at) where T : INumberBase<T> => type switch
    {
        ColumnType.Flag or ColumnType.I8 => T.CreateTruncating((sbyte)m_buff[at]),
        ColumnType.I16 => T.CreateTruncating(BitConverter.ToInt16(m_buff, at)),
        ColumnType.I32 => T.CreateTruncating(BitConverter.ToInt32(m_buff, at)),
        ColumnType.U32 => T.CreateTruncating(BitConverter.ToUInt32(m_buff, at)),
        ColumnType.F32 => T.CreateTruncating(BitConverter.ToSingle(m_buff, at)),
        ColumnType.U64 => T.CreateTruncating(BitConverter.ToUInt64(m_buff, at)),
        _ => T.Zero,
    };

    /// <summary>Decodes and caches a string or list. Null for an absent list.</summary>
    internal object? DecodeObject(int row, int column)
    {
        ref readonly var location = ref LocationOf(column);
        if (FixedSize(location.Type) >= 0) return null;
        m_reader.Current = AddressOf(row, location);
        object? value = location.Type switch
        {
            ColumnType.Ascii => m_reader.ReadString(),
            ColumnType.Utf8 => m_reader.ReadUTFString(),
            ColumnType.I8List => m_reader.ReadByteList(),
            ColumnType.I16List => m_reader.ReadShortList(),
            ColumnType.I32List => m_reader.ReadIntList(),
            ColumnType.U32List => m_reader.ReadUIntList(),
            ColumnType.F32List => m_reader.ReadFloatList(),
            ColumnType.U64List => m_reader.ReadUInt64List(),
            ColumnType.AsciiList => m_reader.ReadStringList(),
            ColumnType.Utf8List => m_reader.ReadUTFStringList(),
            ColumnType.I8Lists => m_reader.ReadByteListList(),
            ColumnType.I16Lists => m_reader.ReadShortListList(),
            ColumnType.I32Lists => m_reader.ReadIntListList(),
            ColumnType.U32Lists => m_reader.ReadUIntListList(),
            ColumnType.F32Lists => m_reader.ReadFloatListList(),
            ColumnType.U64Lists => m_reader.ReadUInt64ListList(),
            _ => m_reader.ReadUTFStringListList(),
        };
        ((object?[])(_cache[column] ??= new object?[_rows]))[row] = value;
        return value;
    }
}
