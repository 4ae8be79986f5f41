namespace Mirad;

/// <summary>Abbreviates damage in units of ten thousand and a hundred million.</summary>
internal static class LargeNumbers
{
    public const ulong TenThousand = 10_000, HundredMillion = 100_000_000;

    public static string InTenThousands(ulong value) => $"{value / TenThousand}{LuaCallCS.String0("AutoExport799")}";

    public static string GetDamageString(ulong value) => value switch
    {
        < TenThousand => $"{value}",
        < HundredMillion => InTenThousands(value),
        _ => $"{value / HundredMillion}{LuaCallCS.String0("AutoExport800")}",
    };
}
