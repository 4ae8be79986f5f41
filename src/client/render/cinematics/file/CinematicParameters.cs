namespace UniCinematic;

/// <summary>Reads a command's parameters in order.</summary>
/// <param name="player">Caches the texts.</param>
public ref struct CinematicParameters(byte[] data, CinematicPlayback? player = null)
{
    private int _position;

    public bool Byte() => CinematicHelper.ConvertToBoolean(data, ref _position);
    public int Int() => CinematicHelper.ConvetToInt(data, ref _position);

    /// <summary>How many entries follow.</summary>
    /// <exception cref="ArgumentOutOfRangeException">The count is negative.</exception>
    public int Count()
    {
        var count = Int();
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        return count;
    }

    /// <summary>A boolean stored as an integer.</summary>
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
