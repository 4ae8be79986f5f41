/*
 * Turns the words of the command line into settings, with defaults for what isn't given. Read
 * walks through the words, handles the flags itself and passes each other word with its successor
 * to Take, which stores and checks the value. One rejected word makes the whole result null, even
 * after --help.
 */
using System.Globalization;

namespace Mirad;

/// <summary>What can be said on the command line.</summary>
internal sealed record Options
{
    public const string Help = """
        mirad [options]
          --size 1280x720      size of the window
          --data FOLDER        where this player's settings and downloads lie; every second client needs its own
          --assets FOLDER      what comes with the game, when it does not lie beside the program
          --picture FILE.png   saves a picture of the window, then ends
          --after SECONDS      when to take it (2)
          --hidden             draws without opening a window, for pictures
          --help               shows this
        """;

    public int Width { get; private set; } = 1280;

    public int Height { get; private set; } = 720;

    /// <summary>
    /// Tells a size that was asked for from the default one, even if both are 1280 x 720.
    /// </summary>
    public bool HasSize { get; private set; }

    public string? Data { get; private set; }

    public string? Assets { get; private set; }

    public string? Picture { get; private set; }

    public float After { get; private set; } = 2;

    public bool Hidden { get; private set; }

    public bool WantsHelp { get; private set; }

    /// <summary>Null, with the reason, when something isn't understood.</summary>
    public static Options? Read(string[] words, out string problem)
    {
        var options = new Options();
        problem = "";
        for (var i = 0; i < words.Length; i++)
        {
            options.WantsHelp |= words[i] is "--help" or "-h";
            options.Hidden |= words[i] == "--hidden";
            if (words[i] is "--help" or "-h" or "--hidden") continue;
            // A missing value becomes an empty string, which Take rejects for each option.
            var value = i + 1 < words.Length ? words[i + 1] : "";
            if (!options.Take(words[i], value))
            {
                // TrimEnd drops the space that is left when there is no value.
                problem = $"Not understood: {words[i]} {value}".TrimEnd();
                return null;
            }
            // Skips the value, which would otherwise be read as an option.
            i++;
        }
        return options;
    }

    /// <summary>
    /// May store a value and still return false; Read then drops the whole object.
    /// </summary>
    private bool Take(string name, string value)
    {
        switch (name)
        {
            case "--size":
                // "800x600" gives two sides. "800" gives one and "800x600x2" three, so both are
                // refused.
                var sides = value.Split('x');
                if (sides.Length != 2 || !int.TryParse(sides[0], out var width) || !int.TryParse(sides[1], out var height))
                    return false;
                (Width, Height, HasSize) = (width, height, true);
                return width > 0 && height > 0;
            case "--data":
                Data = value;
                return value != "";
            case "--assets":
                Assets = value;
                return value != "";
            case "--picture":
                Picture = value;
                return value != "";
            case "--after":
                // The invariant culture reads "2.5" alike on every system. Text that is no number
                // becomes -1 and fails the check below, as does NaN.
                After = float.TryParse(value, CultureInfo.InvariantCulture, out var seconds) ? seconds : -1;
                return After >= 0;
            default:
                return false;
        }
    }
}
