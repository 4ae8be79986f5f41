/*
 * Holds one value that may be a simple type, a reference, or a vector, quaternion or color. Plain
 * data lies in an overlapped struct and references in obj; the Set methods replace both at once,
 * so type and content can't disagree. Simple types convert into each other through the To methods,
 * while the vector, quaternion and color types are returned by Get only as the type they were
 * stored as. The Reader and Writer delegates of DataTableEx build on these methods.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using Mirad.Maths;

namespace Common;

public sealed partial class DataTableEx
{
    /// <summary>
    /// Nil has to be 0, since a new Value starts with a zeroed struct and must count as unset.
    /// </summary>
    public enum DataType { Nil, UserData, Bool, Integer, Double, String, Table, Vector2, Vector3, Vector4, Quaternion, Color4f, Color32 }

    /// <summary>A variant: a value with its type. Writing changes it in place; reading it as another type never fails.</summary>
    public sealed class Value
    {
        /// <summary>
        /// All payloads begin at offset 8, behind the type, and the struct is as large as the
        /// largest one needs. A payload type must not contain references, because the runtime
        /// refuses to load a struct in which they overlap plain data; strings, tables and user
        /// objects therefore go to obj.
        /// </summary>
        [StructLayout(LayoutKind.Explicit)]
        private struct __Value
        {
            [FieldOffset(0)] public DataType type;
            [FieldOffset(8)] public bool bVal;
            [FieldOffset(8)] public int iVal;
            [FieldOffset(8)] public double dVal;
            [FieldOffset(8)] public Vector2 vec2;
            [FieldOffset(8)] public Vector3 vec3;
            [FieldOffset(8)] public Vector4 vec4;
            [FieldOffset(8)] public Quaternion quat;
            [FieldOffset(8)] public Color color4f;
            [FieldOffset(8)] public Color32 color32;
        }

        private __Value _val;
        private object? obj;

        public Value() { }
        public Value(bool value) => Set(value);
        public Value(int value) => Set(value);
        public Value(double value) => Set(value);
        /// <summary>
        /// Null is turned into an empty string, which Set(string) doesn't do.
        /// </summary>
        public Value(string? value) => Set(value ?? "");
        public Value(DataTableEx? value) => Set(value);
        public Value(Vector2 value) => Set(value);
        public Value(Vector3 value) => Set(value);
        public Value(Vector4 value) => Set(value);
        public Value(Quaternion value) => Set(value);
        public Value(Color value) => Set(value);
        public Value(Color32 value) => Set(value);

        public DataType valueType => _val.type;

        /// <summary>
        /// A vector, quaternion or color is false whatever its content, as are tables, user objects
        /// and Nil.
        /// </summary>
        public bool ToBoolean() => _val.type switch
        {
            DataType.Bool => _val.bVal,
            DataType.Integer => _val.iVal != 0,
            DataType.Double => _val.dVal != 0,
            DataType.String => bool.TryParse((string?)obj, out var value) && value,
            _ => false,
        };

        /// <summary>
        /// Text with a fraction isn't accepted: "7" gives 7 but "7.9" gives 0, whereas the Double
        /// 7.9 is truncated to 7.
        /// </summary>
        public int ToInteger() => _val.type switch
        {
            DataType.Bool => _val.bVal ? 1 : 0,
            DataType.Integer => _val.iVal,
            DataType.Double => (int)_val.dVal,
            DataType.String => int.TryParse((string?)obj, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : 0,
            _ => 0,
        };

        /// <summary>
        /// Text may have a fraction, an exponent or thousands separators: "1e3" and "1,000" both
        /// give 1000. Bool and Integer go through ToInteger, which also supplies the 0 for types
        /// that have no number.
        /// </summary>
        public double ToNumber() => _val.type switch
        {
            DataType.Double => _val.dVal,
            DataType.String => double.TryParse((string?)obj, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture,
                out var value) ? value : 0,
            _ => ToInteger(),
        };

        /// <summary>Empty unless it is a string, number or boolean; null only for a null string.</summary>
        public override string? ToString() => _val.type switch
        {
            DataType.Bool => _val.bVal ? "True" : "False",
            DataType.Integer => _val.iVal.ToString(CultureInfo.InvariantCulture),
            DataType.Double => _val.dVal.ToString("G15", CultureInfo.InvariantCulture),
            DataType.String => (string?)obj,
            _ => "",
        };

        public DataTableEx? ToTable() => _val.type == DataType.Table ? (DataTableEx?)obj : null;
        public object? ToUserData() => _val.type == DataType.UserData ? obj : null;

        public void Get(out bool value) => value = ToBoolean();
        public void Get(out int value) => value = ToInteger();
        public void Get(out double value) => value = ToNumber();
        public void Get(out float value) => value = (float)ToNumber();
        public void Get(out string? value) => value = ToString();
        public void Get(out DataTableEx? value) => value = ToTable();
        /// <summary>
        /// The type must match exactly. A stored Vector3 read as Vector2 gives the default, not its
        /// first two parts; without the check, the shared bytes would be returned as if they were a
        /// Vector2.
        /// </summary>
        public void Get(out Vector2 value) => value = _val.type == DataType.Vector2 ? _val.vec2 : default;
        public void Get(out Vector3 value) => value = _val.type == DataType.Vector3 ? _val.vec3 : default;
        public void Get(out Vector4 value) => value = _val.type == DataType.Vector4 ? _val.vec4 : default;
        /// <summary>
        /// The fallback is the identity, which means no rotation; an all-zero quaternion isn't a
        /// valid rotation. SetDefault uses the same value.
        /// </summary>
        public void Get(out Quaternion value) => value = _val.type == DataType.Quaternion ? _val.quat : Quaternion.Identity;
        /// <summary>
        /// Color and Color32 aren't converted into each other: a value set as one reads as the
        /// default of the other.
        /// </summary>
        public void Get(out Color value) => value = _val.type == DataType.Color4f ? _val.color4f : default;
        public void Get(out Color32 value) => value = _val.type == DataType.Color32 ? _val.color32 : default;

        /// <summary>
        /// Assigning a whole new struct clears what a larger payload, such as a Vector4, left in
        /// the shared bytes. Setting obj to null lets go of an earlier reference.
        /// </summary>
        public void Set(bool value) => (_val, obj) = (new() { type = DataType.Bool, bVal = value }, null);
        public void Set(int value) => (_val, obj) = (new() { type = DataType.Integer, iVal = value }, null);
        public void Set(double value) => (_val, obj) = (new() { type = DataType.Double, dVal = value }, null);
        /// <summary>
        /// Kept as Double, since there is no separate type for float; valueType therefore can't
        /// tell the two apart.
        /// </summary>
        public void Set(float value) => Set((double)value);
        public void Set(string? value) => (_val, obj) = (new() { type = DataType.String }, value);
        /// <summary>
        /// Only the reference is stored, so changes made to that table later are visible through
        /// this value. A null table still has the type Table.
        /// </summary>
        public void Set(DataTableEx? value) => (_val, obj) = (new() { type = DataType.Table }, value);
        public void Set(Vector2 value) => (_val, obj) = (new() { type = DataType.Vector2, vec2 = value }, null);
        public void Set(Vector3 value) => (_val, obj) = (new() { type = DataType.Vector3, vec3 = value }, null);
        public void Set(Vector4 value) => (_val, obj) = (new() { type = DataType.Vector4, vec4 = value }, null);
        public void Set(Quaternion value) => (_val, obj) = (new() { type = DataType.Quaternion, quat = value }, null);
        public void Set(Color value) => (_val, obj) = (new() { type = DataType.Color4f, color4f = value }, null);
        public void Set(Color32 value) => (_val, obj) = (new() { type = DataType.Color32, color32 = value }, null);
        public void SetUserData(object? value) => (_val, obj) = (new() { type = DataType.UserData }, value);

        /// <summary>Resets the value to 0, false or null and keeps its type.</summary>
        public void SetDefault()
        {
            // The old type is read before the assignment replaces the struct, so it survives while
            // the payload becomes zero.
            _val = new() { type = _val.type };
            // Must follow the zeroing above, which would otherwise overwrite it.
            if (_val.type == DataType.Quaternion) _val.quat = Quaternion.Identity;
            // Strings restart as empty rather than null, so ToString returns "" after a reset.
            obj = _val.type == DataType.String ? "" : null;
        }
    }
}
