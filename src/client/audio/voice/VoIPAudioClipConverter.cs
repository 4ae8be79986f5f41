namespace VoIP.Core;

/// <summary>Converts between samples from -1 to 1 and 16-bit integers.</summary>
public static class VoIPAudioClipConverter
{
    // A tenth of the range of a short. All clients have to use the same scale.
    private const float ShortScale = 3267;
    private const int ByteScale = 128, ByteSilence = 127;

    /// <summary>Allocates space for all channels, but only fills the first.</summary>
    public static short[] AudioDataToShorts(ReadOnlySpan<float> samples, int channels, float gain)
    {
        var shorts = new short[samples.Length * channels];
        for (var i = 0; i < samples.Length; i++) shorts[i] = (short)(Math.Clamp(samples[i] * gain, -1, 1) * ShortScale);
        return shorts;
    }

    public static short[] AudioClipToShorts(SoundClip clip, float gain) => AudioDataToShorts(clip.Samples, 1, gain);

    public static SoundClip ShortsToAudioClip(string tag, short[] data, int channels, int frequency, float gain) =>
        ToClip(tag, data, channels, frequency, sample => sample / ShortScale * gain);

    public static byte[] AudioClipToBytes(SoundClip clip) =>
        Array.ConvertAll(clip.Samples, sample => byte.CreateSaturating(MathF.Round(sample * ByteScale) + ByteSilence));

    public static SoundClip BytesToAudioClip(string tag, byte[] data, int channels, int frequency, float gain) =>
        ToClip(tag, data, channels, frequency, sample => (float)(sample - ByteSilence) / ByteScale * gain);

    private static SoundClip ToClip<T>(string tag, T[] data, int channels, int frequency, Func<T, float> convert)
    {
        var clip = VoIPAudioManager.GetOrCreateAudioClip(tag, data.Length, channels, frequency);
        for (var i = 0; i < clip.Samples.Length; i++) clip.Samples[i] = convert(data[i]);
        return clip;
    }
}
