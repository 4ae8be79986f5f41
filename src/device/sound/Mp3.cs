using NLayer;

namespace Mirad.Devices;

internal static class Mp3
{
    /// <summary>Longer files are cut, so that a broken header can't use up the memory.</summary>
    private const int MaxMinutes = 20;

    public static DecodedSound? Decode(ReadOnlySpan<byte> file)
    {
        try
        {
            using var stream = new MemoryStream(file.ToArray());
            using var reader = new MpegFile(stream);
            if (reader.Channels is < 1 or > 2 || reader.SampleRate <= 0) return null;
            var samples = new List<float>();
            var maxSamples = reader.SampleRate * reader.Channels * 60 * MaxMinutes;
            var buffer = new float[16384];
            for (int count; samples.Count < maxSamples && (count = reader.ReadSamples(buffer, 0, buffer.Length)) > 0;)
                samples.AddRange(buffer.AsSpan(0, count));
            return samples.Count == 0 ? null : new DecodedSound([.. samples], reader.Channels, reader.SampleRate);
        }
        // The decoder throws many kinds of exceptions for files that aren't MP3.
        catch (Exception e) when (e is not OutOfMemoryException)
        {
            return null;
        }
    }
}
