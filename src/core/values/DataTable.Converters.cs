/*
 * Converts between a static type T and the variant Value, without boxing the registered types.
 * Reader and Writer have separate static fields for each T, so finding a converter is a field
 * read, not a dictionary search. Using invoke first runs the static constructor of ReaderInit or
 * WriterInit, which fills these fields; a T without an entry falls back to _default, which keeps
 * the value as an object. T is matched exactly: an enum or int? has no entry and is stored boxed,
 * even though int has one.
 */
namespace Common;

public sealed partial class DataTable
{
    /// <summary>Reads a value as type T. Unregistered types are stored as objects.</summary>
    public static class Reader<T>
    {
        internal static Func<Value, T?>? _invoke;

        public static Func<Value, T?> invoke
        {
            get
            {
                // Must come before _invoke is read. Otherwise the first read of an int could take
                // _default, which finds no user object in an Integer value and fails.
                ReaderInit.DoInit();
                return _invoke ?? _default;
            }
        }

        // An InvalidCastException here means that the value was written as another type.
        private static readonly Func<Value, T?> _default = value => (T?)value.ToUserData();
    }

    /// <summary>Writes a value of type T.</summary>
    public static class Writer<T>
    {
        internal static Action<Value, T>? _invoke;

        public static Action<Value, T> invoke
        {
            get
            {
                WriterInit.DoInit();
                return _invoke ?? _default;
            }
        }

        private static readonly Action<Value, T> _default = (value, data) => value.SetUserData(data);
    }

    public static class ReaderInit
    {
        static ReaderInit()
        {
            Reader<bool>._invoke = value => value.ToBoolean();
            Reader<char>._invoke = value => (char)value.ToInteger();
            Reader<byte>._invoke = value => (byte)value.ToInteger();
            Reader<sbyte>._invoke = value => (sbyte)value.ToInteger();
            Reader<short>._invoke = value => (short)value.ToInteger();
            Reader<ushort>._invoke = value => (ushort)value.ToInteger();
            Reader<int>._invoke = value => value.ToInteger();
            Reader<uint>._invoke = value => (uint)value.ToInteger();
            Reader<long>._invoke = value => value.ToInt64();
            Reader<ulong>._invoke = value => (ulong)value.ToInt64();
            Reader<string>._invoke = value => value.ToString();
            Reader<float>._invoke = value => (float)value.ToNumber();
            Reader<double>._invoke = value => value.ToNumber();
            Reader<DataTable>._invoke = value => value.ToTable();
        }

        /// <summary>
        /// The body is empty because the call itself is enough: it triggers the static constructor,
        /// which the runtime runs only once, even if several threads arrive together.
        /// </summary>
        public static void DoInit() { }
    }

    public static class WriterInit
    {
        /// <summary>
        /// A type added here needs its counterpart in ReaderInit; without it, the reader's _default
        /// looks for a user object where the writer stored, say, an Integer.
        /// </summary>
        static WriterInit()
        {
            Writer<bool>._invoke = (value, data) => value.Set(data);
            Writer<char>._invoke = (value, data) => value.Set((int)data);
            Writer<byte>._invoke = (value, data) => value.Set((int)data);
            Writer<sbyte>._invoke = (value, data) => value.Set((int)data);
            Writer<short>._invoke = (value, data) => value.Set((int)data);
            Writer<ushort>._invoke = (value, data) => value.Set((int)data);
            Writer<int>._invoke = (value, data) => value.Set(data);
            // Unchecked, the cast keeps the 32 bits: 4000000000 is stored as -294967296, and the
            // reader's cast to uint restores it. ToNumber and ToString show the negative number.
            // The ulong entry does the same with 64 bits.
            Writer<uint>._invoke = (value, data) => value.Set((int)data);
            Writer<long>._invoke = (value, data) => value.Set(data);
            Writer<ulong>._invoke = (value, data) => value.Set((long)data);
            Writer<string>._invoke = (value, data) => value.Set(data);
            Writer<float>._invoke = (value, data) => value.Set(data);
            Writer<double>._invoke = (value, data) => value.Set(data);
            Writer<DataTable>._invoke = (value, data) => value.Set(data);
        }

        public static void DoInit() { }
    }
}
