namespace Mirad.Engine;

/// <summary>Records into a clip that grows full while it runs; what wasn't recorded stays 0.</summary>
public static class Microphone
{
    public static IReadOnlyList<string> Devices => Hardware.Current.Microphone.Devices;

    /// <summary>Null when there is no microphone. A null device is the default one.</summary>
    public static SoundClip? Start(string? device, bool loop, int seconds, int rate) => Unbuilt.Report<SoundClip?>();

    public static bool IsRecording(string? device) => Unbuilt.Report<bool>();

    /// <summary>Samples recorded so far.</summary>
    public static int Position(string? device) => Unbuilt.Report<int>();

    public static void Stop(string? device) => Unbuilt.Report();
}
