/*
 * Measures the A* planner on open lattices against a search with the runtime's queue, and then a
 * complete smoothed route through a walled map, which has no peer. Graph supplies nodes, costs and
 * links to both searches, so they differ only in their own bookkeeping. For the walled map, Cells
 * describes the walls, Map turns them into path data, and Host hands the way points to the
 * navigator.
 */
using Mirad.Maths;
using Trevan;
using ZuzOzidi;

namespace Mirad.Benchmarks;

/// <summary>Path finding; the peer uses the runtime's priority queue.</summary>
internal static class RouteSpeed
{
    private const int MapSide = 512;

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        foreach (var side in (int[])[16, 40])
        {
            var graph = new Graph(side, 1f, null);
            var planner = new AStarPlanner();
            planner.Setup(side * side + 1);
            planner.Start(graph);
            var peer = new QueueSearch(graph);
            // From one corner to the opposite one. The planner works in portions, so it is updated
            // until it reports an end, and only then asked for success.
            yield return ($"route through {side * side} nodes", () =>
            {
                planner.StartANewPlan(0, side * side - 1);
                while (!planner.HasPlanCompleted()) planner.Update(100);
                Check(planner.HasPlanSucceeded());
            }, () => Check(peer.Find(0, side * side - 1)));
        }

        var map = Map();
        var navigator = new Navigator();
        // The map is 256 metres wide, so 23 points in a row are about 11.13 metres apart.
        var wayPoints = new Graph(23, MapSide / 2f / 23f, map);
        Navigator.Host = new Host(wayPoints);
        navigator.SetPathData(map);
        navigator.LoadWayPointData();
        Vector2 from = new(2.2f, 3.2f), to = new(250.2f, 251.2f);
        // Start and goal lie beyond opposite ends of the five walls, so the route has to zigzag
        // through the gaps. A path of only two points would have gone through walls.
        yield return ("smoothed route over a map of 512 × 512 cells", () =>
        {
            var path = navigator.GetPath(from, to, true);
            Check(path is { Count: > 2 });
            Path2dPool.sharedInstance.Free(ref path);
        }, Comparison.None);
    }

    /// <summary>Half-metre cells and walls with a gap at alternating ends.</summary>
    private static PathGirdData Map()
    {
        // The path data is filled by its own loader, so the cells are first saved to memory and
        // read back from the beginning.
        var stream = new MemoryStream();
        var map = new PathGirdData();
        map.SaveNecessaryData(new BinaryWriter(stream), new Cells());
        stream.Position = 0;
        map.LoadNecessaryData(new BinaryReader(stream));
        return map;
    }

    private static void Check(bool found)
    {
        if (!found) throw new InvalidOperationException("There is a way.");
    }

    private sealed class Cells : IBakedPathGrid
    {
        public int Columns => MapSide;
        public int Rows => MapSide;
        /// <summary>
        /// Rows 80, 180, 280, 380 and 480 are walls. Rows 80, 280 and 480 are open above column
        /// 400, the other two below column 100.
        /// </summary>
        public bool IsWalkable(int column, int row) => row % 100 != 80 || (row / 100 % 2 == 0 ? column > 400 : column < 100);
        public bool IsWalkableInBake(int column, int row) => IsWalkable(column, row);
        public float HeightAt(int column, int row) => 0f;
        public PathGirdData.Flag FlagAt(int column, int row) => PathGirdData.Flag.None;
        public byte WeightAt(int column, int row) => 0;
    }

    /// <summary>A lattice of points, each linked to its neighbours.</summary>
    private sealed class Graph(int side, float distance, PathGirdData? map) : IWayPointGraph
    {
        /// <summary>
        /// Links are worked out when a node is first asked for, then kept, so the ray casts between
        /// nodes don't count in later searches.
        /// </summary>
        private readonly int[]?[] _neighbors = new int[side * side][];

        public bool CheckDynamic { get; set; }
        public int GetMaxNeighborNumber() => 8;
        public int GetNumNodes() => side * side;
        /// <summary>
        /// The middle of the node's square. With side 16 and distance 1, index 17 is column 1, row
        /// 1, and lies at (1.5, 0, 1.5).
        /// </summary>
        public Vector3 GetPosByIndex(int index) => new((index % side + 0.5f) * distance, 0f, (index / side + 0.5f) * distance);
        public float GetHCost(int startIndex, int goalIndex) => Vector3.Distance(GetPosByIndex(startIndex), GetPosByIndex(goalIndex));
        public float GetGCost(int startIndex, int destIndex) => GetHCost(startIndex, destIndex);
        public bool IsNodeBlocked(int index, bool checkDynamic) =>
            map is not null && map.IsBlock(GetPosByIndex(index).x, GetPosByIndex(index).z, checkDynamic);

        /// <summary>
        /// The caller's array needs room for the node's links, at most 8. Entries beyond the
        /// returned count are left from earlier calls.
        /// </summary>
        public int GetNeighbors(int index, ref int[] neighbors)
        {
            var known = _neighbors[index] ??= [.. Around(index)];
            known.CopyTo(neighbors, 0);
            return known.Length;
        }

        /// <summary>
        /// Points outside the lattice go to its border. On the walled map, (250.2, 251.2) gives
        /// column 22 and row 22, so index 22 + 22 * 23 = 528.
        /// </summary>
        public int GetNearestIndexBypos(Vector2 point, bool checkCanGo) =>
            Math.Clamp((int)(point.x / distance), 0, side - 1) + Math.Clamp((int)(point.y / distance), 0, side - 1) * side;

        private IEnumerable<int> Around(int index)
        {
            // The 3 × 3 block around the node, cut off at the borders: a corner has 3 candidates,
            // an edge 5 and an inner node 8.
            int column = index % side, row = index / side;
            for (var r = Math.Max(0, row - 1); r <= Math.Min(side - 1, row + 1); r++)
                for (var c = Math.Max(0, column - 1); c <= Math.Min(side - 1, column + 1); c++)
                    if (r * side + c is var other && other != index && CanGo(index, other)) yield return other;
        }

        private bool CanGo(int from, int to)
        {
            Vector3 a = GetPosByIndex(from), b = GetPosByIndex(to);
            // Without a map the result is null, which counts as a free way.
            return map?.Raycast2d(new(a.x, a.z), new(b.x, b.z), out _, false) != true;
        }
    }

    /// <summary>The same search with the same costs. A node whose cost changes is queued again, and its older entries are skipped.</summary>
    private sealed class QueueSearch(IPlanningWorld world)
    {
        private readonly PriorityQueue<(int Node, int Change), float> _open = new();
        private readonly float[] _costs = new float[world.GetNumNodes()];
        private readonly int[] _parents = new int[world.GetNumNodes()];
        /// <summary>
        /// How often a node's cost has changed in this search. The queue can't move an entry, so
        /// only the one with the latest number is valid.
        /// </summary>
        private readonly int[] _changes = new int[world.GetNumNodes()];
        private readonly bool[] _closed = new bool[world.GetNumNodes()];
        private int[] _neighbors = new int[world.GetMaxNeighborNumber()];

        public bool Find(int start, int goal)
        {
            _open.Clear();
            Array.Clear(_closed);
            Array.Clear(_changes);
            Array.Fill(_costs, float.MaxValue);
            _costs[start] = 0f;
            // Change 0 matches the cleared counter, so the start isn't skipped as outdated.
            _open.Enqueue((start, 0), 0f);
            while (_open.TryDequeue(out var entry, out _))
            {
                var current = entry.Node;
                // Success is reported when the goal leaves the queue, not when it is first
                // reached, as a cheaper way may still turn up until then.
                if (current == goal) return true;
                if (_closed[current] || entry.Change != _changes[current]) continue;
                _closed[current] = true;
                var count = world.GetNeighbors(current, ref _neighbors);
                for (var i = 0; i < count; i++)
                {
                    var next = _neighbors[i];
                    if (_closed[next] || world.IsNodeBlocked(next, true)) continue;
                    var cost = _costs[current] + AStarPlanner.StepWeight * world.GetGCost(current, next);
                    if (cost >= _costs[next]) continue;
                    _costs[next] = cost;
                    _parents[next] = current;
                    // If a node is queued as change 1 and then reached more cheaply, change 2
                    // overtakes it, and the check above drops change 1 later.
                    _open.Enqueue((next, ++_changes[next]), _costs[next] + world.GetHCost(next, goal));
                }
            }
            return false;
        }
    }

    /// <summary>
    /// Offers the navigator the prepared way points and no files at all.
    /// </summary>
    private sealed class Host(IWayPointGraph wayPoints) : INavigatorHost
    {
        public Engine.Transform? ProgramRoot => null;
        public IWayPointGraph FindWayPoints() => wayPoints;
        public string GetAssetRealPath(string relativePath) => relativePath;
        public bool FileExist(string path) => false;
        public Stream? OpenFileStream(string path) => null;
        public void OfferToRepairAssets() { }
    }
}
