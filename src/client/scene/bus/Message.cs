/*
 * Carries a scene request whose values are a typed list, written to the message's buffer in order.
 * Text from a map enters through Parse or ParseParams: Parse looks up the message's format in
 * MessageDef, Read pairs the texts with its types, and ParseValue turns them into boxed values.
 * SendParams writes such a list into a Message, and Params.TryGet reads entries by index. Tag and
 * boxed value of an entry must agree, because sizes and TryGet go by the tag while writing goes by
 * the value.
 */
using System.Globalization;
using System.Text;
using Common.BitMsger;
using Mirad.Engine;

namespace ZuzOzidi;

/// <summary>A request to the scene: its type, its sender on the map, its receiver, and some values.</summary>
public sealed class Message : BitMsg
{
    private const string AnyFurther = "...";

    private static readonly char[] ParamSep = [',', ';', ' '];

    public enum DataType { Unknown = 0, Bool = 1, UnsignedInteger = 2, Integer = 3, Float = 4, String = 5 }

    /// <summary>Values with their types, in order.</summary>
    public sealed class Params : List<(DataType type, object value)>
    {
        /// <summary>
        /// The cast to uint turns a negative index into a huge number, so one comparison rejects
        /// both ends of the range.
        /// </summary>
        public bool CheckType(DataType type, int index) => (uint)index < (uint)Count && this[index].type == type;

        public bool TryGet(out uint value, int index) => TryGet(DataType.UnsignedInteger, index, out value);
        public bool TryGet(out int value, int index) => TryGet(DataType.Integer, index, out value);
        public bool TryGet(out bool value, int index) => TryGet(DataType.Bool, index, out value);
        public bool TryGet(out float value, int index) => TryGet(DataType.Float, index, out value);

        public bool TryGet(out string value, int index)
        {
            var found = TryGet<string>(DataType.String, index, out var text);
            value = text ?? "";
            return found;
        }

        /// <summary>
        /// The tag must match exactly: an entry tagged Integer isn't returned as uint or float,
        /// even if its number would fit. On failure the value is the default of its type.
        /// </summary>
        private bool TryGet<T>(DataType type, int index, out T? value)
        {
            var found = CheckType(type, index);
            value = found ? (T)this[index].value : default;
            return found;
        }
    }

    public MessageId msgId { get => (MessageId)id; set => id = (int)value; }

    /// <summary>Its sender has already sent it before.</summary>
    public bool IsRepeated { get; set; }

    /// <summary>Writes the values into the message.</summary>
    public static void SendParams(Message msg, Params? values)
    {
        values ??= [];
        var size = 0;
        // An Integer and the text "ab" need 4 + 2 + 2 = 8 bytes, to which BUFFER_SIZE is added.
        foreach (var (type, value) in values) size += SizeOf(type, value);
        // Values that a map leaves out are read as zeros.
        msg.Reserve(size + BUFFER_SIZE);
        msg.ResetWriter();
        foreach (var (_, value) in values)
        {
            switch (value)
            {
                case bool b: msg.Write(b); break;
                case uint u: msg.Write(u); break;
                case int i: msg.Write(i); break;
                case float f: msg.Write(f); break;
                case string s: msg.Write(s); break;
                default: Log.Error("Unknown data value!"); break;
            }
        }
    }

    private static int SizeOf(DataType type, object value) => type switch
    {
        DataType.Bool => 1,
        DataType.String => 2 + Encoding.UTF8.GetByteCount((string)value),
        _ => 4,
    };

    // In map files the values are written as text, one after another.

    public static MessageId FromMsgName(string name, out string format)
    {
        var def = MessageDef.GetDef(name);
        format = def?.format ?? "";
        return def?.id ?? MessageId.UnDefine;
    }

    /// <summary>Parses the values of a named message; for an unknown name they aren't changed.</summary>
    public static MessageId Parse(ref Params values, string name, string? source)
    {
        var id = FromMsgName(name, out var format);
        if (id != MessageId.UnDefine) ParseParams(values, source, format);
        return id;
    }

    /// <summary>As above. Texts that are as many as the message's values are these, blanks inside included; others are joined and split.</summary>
    public static MessageId Parse(ref Params values, string name, List<string> texts)
    {
        var id = FromMsgName(name, out var format);
        var types = Split(format);
        // Joining would break texts with blanks: for "s,s", the texts "Root/Left Arm" and "Wave"
        // would split into three and give "Root/Left" and "Arm". Reading them directly needs one
        // text for each type, so a single type, an open end or a different count goes the other
        // way, as does an unknown name, whose format is empty.
        if (types.Length < 2 || types.Length != texts.Count || types.Contains(AnyFurther)) return Parse(ref values, name, string.Join(',', texts));
        values.Clear();
        Read(values, [.. texts.Select(text => text.Trim(ParamSep))], format);
        return id;
    }

    public static void ParseParams(Params? values, string? source, string format)
    {
        // An empty source returns before Clear, so the list keeps its former entries.
        if (values == null || string.IsNullOrEmpty(source)) return;
        values.Clear();
        // The format "s" takes the source unsplit: "12, 13" stays one string.
        if (IsOneText(format)) values.Add((DataType.String, source));
        else Read(values, Split(source), format);
    }

    public static void ParseParams(Params? values, List<string>? sourceList, string format)
    {
        if (values == null || sourceList is not { Count: > 0 }) return;
        values.Clear();
        // Entries are whole values and aren't split. Empty ones are dropped, so later ones move
        // up: "1", "", "3" gives two values.
        if (IsOneText(format)) values.Add((DataType.String, sourceList[0] ?? ""));
        else Read(values, [.. sourceList.Where(text => !string.IsNullOrEmpty(text))], format);
    }

    private static bool IsOneText(string format) => format.Equals("s", StringComparison.OrdinalIgnoreCase);

    private static string[] Split(string text) => text.Split(ParamSep, StringSplitOptions.RemoveEmptyEntries);

    private static void Read(Params values, string[] texts, string format)
    {
        var types = Split(format);
        var free = types.Length == 0;
        // Texts beyond the last type are ignored, and missing ones leave the list shorter. Once
        // free is set it stays set, which also keeps types[i] from being read past its end. With
        // "i,i,...", the texts 4, 5, 2.5, abc become Integer, Integer, Float, String.
        for (var i = 0; i < texts.Length && (free || i < types.Length); i++)
        {
            free = free || types[i] == AnyFurther;
            var type = free ? ParseType(texts[i]) : TypeOf(types[i], format);
            // A number that was left empty is 0.
            var text = texts[i].Length > 0 || type == DataType.String ? texts[i] : "0";
            // Stops at the first bad text, because skipping it would shift later values to wrong
            // indexes; those already read stay in the list.
            if (ParseValue(type, text) is not { } value)
            {
                Log.Error(types.Length == 0 ? $"Invalid paramter: {texts[i]}" : $"parse parameter failed: [{texts[i]}]");
                return;
            }
            values.Add((type, value));
        }
    }

    private static DataType TypeOf(string name, string format)
    {
        // Only the first letter counts, in either case. Split leaves no empty names, so name[0]
        // exists.
        switch (char.ToLowerInvariant(name[0]))
        {
            case 'b': return DataType.Bool;
            case 'u': return DataType.UnsignedInteger;
            case 'i': return DataType.Integer;
            case 'f': return DataType.Float;
            case 's': return DataType.String;
            default:
                Log.Error($"Invalid typename list! [{format}]");
                return DataType.Unknown;
        }
    }

    /// <summary>The type that a text looks like.</summary>
    public static DataType ParseType(string text)
    {
        // "-3" is an Integer, "2.5" a Float and "true" a Bool; a letter among the digits, as in
        // "1e5", makes a String. UnsignedInteger is never guessed, so it has to come from a
        // format.
        int digits = text.Count(char.IsDigit), points = text.Count(c => c == '.');
        if (digits > 0 && !text.Any(char.IsLetter)) return points == 1 ? DataType.Float : DataType.Integer;
        return bool.TryParse(text, out _) ? DataType.Bool : DataType.String;
    }

    /// <summary>Null, with an error in the log, when the text isn't a valid value.</summary>
    public static object? ParseValue(DataType type, string text)
    {
        // A case whose TryParse fails drops out of the switch to the error below. Bool also takes
        // whole numbers: "2" is true, "0" is false. The invariant culture keeps the point as
        // decimal sign whatever the device's language.
        switch (type)
        {
            case DataType.Bool when bool.TryParse(text, out var truth): return truth;
            case DataType.Bool when int.TryParse(text, CultureInfo.InvariantCulture, out var number): return number != 0;
            case DataType.UnsignedInteger when uint.TryParse(text, CultureInfo.InvariantCulture, out var number): return number;
            case DataType.Integer when int.TryParse(text, CultureInfo.InvariantCulture, out var number): return number;
            case DataType.Float when float.TryParse(text, CultureInfo.InvariantCulture, out var number): return number;
            case DataType.String: return text;
        }
        Log.Error(type switch
        {
            DataType.Bool => "parse bool value failed!",
            DataType.UnsignedInteger => "parse uint value failed!",
            DataType.Integer => "parse int value failed!",
            DataType.Float => "parse int float failed!",
            _ => "Invalid msg param type!",
        });
        return null;
    }
}
