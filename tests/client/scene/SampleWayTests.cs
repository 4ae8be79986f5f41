/*
 * Walks a player between random points of sample maps and holds each walk against the shortest way
 * found by a search of its own. The map's path grid and way points are written over those of the
 * field map, so that entering Field brings them in. A walk starts where the one before it ended,
 * and its goal is drawn again until Shortest gives a finite length. The walk must then reach the
 * goal without exceeding the ratio given for the map.
 */
using Common;
using Mirad.Maths;
using Network;
using Xunit;

namespace Mirad.Tests;

/// <summary>Automatic walks over the ground of the sample's maps.</summary>
public sealed class SampleWayTests : SceneTest
{
    private const int Walks = 60;
    /// <summary>
    /// The fixed seed draws the same goals in every run, so a failing walk can be repeated.
    /// </summary>
    private readonly Random _random = new(7);

    [Theory]
    [InlineData("City", -10, 0, 1.35f)]
    [InlineData("Field", 0, 0, 1.35f)]
    [InlineData("Trial", 0, 0, 2)]   // people keep to its roads
    public void A_walk_arrives_without_a_long_detour(string map, float x, float z, float most)
    {
        // The files have to be in place before Enter, because the grid that is searched below is
        // the one that entering has loaded.
        foreach (var (ours, theirs) in (ReadOnlySpan<(string, string)>)[
            ("PathGrid/field_PathGrid.bytes", $"PathGrid/{map}.bin"), ("MapInfo/field_wayPoint.bytes", $"MapInfo/{map}_wayPoint.bytes")])
            File.WriteAllBytes($"{PathUtils.STREAMINGASSETS_PATH}/{ours}", BuiltSample.Files.Files[theirs]);
        var player = Enter(Field, Sample.MapSource.Middle.x + x, Sample.MapSource.Middle.y + z);
        player.Speed = 3000;
        // Nobody answers it, and a lost session would stop the player.
        Networker.Instance.HeartBeater!.Pause();
        var grid = Scene.navigator!.GetPathGridData()!;
        for (var i = 0; i < Walks; i++)
        {
            var start = player.position2d;
            float shortest;
            Vector2 goal;
            do
            {
                // A random share of the columns and rows, times the cell size, is added to the
                // grid's position: with 100 columns of 0.5 m, a draw of 0.25 lies 12.5 m along x.
                goal = new Vector2(grid.position.x, grid.position.z)
                    + new Vector2(_random.NextSingle() * grid.numberOfColumns, _random.NextSingle() * grid.numberOfRows) * grid.cellSize;
                shortest = Shortest(grid, grid.GetCellID(start), grid.GetCellID(goal));
            }
            while (!float.IsFinite(shortest));

            Assert.True(player.SetMoveTarget(goal, null), $"There is no way from {start} to {goal}.");
            float walked = 0;
            // The limit of 300 frames ends the loop for a player that is stuck, and the distance
            // check below then reports where it stopped.
            for (var frame = 0; frame < 300 && player.position2d != goal; frame++)
            {
                var before = player.position2d;
                Play(1);
                walked += Vector2.Distance(before, player.position2d);
            }
            Assert.True(Vector2.Distance(player.position2d, goal) < 0.01f, $"The way from {start} to {goal} ends at {player.position2d}.");
            // The extra metre is for short walks: shortest counts from cell to cell, so it is 0
            // for two points in one cell although the player does move.
            Assert.True(walked <= shortest * most + 1, $"From {start} to {goal} it is {shortest} m, not {walked}.");
        }
    }

    /// <summary>The length of the shortest way from cell to cell, in eight directions; infinite when there is none.</summary>
    private static float Shortest(PathGirdData grid, int start, int goal)
    {
        // Holds the best length known for each cell, counted in cells; it becomes metres only when
        // the goal is taken from the queue.
        var lengths = new Dictionary<int, float> { [start] = 0 };
        var open = new PriorityQueue<int, float>([(start, 0)]);
        while (open.TryDequeue(out var cell, out var length))
        {
            if (cell == goal) return length * grid.cellSize;
            // A cell is queued again when a shorter way to it turns up, so its older, longer
            // entries are passed over here.
            if (length > lengths[cell]) continue;
            PathGirdData.GetCellCoord(cell, out var column, out var row);
            for (var y = row - 1; y <= row + 1; y++)
                for (var x = column - 1; x <= column + 1; x++)
                {
                    // A diagonal step needs both cells beside it to be free as well, so no way
                    // cuts a corner. The cell itself also comes by in these loops, but its length
                    // plus 1 is never an improvement.
                    if (grid._IsBlock(x, y, true) || grid._IsBlock(x, row, true) || grid._IsBlock(column, y, true)) continue;
                    var next = length + (x != column && y != row ? MathF.Sqrt(2) : 1);
                    var id = PathGirdData.GetCellID(x, y);
                    if (next >= lengths.GetValueOrDefault(id, float.PositiveInfinity)) continue;
                    lengths[id] = next;
                    open.Enqueue(id, next);
                }
        }
        return float.PositiveInfinity;
    }
}
