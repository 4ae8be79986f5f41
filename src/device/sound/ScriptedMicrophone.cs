/*
 * Queues samples from AddSamples and hands them out in order through Read, which returns fewer
 * than requested when the queue runs short.
 */
namespace Mirad.Devices;

/// <summary>A microphone for tests, which supply its samples.</summary>
public sealed class ScriptedMicrophone : IMicrophone
{
    private readonly Queue<float> _samples = [];

    public IReadOnlyList<string> Devices { get; set; } = [];

    public bool IsOn { get; private set; }

    public void AddSamples(ReadOnlySpan<float> samples)
    {
        foreach (var sample in samples) _samples.Enqueue(sample);
    }

    /// <summary>
    /// Fails while Devices is empty; the requested device and rate have no influence.
    /// </summary>
    public bool Start(string? device, int rate) => IsOn = Devices.Count > 0;

    public int Read(Span<float> samples)
    {
        var count = Math.Min(samples.Length, _samples.Count);
        for (var i = 0; i < count; i++) samples[i] = _samples.Dequeue();
        return count;
    }

    public void Stop() => IsOn = false;
}
