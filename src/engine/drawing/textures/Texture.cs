namespace Mirad.Engine;

public enum TextureWrap { Repeat = 0, Clamp = 1, Mirror = 2 }

public enum TextureFilter { Point = 0, Bilinear = 1, Trilinear = 2 }

/// <summary>Base of everything that a material can sample.</summary>
public abstract class Texture : EngineObject
{
    public int Width { get; protected set; }

    public int Height { get; protected set; }

    /// <summary>Applies to all materials that use the texture.</summary>
    public TextureWrap Wrap { get => WrapU; set => WrapU = WrapV = value; }

    /// <summary>The horizontal wrap mode; <see cref="Wrap"/> sets both.</summary>
    public TextureWrap WrapU { get; set; } = TextureWrap.Clamp;

    /// <summary>The vertical wrap mode.</summary>
    public TextureWrap WrapV { get; set; } = TextureWrap.Clamp;

    public TextureFilter Filter { get; set; } = TextureFilter.Bilinear;

    /// <summary>(1 / width, 1 / height, width, height)</summary>
    public Vector4 TexelSize => new(1f / Width, 1f / Height, Width, Height);

    /// <summary>Incremented with every change of the pixels, so that the device knows when to upload them again.</summary>
    internal int Version { get; private protected set; } = 1;

    /// <summary>The device's own data for this texture.</summary>
    internal IDisposable? DeviceData { get; set; }

    protected override void OnReleased() => DeviceData?.Dispose();
}
