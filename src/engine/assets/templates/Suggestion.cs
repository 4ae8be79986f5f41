namespace Mirad.Engine;

/// <summary>Suggests known names for a misspelt one.</summary>
internal static class Suggestion
{
    /// <summary>" Did you mean …?", a list if it is short, or nothing.</summary>
    public static string For(string wrong, IEnumerable<string> known)
    {
        var names = known.ToList();
        var near = names.Where(name => Distance(wrong, name) <= Math.Max(1, wrong.Length / 3)).ToList();
        if (near.Count is > 0 and <= 5) return $" Did you mean {string.Join(" or ", near)}?";
        return names.Count <= 30 ? $" Known are: {string.Join(", ", names)}." : "";
    }

    /// <summary>How many letters have to be added, removed or replaced to turn one word into the other. Capitals count as small letters.</summary>
    public static int Distance(string a, string b)
    {
        (a, b) = (a.ToLowerInvariant(), b.ToLowerInvariant());
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var diagonal = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
                (diagonal, row[j]) = (row[j], Math.Min(Math.Min(row[j], row[j - 1]) + 1, diagonal + (a[i - 1] == b[j - 1] ? 0 : 1)));
        }
        return row[^1];
    }
}
