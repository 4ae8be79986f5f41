using System.Globalization;

namespace Mirad;

/// <summary>For scripts that were written for a Lua version without 64-bit integers.</summary>
public sealed class LuaPatch
{
    public static string GetInt64String(object number64) =>
        Convert.ToString(number64 ?? throw new ArgumentNullException(nameof(number64)), CultureInfo.InvariantCulture)!;
}
