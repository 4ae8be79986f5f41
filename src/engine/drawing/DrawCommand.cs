using System.Runtime.InteropServices;

namespace Mirad.Engine;

/// <summary>A corner of what is drawn anew each frame, such as canvases, particles and lines. In world space.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct StreamVertex
{
    public Vector3 Position;
    public Vector2 Uv;
    public Color32 Color;
}

/// <summary>One call to the driver: a part of a mesh in one or more places, or a stretch of the list's own triangles.</summary>
public struct DrawCommand
{
    public Shader Shader;
    public Material Material;

    /// <summary>A renderer's own values, which win over the material's.</summary>
    public PropertyBlock? Properties;

    /// <summary>Takes the place of the material's main texture.</summary>
    public Texture? Texture;
    public int Pass;

    /// <summary>Null for the list's own triangles.</summary>
    public Mesh? Mesh;
    public int Part;

    /// <summary>Into <see cref="DrawList.Indices"/>.</summary>
    public int FirstIndex;
    public int IndexCount;

    /// <summary>Into <see cref="DrawList.Matrices"/>: the places of the mesh's copies, or the bones of a skinned one.</summary>
    public int FirstMatrix;
    public int MatrixCount;
    public bool Skinned;

    /// <summary>Whether the places mirror the mesh, so that its fronts look like backs.</summary>
    public bool Mirrored;

    /// <summary>Null without one.</summary>
    public Texture2D? Lightmap;
    public Vector4 LightmapScaleOffset;
    public PixelRect Clip;
}

/// <summary>Pixels of a view from its lower left corner. All zero stands for the whole view.</summary>
public readonly record struct PixelRect(int X, int Y, int Width, int Height)
{
    public bool IsWhole => this == default;
}
