namespace Mirad.Engine;

public enum RollOff { Logarithmic = 0, Linear = 1 }

/// <summary>Plays one clip at its object's place.</summary>
public sealed class SoundSource : Behaviour
{
    public SoundClip? Clip { get; set; }

    public bool Loop { get; set; }

    public bool Mute { get; set; }

    public bool PlayOnWake { get; set; } = true;

    public float Volume { get; set; } = 1;

    /// <summary>Speed and height of the sound; 1 is as recorded.</summary>
    public float Pitch { get; set; } = 1;

    /// <summary>0 is the same everywhere, 1 comes from its place.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>Degrees over which a placed sound is spread.</summary>
    public float Spread { get; set; }

    public float Doppler { get; set; } = 1;

    public RollOff RollOff { get; set; }

    /// <summary>Nearer than this it doesn't grow louder, in metres.</summary>
    public float MinDistance { get; set; } = 1;

    public float MaxDistance { get; set; } = 500;

    /// <summary>Seconds into the clip.</summary>
    public float Time { get; set; }

    public bool IsPlaying => Unbuilt.Report<bool>();

    public void Play() => Unbuilt.Report();

    /// <summary>Plays after some seconds.</summary>
    public void PlayDelayed(float seconds) => Unbuilt.Report();

    public void Pause() => Unbuilt.Report();

    public void Stop() => Unbuilt.Report();

    /// <summary>Plays once at a place and cleans up after itself.</summary>
    public static void PlayAt(SoundClip clip, Vector3 position, float volume = 1) => Unbuilt.Report();
}
