namespace Mirad.Sample;

/// <summary>A mistake in a source, told with its place: "tables/SkillBase.csv:41: …".</summary>
public sealed class SourceException(string file, int line, string message) : Exception(line > 0 ? $"{file}:{line}: {message}" : $"{file}: {message}")
{
    public string File => file;

    /// <summary>Counted from 1; 0 when the whole file is meant.</summary>
    public int Line => line;

    /// <summary>"unknown column "Icno". Nearest are Icon, Info." </summary>
    public static SourceException Unknown(string file, int line, string what, string name, IEnumerable<string> known)
    {
        var nearest = known.OrderBy(other => Distance(name.ToLowerInvariant(), other.ToLowerInvariant())).Take(4).ToList();
        return new(file, line,
            $"unknown {what} \"{name}\". {(nearest.Count > 0 ? $"Nearest are {string.Join(", ", nearest)}." : "There are none.")}");
    }

    private static int Distance(string a, string b)
    {
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var corner = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var change = corner + (a[i - 1] == b[j - 1] ? 0 : 1);
                corner = row[j];
                row[j] = Math.Min(change, Math.Min(row[j], row[j - 1]) + 1);
            }
        }
        return row[^1];
    }
}
