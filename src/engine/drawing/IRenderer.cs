namespace Mirad.Engine;

/// <summary>What the graphics driver says about itself.</summary>
public sealed record RendererFacts(string Name, string Vendor, string Version, int LargestTexture);

/// <summary>From where, with what lens and into what a list is drawn.</summary>
public struct DrawView
{
    public Matrix4x4 View;
    public Matrix4x4 Projection;

    /// <summary>Null is the window.</summary>
    public RenderTexture? Target;

    /// <summary>Lends its depth buffer to the target; null is the target's own.</summary>
    public RenderTexture? DepthTarget;

    /// <summary>In pixels of the target, from its lower left corner.</summary>
    public int X, Y, Width, Height;
    public bool ClearColor;
    public bool ClearDepth;
    public Color Background;
    public bool FlipFaces;
}

/// <summary>Draws lists that the engine has sorted, and reads pixels back. Main thread only.</summary>
public interface IRenderer
{
    RendererFacts Facts { get; }

    /// <summary>Draw calls of the last frame.</summary>
    int DrawCalls { get; }

    void Draw(in DrawView view, DrawList list);

    /// <summary>Makes the programs of a variant before anything is drawn with them.</summary>
    void WarmUp(in ShaderVariant variant);

    /// <summary>Pixels of a part of the target, from the bottom row up, four bytes each. Null reads the window.</summary>
    void Read(RenderTexture? source, int x, int y, int width, int height, Span<byte> pixels);

    /// <summary>Called once a frame, after the last camera.</summary>
    void EndFrame();

    /// <summary>Empties the window, so that a frame in which no camera does it doesn't show the one before.</summary>
    void StartFrame();
}
