namespace Mirad;

/// <summary>Versions such as "1.10.2", compared number by number.</summary>
public static class Versions
{
    /// <summary>Negative if the first is older. Parts that aren't numbers count as 0.</summary>
    public static int Compare(string? a, string? b)
    {
        var (first, second) = (Numbers(a), Numbers(b));
        for (var i = 0; i < Math.Max(first.Length, second.Length); i++)
        {
            var order = first.ElementAtOrDefault(i).CompareTo(second.ElementAtOrDefault(i));
            if (order != 0) return order;
        }
        return 0;
    }

    private static ulong[] Numbers(string? version) =>
        [.. (version ?? "").Split('.').Select(part => ulong.TryParse(part, out var number) ? number : 0)];
}
