using SDL;
using static SDL.SDL3;

namespace Mirad.Devices;

/// <summary>The audio output. Silent if there is no device.</summary>
internal sealed unsafe class SdlSpeakers : ISoundOutput, IDisposable
{
    private const int SampleBytes = 2 * sizeof(float);

    /// <summary>How many samples are buffered: enough for two slow frames.</summary>
    private const int BufferedSamples = 4096;
    private readonly SDL_AudioStream* _stream;

    public SdlSpeakers()
    {
        if (!MayHaveSpeakers)
        {
            Log.Info("No sound: this machine has no audio device.");
            return;
        }
        // With the usual 1024 samples at a time, music crackles on a busy machine.
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "2048"u8);
        bool started = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        if (started)
        {
            var spec = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Rate };
            _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &spec, null, 0);
        }
        if (_stream == null) Log.Info($"No sound: {SDL_GetError()}");
        else SDL_ResumeAudioStreamDevice(_stream);
    }

    /// <summary>Without audio hardware, Linux's sound library would print many errors to the terminal.</summary>
    private static bool MayHaveSpeakers
    {
        get
        {
            static bool IsSet(string name) => Environment.GetEnvironmentVariable(name) != null;
            if (!OperatingSystem.IsLinux() || Directory.Exists("/dev/snd") || IsSet("PULSE_SERVER") || IsSet("SDL_AUDIO_DRIVER"))
                return true;
            var sockets = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR");
            return sockets != null && (File.Exists(Path.Combine(sockets, "pipewire-0")) || Directory.Exists(Path.Combine(sockets, "pulse")));
        }
    }

    public int Rate => 44100;

    public bool IsAudible => _stream != null;

    public int FreeSamples => _stream == null ? 0 : Math.Max(0, BufferedSamples - SDL_GetAudioStreamQueued(_stream) / SampleBytes);

    public void Write(ReadOnlySpan<float> samples)
    {
        if (_stream == null) return;
        fixed (float* start = samples)
        {
            bool taken = SDL_PutAudioStreamData(_stream, (nint)start, samples.Length * sizeof(float));
            if (!taken) Log.Warning($"Audio samples were dropped: {SDL_GetError()}");
        }
    }

    public DecodedSound? DecodeMp3(ReadOnlySpan<byte> file) => Mp3.Decode(file);

    public void Dispose()
    {
        if (_stream != null) Close(_stream);
    }

    /// <summary>Waits for a second at most. The task doesn't end while SDL waits for a sound server that has ended.</summary>
    internal static Task Close(SDL_AudioStream* stream)
    {
        var closing = Task.Run(() => SDL_DestroyAudioStream(stream));
        closing.Wait(TimeSpan.FromSeconds(1));
        return closing;
    }
}
