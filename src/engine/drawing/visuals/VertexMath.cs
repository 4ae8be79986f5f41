using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Mirad.Engine;

/// <summary>SIMD loops over vertices: the damage numbers of a big fight have hundreds of thousands, and all of them move in every frame.</summary>
internal static class VertexMath
{
    private const int Floats = 6; // Of one vertex: position, texture coordinate and colour.

    /// <summary>Copies vertices and transforms their positions.</summary>
    public static void Transform(ReadOnlySpan<CanvasVertex> from, Span<CanvasVertex> to, in Matrix4x4 matrix)
    {
        if (to.Length < from.Length)
            throw new ArgumentException($"{from.Length} vertices don't fit into {to.Length}.", nameof(to));
        var columns = MemoryMarshal.CreateReadOnlySpan(in matrix.m00, 16);
        Vector128<float> right = Vector128.Create(columns), up = Vector128.Create(columns[4..]), forward = Vector128.Create(columns[8..]),
            origin = Vector128.Create(columns[12..]);
        var isPosition = Vector128.Create(-1, -1, -1, 0).AsSingle();
        ref var source = ref Unsafe.As<CanvasVertex, float>(ref MemoryMarshal.GetReference(from));
        ref var target = ref Unsafe.As<CanvasVertex, float>(ref MemoryMarshal.GetReference(to));
        for (nuint i = 0, end = (nuint)from.Length * Floats; i < end; i += Floats)
        {
            // The fourth float already belongs to the texture coordinate and is copied unchanged.
            var vertex = Vector128.LoadUnsafe(ref source, i);
            var rest = Vector64.LoadUnsafe(ref source, i + 4);
            var transformed = right * Vector128.Shuffle(vertex, Vector128.Create(0)) + up * Vector128.Shuffle(vertex, Vector128.Create(1))
                + forward * Vector128.Shuffle(vertex, Vector128.Create(2)) + origin;
            Vector128.ConditionalSelect(isPosition, transformed, vertex).StoreUnsafe(ref target, i);
            rest.StoreUnsafe(ref target, i + 4);
        }
    }

    /// <summary>Copies vertex indices and adds an offset to each.</summary>
    public static void OffsetIndices(ReadOnlySpan<int> from, Span<int> to, int offset)
    {
        var i = 0;
        var add = Vector128.Create(offset);
        for (; i <= from.Length - 4; i += 4) (Vector128.Create(from[i..]) + add).CopyTo(to[i..]);
        for (; i < from.Length; i++) to[i] = from[i] + offset;
    }
}
