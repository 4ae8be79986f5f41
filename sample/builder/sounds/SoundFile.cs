using System.Numerics;
using System.Text;

namespace Mirad.Sample;

/// <summary>Synthesizes sounds and writes them as WAV. Notes are semitones above the low C, c2.</summary>
/// <param name="loops">What sounds past the end wraps around to the start. Otherwise the sound fades out.</param>
internal sealed class SoundFile(float seconds, bool loops = false)
{
    // Our music has next to nothing above half of it. More would only make the game larger.
    private const int Rate = 16000;

    // In samples. As none is a multiple of another, the echoes don't ring.
    private static readonly int[] s_echoes = [503, 601, 709, 797, 911, 1021];

    private readonly float[] _samples = new float[(int)(seconds * Rate)];

    public static float PitchOf(int note) => 65.41f * MathF.Pow(2, note / 12f);

    private void Add(int at, float value)
    {
        if (loops) while (at >= _samples.Length) at -= _samples.Length;
        if (at < _samples.Length) _samples[at] += value;
    }

    /// <summary>A string, whose overtones die away the faster, the higher they are.</summary>
    public SoundFile Pluck(float at, int note, float loudness, float fade = 1.6f, float bright = 0.35f)
    {
        var first = (int)(at * Rate);
        for (var overtone = 1; overtone <= 6 && PitchOf(note) * overtone < Rate / 2; overtone++)
        {
            // A pointer that turns and shrinks, which is much faster than a sine for each sample.
            var pointer = new Complex(loudness * MathF.Pow(bright, overtone - 1), 0);
            var step = Complex.FromPolarCoordinates(Math.Exp(-1.6 * overtone / fade / Rate), Math.Tau * PitchOf(note) * overtone / Rate);
            var count = (int)(4 * fade / overtone * Rate);
            for (var i = 0; i < count; i++, pointer *= step) Add(first + i, (float)pointer.Imaginary * Math.Min(1, i * 0.01f));
        }
        return this;
    }

    /// <summary>A flute, which trembles a little in long notes.</summary>
    /// <param name="swell">The seconds in which the note comes, and goes after its end.</param>
    public SoundFile Blow(float at, float seconds, int note, float loudness, float swell = 0.07f)
    {
        var (first, pitch, turn) = ((int)(at * Rate), PitchOf(note) / Rate, 0f);
        for (var i = 0; i < (seconds + swell) * Rate; i++)
        {
            var time = (float)i / Rate;
            turn += pitch * (1 + 0.004f * Math.Min(1, time) * MathF.Sin(MathF.Tau * 5 * time));
            turn -= MathF.Floor(turn);
            var tone = MathF.Sin(MathF.Tau * turn) + 0.2f * MathF.Sin(MathF.Tau * 2 * turn) + 0.04f * MathF.Sin(MathF.Tau * 3 * turn);
            Add(first + i, tone * loudness * Math.Min(1, Math.Min(time, seconds + swell - time) / swell));
        }
        return this;
    }

    /// <summary>A soft knock.</summary>
    public SoundFile Knock(float at, float pitch, float loudness)
    {
        for (int i = 0, first = (int)(at * Rate); i < Rate / 8; i++)
        {
            var time = i / (float)Rate;
            Add(first + i, MathF.Sin(MathF.Tau * pitch * time * (1 - time * 2)) * MathF.Exp(-time * 45) * loudness);
        }
        return this;
    }

    /// <summary>Air: a blade that cuts it, wind, or rain. Its pitch and loudness rise and fall.</summary>
    public SoundFile Rush(float at, float seconds, float low, float high, float loudness)
    {
        var (first, count) = ((int)(at * Rate), (int)(seconds * Rate));
        var dice = new Random(first + 1);
        float below = 0, band = 0;
        for (var i = 0; i < count; i++)
        {
            var rise = MathF.Sin(MathF.PI * i / count);
            var pitch = MathF.Tau * (low + (high - low) * rise) / Rate;
            below += pitch * band;
            band += pitch * (dice.NextSingle() * 2 - 1 - below - 0.5f * band);
            Add(first + i, band * rise * rise * loudness);
        }
        return this;
    }

    /// <summary>Adds the echoes of a small hall: each goes around with a little of all others.</summary>
    public SoundFile InHall()
    {
        var lines = Array.ConvertAll(s_echoes, length => new float[length]);
        var soft = new float[lines.Length];
        // A loop begins with the echoes of its end.
        for (var i = loops ? -Math.Min(2 * Rate, _samples.Length) : 0; i < _samples.Length; i++)
        {
            var dry = _samples[i < 0 ? i + _samples.Length : i];
            var sum = 0f;
            for (var line = 0; line < lines.Length; line++)
            {
                soft[line] += 0.6f * (lines[line][(i + 2 * Rate) % s_echoes[line]] - soft[line]);
                sum += soft[line];
            }
            for (var line = 0; line < lines.Length; line++)
                lines[line][(i + 2 * Rate) % s_echoes[line]] = dry + 0.8f * (soft[line] - sum / 3);
            if (i >= 0) _samples[i] = dry + 0.07f * sum;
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
