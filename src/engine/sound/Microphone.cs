namespace Mirad.Engine;

/// <summary>Records into a clip that fills while it runs; the rest stays silent.</summary>
public static class Microphone
{
    private static SoundClip? _clip;
    private static bool _loops;
    private static int _position;

    public static IReadOnlyList<string> Devices => Hardware.Present ? Hardware.Current.Microphone.Devices : [];

    /// <summary>Null if there is no microphone. A null device means the default one.</summary>
    public static SoundClip? Start(string? device, bool loop, int seconds, int rate)
    {
        Stop(device);
        if (!Hardware.Present || !Hardware.Current.Microphone.Start(device, rate)) return null;
        (_loops, _position) = (loop, 0);
        return _clip = SoundClip.Create("recording", new float[seconds * rate], 1, rate);
    }

    /// <summary>Only one recording runs at a time, so the device's name is ignored.</summary>
    public static bool IsRecording(string? device) => _clip != null;

    /// <summary>The index of the next sample to be recorded.</summary>
    public static int Position(string? device) => _position;

    public static void Stop(string? device)
    {
        if (_clip is null) return;
        _clip = null;
        Hardware.Current.Microphone.Stop();
    }

    internal static void Frame()
    {
        if (_clip is null) return;
        if (_clip.IsDestroyed)
        {
            Stop(null);
            return;
        }
        var samples = _clip.Samples;
        for (int count; (count = Hardware.Current.Microphone.Read(samples.AsSpan(_position))) > 0;)
        {
            _position += count;
            if (_position < samples.Length) continue;
            if (!_loops)
            {
                Stop(null);
                return;
            }
            _position = 0;
        }
    }
}
