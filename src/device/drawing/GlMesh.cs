/*
 * Keeps a copy of a Mesh in driver buffers and draws its parts. The constructor creates the
 * buffers and describes the vertex layout once. Bind must come before Draw: it selects the vertex
 * array and uploads the mesh again if its version has changed, which also rebuilds the part list
 * that Draw reads. Freeing only puts the driver's numbers into the deletion queue, because the
 * finaliser may do it on a thread without a GL context.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Mirad.Devices;

/// <summary>A mesh's buffers in the driver.</summary>
internal sealed unsafe class GlMesh : IDisposable
{
    /// <summary>
    /// Scratch space shared by all meshes, as is the one for indices. It only grows and may hold
    /// old data past the current count. Nothing locks it, so uploads must stay on one thread.
    /// </summary>
    private static MeshVertex[] _vertices = [];
    private static ushort[] _shortIndices = [];
    private readonly GL _gl;
    private readonly GlDeletionQueue _deletions;
    private readonly uint _array;
    private readonly uint _vertexBuffer;
    private readonly uint _indexBuffer;
    /// <summary>
    /// Start and length of each part within the index buffer, counted in indices, not bytes.
    /// </summary>
    private readonly List<(int First, int Count)> _parts = [];
    /// <summary>
    /// The mesh version uploaded last. Zero stands for none yet, so a mesh must have another
    /// version to be uploaded at the first Bind.
    /// </summary>
    private int _version;
    private bool _longIndices;
    private bool _isFreed;

    public GlMesh(GL gl, GlDeletionQueue deletions)
    {
        _gl = gl;
        _deletions = deletions;
        _array = gl.GenVertexArray();
        _vertexBuffer = gl.GenBuffer();
        _indexBuffer = gl.GenBuffer();
        // The vertex array must be bound first, since it records the index buffer and the
        // attributes that follow.
        gl.BindVertexArray(_array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertexBuffer);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indexBuffer);
        var size = (uint)sizeof(MeshVertex);
        void Floats(uint location, int count, string field) =>
            gl.VertexAttribPointer(location, count, VertexAttribPointerType.Float, false, size, (void*)Marshal.OffsetOf<MeshVertex>(field));
        Floats(GlPrograms.Position, 3, nameof(MeshVertex.Position));
        Floats(GlPrograms.Normal, 3, nameof(MeshVertex.Normal));
        Floats(GlPrograms.Uv, 2, nameof(MeshVertex.Uv));
        Floats(GlPrograms.Uv2, 2, nameof(MeshVertex.Uv2));
        // Normalised: a byte of 255 reaches the shader as 1.0. The weights below are treated the
        // same way.
        gl.VertexAttribPointer(GlPrograms.Color, 4, VertexAttribPointerType.UnsignedByte, true, size,
            (void*)Marshal.OffsetOf<MeshVertex>(nameof(MeshVertex.Color)));
        gl.VertexAttribIPointer(GlPrograms.Bones, 4, VertexAttribIType.UnsignedByte, size,
            (void*)Marshal.OffsetOf<MeshVertex>(nameof(MeshVertex.Bones)));
        gl.VertexAttribPointer(GlPrograms.Weights, 4, VertexAttribPointerType.UnsignedByte, true, size,
            (void*)Marshal.OffsetOf<MeshVertex>(nameof(MeshVertex.Weights)));
        // Relies on Weights being the highest location and on every location below it being
        // described above.
        for (uint location = 0; location <= GlPrograms.Weights; location++) gl.EnableVertexAttribArray(location);
    }

    ~GlMesh() => Free();

    /// <summary>
    /// Driver numbers mean something only to the renderer that made them; its queue serves as the
    /// mark of that renderer.
    /// </summary>
    public bool BelongsTo(GlDeletionQueue other) => ReferenceEquals(_deletions, other) && !_isFreed;

    /// <summary>Binds it and uploads changes.</summary>
    public void Bind(Mesh mesh)
    {
        _gl.BindVertexArray(_array);
        if (_version != mesh.Version) Upload(mesh);
    }

    public void Draw(int part, int instances)
    {
        // A part that the uploaded mesh doesn't have, or an empty one, draws nothing.
        if (part >= _parts.Count || _parts[part].Count == 0) return;
        var (first, count) = _parts[part];
        var type = _longIndices ? DrawElementsType.UnsignedInt : DrawElementsType.UnsignedShort;
        // The driver wants an offset in bytes: a part starting at index 300 begins at byte 600
        // with short indices, at 1200 with long ones.
        var start = (void*)(first * (_longIndices ? sizeof(uint) : sizeof(ushort)));
        if (instances == 1) _gl.DrawElements(PrimitiveType.Triangles, (uint)count, type, start);
        else _gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)count, type, start, (uint)instances);
    }

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// May be called again without harm: the flag keeps the numbers from being queued twice, when
    /// the driver might already have given them to new objects.
    /// </summary>
    private void Free()
    {
        if (_isFreed) return;
        _isFreed = true;
        _deletions.Add(GlKind.VertexArray, _array);
        _deletions.Add(GlKind.Buffer, _vertexBuffer);
        _deletions.Add(GlKind.Buffer, _indexBuffer);
    }

    private void Upload(Mesh mesh)
    {
        _version = mesh.Version;
        var usage = mesh.Dynamic ? BufferUsageARB.StreamDraw : BufferUsageARB.StaticDraw;
        var count = mesh.Vertices.Length;
        Fill(mesh, count);
        // Unlike the index buffer, this binding isn't part of the vertex array, so it has to be
        // made again.
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertexBuffer);
        _gl.BufferData<MeshVertex>(BufferTargetARB.ArrayBuffer, _vertices.AsSpan(0, count), usage);

        // 65,535 vertices need indices up to 65,534, which still fit into 16 bits.
        _longIndices = count > ushort.MaxValue;
        _parts.Clear();
        var total = 0;
        for (var part = 0; part < mesh.PartCount; part++)
        {
            // Parts lie one after another: lengths of 6 and 3 give (0, 6) and (6, 3).
            _parts.Add((total, mesh.GetTriangles(part).Length));
            total += mesh.GetTriangles(part).Length;
        }
        var size = _longIndices ? sizeof(uint) : sizeof(ushort);
        // Reserves room for all parts without data; the loop below fills it. It reaches this
        // mesh's index buffer only because Bind has bound the vertex array.
        _gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(total * size), null, usage);
        for (var part = 0; part < mesh.PartCount; part++)
        {
            var triangles = mesh.GetTriangles(part).AsSpan();
            var start = _parts[part].First * size;
            if (_longIndices) _gl.BufferSubData<int>(BufferTargetARB.ElementArrayBuffer, start, triangles);
            else _gl.BufferSubData<ushort>(BufferTargetARB.ElementArrayBuffer, start, ToShorts(triangles));
        }
    }

    private static ReadOnlySpan<ushort> ToShorts(ReadOnlySpan<int> indices)
    {
        if (_shortIndices.Length < indices.Length) _shortIndices = new ushort[indices.Length];
        // The cast loses nothing, as this runs only when every valid index is below 65,536.
        for (var i = 0; i < indices.Length; i++) _shortIndices[i] = (ushort)indices[i];
        return _shortIndices.AsSpan(0, indices.Length);
    }

    private static void Fill(Mesh mesh, int count)
    {
        if (_vertices.Length < count) _vertices = new MeshVertex[count];
        // An attribute counts only if it covers every vertex; a shorter array is ignored as a
        // whole and replaced by the defaults below.
        bool hasNormals = mesh.Normals.Length >= count, hasUv = mesh.Uv.Length >= count, hasUv2 = mesh.Uv2.Length >= count;
        bool hasColors = mesh.Colors.Length >= count, hasBones = mesh.BoneWeights.Length >= count;
        for (var i = 0; i < count; i++)
        {
            ref var vertex = ref _vertices[i];
            vertex.Position = mesh.Vertices[i];
            vertex.Normal = hasNormals ? mesh.Normals[i] : Vector3.Up;
            vertex.Uv = hasUv ? mesh.Uv[i] : default;
            vertex.Uv2 = hasUv2 ? mesh.Uv2[i] : vertex.Uv;
            vertex.Color = hasColors ? mesh.Colors[i] : new Color32(255, 255, 255, 255);
            // Without bones the full weight lies on bone 0, so the weights still add up to 255.
            if (hasBones) SetBones(ref vertex, mesh.BoneWeights[i]);
            else (vertex.Bones, vertex.Weights) = (default, new Color32(255, 0, 0, 0));
        }
    }

    private static void SetBones(ref MeshVertex vertex, in BoneWeight bones)
    {
        static byte ToByte(float weight) => (byte)MathF.Round(Math.Clamp(weight, 0, 1) * 255);
        vertex.Bones = new Color32(bones.Bone0, bones.Bone1, bones.Bone2, bones.Bone3);
        // Weight0 is never read. Four weights of 0.25 show why: each would round to 64 and make
        // 256, so the first becomes 255 - 192 = 63.
        byte b = ToByte(bones.Weight1), c = ToByte(bones.Weight2), d = ToByte(bones.Weight3);
        // The first weight takes the remainder, so that the sum is 255 and rounding never shrinks the model.
        vertex.Weights = new Color32((byte)Math.Max(0, 255 - b - c - d), b, c, d);
    }

    /// <summary>
    /// The bytes go to the driver as they lie here. The constructor takes offsets and stride from
    /// this struct, so a new field also needs an attribute there.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct MeshVertex
    {
        public Vector3 Position;
        public Vector3 Normal;
        public Vector2 Uv;
        public Vector2 Uv2;
        public Color32 Color;

        /// <summary>Four bone indices, and four weights that add up to 255.</summary>
        public Color32 Bones;
        public Color32 Weights;
    }
}
