/*
 * Covers the way from a stored grid to a finished path: the file format, rays, movable blockers,
 * the navigator, the planner and the pools and heap. Grids are drawn as text and pass through the
 * real writer and reader before use, so a mistake in the format also shows up in the ray and path
 * tests. Cells measure 0.5 m; a position is turned into a cell by subtracting the grid's origin
 * and halving the unit. Rays and the planner are also compared with slow but simple calculations
 * on random maps with fixed seeds.
 */
using Common;
using Mirad.Maths;
using Trevan;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>
/// Navigator.Host is static and replaced by one of the tests, so these must not run beside others
/// of the collection.
/// </summary>
[Collection("Process-wide state")]
public class PathTests
{
    // Cells that are no "." are blocked; "~" is water, "^" a cliff. The first line has the highest z.
    private sealed class Drawn(params string[] lines) : IBakedPathGrid
    {
        /// <summary>A square in which one cell of twenty is blocked.</summary>
        public static Drawn Scattered(Random random, int size)
        {
            return new([.. Enumerable.Range(0, size).Select(_ => Row())]);

            string Row() => string.Concat(Enumerable.Range(0, size).Select(_ => random.Next(20) == 0 ? '#' : '.'));
        }

        /// <summary>
        /// Row 0 is the last string, so that the drawing reads like a map with z pointing up.
        /// </summary>
        private char At(int column, int row) => lines[Rows - 1 - row][column];
        public int Columns => lines[0].Length;
        public int Rows => lines.Length;
        /// <summary>
        /// Only "#" is unwalkable by itself. Water and cliffs count as walkable here and differ by
        /// their flag, so blocking a cliff is up to the reader of the flag.
        /// </summary>
        public bool IsWalkable(int column, int row) => At(column, row) != '#';
        public bool IsWalkableInBake(int column, int row) => IsWalkable(column, row);
        /// <summary>
        /// A different number for each cell while there are at most 100 columns, so a mix-up of
        /// rows and columns is noticed.
        /// </summary>
        public float HeightAt(int column, int row) => column + 100 * row;
        public PathGirdData.Flag FlagAt(int column, int row) =>
            At(column, row) switch { '~' => PathGirdData.Flag.WaterPath, '^' => PathGirdData.Flag.Cliff, _ => PathGirdData.Flag.None };
        /// <summary>
        /// The cast wraps round above 255, which the large maps reach.
        /// </summary>
        public byte WeightAt(int column, int row) => (byte)(column + row);

        public PathGirdData ToGrid()
        {
            var stream = new MemoryStream();
            new PathGirdData().SaveNecessaryData(new(stream), this);
            // The reader starts at the stream's position, which writing has left at the end.
            stream.Position = 0;
            var grid = new PathGirdData();
            Assert.True(grid.LoadNecessaryData(new(stream)));
            return grid;
        }
    }

    /// <summary>
    /// Numbers are stored with the lowest byte first: 90000000 is 144, where the cells begin, and
    /// A6000000 is 166, the length with all sections filled.
    /// </summary>
    private const string Header = "50415448" + "01000000" + "90000000" + "A6000000";
    /// <summary>
    /// The name takes 60 bytes: 4 for the letters and 56 zeros, written as 112 digits.
    /// </summary>
    private static readonly string LevelName = Convert.ToHexString("town"u8) + new string('0', 112);

    // 3 columns, 2 rows of 0.5 m from (1, 2, 3) on, heights from -1 to 8.
    private const string Size = "02000000" + "03000000" + "02000000" + "0000003F" + "0000803F" + "00000040" + "00004040" + "000080BF" + "00000041";

    /// <summary>
    /// The table holds four offsets and then four sizes. With 16 bytes of header, 60 of name, 36 of
    /// measures and 32 of table the cells start at 144; each section of 3 · 2 cells takes 6 bytes,
    /// which gives 150, 156 and 162.
    /// </summary>
    private static byte[] File(string flagsSize, string cells) => Convert.FromHexString(
        Header + LevelName + Size
        + "90000000" + "96000000" + "9C000000" + "A2000000" + "06000000" + "06000000" + flagsSize + "00000000"
        + cells);

    [Fact]
    public void A_grid_is_read_from_its_bytes()
    {
        var grid = new PathGirdData();
        // Cells are stored row by row, so byte 1 is column 1 of row 0 and byte 3 is column 0 of
        // row 1. A zero in the first section marks a solid cell, a zero in the second a baked
        // block, and the third holds the flags.
        Assert.True(grid.LoadNecessaryData(new(new MemoryStream(File("06000000", "010001020101" + "010101000101" + "000400080000" + "454F4600")))));
        Assert.Equal(("town", 2, 3, 2, 0.5f), (grid.levelName, grid.weightRadius, grid.numberOfColumns, grid.numberOfRows, grid.cellSize));
        Assert.Equal((new Vector3(1, 2, 3), new Vector2(-1, 8)), (grid.position, grid.heightRangeLimit));
        Assert.Equal(new[,] { { false, true, false }, { false, false, false } }, grid.GetSolidity(false, true));
        Assert.True(grid.IsBakedBlock(0, 1));
        Assert.False(grid.IsBakedBlock(1, 0));
        Assert.Equal((PathGirdData.Flag.WaterPath, PathGirdData.Flag.Magma), (grid.GetFlag(1, 0), grid.GetFlag(0, 1)));
        // No section carries weights, so they read as 0.
        Assert.Equal(0, grid.GetWeight(1, 1));
        // The column stands in the lower 16 bits, the row above them: (1.6 − 1) / 0.5 = 1.2 gives
        // column 1, and (3.6 − 3) / 0.5 gives row 1.
        Assert.Equal(1 + 65536, grid.GetCellID(1.6f, 3.6f));
        // Less than a cell before the corner still counts as the first cell.
        Assert.Equal(0, grid.GetCellID(0.7f, 3f));
        // A whole cell before the corner is outside, which is answered with -1.
        Assert.Equal(-1, grid.GetCellID(0.5f, 3f));
    }

    /// <summary>
    /// An unknown tag or version is an ordinary answer of false, unlike a damaged file of the right
    /// format, which throws.
    /// </summary>
    [Theory]
    [InlineData(0, "00")]              // another tag
    [InlineData(4, "02")]              // another version
    public void A_file_of_another_format_is_not_read_as_a_grid(int at, string bytes)
    {
        var file = File("00000000", "010001020101" + "010101000101" + "454F4600");
        Convert.FromHexString(bytes).CopyTo(file, at);
        Assert.False(new PathGirdData().LoadNecessaryData(new(new MemoryStream(file))));
    }

    /// <summary>
    /// Offset 80 holds the number of columns, 88 the cell size and 112 the start of the first
    /// section. FFFF0000 is 65535 columns, FFFFFFFF is -1 as a signed number, F0000000 is 240 in a
    /// file of 160 bytes, and F0FFFFFF is -16.
    /// </summary>
    [Theory]
    [InlineData(80, "FFFF0000")]       // far more columns than bytes
    [InlineData(80, "FFFFFFFF")]
    [InlineData(88, "00000000")]       // cells without size
    [InlineData(112, "F0000000")]      // a section behind the end
    [InlineData(112, "F0FFFFFF")]
    public void A_damaged_grid_is_rejected(int at, string bytes)
    {
        var file = File("00000000", "010001020101" + "010101000101" + "454F4600");
        Convert.FromHexString(bytes).CopyTo(file, at);
        Assert.Throws<InvalidDataException>(() => new PathGirdData().LoadNecessaryData(new(new MemoryStream(file))));
    }

    [Fact]
    public void The_full_file_keeps_the_heights()
    {
        var stream = new MemoryStream();
        new PathGirdData { levelName = "a" }.Save(new(stream), new Drawn("...", "#.."));
        // The cells begin 8 bytes later than in the short form, at 152 instead of 144.
        Assert.Equal(152, BitConverter.ToInt32(stream.ToArray(), 8));
        // The length at offset 12 is known only when everything is written; afterwards the
        // position must be back at the end.
        Assert.Equal(stream.Length, BitConverter.ToInt32(stream.ToArray(), 12));
        Assert.Equal(stream.Length, stream.Position);
        stream.Position = 0;
        var grid = new PathGirdData();
        Assert.True(grid.Load(new(stream)));
        // Cell (2, 1) was drawn with height 2 + 100 · 1, and "#" in the last line is column 0 of
        // row 0.
        Assert.Equal((102f, true, 2), (grid.GetHeight(2, 1), grid.IsBlock(0, 0, false), (int)grid.GetWeight(1, 1)));
    }

    [Fact]
    public void A_ray_ends_where_it_entered_the_last_free_cell()
    {
        var grid = new Drawn("......", "..#...", "......").ToGrid();
        // The return value tells whether something was hit; without a hit the point is zero.
        Assert.False(grid.Raycast2d(new(0.25f, 0.25f), new(2.25f, 0.25f), out var hit, true));
        Assert.Equal(Vector2.Zero, hit);
        // The block spans x from 1 to 1.5. The result is not its border but x = 0.5, where the ray
        // entered column 1, the last free cell.
        Assert.True(grid.Raycast2d(new(0.25f, 0.75f), new(2.25f, 0.75f), out hit, true));
        Assert.Equal(new Vector2(0.5f, 0.75f), hit);
        // Already the first step is blocked.
        Assert.True(grid.Raycast2d(new(0.9f, 0.75f), new(2.25f, 0.75f), out hit, true));
        Assert.Equal(new Vector2(0.9f, 0.75f), hit);
        // Leaving the grid counts as a hit.
        Assert.True(grid.Raycast2d(new(0.25f, 0.25f), new(0.25f, 9f), out _, true));

        var seen = new List<(int, int, bool)>();
        // The callback decides where the ray ends, so it can run on through a blocked cell. The
        // start cell is not reported.
        Assert.True(grid.RaycastEx2d(new(0.25f, 0.75f), new(2.25f, 0.75f), out _, (column, row, blocked) =>
        {
            seen.Add((column, row, blocked));
            return column == 3;
        }, true));
        // Column 3 is the last entry because the callback returned true there.
        Assert.Equal([(1, 1, false), (2, 1, true), (3, 1, false)], seen);
    }

    /// <summary>
    /// Unlike Raycast2d, this ray ends on the border of the blocked cell: at x = 1 from the left
    /// and at 1.5 from the right. A ray that passes exactly through a corner of the cell counts as
    /// a hit.
    /// </summary>
    [Theory]
    [InlineData(0.25f, 0.75f, 2.25f, 0.75f, true, 1f, 0.75f)]
    [InlineData(2.25f, 0.75f, 0.25f, 0.75f, true, 1.5f, 0.75f)]
    [InlineData(0.75f, 0.25f, 1.75f, 1.25f, true, 1f, 0.5f)]  // through the corner
    [InlineData(0.25f, 0.75f, 0.75f, 0.75f, false, 0f, 0f)]   // ends before it
    [InlineData(0f, 0f, 2.25f, 0f, false, 0f, 0f)]            // along the border of the grid
    [InlineData(1.25f, 0.25f, 1.25f, 0.75f, true, 1.25f, 0.5f)]
    public void A_border_ray_stops_at_the_blocked_cell(float x, float z, float endX, float endZ, bool isHit, float hitX, float hitZ)
    {
        var grid = new Drawn("......", "..#...", "......").ToGrid();
        // The offsets can be stored exactly as floats, so the points can be compared without a
        // tolerance.
        grid.position = new(-3, 0, 10);
        var corner = new Vector2(-3, 10);
        Assert.Equal(isHit, grid.Raycast2d_Orgin(corner + new Vector2(x, z), corner + new Vector2(endX, endZ), out var hit, true));
        Assert.Equal(isHit ? corner + new Vector2(hitX, hitZ) : Vector2.Zero, hit);
    }

    [Fact]
    public void A_ray_works_on_a_grid_with_any_origin()
    {
        var grid = new Drawn("......", "..#...", "......").ToGrid();
        grid.position = new(-2, 0, -30);
        Assert.False(grid.Raycast2d(new(-1.75f, -29.75f), new(0.25f, -29.75f), out _, true));
        Assert.True(grid.Raycast2d(new(-1.75f, -29.25f), new(0.25f, -29.25f), out var hit, true));
        // Seen from the corner this is x = 0.5 again, the entry into column 1.
        Assert.Equal(new Vector2(-1.5f, -29.25f), hit);
    }

    [Fact]
    public void A_ray_stops_at_blocked_cells()
    {
        // The map and the rays draw from the same generator, so an additional draw anywhere
        // changes every case after it.
        var random = new Random(5);
        const int Size = 40;
        var grid = Drawn.Scattered(random, Size).ToGrid();
        for (var i = 0; i < 20_000; i++)
        {
            Vector2 start = Place(), end = Place();
            // Half of them run along an axis, or nearly so.
            if (i % 4 == 0) end.y = start.y + (i % 8 == 0 ? 0 : random.NextSingle() * 0.02f);
            // With i % 8 == 1 the ray runs exactly along z, with 5 it leans by less than 0.02.
            if (i % 4 == 1) end.x = start.x + (i % 8 == 1 ? 0 : random.NextSingle() * 0.02f);
            // Rounding decides about those that only touch a cell.
            bool surely = Crosses(start, end, -0.001f), perhaps = Crosses(start, end, 0.001f);
            // The check is made only if shrinking and widening the cells by a millimetre lead to
            // the same answer.
            if (surely == perhaps) Assert.True(surely == grid.Raycast2d(start, end, out _, true), $"from {start} to {end}");
            if (surely == perhaps) Assert.True(surely == grid.Raycast2d_Orgin(start, end, out _, true), $"from {start} to {end}, to the border");
        }

        // Stays 0.1 m away from the far edges, since a ray that leaves the grid would count as a
        // hit.
        Vector2 Place() => new(random.NextSingle() * (Size / 2f - 0.1f), random.NextSingle() * (Size / 2f - 0.1f));

        // The simple reference: tests the line against each blocked cell of the grid, except the
        // one it starts in. A cell is crossed if the stretches of the way inside its column and
        // inside its row have a part in common.
        bool Crosses(Vector2 start, Vector2 end, float margin)
        {
            for (var row = 0; row < Size; row++)
                for (var column = 0; column < Size; column++)
                    if (grid.IsBlock(column, row, true) && (column, row) != ((int)(start.x * 2), (int)(start.y * 2))
                        && Share(start.x, end.x, column, margin) is var x && Share(start.y, end.y, row, margin) is var y
                        && Math.Max(x.From, y.From) <= Math.Min(x.To, y.To)) return true;
            return false;
        }

        // The part of the way that lies within a column or row.
        static (double From, double To) Share(double start, double end, int cell, double margin)
        {
            // From 0.25 to 2.25, column 2 without margin spans 1 to 1.5 and is crossed from 0.375
            // to 0.625 of the way. If it is not reached, From ends up greater than To.
            double low = cell * 0.5 - margin, high = cell * 0.5 + 0.5 + margin, way = end - start;
            // Without movement along this axis a division by zero must be avoided: the way lies
            // wholly inside, or (1, 0) stands for an empty stretch.
            if (way == 0) return start >= low && start <= high ? (0, 1) : (1, 0);
            double a = (low - start) / way, b = (high - start) / way;
            return (Math.Max(0, Math.Min(a, b)), Math.Min(1, Math.Max(a, b)));
        }
    }

    [Fact]
    public void A_ray_finds_a_wall_at_the_far_end_of_a_large_map()
    {
        // The wall fills column 520, from x = 260 to 260.5, so the ray has to pass 500 columns and
        // about as many rows before it. A limit on the number of steps that is too low would miss
        // it.
        var grid = new Drawn([.. Enumerable.Repeat(new string('.', 520) + "#" + new string('.', 179), 700)]).ToGrid();
        Assert.True(grid.Raycast2d(new(10.25f, 10.35f), new(300.25f, 300.35f), out _, true));
        Assert.True(grid.RaycastEx2d(new(10.25f, 10.35f), new(300.25f, 300.35f), out _, (_, _, blocked) => blocked, true));
    }

    [Fact]
    public void Blockers_cover_the_cells_under_their_shape()
    {
        var grid = new Drawn([.. Enumerable.Repeat(new string('.', 20), 20)]).ToGrid();
        var center = new Vector2(5f, 5f);
        // The centre is a corner shared by four cells. Of the 4 · 4 cells around it the four
        // outermost have their middle √(0.75² + 0.75²) ≈ 1.06 away and stay free.
        Assert.Equal(12, PathBlocker.CreateCircle(grid, center, 1f, 0).GetFillCells().Count);
        // A radius of 9 would cover the whole map of 400 cells. The 112 filled ones match a radius
        // of about 3, as π · 3² / 0.25 ≈ 113.
        Assert.Equal(112, PathBlocker.CreateCircle(grid, center, 9f, 0).GetFillCells().Count);
        // Even a box much smaller than a cell takes all four cells it touches.
        Assert.Equal(4, PathBlocker.CreateAABB(grid, center, new(0.2f, 0.2f), 0).GetFillCells().Count);
        var turned = PathBlocker.CreateOBB(grid, center, new(6f, 1f), new(1f, 1f), 0).GetFillCells();
        // The middle of this cell lies 1.75 · √2 ≈ 2.5 from the centre along the diagonal, within
        // the half length of 3.
        Assert.Contains(turned, cell => (cell.column, cell.row) == (13, 13));
        Assert.DoesNotContain(turned, cell => cell.column + 3 < cell.row);
        // Half of the shape lies outside.
        var edge = PathBlocker.CreateAABB(grid, new(0f, 5f), new(2f, 1f), 0);
        Assert.True(edge.Enable());
        // Enabling again changes nothing and returns false, so a single Disable is enough to free
        // the cells.
        Assert.False(edge.Enable());
        Assert.True(grid.IsBlock(0f, 5f, true));
        // With false as the last argument only the stored grid counts, not the blockers.
        Assert.False(grid.IsBlock(0f, 5f, false));
        Assert.True(edge.Disable());
        Assert.False(grid.IsBlock(0f, 5f, true));
    }

    /// <summary>Waypoints joined to all others that can be seen from them.</summary>
    private sealed class WayPoints(Navigator navigator, params Vector2[] points) : IWayPointGraph
    {
        public bool CheckDynamic { get; set; } = true;
        public int GetMaxNeighborNumber() => points.Length;
        public int GetNumNodes() => points.Length;
        public bool IsNodeBlocked(int index, bool checkDynamic) => false;
        public Vector3 GetPosByIndex(int index) => new(points[index].x, 0, points[index].y);
        public float GetGCost(int a, int b) => Vector2.Distance(points[a], points[b]);
        /// <summary>
        /// Twice the real distance, so the estimate is too high on purpose. An ordinary A*
        /// guarantees the shortest route only if it never overestimates, yet the comparison test
        /// below still expects exactly that.
        /// </summary>
        public float GetHCost(int a, int b) => 2 * GetGCost(a, b);

        /// <summary>
        /// Each neighbour is written at its own index and gaps hold -1, so the caller must skip
        /// negative entries. The array has to offer GetMaxNeighborNumber places, as it is not
        /// enlarged here.
        /// </summary>
        public int GetNeighbors(int index, ref int[] neighbors)
        {
            for (var i = 0; i < points.Length; i++)
                neighbors[i] = i != index && navigator.CanGoDirect(points[index], points[i], CheckDynamic) ? i : -1;
            return points.Length;
        }

        /// <summary>
        /// The appended -1 is reached only if no waypoint qualifies.
        /// </summary>
        public int GetNearestIndexBypos(Vector2 point, bool checkCanGo) => Enumerable.Range(0, points.Length)
            .Where(i => !checkCanGo || navigator.CanGoDirect(points[i], point, true))
            .OrderBy(i => Vector2.Distance(points[i], point)).Append(-1).First();
    }

    /// <summary>
    /// Offers no files at all, so the navigator has to take its waypoints from FindWayPoints.
    /// </summary>
    private sealed class Host(Func<IWayPointGraph> wayPoints) : INavigatorHost
    {
        public Engine.Transform? ProgramRoot => null;
        public IWayPointGraph FindWayPoints() => wayPoints();
        public string GetAssetRealPath(string relativePath) => relativePath;
        public bool FileExist(string path) => false;
        public Stream? OpenFileStream(string path) => null;
        public void OfferToRepairAssets() { }
    }

    [Fact]
    public void A_path_leads_around_a_wall_and_through_an_opened_gate()
    {
        // The host is static, so the previous one is put back in the finally block even if an
        // assertion fails.
        var before = Navigator.Host;
        var navigator = new Navigator();
        try
        {
            // A wall from the bottom up to row 6, with a gate of two cells in the rows 1 and 2.
            var lines = Enumerable.Range(0, 10).Select(fromTop => fromTop is 7 or 8 or < 3 ? "...................." : "..........#.........")
                .ToArray();
            // The grid has to be there first, because the waypoints find their neighbours through
            // the navigator's rays.
            navigator.SetPathData(new Drawn(lines).ToGrid());
            Navigator.Host = new Host(() => new WayPoints(navigator, new(2, 0.8f), new(4, 4.3f), new(6.5f, 4.3f), new(8, 0.8f)));
            navigator.LoadWayPointData();
            Vector2 start = new(1, 0.8f), end = new(9, 0.8f);

            var gate = navigator.AddAABBBlocker(new(5.25f, 1f), new(1, 1));
            // Adding a blocker does not switch it on: the straight line through the gate is still
            // free.
            Assert.Equal([start, end], navigator.GetPath(start, end, true)!);
            Assert.True(navigator.EnableBlocker(gate));
            var way = navigator.GetPath(start, end, true)!;
            // It keeps to the road, although close to the wall it would be a little shorter.
            Assert.Equal([start, new(4, 4.3f), new(6.5f, 4.3f), end], way);
            Path2dPool.sharedInstance.Free(ref way!);

            // It also covers the gate.
            var lid = navigator.AddAABBBlocker(new(5.25f, 2.75f), new(1, 4.5f));
            Assert.True(navigator.EnableBlocker(lid));
            Assert.Null(navigator.GetPath(start, end, true));
            // Without regard to blockers there is still a path.
            Assert.NotNull(navigator.GetPath(start, end, false));
            Assert.True(navigator.RemoveBlocker(ref lid));
            // The gate's cells lay under both blockers. Removing the lid must not open them, so
            // the path still takes the detour.
            Assert.True(navigator.GetPath(start, end, true) is { Count: > 2 });

            Assert.True(navigator.RemoveBlocker(ref gate));
            // Removing also resets the caller's handle to 0.
            Assert.Equal(0, gate);
            Assert.Equal([start, end], navigator.GetPath(start, end, true)!);
            // A goal outside the map gives null instead of a path to its edge.
            Assert.Null(navigator.GetPath(start, new(50, 50), true));
        }
        finally
        {
            Navigator.Host = before;
        }
    }

    [Fact]
    public void A_path_without_waypoints_leads_over_a_far_bridge()
    {
        var navigator = new Navigator();
        var (meadow, river) = (new string('.', 200), new string('#', 198) + "..");
        navigator.SetPathData(new Drawn([.. Enumerable.Range(0, 200).Select(row => row == 100 ? river : meadow)]).ToGrid());
        var way = navigator.GetPath(new(20, 10), new(20, 90), true);
        Assert.NotNull(way);
        Assert.Contains(way, point => point.x > 98);
    }

    [Theory]
    [InlineData('.', false)]
    [InlineData('~', false)]
    [InlineData('^', true)]
    [InlineData('#', true)]
    public void Some_kinds_of_ground_block(char ground, bool blocked)
    {
        var navigator = new Navigator();
        navigator.SetPathData(new Drawn($"{ground}.").ToGrid());
        Assert.Equal(blocked, navigator.IsBlocked(0.2f, 0.2f, true));
        // The map is a single row deep, so z = 5 lies outside, which counts as blocked.
        Assert.True(navigator.IsBlocked(0.2f, 5f, true));
    }

    [Fact]
    public void The_planner_solves_a_maze_and_fails_without_a_path()
    {
        string[] maze =
        [
            "#########",
            "#.....#.#",
            "#.###.#.#",
            "#.#...#.#",
            "#.#.###.#",
            "#.#.....#",
            "#########",
        ];
        var world = new PathWorld(new Drawn(maze).ToGrid());
        world.Setup();
        var planner = new AStarPlanner();
        // One place more than there are nodes, here as well as in the next test.
        planner.Setup(world.GetNumNodes() + 1);
        planner.Start(world);
        int start = world.GetCellIndex(0.75f, 0.75f), goal = world.GetCellIndex(3.75f, 2.75f);
        // The second round shows that a planner can be used again without another Setup or Start.
        for (var i = 0; i < 2; i++)
        {
            planner.StartANewPlan(start, goal);
            // Update returns the steps it has done. Three are too few for this maze, so the search
            // has to continue with the next call.
            Assert.Equal(3, planner.Update(3));
            planner.Update(1000);
            Assert.True(planner.HasPlanSucceeded());
            // The only way leads up the left side, through the middle and along the bottom to the
            // right side: 23 cells with both ends counted.
            Assert.Equal(23, planner.Solution.Count);
            // The solution runs backwards, from the goal to the start.
            Assert.Equal((goal, start), (planner.Solution[0].Index, planner.Solution[^1].Index));
        }
        // Cell 0 is a corner of the outer wall, so the search runs out of cells and fails.
        planner.StartANewPlan(start, 0);
        planner.Update(1000);
        Assert.True(planner.HasPlanFailed());
    }

    [Fact]
    public void The_planner_finds_the_shortest_route()
    {
        var random = new Random(11);
        var navigator = new Navigator();
        navigator.SetPathData(Drawn.Scattered(random, 40).ToGrid());
        Vector2[] points = [.. Enumerable.Range(0, 40).Select(_ => new Vector2(random.NextSingle() * 19.9f, random.NextSingle() * 19.9f))];
        var graph = new WayPoints(navigator, points);
        var planner = new AStarPlanner();
        planner.Setup(points.Length + 1);
        planner.Start(graph);
        var neighbors = new int[points.Length];
        for (var start = 0; start < points.Length; start++)
        {
            var shortest = Distances(start);
            for (var goal = 0; goal < points.Length; goal++)
            {
                planner.StartANewPlan(start, goal);
                planner.Update(1000);
                // A point may fall into a blocked cell or be cut off, so unreachable goals are
                // part of the comparison.
                Assert.Equal(float.IsFinite(shortest[goal]), planner.HasPlanSucceeded());
                if (!planner.HasPlanSucceeded()) continue;
                float length = 0;
                // Lengths are compared rather than the nodes, as two routes may be equally long.
                for (var i = 1; i < planner.Solution.Count; i++) length += graph.GetGCost(planner.Solution[i - 1].Index, planner.Solution[i].Index);
                Assert.Equal(shortest[goal], length, 0.01f);
            }
        }

        // Improves every distance over each edge until a whole round changes nothing. That needs
        // no estimate and no order of nodes, which makes it an independent measure for the
        // planner.
        float[] Distances(int start)
        {
            var distances = Enumerable.Repeat(float.PositiveInfinity, points.Length).ToArray();
            distances[start] = 0;
            for (var changed = true; changed;)
            {
                changed = false;
                for (var i = 0; i < points.Length; i++)
                {
                    graph.GetNeighbors(i, ref neighbors);
                    foreach (var next in neighbors)
                    {
                        // Also skips points not reached yet: infinity plus a cost is not less than
                        // infinity.
                        if (next < 0 || distances[i] + graph.GetGCost(i, next) >= distances[next]) continue;
                        distances[next] = distances[i] + graph.GetGCost(i, next);
                        changed = true;
                    }
                }
            }
            return distances;
        }
    }

    private sealed class Item(int order) : IHeapItem<Item>
    {
        public int Order = order;
        /// <summary>
        /// -1 stands for an item that is in no heap yet.
        /// </summary>
        public int HeapIndex { get; set; } = -1;
        public int CompareTo(Item? other) => Order.CompareTo(other!.Order);
    }

    [Fact]
    public void A_node_pool_uses_its_highest_slot_first_and_rejects_double_returns()
    {
        var pool = new NodePool(3, 1);
        NodePool.Node[] lent = [pool.Get(), pool.Get(), pool.Get()];
        Assert.Equal([2, 1, 0], lent.Select(node => node.NodeIndex));
        pool.Return(lent[1]);
        // Enumerating yields what is still lent out, by rising slot: the third node has slot 0 and
        // the first has slot 2.
        Assert.Equal([lent[2].Item, lent[0].Item], pool);
        // The lent node is a copy whose index still looks valid, so the pool itself must know that
        // the slot is free.
        Assert.Throws<InvalidOperationException>(() => pool.Return(lent[1]));
        Assert.Throws<ArgumentException>(() => pool.Return(lent[1] with { NodeIndex = 3 }));
        pool.Clear();
        // The tuple is evaluated from left to right, so the count of 2 is taken after one of the
        // three nodes has been lent again.
        Assert.Equal((lent[0], 2), (pool.Get(), pool.AvailableCount));
    }

    [Fact]
    public void A_full_heap_ignores_items_and_enumerates_in_order()
    {
        // Without a set capacity this heap takes four items; the fifth, 0, is dropped silently
        // although it would be the smallest.
        var heap = new BinaryHeap<Item> { new(4), new(2), new(3), new(1), new(0) };
        var copy = heap.Copy();
        // The last item in order is the 4. Removing it from the heap must leave the copy complete.
        Assert.True(heap.Remove(copy.Last()));
        Assert.Equal([1, 2, 3], heap.Select(item => item.Order));
        Assert.Equal([1, 2, 3, 4], copy.Select(item => item.Order));
    }

    [Fact]
    public void A_heap_removes_the_requested_item()
    {
        var random = new Random(3);
        // Large enough for every round to add an item, since a full heap would ignore some and the
        // counts would drift apart.
        var heap = new BinaryHeap<Item> { Capacity = 5000 };
        var items = new List<Item>();
        for (var i = 0; i < 5000; i++)
        {
            if (random.Next(3) > 0 || items.Count == 0)
            {
                // Only 20 different values, so many items compare as equal and a search by value
                // could remove the wrong one.
                items.Add(new(random.Next(20)));
                heap.Add(items[^1]);
            }
            else if (random.Next(2) == 0)
            {
                var chosen = items[random.Next(items.Count)];
                Assert.True(heap.Remove(chosen));
                // Equal items may still be in the heap, so this must look for the object itself.
                Assert.False(heap.Contains(chosen));
                items.Remove(chosen);
            }
            else
            {
                var smallest = heap.Remove();
                Assert.Equal(items.Min(item => item.Order), smallest.Order);
                // With several smallest items the heap may return any of them. The list then
                // removes that very object, as Item does not redefine equality.
                Assert.True(items.Remove(smallest));
            }
            Assert.Equal(items.Count, heap.Count);
        }
    }

    [Fact]
    public void A_path_returns_to_the_pool_of_its_capacity()
    {
        var pool = new Path2dPool();
        var path = pool.Allocate(5);
        // A request for 5 is met from the lists of capacity 8, of which 31 of 32 are left.
        Assert.Equal((8, 31), (path!.Capacity, pool.TryGet(8)!.freeCount));
        // Takes one list of 16, so that there is room for the path that returns with this
        // capacity.
        pool.Allocate(16);
        // Sixteen points make the list of 8 grow to 16.
        path.AddRange(new Vector2[16]);
        pool.Free(ref path);
        // The path went back by its present capacity: the lists of 16 are complete again, while
        // those of 8 remain one short.
        Assert.Equal((31, 32), (pool.TryGet(8)!.freeCount, pool.TryGet(16)!.freeCount));
    }
}
