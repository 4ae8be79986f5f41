using System.Runtime.InteropServices;

namespace Mirad.Engine;

/// <summary>
/// The draw calls of one camera. Visuals add theirs in any order; <see cref="Finish"/> sorts them and merges those that can
/// share a call. The list is reused, and allocates nothing once it has grown.
/// </summary>
public sealed class DrawList
{
    /// <summary>How many draws back a canvas draw searches for one to batch with. More would cost time and hardly save any draws.</summary>
    private const int LookBack = 16;

    private readonly List<Piece> _pieces = [];
    private readonly List<SortKey> _keys = [];
    private readonly List<DrawCommand> _commands = [];
    private readonly List<PieceChain> _chains = [];
    private readonly List<int> _indices = [];
    private readonly List<StreamVertex> _vertices = [];
    private readonly List<DrawMatrix> _matrices = [];
    private Matrix4x4 _viewProjection;
    private int _width;
    private int _height;
    private Shader? _replacement;
    private string _replacementTag = "";
    private int _onlyPass = -1;

    public ReadOnlySpan<DrawCommand> Commands => CollectionsMarshal.AsSpan(_commands);

    public ReadOnlySpan<StreamVertex> Vertices => CollectionsMarshal.AsSpan(_vertices);

    public ReadOnlySpan<int> Indices => CollectionsMarshal.AsSpan(_indices);

    public ReadOnlySpan<DrawMatrix> Matrices => CollectionsMarshal.AsSpan(_matrices);

    /// <summary>Clears the list for a new view.</summary>
    /// <param name="replacement">Overrides the shader of everything that has the tag; everything else is skipped.</param>
    /// <param name="pass">The only pass to draw; -1 for all enabled ones.</param>
    internal void Begin(in Matrix4x4 viewProjection, int width, int height, Shader? replacement = null, string replacementTag = "", int pass = -1)
    {
        _onlyPass = pass;
        _viewProjection = viewProjection;
        _width = width;
        _height = height;
        _replacement = replacement;
        _replacementTag = replacementTag;
        _pieces.Clear();
        _keys.Clear();
        _commands.Clear();
        _chains.Clear();
        _indices.Clear();
        _vertices.Clear();
        _matrices.Clear();
    }

    internal void AddMesh(Mesh mesh, int part, Material material, in Matrix4x4 toWorld, in DrawOrder order, PropertyBlock? properties = null,
        Texture2D? lightmap = null, Vector4 lightmapScaleOffset = default)
    {
        var matrix = new DrawMatrix(toWorld);
        var command = new DrawCommand
        {
            Mesh = mesh, Part = part, Material = material, Properties = properties, MatrixCount = 1, Lightmap = lightmap,
            LightmapScaleOffset = lightmapScaleOffset, Mirrored = matrix.Mirrors,
        };
        Add(new Piece { Command = command, ToWorld = matrix }, order, mesh.InstanceId);
    }

    /// <param name="firstBone">The index that <see cref="AddBones"/> returned.</param>
    internal void AddSkinned(Mesh mesh, int part, Material material, int firstBone, int boneCount, in DrawOrder order, PropertyBlock? properties)
    {
        var command = new DrawCommand
        {
            Mesh = mesh, Part = part, Material = material, Properties = properties, Skinned = true, FirstMatrix = firstBone,
            MatrixCount = boneCount, Mirrored = _matrices[firstBone].Mirrors,
        };
        Add(new Piece { Command = command }, order, mesh.InstanceId);
    }

    /// <summary>Adds uninitialised bone matrices; fill them before the next call.</summary>
    internal Span<DrawMatrix> AddBones(int count, out int first)
    {
        first = _matrices.Count;
        CollectionsMarshal.SetCount(_matrices, first + count);
        return CollectionsMarshal.AsSpan(_matrices)[first..];
    }

    /// <summary>Adds uninitialised vertices in world space; fill them before the next call.</summary>
    internal Span<StreamVertex> AddVertices(int count, out int first)
    {
        first = _vertices.Count;
        CollectionsMarshal.SetCount(_vertices, first + count);
        return CollectionsMarshal.AsSpan(_vertices)[first..];
    }

    /// <summary>Adds triangles over vertices that were just added.</summary>
    /// <param name="indices">Relative to <paramref name="firstVertex"/>; not copied, and read by <see cref="Finish"/>.</param>
    /// <param name="cover">Their bounds on the screen, so that draws that don't overlap can be reordered.</param>
    internal void AddTriangles(ReadOnlyMemory<int> indices, int firstVertex, Material material, Texture? texture, in DrawOrder order,
        in ScreenCover cover, PropertyBlock? properties = null, PixelRect clip = default)
    {
        var command = new DrawCommand { Material = material, Texture = texture, Properties = properties, Clip = clip };
        Add(new Piece { Command = command, Indices = indices, FirstVertex = firstVertex, Cover = cover }, order, 0);
    }

    /// <summary>The screen bounds of a transformed rectangle.</summary>
    internal ScreenCover Cover(in Matrix4x4 toWorld, float left, float bottom, float right, float top)
    {
        var matrix = _viewProjection * toWorld;
        var cover = ScreenCover.Nothing;
        cover.Include(matrix * new Vector4(left, bottom, 0, 1));
        cover.Include(matrix * new Vector4(right, bottom, 0, 1));
        cover.Include(matrix * new Vector4(left, top, 0, 1));
        cover.Include(matrix * new Vector4(right, top, 0, 1));
        return cover;
    }

    /// <summary>
    /// Moves something flat by less than a pixel, so that its origin lies on the pixel grid. Glyphs are rasterised for whole
    /// pixels and blur in between. Does nothing in perspective views.
    /// </summary>
    internal Matrix4x4 SnapToPixels(in Matrix4x4 toWorld)
    {
        if (_viewProjection.m32 != 0 || _viewProjection.m33 != 1) return toWorld;
        var at = _viewProjection.MultiplyPoint(new Vector3(toWorld.m03, toWorld.m13, toWorld.m23));
        float x = at.x * 0.5f * _width, y = at.y * 0.5f * _height;
        // With an odd size, the centre lies inside a pixel.
        float offX = (_width & 1) * 0.5f, offY = (_height & 1) * 0.5f;
        var offset = new Vector3(
            (MathF.Round(x + offX) - offX - x) / (0.5f * _width * _viewProjection.m00),
            (MathF.Round(y + offY) - offY - y) / (0.5f * _height * _viewProjection.m11), 0);
        return Matrix4x4.Translate(offset) * toWorld;
    }

    internal PixelRect Pixels(in ScreenCover cover)
    {
        int Pixel(float at, int size) => (int)MathF.Round((Math.Clamp(at, -1, 1) * 0.5f + 0.5f) * size);
        int left = Pixel(cover.Left, _width), bottom = Pixel(cover.Bottom, _height);
        return new PixelRect(left, bottom, Pixel(cover.Right, _width) - left, Pixel(cover.Top, _height) - bottom);
    }

    /// <summary>Sorts the draws and builds the commands.</summary>
    internal void Finish()
    {
        CollectionsMarshal.AsSpan(_keys).Sort();
        var barrier = 0;
        foreach (var key in _keys)
        {
            ref var piece = ref CollectionsMarshal.AsSpan(_pieces)[key.Index];
            if (piece.Command.Mesh is null)
            {
                AddToBatch(key.Index, ref piece, barrier);
                continue;
            }
            AddInstance(ref piece);
            barrier = _commands.Count;
        }
        var commands = CollectionsMarshal.AsSpan(_commands);
        for (var i = 0; i < commands.Length; i++)
            if (commands[i].Mesh is null) WriteIndices(ref commands[i], _chains[i].FirstPiece);
    }

    private void Add(in Piece piece, in DrawOrder order, int group)
    {
        var material = piece.Command.Material;
        var shader = material.Shader;
        if (_replacement is { } replacement)
        {
            if (!shader.Tags.ContainsKey(_replacementTag)) return;
            shader = replacement;
        }
        for (var pass = 0; pass < shader.Passes.Count; pass++)
        {
            if (_onlyPass < 0 ? !material.IsPassOn(pass) : pass != _onlyPass) continue;
            var index = _pieces.Count;
            _pieces.Add(piece);
            ref var added = ref CollectionsMarshal.AsSpan(_pieces)[index];
            added.Command.Shader = shader;
            added.Command.Pass = pass;
            added.Next = -1;
            _keys.Add(new SortKey(material.RenderQueue, order.SortingOrder, order.Sibling, material.State.Blends, order.Distance,
                group * 31 + material.InstanceId, index));
        }
    }

    private void AddInstance(ref Piece piece)
    {
        if (!piece.Command.Skinned)
        {
            if (_commands.Count > 0)
            {
                ref var last = ref CollectionsMarshal.AsSpan(_commands)[^1];
                if (IsCopy(last, piece.Command) && last.FirstMatrix + last.MatrixCount == _matrices.Count)
                {
                    _matrices.Add(piece.ToWorld);
                    last.MatrixCount++;
                    return;
                }
            }
            piece.Command.FirstMatrix = _matrices.Count;
            _matrices.Add(piece.ToWorld);
        }
        _commands.Add(piece.Command);
        _chains.Add(default);
    }

    private static bool IsCopy(in DrawCommand a, in DrawCommand b) =>
        ReferenceEquals(a.Mesh, b.Mesh) && a.Part == b.Part && !a.Skinned && a.Properties == null && b.Properties == null
        && ReferenceEquals(a.Material, b.Material) && ReferenceEquals(a.Shader, b.Shader) && a.Pass == b.Pass && a.Mirrored == b.Mirrored
        && a.Lightmap is null && b.Lightmap is null;

    private void AddToBatch(int index, ref Piece piece, int barrier)
    {
        var commands = CollectionsMarshal.AsSpan(_commands);
        var chains = CollectionsMarshal.AsSpan(_chains);
        for (var i = commands.Length - 1; i >= Math.Max(barrier, commands.Length - LookBack); i--)
        {
            if (IsSameKind(commands[i], piece.Command))
            {
                CollectionsMarshal.AsSpan(_pieces)[chains[i].LastPiece].Next = index;
                chains[i].LastPiece = index;
                chains[i].Cover.Include(piece.Cover);
                return;
            }
            if (chains[i].Cover.Overlaps(piece.Cover)) break;
        }
        _commands.Add(piece.Command);
        _chains.Add(new PieceChain { FirstPiece = index, LastPiece = index, Cover = piece.Cover });
    }

    private static bool IsSameKind(in DrawCommand a, in DrawCommand b) =>
        ReferenceEquals(a.Texture, b.Texture) && ReferenceEquals(a.Material, b.Material) && ReferenceEquals(a.Shader, b.Shader)
        && a.Pass == b.Pass && a.Clip == b.Clip && ReferenceEquals(a.Properties, b.Properties);

    private void WriteIndices(ref DrawCommand command, int piece)
    {
        command.FirstIndex = _indices.Count;
        for (var pieces = CollectionsMarshal.AsSpan(_pieces); piece >= 0; piece = pieces[piece].Next)
        {
            var source = pieces[piece].Indices.Span;
            var first = pieces[piece].FirstVertex;
            var start = _indices.Count;
            CollectionsMarshal.SetCount(_indices, start + source.Length);
            var target = CollectionsMarshal.AsSpan(_indices)[start..];
            VertexMath.OffsetIndices(source, target, first);
        }
        command.IndexCount = _indices.Count - command.FirstIndex;
    }

    private struct Piece
    {
        public DrawCommand Command;
        public DrawMatrix ToWorld;
        public ReadOnlyMemory<int> Indices;
        public int FirstVertex;
        public ScreenCover Cover;
        public int Next;
    }

    private struct PieceChain
    {
        public int FirstPiece;
        public int LastPiece;
        public ScreenCover Cover;
    }
}

/// <summary>The sort criteria within a render queue.</summary>
internal readonly record struct DrawOrder(int SortingOrder, int Sibling, float Distance);
