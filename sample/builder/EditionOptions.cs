/*
 * Turns command-line words into VersionFiles.Settings, starting from the defaults and copying the
 * record with each option's change. Read goes from left to right; "bundles" and "split" stand
 * alone, while other options take the next word as their value. A repeated option overrides the
 * earlier one. Malformed or unknown words give null, whereas an unusable address or a missing key
 * file throws an exception with a message.
 */
using System.Text.RegularExpressions;

namespace Mirad.Sample;

/// <summary>The command-line options for packaging the world.</summary>
public static partial class EditionOptions
{
    public const string Help = """
          bundles                packs models, sounds and maps into bundles
          split                  the same, but the game downloads the wolf when it first appears
          --version 101          of the world: three digits, higher with every update
          --content http://HOST  where players get their updates
          --login HOST:PORT      where they log in
          --key key.pem          signs the update; plain HTTP needs it
          --game test            names a game that players can have beside yours
        """;

    /// <summary>Null if an option is invalid.</summary>
    /// <exception cref="SourceException">The address or the key can't be used.</exception>
    public static VersionFiles.Settings? Read(ReadOnlySpan<string> words)
    {
        var settings = new VersionFiles.Settings();
        for (var i = 0; i < words.Length; i++)
        {
            if (words[i] is "bundles" or "split")
            {
                // Sets both values each time, so the last of the two words wins: "split bundles"
                // leaves nothing out.
                settings = settings with { InBundles = true, LeftOut = words[i] == "split" ? ["Prefabs/Monsters/Wolf"] : [] };
                continue;
            }
            // What remains needs a value, so an option as the last word is invalid.
            if (i + 1 == words.Length) return null;
            // Advances past the value, which is taken as it is even if it looks like an option.
            var (name, value) = (words[i], words[++i]);
            // A value that fails its test falls through the chain to null. "--version 12" is too
            // short, and in "--login host:70000" the port exceeds a ushort. For --content and
            // --key, the branch that throws must come before the one that accepts.
            if (name == "--version" && value.Length == 3 && int.TryParse(value, out var version)) settings = settings with { Version = version };
            else if (name == "--content" && !(Uri.TryCreate(value, UriKind.Absolute, out var address) && address.Scheme is "http" or "https"))
                throw new SourceException(name, 0, $"{value} must begin with http:// or https://.");
            else if (name == "--content") settings = settings with { ContentServer = value.TrimEnd('/') };
            else if (name == "--login" && HostAndPort().Match(value).Groups is var parts && ushort.TryParse(parts["port"].Value, out var port))
                settings = settings with { LoginHost = parts["host"].Value, LoginPort = port };
            else if (name == "--key" && !File.Exists(value)) throw new SourceException(name, 0, $"there is no file {value}.");
            else if (name == "--key") settings = settings with { Key = File.ReadAllText(value) };
            else if (name == "--game" && value.All(char.IsAsciiLetterOrDigit)) settings = settings with { Game = value };
            else return null;
        }
        return settings;
    }

    /// <summary>As in: game.example.org:8081, 192.168.1.5:8081, [::1]:8081</summary>
    [GeneratedRegex("""^(?:\[(?<host>.+)\]|(?<host>[^:]+)):(?<port>\d+)$""")]
    private static partial Regex HostAndPort();
}
