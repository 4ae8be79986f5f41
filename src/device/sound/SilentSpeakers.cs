namespace Mirad.Devices;

/// <summary>Plays nothing; sounds still take their usual time.</summary>
internal sealed class SilentSpeakers : ISoundOutput
{
    public int Rate => 44100;

    public bool IsAudible => false;

    public int FreeSamples => 0;

    public void Write(ReadOnlySpan<float> samples) { }

    public DecodedSound? DecodeMp3(ReadOnlySpan<byte> file) => Mp3.Decode(file);
}
