using Mirad.Engine;

namespace Mirad;

/// <summary>The baked and painted cells of the grid on the same object, from which a path grid file is written. Tables are [row, column].</summary>
public sealed class PathBlockComponent : Behaviour, IBakedPathGrid
{
    /// <summary>Files contain the numbers.</summary>
    public enum UserPathFlag : byte { None, AddBlock, RemoveBlock, RockPath, WaterPath, GrasslandPth, WoodPath, IcePath, Magma, Cliff }

    public const int DefaultWeightRadius = 1;

    private const int MaxWeightRadius = 16;

    private PathGridComponent? m_gird;
    private int m_weightRadius = DefaultWeightRadius;
    private bool[,] m_bakePathGridOutput = new bool[0, 0];
    private bool[,] m_mergedPathGrid = new bool[0, 0];
    private byte[,] m_mergedWeightPathGrid = new byte[0, 0];
    private float[,] m_heightMap = new float[0, 0];
    private UserPathFlag[,] m_userPathGridOutput = new UserPathFlag[0, 0];

    /// <summary>The accepted height range for baking. The object's height is added at the start.</summary>
    public float m_bakeHeightRangeMin = -1000f;

    /// <inheritdoc cref="m_bakeHeightRangeMin"/>
    public float m_bakeHeightRangeMax = 1000f;

    /// <summary>The radius, in cells, in which blocked cells add weight: 1 to 16.</summary>
    public int weightRadius
    {
        get => m_weightRadius;
        set => m_weightRadius = value is >= 1 and <= MaxWeightRadius ? value : DefaultWeightRadius;
    }

    public int numberOfRows => m_bakePathGridOutput.GetLength(0);

    public int numberOfColumns => m_bakePathGridOutput.GetLength(1);

    int IBakedPathGrid.Columns => numberOfColumns;
    int IBakedPathGrid.Rows => numberOfRows;
    bool IBakedPathGrid.IsWalkable(int column, int row) => m_mergedPathGrid[row, column];
    bool IBakedPathGrid.IsWalkableInBake(int column, int row) => m_bakePathGridOutput[row, column];
    float IBakedPathGrid.HeightAt(int column, int row) => m_heightMap[row, column];
    PathGirdData.Flag IBakedPathGrid.FlagAt(int column, int row) => (PathGirdData.Flag)m_userPathGridOutput[row, column];
    byte IBakedPathGrid.WeightAt(int column, int row) => m_mergedWeightPathGrid[row, column];

    /// <summary>Adopts the grid's size, with everything walkable and nothing painted.</summary>
    public void UpdatePathGridData()
    {
        m_gird = GameObject.Get<PathGridComponent>();
        int rows = m_gird.OrNull()?.m_numberOfRows ?? 0, columns = m_gird.OrNull()?.m_numberOfColumns ?? 0;
        m_userPathGridOutput = new UserPathFlag[rows, columns];
        m_mergedWeightPathGrid = new byte[rows, columns];
        NewBake(rows, columns, float.MinValue);
    }

    /// <summary>Clears the baked data. Painted cells stay unless the grid was resized.</summary>
    public void ResetBakedData()
    {
        m_gird = GameObject.Get<PathGridComponent>();
        if (m_gird != null && (m_gird.m_numberOfRows, m_gird.m_numberOfColumns) == (numberOfRows, numberOfColumns))
            NewBake(numberOfRows, numberOfColumns, 0f);
        else
            UpdatePathGridData();
    }

    /// <summary>Sets the baked data of a cell.</summary>
    public void SetBaked(int column, int row, bool isWalkable, float height) =>
        (m_bakePathGridOutput[row, column], m_heightMap[row, column]) = (isWalkable, height);

    /// <summary>Paints a cell. Ignored outside of the grid.</summary>
    public void SetUerBlockFlag(int column, int row, UserPathFlag flag)
    {
        if (IsInside(row, column)) m_userPathGridOutput[row, column] = flag;
    }

    public void ClearBakedData() => ForEachCell((row, column) => m_bakePathGridOutput[row, column] = true);

    public void ClearMergedData() => ForEachCell((row, column) => m_mergedPathGrid[row, column] = true);

    public void ClearUserData()
    {
        Array.Clear(m_userPathGridOutput);
        ForEachCell((row, column) => m_mergedPathGrid[row, column] = m_bakePathGridOutput[row, column]);
    }

    /// <summary>Combines painted and baked data. All painted types of ground are walkable.</summary>
    public void MergeOutput()
    {
        ForEachCell((row, column) => m_mergedPathGrid[row, column] = m_userPathGridOutput[row, column] switch
        {
            UserPathFlag.None => m_bakePathGridOutput[row, column],
            UserPathFlag.AddBlock => false,
            _ => true,
        });
        UpdateWeightPathGridData();
    }

    public void UpdateWeightPathGridData() => ForEachCell(UpdateWeightPathGridData);

    /// <summary>Updates the weight of one cell, but not of its neighbours.</summary>
    public void UpdateWeightPathGridData(int rowPos, int columnPos)
    {
        if (IsInside(rowPos, columnPos))
            m_mergedWeightPathGrid[rowPos, columnPos] = CalBlockWeight(rowPos, columnPos, weightRadius);
    }

    /// <summary>The number of cells in the square around this one that are blocked or outside of the grid, up to 255.</summary>
    public byte CalBlockWeight(int rowPos, int columnPos, int nCalRange)
    {
        var count = 0;
        for (var row = rowPos - nCalRange; row <= rowPos + nCalRange; row++)
            for (var column = columnPos - nCalRange; column <= columnPos + nCalRange; column++)
                if ((row, column) != (rowPos, columnPos) && !IsBlockPassable(row, column)) count++;
        return (byte)Math.Min(count, byte.MaxValue);
    }

    /// <summary>Nothing outside of the grid is walkable.</summary>
    public bool IsBlockPassable(int rowPos, int columnPos) => IsInside(rowPos, columnPos) && m_mergedPathGrid[rowPos, columnPos];

    protected override void OnFirstFrame()
    {
        m_gird = GameObject.Get<PathGridComponent>();
        m_bakeHeightRangeMin += Transform.Position.y;
        m_bakeHeightRangeMax += Transform.Position.y;
    }

    private void NewBake(int rows, int columns, float height)
    {
        m_bakePathGridOutput = new bool[rows, columns];
        m_mergedPathGrid = new bool[rows, columns];
        m_heightMap = new float[rows, columns];
        ForEachCell((row, column) =>
        {
            m_bakePathGridOutput[row, column] = m_mergedPathGrid[row, column] = true;
            m_heightMap[row, column] = height;
        });
    }

    private bool IsInside(int row, int column) => (uint)row < (uint)numberOfRows && (uint)column < (uint)numberOfColumns;

    private void ForEachCell(Action<int, int> visit)
    {
        for (var row = 0; row < numberOfRows; row++)
            for (var column = 0; column < numberOfColumns; column++) visit(row, column);
    }
}
