using System.Runtime.InteropServices;

namespace Mirad.Engine;

/// <summary>A vertex of geometry that is rebuilt each frame, such as canvases, particles and lines. In world space.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct StreamVertex
{
    public Vector3 Position;
    public Vector2 Uv;
    public Color32 Color;
}

/// <summary>One draw call: a part of a mesh with one or more instances, or a range of the list's own triangles.</summary>
public struct DrawCommand
{
    public Shader Shader;
    public Material Material;

    /// <summary>The renderer's own values; they override the material's.</summary>
    public PropertyBlock? Properties;

    /// <summary>Overrides the material's main texture.</summary>
    public Texture? Texture;
    public int Pass;

    /// <summary>Null for the list's own triangles.</summary>
    public Mesh? Mesh;
    public int Part;

    /// <summary>Index into <see cref="DrawList.Indices"/>.</summary>
    public int FirstIndex;
    public int IndexCount;

    /// <summary>Index into <see cref="DrawList.Matrices"/>: the instances of the mesh, or the bones of a skinned one.</summary>
    public int FirstMatrix;
    public int MatrixCount;
    public bool Skinned;

    /// <summary>True if the matrices mirror the mesh, which reverses its winding order.</summary>
    public bool Mirrored;

    /// <summary>Null if it has none.</summary>
    public Texture2D? Lightmap;
    public Vector4 LightmapScaleOffset;
    public PixelRect Clip;
}

/// <summary>Pixels of a view from its lower left corner. All zero means the whole view.</summary>
public readonly record struct PixelRect(int X, int Y, int Width, int Height)
{
    public bool IsWhole => this == default;
}
