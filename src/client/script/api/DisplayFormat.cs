using System.Globalization;

namespace Mirad;

/// <summary>Formats floats without rounding noise: 0.1 + 0.2 is "0.3".</summary>
internal sealed class DisplayFormat : IFormatProvider, ICustomFormatter
{
    public static readonly DisplayFormat Instance = new();

    public static string Of(float value) => value.ToString("G7", CultureInfo.InvariantCulture);

    public object? GetFormat(Type? formatType) => formatType == typeof(ICustomFormatter) ? this : null;

    public string Format(string? format, object? arg, IFormatProvider? formatProvider) => arg switch
    {
        float value when string.IsNullOrEmpty(format) => Of(value),
        double value when string.IsNullOrEmpty(format) => value.ToString("G15", CultureInfo.InvariantCulture),
        IFormattable value => value.ToString(format, CultureInfo.InvariantCulture),
        _ => arg?.ToString() ?? "",
    };
}
