/*
 * Provides the synthesized sounds. All makes the short ones, each when the caller's enumeration
 * reaches it. Music reads the scores and checks their pieces at once, but leaves the playing to
 * the functions it returns, so mistakes in a score surface before that slow work begins.
 */
namespace Mirad.Sample;

internal static class Sounds
{
    /// <summary>The short sounds of interface and fights.</summary>
    public static IEnumerable<(string Path, byte[] Bytes)> All()
    {
        yield return ("Sounds/UI/ui_normal_click", new SoundFile(0.15f).Knock(0, 640, 0.5f).ToWav());
        yield return ("Sounds/UI/ui_lunpan", new SoundFile(0.25f).Knock(0, 420, 0.3f).Knock(0.08f, 520, 0.3f).ToWav());
        yield return ("Sounds/UI/ui_jiesuan_countdown321", new SoundFile(0.6f).Pluck(0, 48, 0.35f, 0.3f).ToWav());
        yield return ("Sounds/UI/UI_zhansha", new SoundFile(0.8f).Knock(0, 220, 0.6f).Pluck(0.05f, 36, 0.4f, 0.6f).ToWav());
        yield return ("Sounds/Fight/swing", new SoundFile(0.25f).Rush(0, 0.25f, 350, 1600, 0.3f).ToWav());
        yield return ("Sounds/Fight/hit", new SoundFile(0.2f).Knock(0, 110, 0.4f).Knock(0, 340, 0.2f).Rush(0, 0.04f, 1500, 2500, 0.14f).ToWav());
        // The strings ring for up to 6.4 seconds, 4 times their fade of 1.6, so in a loop of 3
        // they wrap around and sound over its start.
        var splash = new SoundFile(3, loops: true).Pluck(0, 36, 0.25f).Pluck(0.75f, 43, 0.2f).Pluck(1.5f, 48, 0.2f).ToWav();
        yield return ("Default/Sound/SplashPanel_music", splash);
    }

    /// <summary>The music and calls of all scores, and where they are written. To play one takes a while.</summary>
    public static List<(string Path, Func<byte[]> Play, string Place)> Music(SourceFolder sources)
    {
        var music = new List<(string Path, Func<byte[]> Play, string Place)>();
        // The paths of All count as taken, and case makes no difference.
        var known = All().Select(sound => sound.Path).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var (_, file) in sources.Named("music", ".txt"))
        {
            var score = new Score(file, sources.Text(file));
            foreach (var piece in score.Pieces)
            {
                if (!known.Add(piece.Path))
                {
                    // If the clash is with a sound of All, Find returns a default tuple, whose
                    // null Place leaves the location out of the message.
                    var other = music.Find(other => other.Path.Equals(piece.Path, StringComparison.OrdinalIgnoreCase)).Place;
                    throw piece.Line.Error($"there is already a sound {piece.Path}{(other != null ? $", in {other}" : "")}.");
                }
                if (piece.Path.Length < SampleWorld.MinPathLength)
                    throw piece.Line.Error($"the game ignores paths shorter than {SampleWorld.MinPathLength} characters.");
                if (piece.Bars == 0) throw piece.Line.Error($"lines that begin with \"play\" are missing below {piece.Path}.");
                // Call each Play only once: an Ensemble keeps one buffer and adds its notes to
                // what is already there.
                music.Add((piece.Path, new Ensemble(score, piece).Play, $"{file}:{piece.Line.Number}"));
            }
        }
        return music;
    }
}
