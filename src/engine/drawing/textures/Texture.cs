namespace Mirad.Engine;

public enum TextureWrap { Repeat = 0, Clamp = 1, Mirror = 2 }

public enum TextureFilter { Point = 0, Bilinear = 1, Trilinear = 2 }

/// <summary>Anything a material can sample.</summary>
public abstract class Texture : EngineObject
{
    public int Width { get; protected set; }

    public int Height { get; protected set; }

    /// <summary>Belongs to the texture itself, so every material that uses it sees the change.</summary>
    public TextureWrap Wrap { get => WrapU; set => WrapU = WrapV = value; }

    /// <summary>From side to side; <see cref="Wrap"/> sets both ways.</summary>
    public TextureWrap WrapU { get; set; } = TextureWrap.Clamp;

    /// <summary>Up and down.</summary>
    public TextureWrap WrapV { get; set; } = TextureWrap.Clamp;

    public TextureFilter Filter { get; set; } = TextureFilter.Bilinear;

    /// <summary>(1 / width, 1 / height, width, height)</summary>
    public Vector4 TexelSize => new(1f / Width, 1f / Height, Width, Height);

    /// <summary>Grows with every change of the pixels, so that the device knows when to upload again.</summary>
    internal int Version { get; private protected set; } = 1;

    /// <summary>What the device keeps for this texture.</summary>
    internal IDisposable? DeviceData { get; set; }

    protected override void OnReleased() => DeviceData?.Dispose();
}
