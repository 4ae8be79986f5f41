using System.Diagnostics;

namespace Mirad;

/// <summary>Counts the bytes that arrive over all connections, and how fast they come.</summary>
public sealed class TransferMeter
{
    private static readonly TimeSpan Interval = TimeSpan.FromSeconds(1);

    private readonly Lock _lock = new();
    private long _received;
    private long _sampledBytes;
    private long _sampledAt = Stopwatch.GetTimestamp();
    private int _speed;

    public long Received => Interlocked.Read(ref _received);

    /// <summary>In KiB a second, measured over at least a second.</summary>
    public int Speed
    {
        get
        {
            lock (_lock)
            {
                var elapsed = Stopwatch.GetElapsedTime(_sampledAt);
                if (elapsed < Interval)
                    return _speed;
                _speed = (int)((Received - _sampledBytes) / 1024 / elapsed.TotalSeconds);
                Sample();
                return _speed;
            }
        }
    }

    public void Add(int bytes) => Interlocked.Add(ref _received, bytes);

    public void Reset()
    {
        lock (_lock)
        {
            Interlocked.Exchange(ref _received, 0);
            _speed = 0;
            Sample();
        }
    }

    private void Sample() => (_sampledBytes, _sampledAt) = (Received, Stopwatch.GetTimestamp());
}
