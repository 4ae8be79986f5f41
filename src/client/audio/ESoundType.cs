namespace Mirad;

/// <summary>The format of a sound.</summary>
public enum ESoundType
{
    EST_Wav = 0,
    EST_MP3 = 1,
}
