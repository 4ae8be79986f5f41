/*
 * Keeps one index array that grows on demand and hands out its front part, since the pattern for
 * few quads is the start of that for many.
 */
namespace Mirad.Engine;

/// <summary>The index buffer for quads of four vertices each, shared by all.</summary>
internal static class QuadIndices
{
    private static int[] _indices = [];

    public static ReadOnlyMemory<int> For(int quads)
    {
        // For 300 quads this makes room for 600. Slices handed out earlier keep the old array.
        if (_indices.Length < quads * 6) _indices = Make(Math.Max(256, quads * 2));
        return _indices.AsMemory(0, quads * 6);
    }

    private static int[] Make(int quads)
    {
        var indices = new int[quads * 6];
        for (var quad = 0; quad < quads; quad++)
        {
            int at = quad * 6, corner = quad * 4;
            // Two triangles share the diagonal; quad 1 gives 4, 5, 6, 6, 7, 4.
            indices[at] = corner;
            indices[at + 1] = corner + 1;
            indices[at + 2] = corner + 2;
            indices[at + 3] = corner + 2;
            indices[at + 4] = corner + 3;
            indices[at + 5] = corner;
        }
        return indices;
    }
}
