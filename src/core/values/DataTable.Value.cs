/*
 * Stores one value of any supported type: plain data in an overlapped struct, references in obj.
 * Set replaces both fields together, so the type tells which of them holds the data, and the
 * conversions check it before they read either. The table's Writer delegates end in Set or
 * SetUserData, its Reader delegates in the To methods. Numbers are parsed and printed with the
 * invariant culture, so the decimal point is a dot whatever the machine's settings.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Common;

public sealed partial class DataTable
{
    /// <summary>
    /// Nil must stay first: a new Value has a zeroed struct, and type 0 has to mean that nothing
    /// was set.
    /// </summary>
    public enum DataType { Nil, UserData, Bool, Integer, Int64, Double, String, Table }

    /// <summary>
    /// A variant: a value with its type, which can be converted to all others. Writing changes it in place.
    /// Conversions never fail: anything that isn't a number is 0, or false.
    /// </summary>
    public sealed class Value
    {
        /// <summary>
        /// The payloads share the bytes from offset 8, so only the one named by type may be read;
        /// another would reinterpret its bits. The runtime forbids a reference to overlap plain
        /// data, which is why strings, tables and user objects are held in obj.
        /// </summary>
        [StructLayout(LayoutKind.Explicit)]
        private struct __Value
        {
            [FieldOffset(0)] public DataType type;
            [FieldOffset(8)] public bool bVal;
            [FieldOffset(8)] public int iVal;
            [FieldOffset(8)] public long iVal64;
            [FieldOffset(8)] public double dVal;
        }

        private __Value _val;
        private object? obj;

        public Value() { }
        public Value(bool value) => Set(value);
        public Value(int value) => Set(value);
        public Value(long value) => Set(value);
        public Value(double value) => Set(value);
        /// <summary>
        /// A null string becomes empty here, whereas Set keeps the null and ToString then returns
        /// it.
        /// </summary>
        public Value(string? value) => Set(value ?? "");
        public Value(DataTable? value) => Set(value);

        public DataType valueType => _val.type;

        /// <summary>
        /// Text is true only if it reads "true", in any case: "1" is false although the Integer 1
        /// is true.
        /// </summary>
        public bool ToBoolean() => _val.type switch
        {
            DataType.Bool => _val.bVal,
            DataType.Integer => _val.iVal != 0,
            DataType.Int64 => _val.iVal64 != 0,
            DataType.Double => _val.dVal != 0.0,
            DataType.String => bool.TryParse((string?)obj, out var value) && value,
            _ => false,
        };

        /// <summary>
        /// Text must be a whole number in the range of int: "12" gives 12, but "1.5" and
        /// "3000000000" give 0. A double loses its fraction, so 2.9 gives 2. Unchecked, an Int64
        /// keeps its low 32 bits: 4294967297 gives 1.
        /// </summary>
        public int ToInteger() => _val.type switch
        {
            DataType.Bool => _val.bVal ? 1 : 0,
            DataType.Integer => _val.iVal,
            DataType.Int64 => (int)_val.iVal64,
            DataType.Double => (int)_val.dVal,
            DataType.String => int.TryParse((string?)obj, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : 0,
            _ => 0,
        };

        /// <summary>
        /// Int64, Double and String are handled here because a detour through int would cut large
        /// numbers; what remains fits in an int.
        /// </summary>
        public long ToInt64() => _val.type switch
        {
            DataType.Int64 => _val.iVal64,
            DataType.Double => (long)_val.dVal,
            DataType.String => long.TryParse((string?)obj, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : 0,
            _ => ToInteger(),
        };

        /// <summary>
        /// AllowThousands makes "1,234" read as 1234, while ToInteger gives 0 for it. An Int64
        /// beyond 2^53 may be rounded.
        /// </summary>
        public double ToNumber() => _val.type switch
        {
            DataType.Int64 => _val.iVal64,
            DataType.Double => _val.dVal,
            DataType.String => double.TryParse((string?)obj, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture,
                out var value) ? value : 0.0,
            _ => ToInteger(),
        };

        /// <summary>Null only for a null string.</summary>
        // Character names are read this way in every frame, so a string is returned without allocating.
        public override string? ToString() => _val.type == DataType.String ? (string?)obj : ToString([]);

        public DataTable? ToTable() => _val.type == DataType.Table ? (DataTable?)obj : null;

        public object? ToUserData() => _val.type == DataType.UserData ? obj : null;

        public void Get(out bool value) => value = ToBoolean();
        public void Get(out int value) => value = ToInteger();
        public void Get(out long value) => value = ToInt64();
        public void Get(out double value) => value = ToNumber();
        public void Get(out float value) => value = (float)ToNumber();
        public void Get(out string? value) => value = ToString();
        public void Get(out DataTable? value) => value = ToTable();

        /// <summary>
        /// The new struct zeroes the unused payload bytes, and the null releases a string, table or
        /// object held before.
        /// </summary>
        public void Set(bool value) => (_val, obj) = (new() { type = DataType.Bool, bVal = value }, null);
        public void Set(int value) => (_val, obj) = (new() { type = DataType.Integer, iVal = value }, null);
        public void Set(long value) => (_val, obj) = (new() { type = DataType.Int64, iVal64 = value }, null);
        public void Set(double value) => (_val, obj) = (new() { type = DataType.Double, dVal = value }, null);
        /// <summary>
        /// Stored as Double, so the float's own error becomes visible: 0.1f prints as
        /// 0.100000001490116.
        /// </summary>
        public void Set(float value) => Set((double)value);
        public void Set(string? value) => (_val, obj) = (new() { type = DataType.String }, value);
        public void Set(DataTable? value) => (_val, obj) = (new() { type = DataType.Table }, value);
        public void SetUserData(object? value) => (_val, obj) = (new() { type = DataType.UserData }, value);

        /// <summary>Resets the value to 0, false or null and keeps its type.</summary>
        public void SetDefault()
        {
            _val = new() { type = _val.type };
            // A string becomes empty, not null; a table or user object is released.
            obj = _val.type == DataType.String ? "" : null;
        }

        /// <summary>
        /// parents lists the tables being printed, so that a table inside itself ends in "...".
        /// DataTable's Print handles tables before it calls this, so the Table case serves the
        /// public ToString, which starts with an empty list. G15 hides the last digits of a double:
        /// 0.1 + 0.2 prints as 0.3, and parsing that text can give a slightly different number.
        /// </summary>
        internal string? ToString(List<DataTable> parents) => _val.type switch
        {
            DataType.Bool => _val.bVal ? "True" : "False",
            DataType.Integer => _val.iVal.ToString(CultureInfo.InvariantCulture),
            DataType.Int64 => _val.iVal64.ToString(CultureInfo.InvariantCulture),
            DataType.Double => _val.dVal.ToString("G15", CultureInfo.InvariantCulture),
            DataType.String => (string?)obj,
            DataType.Table when obj is DataTable table => table.ToString(0, parents),
            DataType.UserData when obj is not null => obj.ToString(),
            _ => "null",
        };
    }
}
