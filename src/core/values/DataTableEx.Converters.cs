/*
 * Chooses, by the static type T, how a value is read from or written to a DataTableEx.Value, with
 * entries for vectors, quaternions and colors besides the simple types. The static constructors of
 * ReaderInit and WriterInit put one delegate into the _invoke field of each supported T. The
 * invoke getters trigger them through DoInit and then return that delegate, or _default for a T
 * without an entry, which stores and reads a plain object reference.
 */
using Mirad.Maths;

namespace Common;

public sealed partial class DataTableEx
{
    /// <summary>Reads a value as type T. Unregistered types are stored as objects.</summary>
    public static class Reader<T>
    {
        /// <summary>
        /// Separate for each T, and still null after DoInit if ReaderInit has no entry for it;
        /// invoke then returns _default.
        /// </summary>
        internal static Func<Value, T?>? _invoke;

        // An InvalidCastException here means that the value was written as another type.
        private static readonly Func<Value, T?> _default = value => (T?)value.ToUserData();

        public static Func<Value, T?> invoke
        {
            get
            {
                ReaderInit.DoInit();
                return _invoke ?? _default;
            }
        }
    }

    /// <summary>Writes a value of type T.</summary>
    public static class Writer<T>
    {
        internal static Action<Value, T>? _invoke;
        private static readonly Action<Value, T> _default = (value, data) => value.SetUserData(data);

        public static Action<Value, T> invoke
        {
            get
            {
                // Without this call, the first int written could go to _default and be boxed as
                // UserData, which ToInteger reads as 0.
                WriterInit.DoInit();
                return _invoke ?? _default;
            }
        }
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
            Reader<string>._invoke = value => value.ToString();
            Reader<float>._invoke = value => (float)value.ToNumber();
            Reader<double>._invoke = value => value.ToNumber();
            Reader<DataTableEx>._invoke = value => value.ToTable();
            // Value offers the vector, quaternion and color types only through Get, where the
            // declared type of data picks the overload. A value stored as another type gives the
            // default, or the identity for a quaternion, instead of an exception.
            Reader<Vector2>._invoke = value => { value.Get(out Vector2 data); return data; };
            Reader<Vector3>._invoke = value => { value.Get(out Vector3 data); return data; };
            Reader<Vector4>._invoke = value => { value.Get(out Vector4 data); return data; };
            Reader<Quaternion>._invoke = value => { value.Get(out Quaternion data); return data; };
            Reader<Color>._invoke = value => { value.Get(out Color data); return data; };
            Reader<Color32>._invoke = value => { value.Get(out Color32 data); return data; };
        }

        /// <summary>
        /// Calling this is what runs the static constructor above; later calls do nothing.
        /// </summary>
        public static void DoInit() { }
    }

    public static class WriterInit
    {
        /// <summary>
        /// Keep the entries in step with ReaderInit, since both sides must agree on how a T is
        /// stored. long and ulong have none in either, so they are boxed as UserData: Reader
        /// returns them intact, but ToInteger and ToNumber give 0.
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
            // The cast selects Set(int). Without it the compiler would choose Set(float), which
            // rounds numbers above 2^24; with it, the reader's cast back to uint restores all 32
            // bits.
            Writer<uint>._invoke = (value, data) => value.Set((int)data);
            Writer<string>._invoke = (value, data) => value.Set(data);
            // Widening a float to double is exact, so the reader's cast back returns the same
            // number.
            Writer<float>._invoke = (value, data) => value.Set(data);
            Writer<double>._invoke = (value, data) => value.Set(data);
            Writer<DataTableEx>._invoke = (value, data) => value.Set(data);
            Writer<Vector2>._invoke = (value, data) => value.Set(data);
            Writer<Vector3>._invoke = (value, data) => value.Set(data);
            Writer<Vector4>._invoke = (value, data) => value.Set(data);
            Writer<Quaternion>._invoke = (value, data) => value.Set(data);
            Writer<Color>._invoke = (value, data) => value.Set(data);
            Writer<Color32>._invoke = (value, data) => value.Set(data);
        }

        public static void DoInit() { }
    }
}
