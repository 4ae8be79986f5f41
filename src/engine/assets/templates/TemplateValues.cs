/*
 * Turns the text of attributes into values of the type that a member wants. Read tries the table
 * s_readers first, then enums, integers, arrays and lists, and last assets, which the caller's
 * findAsset looks up. Arrays and lists call Read again for each part, so they can hold whatever
 * Read can parse. Numbers does the parsing and counting for most readers. Add extends the static
 * table for all later reads, and its readers take precedence over the other steps.
 */
using System.Collections;
using System.Globalization;

namespace Mirad.Engine;

/// <summary>Parses attribute values. An invalid value throws a <see cref="FormatException"/> that says what is expected.</summary>
public static class TemplateValues
{
    /// <summary>
    /// The pattern "is var n" always matches and only names the parsed array, so default is never
    /// returned. For a ValueRange, n[^1] is the last number: "3" gives 3 to 3, "1 5" gives 1 to 5.
    /// </summary>
    private static readonly Dictionary<Type, Func<string, object?>> s_readers = new()
    {
        [typeof(string)] = text => text.Replace("\\n", "\n"),
        [typeof(bool)] = text => text.ToLowerInvariant() switch
        {
            "1" or "true" => true,
            "0" or "false" => false,
            _ => throw new FormatException($"\"{text}\" is neither 1 nor 0."),
        },
        [typeof(float)] = text => Numbers(text, 1, 1)[0],
        [typeof(double)] = text => (double)Numbers(text, 1, 1)[0],
        [typeof(Vector2)] = text => Numbers(text, 2, 2) is var n ? new Vector2(n[0], n[1]) : default,
        [typeof(Vector3)] = text => Numbers(text, 2, 3) is var n ? new Vector3(n[0], n[1], n.Length > 2 ? n[2] : 0f) : default,
        [typeof(Vector4)] = text => Numbers(text, 4, 4) is var n ? new Vector4(n[0], n[1], n[2], n[3]) : default,
        [typeof(Rect)] = text => Numbers(text, 4, 4) is var n ? new Rect(n[0], n[1], n[2], n[3]) : default,
        [typeof(Bounds)] = text => Numbers(text, 6, 6) is var n ? new Bounds(new(n[0], n[1], n[2]), new(n[3], n[4], n[5])) : default,
        [typeof(Quaternion)] = text => Numbers(text, 3, 3) is var n ? Quaternion.Euler(n[0], n[1], n[2]) : default,
        [typeof(Color)] = text => ReadColor(text),
        [typeof(Color32)] = text => (Color32)ReadColor(text),
        [typeof(ValueRange)] = text => Numbers(text, 1, 2) is var n ? new ValueRange(n[0], n[^1]) : default,
        [typeof(Curve)] = ReadCurve,
        [typeof(Gradient)] = ReadGradient,
    };

    /// <summary>Adds a value type, such as sprites by their names in an atlas.</summary>
    public static void Add<T>(Func<string, T?> read) => s_readers[typeof(T)] = text => read(text);

    /// <summary>
    /// Passes no findAsset, so an asset type without a reader of its own ends in the exception of
    /// Read.
    /// </summary>
    public static T Read<T>(string text) => (T)Read(text, typeof(T), null)!;

    internal static object? Read(string text, Type type, Func<string, Type, EngineObject>? findAsset)
    {
        // An int? is read as an int; the text has no way to write null for it.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (s_readers.TryGetValue(type, out var read)) return read(text);
        // Enum.TryParse also accepts numbers, and several names separated by commas.
        if (type.IsEnum)
            return Enum.TryParse(type, text, ignoreCase: true, out var value)
                ? value
                : throw new FormatException($"\"{text}\" is none of {string.Join(", ", Enum.GetNames(type))}.");
        // bool, float and double are primitive as well and would fail as integers, but the table
        // has already handled them.
        if (type.IsPrimitive) return ReadInteger(text, type);
        if (type.IsSZArray)
            return List(type, type.GetElementType()!, text, part => Read(part, type.GetElementType()!, findAsset));
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return List(type, type.GetGenericArguments()[0], text, part => Read(part, type.GetGenericArguments()[0], findAsset));
        // Empty text clears the member instead of searching for an asset.
        if (typeof(EngineObject).IsAssignableFrom(type) && findAsset != null)
            return text.Length == 0 ? null : findAsset(text, type);
        throw new FormatException($"a template cannot write a {type.Name}.");
    }

    /// <summary>Numbers separated by blanks.</summary>
    public static float[] Numbers(string text, int min, int max)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        var fits = parts.Length >= min && parts.Length <= max;
        // The operator &= doesn't short-circuit, so each part is parsed even after a mismatch. The
        // invariant culture keeps "0.5" valid on systems that write a decimal comma.
        for (var i = 0; i < parts.Length; i++)
            fits &= float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]);
        var wanted = min == max ? $"{min}" : $"{min} to {max}";
        return fits ? numbers : throw new FormatException($"\"{text}\" should be {wanted} number{(max == 1 ? "" : "s")}.");
    }

    /// <summary>
    /// Empty text gives an empty list, but an empty part still counts: for assets, "a;;b" gives
    /// three items with null in the middle.
    /// </summary>
    internal static object List(Type type, Type item, string text, Func<string, object?> read)
    {
        var parts = text.Length == 0 ? [] : text.Split(';');
        var array = Array.CreateInstance(item, parts.Length);
        for (var i = 0; i < parts.Length; i++) array.SetValue(read(parts[i].Trim()), i);
        // The variable is typed Array, so it goes to the list's constructor as one argument. Typed
        // as object[], it would be spread over the params, one argument per item.
        return type.IsSZArray ? array : Activator.CreateInstance(type, array)!;
    }

    private static object ReadInteger(string text, Type type)
    {
        try
        {
            // Parsed as a long first, then converted with a range check: "300" for a byte, or "-1"
            // for an unsigned type, overflows and is reported below.
            return ((IConvertible)long.Parse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture)).ToType(type,
                CultureInfo.InvariantCulture);
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            throw new FormatException($"\"{text}\" is not an integer, or too large.");
        }
    }

    private static Color ReadColor(string text) =>
        Color.TryParse(text, out var color) ? color : throw new FormatException($"\"{text}\" is not a colour such as #ECD69C or white.");

    /// <summary>"0:0 0.2:1", linear between the keys.</summary>
    private static Curve ReadCurve(string text)
    {
        var points = text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(point =>
        {
            // "0.2:1" becomes "0.2 1", so Numbers also checks that there is exactly one time and
            // one value.
            var n = Numbers(point.Replace(':', ' '), 2, 2);
            return (n[0], n[1]);
        });
        return Curve.Linear([.. points]);
    }

    /// <summary>"0:white 1:#FF000000"</summary>
    private static Gradient ReadGradient(string text) => new([.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(key =>
    {
        // Needs at least one character before the colon: "1:#FF000000" gives time 1 and the colour
        // after it, while ":white" fails.
        var end = key.IndexOf(':');
        return end > 0 ? (Numbers(key[..end], 1, 1)[0], ReadColor(key[(end + 1)..])) : throw new FormatException($"\"{key}\" should be time:colour.");
    })]);
}
