using System.Text;

namespace Mirad.Sample;

/// <summary>Synthesizes plucked strings and writes them as WAV.</summary>
/// <param name="loops">Notes that ring past the end wrap around to the start. Otherwise the sound fades out.</param>
internal sealed class SoundFile(float seconds, bool loops = false)
{
    private const int Rate = 22050;
    private readonly float[] _samples = new float[(int)(seconds * Rate)];

    /// <param name="note">Semitones above the low C.</param>
    public SoundFile Pluck(float at, int note, float loudness, float fade = 1.6f, float bright = 0.35f)
    {
        var pitch = 65.41f * MathF.Pow(2, note / 12f);
        var first = (int)(at * Rate);
        for (var i = 0; i < Rate * fade * 2.5f && (loops || first + i < _samples.Length); i++)
        {
            var time = i / (float)Rate;
            var tone = 0f;
            for (var overtone = 1; overtone <= 5; overtone++)
                tone += MathF.Sin(MathF.Tau * pitch * overtone * time) * MathF.Pow(bright, overtone - 1) * MathF.Exp(-time * overtone * 1.6f / fade);
            _samples[(first + i) % _samples.Length] += tone * loudness * Math.Min(1, time * 220);
        }
        return this;
    }

    /// <summary>A soft knock.</summary>
    public SoundFile Knock(float at, float pitch, float loudness)
    {
        for (int i = 0, first = (int)(at * Rate); i < Rate / 8 && first + i < _samples.Length; i++)
        {
            var time = i / (float)Rate;
            _samples[first + i] += MathF.Sin(MathF.Tau * pitch * time * (1 - time * 2)) * MathF.Exp(-time * 45) * loudness;
        }
        return this;
    }

    /// <summary>The hiss of a blade that cuts the air.</summary>
    public SoundFile Swing(float loudness)
    {
        var dice = new Random(1);
        float low = 0, band = 0;
        for (var i = 0; i < _samples.Length; i++)
        {
            // A band of noise whose pitch and loudness rise and fall.
            var rise = MathF.Sin(MathF.PI * i / _samples.Length);
            var pitch = 0.1f + 0.35f * rise;
            low += pitch * band;
            band += pitch * (dice.NextSingle() * 2 - 1 - low - 0.5f * band);
            _samples[i] += band * rise * rise * loudness;
        }
        return this;
    }

    public byte[] ToWav()
    {
        var writer = new DataWriter();
        writer.Write(Encoding.ASCII.GetBytes("RIFF"));
        writer.Write(36 + _samples.Length * 2);
        writer.Write(Encoding.ASCII.GetBytes("WAVEfmt "));
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(Rate);
        writer.Write(Rate * 2);
        writer.Write((short)2);
        writer.Write((short)16);
        writer.Write(Encoding.ASCII.GetBytes("data"));
        writer.Write(_samples.Length * 2);
        for (var i = 0; i < _samples.Length; i++)
        {
            var volume = loops ? 1 : Math.Min(1, 4f * (_samples.Length - i) / _samples.Length);
            writer.Write((short)(MathF.Tanh(_samples[i]) * volume * 32000));
        }
        return writer.ToArray();
    }
}
