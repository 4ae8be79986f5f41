namespace UniCinematic;

/// <summary>Takes values out of bytes, one after the other.</summary>
public ref struct CinematicParameters(ReadOnlySpan<byte> data)
{
    private readonly ReadOnlySpan<byte> _data = data;
    private int _position;

    public bool Byte() => CinematicHelper.ConvertToBoolean(_data, ref _position);
    public int Int() => CinematicHelper.ConvetToInt(_data, ref _position);

    /// <summary>A yes or no that fills a whole number.</summary>
    public bool Flag() => Int() != 0;
    public float Float() => CinematicHelper.ConvetToSingle(_data, ref _position);
    public Vector3 Vector() => CinematicHelper.ConvetToVector3(_data, ref _position);
    public string Text() => CinematicHelper.ConvetToString(_data, ref _position);

    public ReadOnlySpan<byte> Bytes(int count)
    {
        var taken = _data.Slice(_position, count);
        _position += count;
        return taken;
    }
}
