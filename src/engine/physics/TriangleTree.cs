using System.Runtime.CompilerServices;

namespace Mirad.Engine;

/// <summary>
/// A bounding volume hierarchy over a mesh's triangles. The ground's tree is built once, while the game waits, and long before the
/// runtime would optimise the code for it: so that code is optimised at the first call.
/// </summary>
internal sealed class TriangleTree
{
    private const int LeafSize = 4;
    private const int Bins = 12;

    private static readonly ConditionalWeakTable<Mesh, TriangleTree> s_known = [];

    private struct Node
    {
        public Vector3 Min;
        public Vector3 Max;

        /// <summary>The first triangle of a leaf, else the first of two child nodes.</summary>
        public int First;

        /// <summary>The number of triangles in a leaf; 0 for inner nodes.</summary>
        public int Count;
    }

    private struct Triangle
    {
        public Vector3 Corner, Edge1, Edge2;
    }

    private readonly Mesh _mesh;
    private readonly int _version;
    private readonly Triangle[] _triangles;
    private readonly List<Node> _building = [];
    private readonly Node[] _nodes;
    private ColumnGrid? _columns;

    /// <summary>Built at the first call, and again after the mesh has changed.</summary>
    public static TriangleTree Of(Mesh mesh)
    {
        if (s_known.TryGetValue(mesh, out var known) && known.IsOf(mesh)) return known;
        var tree = new TriangleTree(mesh);
        s_known.AddOrUpdate(mesh, tree);
        return tree;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private TriangleTree(Mesh mesh)
    {
        (_mesh, _version) = (mesh, mesh.Version);
        var vertices = mesh.Vertices;
        var triangles = new List<Triangle>();
        for (var part = 0; part < mesh.PartCount; part++)
        {
            var corners = mesh.GetTriangles(part);
            for (var i = 0; i + 2 < corners.Length; i += 3)
            {
                var corner = vertices[corners[i]];
                triangles.Add(new() { Corner = corner, Edge1 = vertices[corners[i + 1]] - corner, Edge2 = vertices[corners[i + 2]] - corner });
            }
        }
        _triangles = [.. triangles];
        _building.Add(default);
        if (_triangles.Length > 0) Build(0, 0, _triangles.Length);
        _nodes = [.. _building];
        _building = [];
    }

    public bool IsOf(Mesh mesh) => ReferenceEquals(_mesh, mesh) && _version == mesh.Version;

    public Bounds Bounds => Bounds.FromMinMax(_nodes[0].Min, _nodes[0].Max);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector3 Middle(in Triangle t) => t.Corner + (t.Edge1 + t.Edge2) / 3f;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Build(int index, int first, int count)
    {
        var node = new Node { Min = Vector3.PositiveInfinity, Max = Vector3.NegativeInfinity, First = first, Count = count };
        Vector3 low = Vector3.PositiveInfinity, high = Vector3.NegativeInfinity;
        foreach (ref readonly var t in _triangles.AsSpan(first, count))
        {
            Grow(ref node.Min, ref node.Max, t);
            low = Vector3.Min(low, Middle(t));
            high = Vector3.Max(high, Middle(t));
        }
        // A ray within a face of the box has to count as inside.
        var margin = Vector3.One * ((node.Max - node.Min).Length + node.Max.Length) * 0.000001f;
        (node.Min, node.Max) = (node.Min - margin, node.Max + margin);
        if (count > LeafSize && FindSplit(first, count, low, high - low) is var (axis, split)
            && Partition(first, count, axis, split) is var left and > 0 && left < count)
        {
            (node.First, node.Count) = (_building.Count, 0);
            _building.Add(default);
            _building.Add(default);
            Build(node.First, first, left);
            Build(node.First + 1, first + left, count - left);
        }
        _building[index] = node;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static void Grow(ref Vector3 min, ref Vector3 max, in Triangle t)
    {
        Vector3 a = t.Corner, b = a + t.Edge1, c = a + t.Edge2;
        min = Vector3.Min(min, Vector3.Min(a, Vector3.Min(b, c)));
        max = Vector3.Max(max, Vector3.Max(a, Vector3.Max(b, c)));
    }

    /// <summary>The split with the lowest cost: small boxes with few triangles on both sides.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private (int Axis, float Split) FindSplit(int first, int count, Vector3 low, Vector3 span)
    {
        var best = (Axis: 0, Split: float.NaN);
        var bestCost = float.PositiveInfinity;
        Span<(Vector3 Min, Vector3 Max, int Count)> bins = stackalloc (Vector3, Vector3, int)[Bins];
        Span<float> leftCosts = stackalloc float[Bins];
        for (var axis = 0; axis < 3; axis++)
        {
            if (span[axis] <= 0f) continue;
            bins.Fill((Vector3.PositiveInfinity, Vector3.NegativeInfinity, 0));
            foreach (ref readonly var t in _triangles.AsSpan(first, count))
            {
                ref var bin = ref bins[Math.Min(Bins - 1, (int)((Middle(t)[axis] - low[axis]) / span[axis] * Bins))];
                Grow(ref bin.Min, ref bin.Max, t);
                bin.Count++;
            }
            var side = (Min: Vector3.PositiveInfinity, Max: Vector3.NegativeInfinity, Count: 0);
            for (var i = 0; i < Bins - 1; i++) leftCosts[i] = Cost(ref side, bins[i]);
            side = (Vector3.PositiveInfinity, Vector3.NegativeInfinity, 0);
            for (var i = Bins - 1; i > 0; i--)
            {
                var cost = Cost(ref side, bins[i]) + leftCosts[i - 1];
                if (cost >= bestCost) continue;
                bestCost = cost;
                best = (axis, low[axis] + span[axis] * i / Bins);
            }
        }
        return best;

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        static float Cost(ref (Vector3 Min, Vector3 Max, int Count) side, (Vector3 Min, Vector3 Max, int Count) bin)
        {
            side = (Vector3.Min(side.Min, bin.Min), Vector3.Max(side.Max, bin.Max), side.Count + bin.Count);
            if (side.Count == 0) return 0f;
            var size = side.Max - side.Min;
            return (size.x * size.y + size.y * size.z + size.z * size.x) * side.Count;
        }
    }

    /// <summary>Partitions the triangles at the split and returns the number on the lower side.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int Partition(int first, int count, int axis, float split)
    {
        var (low, high) = (first, first + count - 1);
        while (low <= high)
        {
            if (Middle(_triangles[low])[axis] < split)
                low++;
            else
                (_triangles[low], _triangles[high]) = (_triangles[high--], _triangles[low]);
        }
        return low - first;
    }

    /// <summary>Hits front faces only. Distances are in multiples of the direction's length.</summary>
    public bool Cast(Vector3 origin, Vector3 direction, ref ShapeHit nearest)
    {
        if (_triangles.Length == 0) return false;
        if (direction is { x: 0f, z: 0f }) return CastVertical(origin, direction, ref nearest);
        var inverse = new Vector3(Inverse(direction.x), Inverse(direction.y), Inverse(direction.z));
        Span<int> stack = stackalloc int[64];
        var count = 1;
        stack[0] = 0;
        var found = false;
        while (count > 0)
        {
            ref readonly var node = ref _nodes[stack[--count]];
            if (Enter(node, origin, inverse) > nearest.Distance) continue;
            if (node.Count > 0)
            {
                foreach (ref readonly var triangle in _triangles.AsSpan(node.First, node.Count))
                    found |= Cast(triangle, origin, direction, ref nearest);
                continue;
            }
            // The nearer box first, because a hit there often rules out the other.
            var (a, b) = (Enter(_nodes[node.First], origin, inverse), Enter(_nodes[node.First + 1], origin, inverse));
            var (near, far) = a <= b ? (node.First, node.First + 1) : (node.First + 1, node.First);
            if (count + 2 > stack.Length)
                throw new InvalidOperationException("The triangle tree has too many levels.");
            if (MathF.Max(a, b) <= nearest.Distance) stack[count++] = far;
            if (MathF.Min(a, b) <= nearest.Distance) stack[count++] = near;
        }
        return found;
    }

    private bool CastVertical(Vector3 origin, Vector3 direction, ref ShapeHit nearest)
    {
        _columns ??= new ColumnGrid(Bounds, Array.ConvertAll(_triangles, BoxOf));
        var found = false;
        foreach (var triangle in _columns.At(origin))
            found |= Cast(_triangles[triangle], origin, direction, ref nearest);
        return found;
    }

    private static Bounds BoxOf(Triangle triangle)
    {
        Vector3 min = Vector3.PositiveInfinity, max = Vector3.NegativeInfinity;
        Grow(ref min, ref max, triangle);
        return Bounds.FromMinMax(min, max);
    }

    // Axis-aligned rays often run within a face of a box, where an infinite inverse would give 0 times infinity.
    private static float Inverse(float part) => 1f / (MathF.Abs(part) < 1e-20f ? 1e-20f : part);

    /// <summary>The distance at which the ray enters the box; infinity if it misses.</summary>
    private static float Enter(in Node node, Vector3 origin, Vector3 inverse)
    {
        float x1 = (node.Min.x - origin.x) * inverse.x, x2 = (node.Max.x - origin.x) * inverse.x;
        float y1 = (node.Min.y - origin.y) * inverse.y, y2 = (node.Max.y - origin.y) * inverse.y;
        float z1 = (node.Min.z - origin.z) * inverse.z, z2 = (node.Max.z - origin.z) * inverse.z;
        // MaxNative and MinNative skip the checks for NaN, which cannot occur here.
        var enter = float.MaxNative(float.MaxNative(float.MinNative(x1, x2), float.MinNative(y1, y2)), float.MaxNative(float.MinNative(z1, z2), 0f));
        var leave = float.MinNative(float.MinNative(float.MaxNative(x1, x2), float.MaxNative(y1, y2)), float.MaxNative(z1, z2));
        return enter <= leave ? enter : float.PositiveInfinity;
    }

    private static bool Cast(in Triangle t, Vector3 origin, Vector3 direction, ref ShapeHit nearest)
    {
        // The front face is visible if the ray runs against the normal.
        var normal = Vector3.Cross(t.Edge1, t.Edge2);
        var slope = -Vector3.Dot(direction, normal);
        if (slope <= 0f) return false;
        var offset = origin - t.Corner;
        var distance = Vector3.Dot(offset, normal) / slope;
        if (!(distance >= 0f && distance <= nearest.Distance)) return false;
        var side = Vector3.Cross(offset, direction);
        var u = Vector3.Dot(t.Edge2, side);
        var v = -Vector3.Dot(t.Edge1, side);
        // Triangles are enlarged slightly, so that no ray slips between two of them through rounding.
        var tolerance = slope * 0.00001f;
        if (u < -tolerance || v < -tolerance || u + v > slope + tolerance) return false;
        nearest.Distance = distance;
        nearest.Normal = normal;
        return true;
    }
}
