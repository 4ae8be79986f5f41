namespace Mirad.Sample;

internal static class Sounds
{
    // A pentatonic scale.
    private static readonly int[] Scale = [0, 2, 4, 7, 9];

    public static IEnumerable<(string Path, byte[] Bytes)> All()
    {
        yield return ("Sounds/UI/ui_normal_click", new SoundFile(0.15f).Knock(0, 640, 0.5f).ToWav());
        yield return ("Sounds/UI/ui_lunpan", new SoundFile(0.25f).Knock(0, 420, 0.3f).Knock(0.08f, 520, 0.3f).ToWav());
        yield return ("Sounds/UI/ui_jiesuan_countdown321", new SoundFile(0.6f).Pluck(0, 48, 0.35f, 0.3f).ToWav());
        var victory = new SoundFile(2.4f).Pluck(0, 48, 0.3f).Pluck(0.15f, 52, 0.3f).Pluck(0.3f, 55, 0.3f).Pluck(0.45f, 60, 0.4f).ToWav();
        yield return ("Sounds/UI/shengli", victory);
        yield return ("Sounds/UI/shegnli", victory);
        yield return ("Sounds/UI/UI_zhansha", new SoundFile(0.8f).Knock(0, 220, 0.6f).Pluck(0.05f, 36, 0.4f, 0.6f).ToWav());
        yield return ("Sounds/UI/renwuwancheng", new SoundFile(1.4f).Pluck(0, 55, 0.3f).Pluck(0.14f, 62, 0.35f).ToWav());
        yield return ("Sounds/common/LevelUp", new SoundFile(2).Pluck(0, 55, 0.3f).Pluck(0.12f, 60, 0.3f).Pluck(0.24f, 64, 0.35f).ToWav());
        // Who dies would hear it twice if "ui_jiesuan_shibai" existed, too.
        yield return ("Sounds/UI/shibai", new SoundFile(2.4f).Pluck(0, 45, 0.35f).Pluck(0.3f, 43, 0.35f).Pluck(0.6f, 36, 0.4f).ToWav());
        yield return ("Sounds/Fight/swing", new SoundFile(0.25f).Swing(0.3f).ToWav());
        yield return ("Sounds/Fight/hit", new SoundFile(0.2f).Knock(0, 110, 0.4f).Knock(0, 340, 0.2f).ToWav());
        var splash = new SoundFile(3, loops: true).Pluck(0, 36, 0.25f).Pluck(0.75f, 43, 0.2f).Pluck(1.5f, 48, 0.2f).ToWav();
        yield return ("Default/Sound/SplashPanel_music", splash);
        yield return ("Sounds/Music/City", Music(7, 0.42f, 12, [0, 9, 5, 7]));
        yield return ("Sounds/Music/Field", Music(3, 0.5f, 9, [0, 5, 0, 7]));
    }

    /// <summary>A slow tune of eight bars over four harmonies.</summary>
    private static byte[] Music(int seed, float beat, int key, int[] roots)
    {
        var dice = new Random(seed);
        var music = new SoundFile(beat * 64, loops: true);
        var step = 7;
        for (var i = 0; i < 64; i++)
        {
            var root = key + roots[i / 16];
            if (i % 8 == 0) music.Pluck(i * beat, root - 12, 0.2f, 3, 0.25f).Pluck(i * beat, root - 5, 0.11f, 3, 0.2f);
            if (i % 4 == 2) music.Pluck(i * beat, root + 4, 0.06f, 2, 0.2f);
            if (dice.Next(100) >= (i % 2 == 0 ? 78 : 34)) continue;
            step = Math.Clamp(step + dice.Next(-2, 3), 3, 13);
            music.Pluck(i * beat, key + 12 + step / 5 * 12 + Scale[step % 5], 0.15f, 1.5f);
        }
        return music.ToWav();
    }
}
