namespace Mirad.Devices;

/// <summary>Nobody hears anything, and sounds last as long as ever.</summary>
sealed class SilentSpeakers : ISoundOutput
{
    public int Rate => 44100;

    public bool IsAudible => false;

    public int Room => 0;

    public void Write(ReadOnlySpan<float> samples) { }

    public DecodedSound? DecodeMp3(ReadOnlySpan<byte> file) => Mp3.Decode(file);
}
