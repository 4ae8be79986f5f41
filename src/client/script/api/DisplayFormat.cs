/*
 * Turns numbers into invariant-culture text, either directly through Of or as the provider of a
 * composite format, where Format sends floats without a format string through Of and gives such
 * doubles 15 digits.
 */
using System.Globalization;

namespace Mirad;

/// <summary>Formats numbers without rounding noise and exponent: 0.1 + 0.2 is "0.3", and ten millions have all their zeros.</summary>
internal sealed class DisplayFormat : IFormatProvider, ICustomFormatter
{
    public static readonly DisplayFormat Instance = new();

    /// <summary>
    /// From this size G7 would switch to an exponent (1E+07), so Of uses F0 instead, which drops
    /// the fraction.
    /// </summary>
    private const int TooLongForDigits = 10_000_000;

    public static string Of(double value) => Math.Abs((float)value) < TooLongForDigits
        ? ((float)value).ToString("G7", CultureInfo.InvariantCulture)
        : value.ToString("F0", CultureInfo.InvariantCulture);

    public object? GetFormat(Type? formatType) => formatType == typeof(ICustomFormatter) ? this : null;

    public string Format(string? format, object? arg, IFormatProvider? formatProvider) => arg switch
    {
        float value when string.IsNullOrEmpty(format) => Of(value),
        double value when string.IsNullOrEmpty(format) => value.ToString("G15", CultureInfo.InvariantCulture),
        IFormattable value => value.ToString(format, CultureInfo.InvariantCulture),
        _ => arg?.ToString() ?? "",
    };
}
