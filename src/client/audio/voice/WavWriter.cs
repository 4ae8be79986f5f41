using Common;

namespace Mirad;

/// <summary>Writes a recording as a file for the host's speech recognition.</summary>
public static class WavWriter
{
    private const int HEADER_SIZE = 44, FormatSize = 16;
    private const short WholeNumbers = 1, Bits = 16;
    private const int FewestSamples = 8000;
    private const string Extension = ".wav";

    /// <summary>False, without writing a file, when recognition is off or the recording without its silent start and end is too short.</summary>
    /// <param name="filename">In the player's folder.</param>
    public static bool Save(string filename, SoundClip clip)
    {
        var samples = clip.Samples.AsSpan().Trim(0f);
        if (!PlatformToGame.BIS_SOUND2STR || samples.Length < FewestSamples) return false;
        var path = PathUtils.WriteablePath + filename + (filename.EndsWith(Extension, StringComparison.OrdinalIgnoreCase) ? "" : Extension);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var file = new BinaryWriter(File.Create(path));
        WriteHeader(file, clip, samples.Length * sizeof(short));
        foreach (var sample in samples) file.Write((short)(Math.Clamp(sample, -1, 1) * short.MaxValue));
        return true;
    }

    private static void WriteHeader(BinaryWriter file, SoundClip clip, int dataSize)
    {
        var frameSize = (short)(clip.Channels * sizeof(short));
        file.Write("RIFF"u8);
        file.Write(HEADER_SIZE - 2 * sizeof(int) + dataSize);
        file.Write("WAVEfmt "u8);
        file.Write(FormatSize);
        file.Write(WholeNumbers);
        file.Write((short)clip.Channels);
        file.Write(clip.Rate);
        file.Write(clip.Rate * frameSize);
        file.Write(frameSize);
        file.Write(Bits);
        file.Write("data"u8);
        file.Write(dataSize);
    }
}
