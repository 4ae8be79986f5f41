/*
 * Checks the order in which a draw list puts its draws and which of them it joins into one
 * command. A list has to be begun, filled and finished, and only then are its commands, matrices
 * and indices read. Materials serve as the marks by which the tests recognise a draw in the sorted
 * result.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public class DrawListTests
{
    private static readonly Shader Solid = Shader.Find("Carvane/NoLit/UnlitTexture")!;
    private static readonly Shader Faded = Shader.Find("Carvane/Environment/TerrainObject-Transparent")!;

    /// <summary>
    /// Each key is tried against a later one that says the opposite. In the first row the queue
    /// wins over order 9 against 0, and in the second the order wins although the far draw would
    /// come first. With all else equal, blended draws go from far to near (50 before 10) and solid
    /// ones from near to far (10 before 50).
    /// </summary>
    [Theory]
    // queue, order, sibling and distance of the draw that is expected first, then of the other
    [InlineData(1900, 9, 0, 5f, 2000, 0, 0, 90f, false)]
    [InlineData(3000, 1, 0, 5f, 3000, 2, 0, 90f, true)]
    [InlineData(3000, 1, 3, 5f, 3000, 1, 4, 90f, true)]
    [InlineData(3000, 0, 0, 50f, 3000, 0, 0, 10f, true)]
    [InlineData(2000, 0, 0, 10f, 2000, 0, 0, 50f, false)]
    [InlineData(3000, -2, 0, 5f, 3000, -1, 0, 90f, true)]
    public void Draws_are_sorted_by_queue_order_sibling_and_distance(
        int queue, int order, int sibling, float distance, int otherQueue, int otherOrder, int otherSibling, float otherDistance, bool blends)
    {
        var first = new Material(blends ? Faded : Solid) { RenderQueue = queue };
        var second = new Material(blends ? Faded : Solid) { RenderQueue = otherQueue };
        // Both orders of adding are tried, so that a list which merely keeps the order of the
        // calls fails.
        foreach (var turned in (bool[])[false, true])
        {
            var list = Begin();
            void Add(bool one) => list.AddMesh(StockMeshes.Cube, 0, one ? first : second, Matrix4x4.Identity,
                one ? new(order, sibling, distance) : new(otherOrder, otherSibling, otherDistance));
            Add(!turned);
            Add(turned);
            list.Finish();
            Assert.Equal([first, second], list.Commands.ToArray().Select(c => c.Material));
        }
    }

    [Fact]
    public void Equal_meshes_are_instanced()
    {
        var list = Begin();
        Material material = new(Solid), other = new(Solid);
        var own = new PropertyBlock();
        own.Set("_Color", Color.Red);
        for (var i = 0; i < 5; i++)
            list.AddMesh(StockMeshes.Cube, 0, material, Matrix4x4.Translate(new(i, 0, 0)), new(0, 0, i), i == 4 ? own : null);
        list.AddMesh(StockMeshes.Cube, 0, other, Matrix4x4.Identity, new(0, 0, 2));
        list.Finish();
        // Four cubes share the mesh, the material and no properties of their own. The fifth has
        // its own colour and the sixth another material, so each of those stays alone.
        Assert.Equal([1, 1, 4], list.Commands.ToArray().Select(c => c.MatrixCount).Order());
        var joined = list.Commands.ToArray().Single(c => c.MatrixCount == 4);
        // The last column of the first row holds the x of the translation, which equals the
        // distance here, so the joined cubes are still sorted from near to far.
        Assert.Equal([0f, 1, 2, 3], list.Matrices.Slice(joined.FirstMatrix, 4).ToArray().Select(m => m.Row0.w));
    }

    [Theory]
    [InlineData(0f, 0.2f, 0.4f, "AB")]      // no overlap
    [InlineData(0f, 0.05f, 0.4f, "AB")]     // the middle one overlaps only the first
    [InlineData(0f, 0.35f, 0.4f, "ABA")]    // the last one has to stay above the middle one
    public void Flat_draws_are_batched_if_nothing_between_them_overlaps(float first, float between, float last, string expected)
    {
        var list = Begin();
        Material a = new(ShaderCatalogue.Interface), b = new(ShaderCatalogue.Interface);
        foreach (var (left, material) in ((float, Material)[])[(first, a), (between, b), (last, a)])
        {
            var corners = list.AddVertices(4, out var start);
            for (var i = 0; i < 4; i++) corners[i].Position = new(left, i, 0);
            // Overlap is judged by this cover, 0.1 wide, and not by the corners, which all lie on
            // one vertical line. In the third case 0.35 to 0.45 meets 0.4 to 0.5.
            list.AddTriangles(QuadIndices.For(1), start, material, null, default, new ScreenCover(left, 0, left + 0.1f, 0.1f));
        }
        list.Finish();
        var commands = list.Commands.ToArray();
        Assert.Equal(expected, string.Concat(commands.Select(c => ReferenceEquals(c.Material, a) ? 'A' : 'B')));
        // Batched or not, each vertex is drawn with its own material.
        var drawn = commands.SelectMany(c => list.Indices.Slice(c.FirstIndex, c.IndexCount).ToArray()
            .Select(i => (i / 4 == 1, ReferenceEquals(c.Material, b))));
        // Vertices 4 to 7 belong to the middle quad, the only one with material b.
        Assert.All(drawn, pair => Assert.Equal(pair.Item1, pair.Item2));
        // Three quads of two triangles need 3 * 6 indices, so joining neither drops nor repeats
        // one.
        Assert.Equal(18, list.Indices.Length);
    }

    private static DrawList Begin()
    {
        var list = new DrawList();
        list.Begin(Matrix4x4.Identity, 100, 100);
        return list;
    }
}
