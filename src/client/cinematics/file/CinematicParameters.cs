namespace UniCinematic;

/// <summary>Takes values out of bytes, one after the other.</summary>
/// <param name="player">Remembers the texts.</param>
public ref struct CinematicParameters(byte[] data, CinematicPlayback? player = null)
{
    private int _position;

    public bool Byte() => CinematicHelper.ConvertToBoolean(data, ref _position);
    public int Int() => CinematicHelper.ConvetToInt(data, ref _position);

    /// <summary>How many entries follow.</summary>
    /// <exception cref="ArgumentOutOfRangeException">Fewer than none.</exception>
    public int Count()
    {
        var count = Int();
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        return count;
    }

    /// <summary>A yes or no that fills a whole number.</summary>
    public bool Flag() => Int() != 0;
    public float Float() => CinematicHelper.ConvetToSingle(data, ref _position);
    public Vector3 Vector() => CinematicHelper.ConvetToVector3(data, ref _position);
    public string Text() => player?.CacheToString(data, ref _position) ?? CinematicHelper.ConvetToString(data, ref _position);

    public ReadOnlySpan<byte> Bytes(int count)
    {
        var taken = data.AsSpan(_position, count);
        _position += count;
        return taken;
    }
}
