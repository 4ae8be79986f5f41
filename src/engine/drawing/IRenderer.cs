namespace Mirad.Engine;

/// <summary>What the graphics driver reports about itself.</summary>
public sealed record RendererFacts(string Name, string Vendor, string Version, int MaxTextureSize);

/// <summary>Camera matrices, target and viewport for a draw list.</summary>
public struct DrawView
{
    public Matrix4x4 View;
    public Matrix4x4 Projection;

    /// <summary>Null means the window.</summary>
    public RenderTexture? Target;

    /// <summary>Use this texture's depth buffer; null means the target's own.</summary>
    public RenderTexture? DepthTarget;

    /// <summary>The viewport in pixels, from the lower left corner of the target.</summary>
    public int X, Y, Width, Height;

    /// <summary>The clip of all commands that have none. Clearing ignores it.</summary>
    public PixelRect Needed;
    public bool ClearColor;
    public bool ClearDepth;
    public Color Background;
    public bool FlipFaces;
}

/// <summary>Draws sorted lists and reads pixels back. Main thread only.</summary>
public interface IRenderer
{
    RendererFacts Facts { get; }

    /// <summary>Draw calls of the last frame.</summary>
    int DrawCalls { get; }

    void Draw(in DrawView view, DrawList list);

    /// <summary>Compiles a shader variant before its first use.</summary>
    void WarmUp(in ShaderVariant variant);

    /// <summary>Reads pixels of the target as RGBA, from the bottom row up. A null source reads the window.</summary>
    void Read(RenderTexture? source, int x, int y, int width, int height, Span<byte> pixels);

    /// <summary>Called once a frame, after the last camera.</summary>
    void EndFrame();

    /// <summary>Clears the window, so that a frame without a clearing camera doesn't show the previous one.</summary>
    void StartFrame();
}
