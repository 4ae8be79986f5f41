/*
 * Runs the sound of one frame: the microphone first, then the sources of the current stage. With
 * an audible output, the sources add their samples to a shared buffer, which is soft-clipped and
 * written. Without one, they only advance by the frame's unscaled time.
 */
namespace Mirad.Engine;

/// <summary>Mixes all playing sources and fills the audio buffer.</summary>
public static class Sounds
{
    private static float[] _buffer = [];

    /// <summary>Advances all sounds. Called once a frame.</summary>
    internal static void Frame()
    {
        Microphone.Frame();
        var sources = Stage.Current.Sources;
        var output = Hardware.Present ? Hardware.Current.Sound : null;
        if (output is not { IsAudible: true })
        {
            foreach (var source in sources) source.Skip(Clock.UnscaledDelta);
            return;
        }
        var count = output.FreeSamples;
        if (count == 0) return;
        if (_buffer.Length < count * 2) _buffer = new float[count * 2];
        var samples = _buffer.AsSpan(0, count * 2);
        // Sources add to what is already there, so the samples of the previous frame must go
        // first.
        samples.Clear();
        var listener = SoundListener.Active;
        var ear = listener != null ? listener.Transform.Position : Vector3.Zero;
        var right = listener != null ? listener.Transform.Right : Vector3.Right;
        foreach (var source in sources) source.Mix(samples, output.Rate, ear, right);
        foreach (ref var sample in samples) sample = SoftClip(sample);
        output.Write(samples);
    }

    /// <summary>Soft clipping, so that many loud sounds don't distort.</summary>
    private static float SoftClip(float sample)
    {
        // Up to 0.8 a sample passes unchanged; above that, tanh keeps it from exceeding 1, so 1.0
        // becomes about 0.95.
        const float knee = 0.8f;
        var size = MathF.Abs(sample);
        return size <= knee ? sample : MathF.CopySign(knee + (1 - knee) * MathF.Tanh((size - knee) / (1 - knee)), sample);
    }
}
