/*
 * Checks how walkable cells come about: baked by a component, painted over by the user, or covered
 * by objects in the scene. Each test gets a new game with a ground object that carries the grid,
 * and adds the baking or obstacle component it needs. Results are read back either from a saved
 * and reloaded grid or from the component itself.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;
using Flag = Mirad.PathGirdData.Flag;

namespace Mirad.Tests;

/// <summary>
/// Tests of one collection do not run at the same time, which matters because the game is reached
/// through shared state.
/// </summary>
[Collection("Process-wide state")]
public sealed class BakingTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("baking").FullName;
    private readonly Game _game;
    private readonly GameObject _ground;
    private readonly PathGridComponent _grid;

    public BakingTests()
    {
        // The game comes first, as the ground object is created without being handed one.
        _game = new(new GameOptions { DataFolder = _folder });
        _ground = new("ground");
        _grid = _ground.Add<PathGridComponent>();
    }

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void Painted_cells_override_baked_ones_and_are_saved()
    {
        var baker = _ground.Add<PathBlockComponent>();
        baker.UpdatePathGridData();
        for (var column = 0; column < 4; column++) baker.SetBaked(column, 5, false, 2f);
        // Both painted kinds make a blocked cell passable again, so of the baked columns 0 to 3
        // only 0 and 3 stay blocked.
        baker.SetUerBlockFlag(1, 5, PathBlockComponent.UserPathFlag.RemoveBlock);
        baker.SetUerBlockFlag(2, 5, PathBlockComponent.UserPathFlag.Magma);
        baker.SetUerBlockFlag(8, 8, PathBlockComponent.UserPathFlag.AddBlock);
        // In a grid of ten columns this would be the same index as (0, 1) and would raise the
        // weight of the corner below from 5 to 6.
        baker.SetUerBlockFlag(10, 0, PathBlockComponent.UserPathFlag.AddBlock);

        using var file = new MemoryStream();
        var data = new PathGirdData();
        data.Save(new BinaryWriter(file), baker);
        file.Position = 0;
        Assert.True(data.Load(new BinaryReader(file)));
        Assert.Equal([true, false, false, true, false], Enumerable.Range(0, 5).Select(column => data.IsBlock(column, 5, false)));
        Assert.Equal((true, Flag.Magma, 2f), (data.IsBlock(8, 8, false), data.GetFlag(2, 5), data.GetHeight(3, 5)));
        // Five places outside the grid around a corner, one blocked cell beside (7, 7), and a cell never counts itself.
        Assert.Equal([5, 1, 0], new[] { (0, 0), (7, 7), (8, 8) }.Select(cell => (int)data.GetWeight(cell.Item1, cell.Item2)));

        baker.ResetBakedData();
        // The reset shows only after merging, and the painted block at (8, 8) outlives it.
        // ClearUserData needs no merge afterwards.
        baker.MergeOutput();
        Assert.Equal((true, false), (baker.IsBlockPassable(5, 0), baker.IsBlockPassable(8, 8)));
        baker.ClearUserData();
        Assert.True(baker.IsBlockPassable(8, 8));
    }

    [Fact]
    public void The_weight_radius_is_limited()
    {
        var baker = _ground.Add<PathBlockComponent>();
        // A value out of range becomes 1, not the nearest limit and not the previous value: 17
        // follows 16 and still gives 1.
        foreach (var (set, kept) in new[] { (16, 16), (17, 1), (0, 1), (5, 5) })
        {
            baker.weightRadius = set;
            Assert.Equal(kept, baker.weightRadius);
        }
        baker.UpdatePathGridData();
        // Of the 33 · 33 places around a corner at least 800 lie outside the grid, so the count is
        // capped at what a byte holds.
        Assert.Equal(255, baker.CalBlockWeight(0, 0, 16));
    }

    [Fact]
    public void Objects_block_the_cells_under_them()
    {
        var box = new GameObject("box");
        box.Transform.Position = new(2f, 0f, 2f);
        box.Add<BoxCollider>();
        box.Add<FootprintComponent>();
        _ground.Add<ObstacleGridComponent>();
        _game.Step();
        // From 1.5 to 2.5 m, and the cells that the far edges touch.
        Assert.Equal(9, Enumerable.Range(0, 100).Count(_grid.PathGrid.IsBlocked));
        Assert.True(_grid.PathGrid.IsBlocked(3, 3) && _grid.PathGrid.IsBlocked(5, 5));
        // Outside the grid nothing is covered, and the cells held before must be released by the
        // next step.
        box.Transform.Position = new(-5f, 0f, 2f);
        _game.Step();
        Assert.DoesNotContain(Enumerable.Range(0, 100), _grid.PathGrid.IsBlocked);
    }
}
