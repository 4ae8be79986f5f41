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
        var room = output.Room;
        if (room == 0) return;
        if (_buffer.Length < room * 2) _buffer = new float[room * 2];
        var stretch = _buffer.AsSpan(0, room * 2);
        stretch.Clear();
        var listener = SoundListener.Active;
        var ear = listener != null ? listener.Transform.Position : Vector3.Zero;
        var right = listener != null ? listener.Transform.Right : Vector3.Right;
        foreach (var source in sources) source.Mix(stretch, output.Rate, ear, right);
        foreach (ref var sample in stretch) sample = Soften(sample);
        output.Write(stretch);
    }

    /// <summary>Soft clipping, so that many loud sounds don't distort.</summary>
    private static float Soften(float sample)
    {
        const float knee = 0.8f;
        var size = MathF.Abs(sample);
        return size <= knee ? sample : MathF.CopySign(knee + (1 - knee) * MathF.Tanh((size - knee) / (1 - knee)), sample);
    }
}
