/*
 * Checks playback timing, loudness, stereo mixing, decoding of sound files and recording, with a
 * headless device in place of real hardware. Playback and recording advance with Step, whereas
 * Mix, Loudness and FromFile are called directly. The files to decode are built byte by byte in
 * memory, so each case controls its headers and its damage.
 */
using System.Text;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public class SoundTests : GameTest
{
    private readonly HeadlessDevice _device = HeadlessDevice.Use();

    [Fact]
    public void Sounds_end_on_time_without_an_audio_device()
    {
        var source = new GameObject("source").Add<SoundSource>();
        // 8000 samples at 8000 Hz last exactly one second.
        source.Clip = SoundClip.Create("second", new float[8000], 1, 8000);
        source.PlayDelayed(0.5f);
        // Ten steps of 0.1 second less the delay of 0.5 leave the sound at 0.5. Six more pass its
        // end at 1.5, which stops it and returns Time to 0.
        Step(10);
        Assert.True(source.IsPlaying);
        Assert.Equal(0.5f, source.Time, 0.01f);
        Step(6);
        Assert.False(source.IsPlaying);
        Assert.Equal(0, source.Time);
        (source.Loop, source.Pitch) = (true, 2);
        source.Play();
        // 1.6 seconds at double pitch play 3.2 seconds of sound; after three full loops 0.2
        // remains.
        Step(16);
        Assert.True(source.IsPlaying);
        Assert.Equal(0.2f, source.Time, 0.01f);
        source.GameObject.SetActive(false);
        Assert.False(source.IsPlaying);
    }

    /// <summary>
    /// Linear falls from 1 at the minimum distance to 0 at the maximum: (10 - 6) / (10 - 1) =
    /// 0.4444. Logarithmic is the minimum divided by the distance: 1 / 4 = 0.25.
    /// </summary>
    [Theory]
    [InlineData(RollOff.Linear, 1, 1f)]
    [InlineData(RollOff.Linear, 6, 0.4444f)]
    [InlineData(RollOff.Linear, 30, 0f)]
    [InlineData(RollOff.Logarithmic, 4, 0.25f)]
    public void Volume_falls_with_the_distance(RollOff rollOff, float distance, float expected)
    {
        var source = new GameObject("source").Add<SoundSource>();
        (source.RollOff, source.MinDistance, source.MaxDistance) = (rollOff, 1, 10);
        Assert.Equal(expected, source.Loudness(distance), 0.001f);
    }

    [Fact]
    public void A_sound_on_the_right_is_louder_there()
    {
        var source = new GameObject("source").Add<SoundSource>();
        source.Transform.Position = new Vector3(2, 0, 0);
        source.Clip = SoundClip.Create("hum", [.. Enumerable.Repeat(0.5f, 1000)], 1, 44100);
        (source.SpatialBlend, source.RollOff) = (1, RollOff.Linear);
        source.Play();
        // Left and right samples alternate, so 200 values are 100 frames, and Time moves on by 100
        // / 44100 second.
        var output = new float[200];
        source.Mix(output, 44100, Vector3.Zero, Vector3.Right);
        Assert.True(output[1] > output[0] * 2 && output[0] > 0, $"{output[0]} left, {output[1]} right");
        Assert.Equal(100f / 44100, source.Time, 0.0001f);
    }

    /// <summary>
    /// Samples are scaled to the range from -1 to 1. 8-bit samples are unsigned around 128, so 192
    /// gives (192 - 128) / 128 = 0.5; the wider integers are signed. Null samples mean that the
    /// file must be refused with the given problem.
    /// </summary>
    [Theory]
    [InlineData(1, 8, new byte[] { 0, 128, 192 }, new[] { -1f, 0, 0.5f })]
    [InlineData(1, 16, new byte[] { 0, 64, 0, 128 }, new[] { 0.5f, -1f })]
    [InlineData(1, 24, new byte[] { 0, 0, 64, 0, 0, 192 }, new[] { 0.5f, -0.5f })]
    [InlineData(3, 32, new byte[] { 0, 0, 128, 62 }, new[] { 0.25f })]
    [InlineData(2, 16, new byte[] { 0, 64 }, null, "ADPCM")]
    [InlineData(3, 64, new byte[] { 0, 64 }, null, "64-bit floats")]
    public void WAV_files_are_decoded(int kind, int bits, byte[] data, float[]? samples, string problem = "")
    {
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write(Encoding.ASCII.GetBytes("RIFF\0\0\0\0WAVEnote"));
        // The extra chunk has an odd size of 1 but takes up two bytes, because WAV chunks are
        // padded to an even length. A reader that ignores the padding would miss the "fmt " chunk
        // after it.
        writer.Write(1);
        writer.Write((short)0);
        writer.Write(Encoding.ASCII.GetBytes("fmt "));
        writer.Write(16);
        writer.Write((short)kind);
        writer.Write((short)1);
        writer.Write(8000);
        writer.Write(0);
        writer.Write((short)0);
        writer.Write((short)bits);
        writer.Write(Encoding.ASCII.GetBytes("data"));
        // Longer than the file, as in a truncated download.
        writer.Write(data.Length + 100);
        writer.Write(data);
        Assert.Equal(samples, SoundClip.FromFile(file.ToArray(), "file", out var error)?.Samples);
        if (samples == null) Assert.Contains(problem, error);
    }

    /// <summary>
    /// An empty expected text means that the file must load despite the bytes before its first
    /// frame. In the "fLaC" case the frames are 300 bytes apart although their header implies 417,
    /// so no header follows where the first one promises it.
    /// </summary>
    [Theory]
    [InlineData("", 0x90, 417, "")]
    [InlineData("ID3\u0004\0\0\0\0\0\u0003\u00ff\u00fb\u0000", 0x90, 417, "")]   // the tag's own bytes aren't frames
    [InlineData("\0\0\0\0\0", 0x90, 417, "")]
    [InlineData("", 0x00, 417, "an MP3 in free format, which is not supported")]
    [InlineData("RIFX\0\0\0\0WAVE", 0x90, 417, "a WAV file of the kind RIFX, which is not supported")]
    [InlineData("RF64\0\0\0\0WAVE", 0x90, 417, "a WAV file of the kind RF64, which is not supported")]
    [InlineData("fLaC", 0x90, 300, "neither an MP3 nor a WAV sound")]
    public void A_file_without_MP3_frames_is_refused(string lead, byte bits, int length, string expected)
    {
        // Silence at 128 kbit/s and 44100 Hz: each frame is its four bytes and zeros.
        byte[] frame = [0xff, 0xfb, bits, 0xc4, .. new byte[length - 4]];
        byte[] file = [.. Encoding.Latin1.GetBytes(lead), .. frame, .. frame, .. frame, .. frame];
        var clip = SoundClip.FromFile(file, "file", out var problem);
        Assert.Equal(expected, clip != null ? "" : problem);
        if (clip != null) Assert.Equal(44100, clip.Rate);
    }

    [Fact]
    public void A_recording_fills_its_clip_and_stops_at_the_end()
    {
        // Without a recording device Start returns null.
        Assert.Null(Microphone.Start(null, false, 1, 8000));
        _device.Microphone.Devices = ["mouth"];
        var clip = Microphone.Start(null, false, 1, 8000)!;
        _device.Microphone.AddSamples([.. Enumerable.Repeat(0.25f, 5000)]);
        Step();
        Assert.Equal(5000, Microphone.Position(null));
        Assert.Equal([0.25f, 0f], clip.Samples[4999..5001]);
        // The clip holds one second, 8000 samples. These bring the total to 10000, so the
        // recording reaches the end, stops and switches the device off.
        _device.Microphone.AddSamples([.. Enumerable.Repeat(0.25f, 5000)]);
        Step();
        Assert.False(Microphone.IsRecording(null) || _device.Microphone.IsOn);
    }
}
