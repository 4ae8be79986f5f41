/*
 * Holds a view's loose triangles and its matrices in driver buffers that are refilled for each
 * draw list. The constructor records the vertex layout once in a vertex array, Upload replaces the
 * contents, and Draw renders a range of the indices. Upload has to precede the draws of its list,
 * and Bind the first Draw after another vertex array was bound.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Mirad.Devices;

/// <summary>Buffers for triangles and matrices that change with each view.</summary>
internal sealed unsafe class GlStream
{
    private readonly GL _gl;
    private readonly uint _array;
    private readonly uint _vertices;
    private readonly uint _indices;
    private readonly uint _matrixBuffer;

    public GlStream(GL gl)
    {
        _gl = gl;
        _array = gl.GenVertexArray();
        _vertices = gl.GenBuffer();
        _indices = gl.GenBuffer();
        _matrixBuffer = gl.GenBuffer();
        MatrixTexture = gl.GenTexture();
        gl.BindVertexArray(_array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        // A vertex array remembers its index buffer, so this has to happen while _array is bound.
        // The vertex buffer is recorded by the VertexAttribPointer calls below.
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indices);
        var size = (uint)sizeof(StreamVertex);
        void* Offset(string field) => (void*)Marshal.OffsetOf<StreamVertex>(field);
        gl.VertexAttribPointer(GlPrograms.Position, 3, VertexAttribPointerType.Float, false, size, Offset(nameof(StreamVertex.Position)));
        gl.VertexAttribPointer(GlPrograms.Uv, 2, VertexAttribPointerType.Float, false, size, Offset(nameof(StreamVertex.Uv)));
        // Colours are bytes that the driver scales, so 255 reaches the shader as 1.
        gl.VertexAttribPointer(GlPrograms.Color, 4, VertexAttribPointerType.UnsignedByte, true, size, Offset(nameof(StreamVertex.Color)));
        gl.EnableVertexAttribArray(GlPrograms.Position);
        gl.EnableVertexAttribArray(GlPrograms.Uv);
        gl.EnableVertexAttribArray(GlPrograms.Color);
    }

    /// <summary>The matrices as a buffer texture, three texels each, which shaders read by index.</summary>
    public uint MatrixTexture { get; }

    public void Upload(DrawList list, GlTextures textures)
    {
        if (list.Matrices.Length > 0)
        {
            _gl.BindBuffer(BufferTargetARB.TextureBuffer, _matrixBuffer);
            _gl.BufferData(BufferTargetARB.TextureBuffer, list.Matrices, BufferUsageARB.StreamDraw);
            textures.BindNumber(MatrixTexture, GlPrograms.MatrixUnit, TextureTarget.TextureBuffer);
            // In a frame's later views it is bound already, while another unit may be active.
            textures.Activate(GlPrograms.MatrixUnit);
            // Matrix 5 starts at texel 15, as three texels of four floats make one matrix.
            _gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, _matrixBuffer);
        }
        if (list.Indices.Length == 0) return;
        // The index upload below goes to the buffer of whichever vertex array is bound. With a
        // mesh's array still bound, it would overwrite that mesh's indices.
        _gl.BindVertexArray(_array);
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        _gl.BufferData(BufferTargetARB.ArrayBuffer, list.Vertices, BufferUsageARB.StreamDraw);
        _gl.BufferData(BufferTargetARB.ElementArrayBuffer, list.Indices, BufferUsageARB.StreamDraw);
    }

    public void Bind() => _gl.BindVertexArray(_array);

    /// <summary>
    /// The offset is in bytes and indices have four each: a first index of 6 becomes 24.
    /// </summary>
    public void Draw(int firstIndex, int count) =>
        _gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(firstIndex * sizeof(uint)));
}
