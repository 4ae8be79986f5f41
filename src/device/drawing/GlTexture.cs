/*
 * Keeps the driver's copies of textures and binds them to units. A GlTexture is the record in a
 * texture's DeviceData of what was last sent; Find creates it, and Bind compares it with the
 * texture and sends changed pixels, mipmaps and sampler settings. Freed ids go to the deletion
 * queue and not straight to the driver, because a finalizer runs on a thread without the OpenGL
 * context. The remembered bindings have to be reset when queued ids are deleted.
 */
using Silk.NET.OpenGL;

namespace Mirad.Devices;

/// <summary>A texture's data in the driver.</summary>
internal sealed class GlTexture(GlDeletionQueue deletions, uint number) : IDisposable
{
    /// <summary>The version of the pixels that was uploaded last.</summary>
    public int Version;
    /// <summary>
    /// The wrap modes and the filter that were sent last. Null differs from any real setting, so it
    /// makes Bind call Configure.
    /// </summary>
    public (TextureWrap U, TextureWrap V)? Wrap;
    public TextureFilter? Filter;

    /// <summary>True if it has mipmaps.</summary>
    public bool HasMipmaps;

    /// <summary>The depth buffer of a render texture, or 0.</summary>
    public uint Depth;

    /// <summary>The framebuffers that draw into this texture, one per depth texture.</summary>
    public readonly List<(uint Depth, uint Framebuffer)> Framebuffers = [];

    ~GlTexture() => Free();

    public uint Number { get; } = number;

    public bool IsFreed { get; private set; }

    /// <summary>
    /// False for a record of another renderer or a freed one, which makes Find create a new one.
    /// </summary>
    public bool BelongsTo(GlDeletionQueue other) => ReferenceEquals(deletions, other) && !IsFreed;

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    private void Free()
    {
        // Queuing an id twice could delete a new object that has received the same id in the
        // meantime.
        if (IsFreed) return;
        IsFreed = true;
        deletions.Add(GlKind.Texture, Number);
        // Without a depth buffer this is 0, which OpenGL ignores when deleting.
        deletions.Add(GlKind.Texture, Depth);
        foreach (var (_, framebuffer) in Framebuffers) deletions.Add(GlKind.Framebuffer, framebuffer);
    }
}

/// <summary>Uploads and binds textures.</summary>
internal sealed unsafe class GlTextures(GL gl, GlDeletionQueue deletions)
{
    /// <summary>
    /// The id bound to each unit, whatever its kind. Units run from 0 to 15, the last being
    /// MatrixUnit.
    /// </summary>
    private readonly uint[] _bound = new uint[16];
    /// <summary>
    /// Starts at -1, which is no unit, so that the first Activate reaches the driver.
    /// </summary>
    private int _activeUnit = -1;

    /// <param name="isInWorld">True for objects in the world, whose textures need mipmaps.</param>
    public void Bind(Texture? texture, int unit, bool isInWorld = false)
    {
        if (texture is DepthTexture { Owner: { IsDestroyed: false } drawn })
        {
            // Depth textures got their sampler settings in Create and have no pixels to upload, so
            // binding is enough.
            BindNumber(Find(drawn).Depth, unit);
            return;
        }
        // A missing or destroyed texture is replaced by plain white.
        var real = texture is { IsDestroyed: false } ? texture : Texture2D.White;
        var known = Find(real);
        BindNumber(known.Number, unit);
        if (real is Texture2D picture)
        {
            var isNew = known.Version != real.Version;
            if (isNew) Upload(known, picture, unit);
            var usesMipmaps = QualityLevel.Current.UsesMipmaps;
            // The smaller levels stay in the driver; clearing the filter makes Configure choose
            // one that doesn't read them.
            if (known.HasMipmaps && !usesMipmaps) (known.HasMipmaps, known.Filter) = (false, null);
            // Mipmaps are added at the first use in the world. A picture shown only in the
            // interface so far gets them now, and isNew is set because they must be generated even
            // if its pixels haven't changed.
            if (isInWorld && usesMipmaps && !known.HasMipmaps && real.Width > 1)
                (known.HasMipmaps, known.Filter, isNew) = (true, null, true);
            // Upload writes only the largest level, so changed pixels need their smaller levels
            // made again.
            if (isNew && known.HasMipmaps)
            {
                Activate(unit);
                gl.GenerateMipmap(TextureTarget.Texture2D);
            }
        }
        if (known.Wrap != (real.WrapU, real.WrapV) || known.Filter != real.Filter) Configure(known, real, unit);
    }

    /// <summary>
    /// A new record for a picture has version 0 and no storage yet; the Upload in Bind fills it. A
    /// render texture gets its storage at once.
    /// </summary>
    public GlTexture Find(Texture texture)
    {
        if (texture.DeviceData is GlTexture known && known.BelongsTo(deletions)) return known;
        known = texture is RenderTexture target ? Create(target) : new GlTexture(deletions, gl.GenTexture());
        texture.DeviceData = known;
        return known;
    }

    public void BindNumber(uint number, int unit, TextureTarget kind = TextureTarget.Texture2D)
    {
        // Returning here leaves the active unit as it was, so code that goes on to change the
        // texture has to call Activate first.
        if (_bound[unit] == number) return;
        Activate(unit);
        gl.BindTexture(kind, number);
        _bound[unit] = number;
    }

    /// <summary>The driver may reuse deleted ids for new textures, so the cached bindings are no longer valid.</summary>
    public void ResetBindings() => Array.Clear(_bound);

    public void Activate(int unit)
    {
        if (_activeUnit == unit) return;
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        _activeUnit = unit;
    }

    private void Upload(GlTexture known, Texture2D picture, int unit)
    {
        Activate(unit);
        var format = picture.Kind == PixelKind.Color ? PixelFormat.Rgba : PixelFormat.Red;
        // Rows are packed without gaps. With OpenGL's default of 4, a one-channel picture 5 pixels
        // wide would be read as 8 bytes per row.
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        fixed (byte* pixels = picture.Bytes)
        {
            // Version 0 means that nothing was uploaded yet, so storage is allocated for the whole
            // picture. Later uploads write into that storage, which requires the size and kind to
            // stay the same.
            if (known.Version == 0)
            {
                var stored = picture.Kind == PixelKind.Color ? InternalFormat.Rgba8 : InternalFormat.R8;
                gl.TexImage2D(TextureTarget.Texture2D, 0, stored, (uint)picture.Width, (uint)picture.Height, 0, format, PixelType.UnsignedByte,
                    pixels);
                if (picture.Kind == PixelKind.Alpha) SetAlphaSwizzle();
            }
            else
            {
                // DirtyTo is exclusive. Rows 10 to 14 of a picture 256 wide with 4 bytes per pixel
                // are 4 rows, starting at byte 10240.
                var rows = picture.DirtyTo - picture.DirtyFrom;
                var start = pixels + picture.DirtyFrom * picture.Width * picture.BytesPerPixel;
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, picture.DirtyFrom, (uint)picture.Width, (uint)rows, format, PixelType.UnsignedByte,
                    start);
            }
        }
        // Comes after the dirty rows have been read and sent.
        picture.Uploaded();
        known.Version = picture.Version;
    }

    /// <summary>Masks and glyphs have one channel; shaders read white with that alpha.</summary>
    private void SetAlphaSwizzle()
    {
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleR, (int)GLEnum.One);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleG, (int)GLEnum.One);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleB, (int)GLEnum.One);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleA, (int)GLEnum.Red);
    }

    private void Configure(GlTexture known, Texture texture, int unit)
    {
        Activate(unit);
        // A filter that reads mipmaps makes a texture without them incomplete, and it can't be
        // sampled properly. Trilinear without mipmaps therefore becomes Linear. Point ignores
        // mipmaps even if there are some.
        var smaller = (texture.Filter, known.HasMipmaps) switch
        {
            (TextureFilter.Point, _) => TextureMinFilter.Nearest,
            (TextureFilter.Trilinear, true) => TextureMinFilter.LinearMipmapLinear,
            (_, true) => TextureMinFilter.LinearMipmapNearest,
            _ => TextureMinFilter.Linear,
        };
        // Enlarging reads only the largest level, so mipmaps don't matter here.
        var larger = texture.Filter == TextureFilter.Point ? TextureMagFilter.Nearest : TextureMagFilter.Linear;
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)Mode(texture.WrapU));
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)Mode(texture.WrapV));
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)smaller);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)larger);
        (known.Wrap, known.Filter) = ((texture.WrapU, texture.WrapV), texture.Filter);

        static TextureWrapMode Mode(TextureWrap wrap) => wrap switch
        {
            TextureWrap.Repeat => TextureWrapMode.Repeat,
            TextureWrap.Mirror => TextureWrapMode.MirroredRepeat,
            _ => TextureWrapMode.ClampToEdge,
        };
    }

    private GlTexture Create(RenderTexture target)
    {
        // Formats other than HalfFloat are stored with eight bits per channel.
        var (stored, format, type) = target.Format switch
        {
            RenderFormat.HalfFloat => (InternalFormat.Rgba16f, PixelFormat.Rgba, PixelType.HalfFloat),
            _ => (InternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte),
        };
        var known = new GlTexture(deletions, gl.GenTexture()) { Version = target.Version };
        // The setup uses unit 0 and leaves the last texture made here bound to it, which _bound
        // records.
        BindNumber(known.Number, 0);
        Activate(0);
        // The null pointer reserves memory without filling it; the contents are undefined until
        // something is drawn or cleared.
        gl.TexImage2D(TextureTarget.Texture2D, 0, stored, (uint)target.Width, (uint)target.Height, 0, format, type, null);
        Configure(known, target, 0);
        // Five bits of a colour show as bands, and a desktop has room for eight. There is still no alpha.
        if (target.Format == RenderFormat.Rgb565) gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleA, (int)GLEnum.One);
        // Depth stays 0, which GlTargets takes as having nothing to attach.
        if (target.DepthBits == 0) return known;
        known.Depth = gl.GenTexture();
        BindNumber(known.Depth, 0);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.DepthComponent24, (uint)target.Width, (uint)target.Height, 0,
            PixelFormat.DepthComponent, PixelType.UnsignedInt, null);
        // OpenGL's default filter expects mipmaps, which this texture lacks. Configure never sees
        // depth textures, so their settings are made here.
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Nearest);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Nearest);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge);
        return known;
    }
}
