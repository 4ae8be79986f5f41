using Mirad.Engine;

namespace Mirad.Sample;

/// <summary>A mistake in a source file, reported with its position: "tables/SkillBase.csv:41: …".</summary>
public sealed class SourceException(string file, int line, string message) : Exception(line > 0 ? $"{file}:{line}: {message}" : $"{file}: {message}")
{
    public string File => file;

    /// <summary>From 1; 0 for the whole file.</summary>
    public int Line => line;

    /// <summary>"unknown column "Icno". Nearest are Icon, Info." </summary>
    /// <param name="place">Added to the name, such as " in Weapon".</param>
    public static SourceException Unknown(string file, int line, string what, string name, IEnumerable<string> known, string place = "")
    {
        var nearest = known.OrderBy(other => Suggestion.Distance(name, other)).Take(4).ToList();
        return new(file, line,
            $"unknown {what} \"{name}\"{place}. {(nearest.Count > 0 ? $"Nearest are {string.Join(", ", nearest)}." : "There are none.")}");
    }
}
