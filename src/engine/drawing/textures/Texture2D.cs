namespace Mirad.Engine;

/// <summary>How many channels the pixels have.</summary>
public enum PixelKind
{
    Color,

    /// <summary>One byte per pixel, sampled as white with that alpha: glyphs and masks.</summary>
    Alpha,
}

/// <summary>An image in memory, from the bottom row up.</summary>
public sealed class Texture2D : Texture
{
    public Texture2D(int width, int height, PixelKind kind = PixelKind.Color)
    {
        if (width < 1 || height < 1)
            throw new ArgumentException($"A texture of {width} x {height} pixels has no pixels.");
        Width = width;
        Height = height;
        Kind = kind;
        _bytes = new byte[width * height * BytesPerPixel];
    }

    private byte[]? _bytes;
    private byte[] _encoded = [];
    private Func<byte[]>? _file;
    private int _versionOfFile;

    public PixelKind Kind { get; }

    public int BytesPerPixel => Kind == PixelKind.Color ? 4 : 1;

    /// <summary>The pixels, from the bottom row up. Call <see cref="Changed()"/> after writing.</summary>
    public byte[] Bytes => _bytes ??= Hardware.Current.Pictures.Decode(_encoded, out _, out _)!;

    /// <summary>False after <see cref="Unload"/>, until the pixels are read again.</summary>
    public bool IsLoaded => _bytes != null;

    public static Texture2D White => _white ??= Filled(new Color32(255, 255, 255, 255), "white");

    public static Texture2D Black => _black ??= Filled(new Color32(0, 0, 0, 255), "black");

    /// <summary>The range of rows that changed since the last upload.</summary>
    internal int DirtyFrom { get; private set; }

    internal int DirtyTo { get; private set; }

    /// <summary>Reads a PNG or JPEG file; null if it is neither.</summary>
    public static Texture2D? FromImage(ReadOnlySpan<byte> file, string name = "") => FromImage(file, name, out _);

    /// <param name="problem">Why the file can't be read.</param>
    public static Texture2D? FromImage(ReadOnlySpan<byte> file, string name, out string problem)
    {
        var pixels = Hardware.Current.Pictures.Decode(file, out var width, out var height);
        problem = width == 0 ? "neither a PNG nor a JPEG picture"
            : $"a picture of {width} x {height} pixels; the limit is {IPictureFiles.MaxSide} per side";
        if (pixels == null) return null;
        var texture = new Texture2D(width, height) { Name = name };
        pixels.CopyTo(texture.Bytes, 0);
        texture.Changed();
        return texture;
    }

    /// <summary>Sets the callback that loads the pixels again after <see cref="Unload"/>.</summary>
    internal void SetSource(Func<byte[]> file) => (_file, _versionOfFile) = (file, Version);

    /// <summary>
    /// Frees the pixels of a texture that was loaded from a file. Others may share the object; if it is still in use, the pixels are
    /// loaded again.
    /// </summary>
    public void Unload()
    {
        DeviceData?.Dispose();
        DeviceData = null;
        if (_bytes == null || _file == null || Version != _versionOfFile) return;
        try
        {
            _encoded = _file();
            _bytes = null;
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or InvalidDataException)
        {
            // The file no longer exists, so the pixels have to stay.
        }
    }

    public byte[] EncodePng() => Hardware.Current.Pictures.EncodePng(Bytes, Width, Height);

    public Color32 GetPixel(int x, int y)
    {
        var at = (y * Width + x) * BytesPerPixel;
        return Kind == PixelKind.Color
            ? new Color32(Bytes[at], Bytes[at + 1], Bytes[at + 2], Bytes[at + 3])
            : new Color32(255, 255, 255, Bytes[at]);
    }

    public void SetPixel(int x, int y, Color32 color)
    {
        var at = (y * Width + x) * BytesPerPixel;
        if (Kind == PixelKind.Alpha)
        {
            Bytes[at] = color.a;
            return;
        }
        Bytes[at] = color.r;
        Bytes[at + 1] = color.g;
        Bytes[at + 2] = color.b;
        Bytes[at + 3] = color.a;
    }

    /// <summary>Marks the pixels as changed, so that the device uploads them.</summary>
    public void Changed() => Changed(0, Height);

    /// <summary>The same for the rows from <paramref name="fromRow"/> to <paramref name="toRow"/>, exclusive.</summary>
    public void Changed(int fromRow, int toRow)
    {
        if (DirtyFrom == DirtyTo) (DirtyFrom, DirtyTo) = (fromRow, toRow);
        else (DirtyFrom, DirtyTo) = (Math.Min(DirtyFrom, fromRow), Math.Max(DirtyTo, toRow));
        Version++;
    }

    internal void Uploaded() => DirtyFrom = DirtyTo = 0;

    private static Texture2D Filled(Color32 color, string name)
    {
        // Drivers that draw by software take longer to filter, even a single pixel.
        var texture = new Texture2D(1, 1) { Name = name, Filter = TextureFilter.Point };
        texture.SetPixel(0, 0, color);
        texture.Changed();
        return texture;
    }

    private static Texture2D? _white;
    private static Texture2D? _black;
}
