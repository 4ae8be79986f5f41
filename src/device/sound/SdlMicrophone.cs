/*
 * Records mono float samples through an SDL audio stream. Start opens the stream, Read polls it
 * for what has arrived, and Stop hands it to SdlSpeakers.Close, whose task shows whether SDL has
 * really let go of it.
 */
using SDL;
using static SDL.SDL3;

namespace Mirad.Devices;

internal sealed unsafe class SdlMicrophone : IMicrophone
{
    private SDL_AudioStream* _stream;
    /// <summary>
    /// Starts out completed, so that the first Start isn't refused.
    /// </summary>
    private Task _closing = Task.CompletedTask;

    public IReadOnlyList<string> Devices
    {
        get
        {
            List<string> names = [];
            using var devices = SDL_GetAudioRecordingDevices();
            for (var i = 0; i < (devices?.Count ?? 0); i++)
                names.Add(SDL_GetAudioDeviceName(devices![i]) ?? $"Microphone {i + 1}");
            return names;
        }
    }

    public bool Start(string? device, int rate)
    {
        Stop();
        // SDL would wait for a recording that it can't end.
        if (!_closing.IsCompleted) return false;
        var spec = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 1, freq = rate };
        _stream = SDL_OpenAudioDeviceStream(Find(device), &spec, null, 0);
        if (_stream == null)
        {
            Log.Info($"There is no microphone: {SDL_GetError()}");
            return false;
        }
        // SDL opens such a stream paused, so nothing is recorded until it is resumed.
        return SDL_ResumeAudioStreamDevice(_stream);
    }

    public int Read(Span<float> samples)
    {
        if (_stream == null) return 0;
        fixed (float* start = samples)
        {
            var bytes = SDL_GetAudioStreamData(_stream, (nint)start, samples.Length * sizeof(float));
            // SDL reports an error as -1, which becomes 0 samples here; 400 bytes are 100 samples.
            return Math.Max(bytes, 0) / sizeof(float);
        }
    }

    public void Stop()
    {
        if (_stream != null) _closing = SdlSpeakers.Close(_stream);
        _stream = null;
    }

    private static SDL_AudioDeviceID Find(string? name)
    {
        using var devices = name == null ? null : SDL_GetAudioRecordingDevices();
        for (var i = 0; i < (devices?.Count ?? 0); i++)
            if (SDL_GetAudioDeviceName(devices![i]) == name) return devices[i];
        // Reached for a null name and for a device that is no longer connected.
        return SDL_AUDIO_DEVICE_DEFAULT_RECORDING;
    }
}
