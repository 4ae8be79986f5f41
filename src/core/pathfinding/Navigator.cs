using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using Trevan;

namespace ZuzOzidi;

/// <summary>
/// Path finding on the current map: a search over its waypoints, smoothed on its grid, or over the cells where those lead astray.
/// Points are x and z on the ground. Paths are lists from <see cref="Path2dPool"/>, which the last user has to return.
/// Without a grid nothing is blocked.
/// </summary>
public sealed partial class Navigator
{
    public const string PathGridFolder = "PathGrid";

    private const int StepsAtOnce = 100;
    private const float SamePoint = 0.01f;

    private readonly Dictionary<int, PathBlocker> m_dynamicBlockers = [];
    private readonly List<Vector2> m_pathPoints2d = new(32);
    private PathGridComponent? m_pathGridComponent;
    private PathGirdData? m_pathGridData;
    private PathWorld? m_pathWorld;
    private IWayPointGraph? m_wayPointWorld;
    private AStarPlanner? m_wayPointPlanner;
    private CellGraph? m_cellGraph;
    private AStarPlanner? m_cellPlanner;

    /// <summary>The game that uses the navigator.</summary>
    public static INavigatorHost Host { get; set; } = new DataFolderHost();

    /// <summary>The output folder for the grids of the maps.</summary>
    public static string OutputPathName => $"{PathUtils.STREAMINGASSETS_PATH}/{PathGridFolder}";

    public float cellSize => m_pathGridData?.cellSize ?? 0;

    public void Initialize()
    {
        var holder = new GameObject("[Navigator]");
        if (Host.ProgramRoot is { } root) holder.Transform.SetParent(root);
        m_pathGridComponent = holder.Add<PathGridComponent>();
    }

    public void Uninitialize()
    {
        if (m_pathGridComponent != null) EngineObject.Destroy(m_pathGridComponent.GameObject);
        m_pathGridComponent = null;
        m_pathPoints2d.Clear();
        m_dynamicBlockers.Clear();
        AStarPlanner.delegateAssert = null;
        (m_wayPointWorld, m_wayPointPlanner, m_pathGridData, m_pathWorld) = (null, null, null, null);
        (m_cellGraph, m_cellPlanner) = (null, null);
    }

    /// <summary>Loads the grid of a map. Null if it has none, or if it is damaged; then it also offers to repair the assets.</summary>
    public static PathGirdData? LoadPathGridData(string fileName, string? suffix)
    {
        var path = Host.GetAssetRealPath($"{PathGridFolder}/{fileName}{(string.IsNullOrEmpty(suffix) ? "" : "_" + suffix)}");
        if (!Host.FileExist(path)) return null;
        using var stream = Host.OpenFileStream(path);
        if (stream is null) return null;
        try
        {
            var grid = new PathGirdData();
            if (grid.LoadNecessaryData(new FastBinaryReader(stream))) return grid;
            ULogFile.sharedInstance.LogExceptionEx(LogFile.AssetsLog, $"OpenFileStream Exception, file: {path}");
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.AssetsLog, $"OpenFileStream Exception, file: {path}, StackTrace:{e}");
        }
        Host.OfferToRepairAssets();
        return null;
    }

    public bool SetPathData(PathGirdData? data)
    {
        if (data is null) return false;
        m_pathGridData = data;
        m_pathWorld = new PathWorld(data);
        m_pathWorld.Setup();
        m_cellGraph = new CellGraph(data);
        m_cellPlanner = new();
        m_cellPlanner.Setup(m_cellGraph.GetNumNodes() + 1);
        m_cellPlanner.Start(m_cellGraph);
        if (m_pathGridComponent != null) m_pathGridComponent.Show(data);
        return true;
    }

    /// <summary>Reads the waypoints of the map, once its objects exist.</summary>
    public bool LoadWayPointData()
    {
        m_wayPointWorld = Host.FindWayPoints();
        m_wayPointPlanner = null;
        if (m_wayPointWorld is { } graph && graph.GetNumNodes() > 0 && graph.GetMaxNeighborNumber() > 0)
        {
            m_wayPointPlanner = new();
            m_wayPointPlanner.Setup(graph.GetNumNodes() + 1);
            m_wayPointPlanner.Start(graph);
        }
        return true;
    }

    public PathGirdData? GetPathGridData() => m_pathGridData;

    /// <summary>The map's size along x and z in metres.</summary>
    public Vector2 Get2DSize() => m_pathGridData is { } grid ? new(grid.numberOfColumns * grid.cellSize, grid.numberOfRows * grid.cellSize) : default;

    /// <summary>-1 outside of the grid.</summary>
    public int GetCellIndex(float x, float z) => m_pathWorld?.GetCellIndex(x, z) ?? -1;

    /// <summary>The type of ground; <see cref="PathGirdData.Flag.AddBlock"/> for blocked cells and outside of the grid.</summary>
    public PathGirdData.Flag GetCellFlag(float x, float z, bool checkDynamic) =>
        m_pathWorld?.GetUserFlag(GetCellIndex(x, z), checkDynamic) ?? PathGirdData.Flag.None;

    public bool IsBlocked(float x, float z, bool checkDynamic) => PathGirdData.Blocks(GetCellFlag(x, z, checkDynamic));

    /// <inheritdoc cref="PathGirdData.Raycast2d"/>
    public bool Raycast2d(Vector2 start, Vector2 end, out Vector2 hit, bool checkDynamic)
    {
        hit = end;
        return m_pathGridData?.Raycast2d(start, end, out hit, checkDynamic) ?? false;
    }

    /// <inheritdoc cref="PathGirdData.RaycastEx2d"/>
    public bool RaycastEx2d(Vector2 start, Vector2 end, out Vector2 hit, PathGirdData.CellTest test, bool checkDynamic)
    {
        hit = end;
        return m_pathGridData?.RaycastEx2d(start, end, out hit, test, checkDynamic) ?? false;
    }

    /// <summary>True if the line reaches a free cell; the hit is the point where it enters the first one.</summary>
    public bool RaycastToFreeGround(Vector2 start, Vector2 end, out Vector2 hit, bool checkDynamic)
    {
        hit = end;
        // The other ray cast stops one cell before, which is still blocked.
        return m_pathGridData?.RaycastEx2d_Orgin(start, end, out hit, static (_, _, blocked) => !blocked, checkDynamic) ?? false;
    }

    public bool CanGoDirect(Vector2 start, Vector2 end, bool checkDynamic) => !Raycast2d(start, end, out _, checkDynamic);

    public bool SetBlock(int column, int row, bool block) => m_pathGridData?.SetBlock(column, row, block) ?? false;

    /// <inheritdoc cref="PathWorld.GetNeighbors(int, IReadOnlyList{int})"/>
    public int GetNeighbors(int index, IReadOnlyList<int> exclude) => m_pathWorld?.GetNeighbors(index, exclude) ?? 0;
}
