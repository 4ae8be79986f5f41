/*
 * Does bit operations, sums, division and comparisons on script values of unknown type. Arguments
 * passed as object are turned into culture-independent text and then parsed as the type needed, so
 * 12 and "12" count as equal. Text that doesn't parse throws to the caller.
 */
using System.Globalization;

namespace Mirad;

/// <summary>Integer arithmetic on values that scripts pass as numbers or strings.</summary>
public sealed class LuaMath
{
    /// <summary>
    /// True if the numbers share at least one set bit: 6 and 3 share 2, 6 and 1 share none.
    /// </summary>
    public static bool AndOperation(object a, object b) => AndOperationValue(a, b) != 0;
    public static bool OrOperation(object a, object b) => OrOperationValue(a, b) != 0;
    public static int AndOperationValue(object a, object b) => StringToInt(a) & StringToInt(b);
    public static int OrOperationValue(object a, object b) => StringToInt(a) | StringToInt(b);

    /// <summary>Wraps around on overflow.</summary>
    public static int TwoValuesSun(object a, object b) => unchecked(StringToInt(a) + StringToInt(b));

    /// <summary>
    /// Fractions such as "1.5" throw a FormatException, and numbers beyond the int range an
    /// OverflowException.
    /// </summary>
    public static int StringToInt(object a) => int.Parse(Text(a), CultureInfo.InvariantCulture);

    /// <summary>The quotient of two numbers.</summary>
    public static float StringToFloat(object a, object b) =>
        float.Parse(Text(a), CultureInfo.InvariantCulture) / float.Parse(Text(b), CultureInfo.InvariantCulture);

    public static string UInt64toString(ulong a) => a.ToString(CultureInfo.InvariantCulture);
    /// <summary>
    /// Parses both as unsigned, so a negative number throws here, while the two signed comparisons
    /// below accept it.
    /// </summary>
    public static bool UInt64Equals(object a, object b) => Unsigned(a) == Unsigned(b);
    public static bool UInt64CompareGreater(ulong a, ulong b) => a > b;
    public static bool UInt64CompareGreaterEqual(ulong a, ulong b) => a >= b;

    // Scripts store large ids as signed integers, and compare them as such.
    public static bool UInt64CompareGreaterObj(object a, object b) => Signed(a) > Signed(b);
    public static bool UInt64CompareGreaterEqualObj(object a, object b) => Signed(a) >= Signed(b);

    private static string Text(object? value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
    private static long Signed(object value) => long.Parse(Text(value), CultureInfo.InvariantCulture);
    private static ulong Unsigned(object value) => ulong.Parse(Text(value), CultureInfo.InvariantCulture);
}
