using Mirad.Maths;

namespace Mirad;

/// <summary>
/// Where one can walk on a map: square cells over the ground, each with what blocks it, the kind of ground and a weight.
/// Positions of two numbers are x and z.
/// </summary>
public sealed partial class PathGirdData
{
    [Flags]
    public enum BlockFlag : byte { None = 0, StaticBlock = 1, DynamicBlock = 2 }

    /// <summary>The kind of ground that the map's designer painted.</summary>
    public enum Flag : byte { None, AddBlock, RemoveBlock, RockPath, WaterPath, GrasslandPth, WoodPath, IcePath, Magma, Cliff }

    public const int MaxLifeCount = 2;

    // All tables go row by row.
    private BlockFlag[] mergedData = [];
    private byte[] bakedData = [];
    private float[]? heightMap;
    private byte[]? userData;
    private byte[]? mergeWeightData;
    private int lifeCount;
    private float _recipCellSize = 2f;

    public int version { get; private set; } = Version;
    public string levelName { get; set; } = "";

    /// <summary>Within this distance of the goal, weights no longer count.</summary>
    public int weightRadius { get; set; }

    public int numberOfColumns { get; private set; }
    public int numberOfRows { get; private set; }

    /// <summary>In metres.</summary>
    public float cellSize { get; private set; } = 0.5f;

    /// <summary>The corner of column 0, row 0 in the world.</summary>
    public Vector3 position { get; set; }

    /// <summary>The lowest and the highest ground of the map.</summary>
    public Vector2 heightRangeLimit { get; set; } = new(float.MinValue, float.MaxValue);

    public float recipCellSize => _recipCellSize;

    public void SetCellSize(float size)
    {
        cellSize = size;
        _recipCellSize = 1f / size;
    }

    public bool IsValid(float x, float z) => IsInside(ColumnOf(x), RowOf(z));

    /// <summary>-1 outside the grid.</summary>
    public int GetCellID(float x, float z)
    {
        int column = ColumnOf(x), row = RowOf(z);
        return IsInside(column, row) ? GetCellID(column, row) : -1;
    }

    /// <inheritdoc cref="GetCellID(float, float)"/>
    public int GetCellID(Vector3 position) => GetCellID(position.x, position.z);

    /// <inheritdoc cref="GetCellID(float, float)"/>
    public int GetCellID(Vector2 position) => GetCellID(position.x, position.y);

    /// <summary>The column in the low half, the row in the high one. Nothing is checked.</summary>
    public static int GetCellID(int column, int row) => column | row << 16;

    public static bool GetCellCoord(int id, out int column, out int row)
    {
        (column, row) = id == -1 ? (-1, -1) : (id & 0xFFFF, id >> 16);
        return id != -1;
    }

    /// <summary>The cell's lower corner, seen from the grid's.</summary>
    public Vector2 GetCellPosition2d(int column, int row) => new(column * cellSize, row * cellSize);

    /// <inheritdoc cref="GetCellPosition2d(int, int)"/>
    public Vector2 GetCellPosition2d(int id) => GetCellCoord(id, out var column, out var row) ? GetCellPosition2d(column, row) : default;

    /// <summary>For a cell inside the grid.</summary>
    public bool IsBlock(int column, int row, bool checkDynamic) =>
        (mergedData[row * numberOfColumns + column] & (checkDynamic ? BlockFlag.StaticBlock | BlockFlag.DynamicBlock : BlockFlag.StaticBlock)) != 0;

    /// <summary>Outside the grid everything is blocked.</summary>
    public bool _IsBlock(int column, int row, bool checkDynamic) => !IsInside(column, row) || IsBlock(column, row, checkDynamic);

    /// <summary>Outside the grid nothing is blocked.</summary>
    public bool IsBlock(float x, float z, bool checkDynamic)
    {
        int column = ColumnOf(x), row = RowOf(z);
        return IsInside(column, row) && IsBlock(column, row, checkDynamic);
    }

    /// <summary>A point above or below the map is not blocked.</summary>
    public bool IsBlock(Vector3 position, bool checkDynamic) => IsWithinHeights(position) && IsBlock(position.x, position.z, checkDynamic);

    /// <summary>Whether the bake found the cell blocked, before the designer painted it.</summary>
    public bool IsBakedBlock(int column, int row) => bakedData[row * numberOfColumns + column] == 0;

    /// <summary>Whether any cell of the square around a cell is blocked.</summary>
    public bool _HasBlockInRange(int column, int row, int radius, bool checkDynamic) => AnyInRange(column, row, radius, checkDynamic, true);

    /// <summary>Whether any cell of the square around a cell is free.</summary>
    public bool _HasPathInRange(int column, int row, int radius, bool checkDynamic) => AnyInRange(column, row, radius, checkDynamic, false);

    public bool HasPathInRange(float x, float z, float radius)
    {
        int column = ColumnOf(x), row = RowOf(z);
        return IsInside(column, row) && _HasPathInRange(column, row, (int)(radius * _recipCellSize), true);
    }

    public bool HasPathInRange(Vector3 position, float radius) => IsWithinHeights(position) && HasPathInRange(position.x, position.z, radius);

    /// <summary>How often a cell was blocked or freed.</summary>
    public int Changes { get; private set; }

    /// <summary>Blocks or frees a cell for the time being. What the map itself blocks stays blocked.</summary>
    public bool SetBlock(int column, int row, bool block)
    {
        if (!IsInside(column, row)) return false;
        ref var cell = ref mergedData[row * numberOfColumns + column];
        var before = cell;
        cell = block ? cell | BlockFlag.DynamicBlock : cell & ~BlockFlag.DynamicBlock;
        if (cell != before) Changes++;
        return true;
    }

    /// <summary>For a cell inside the grid; the lowest ground when the grid has no heights.</summary>
    public float GetHeight(int column, int row) => heightMap is null ? heightRangeLimit.x : heightMap[row * numberOfColumns + column];

    public float GetHeight(Vector3 position)
    {
        int column = ColumnOf(position.x), row = RowOf(position.z);
        return IsWithinHeights(position) && IsInside(column, row) ? GetHeight(column, row) : heightRangeLimit.x;
    }

    /// <summary>For a cell inside the grid.</summary>
    public Flag GetFlag(int column, int row) => userData is null ? Flag.None : (Flag)userData[row * numberOfColumns + column];

    /// <summary>For a cell inside the grid.</summary>
    public byte GetWeight(int column, int row) => mergeWeightData is null ? (byte)0 : mergeWeightData[row * numberOfColumns + column];

    /// <summary>The blocked cells by row and column, or by column and row.</summary>
    public bool[,] GetSolidity(bool transpose, bool checkDynamic) => Table(transpose, (column, row) => IsBlock(column, row, checkDynamic));

    /// <summary>The weights by row and column, or by column and row.</summary>
    public byte[,] GetWeight(bool transpose) => Table(transpose, GetWeight);

    /// <summary>Keeps the grid for the map that is being loaded.</summary>
    public void ResetLifeCount() => lifeCount = MaxLifeCount;

    /// <summary>False when no recent map used the grid. Its tables are gone then.</summary>
    public bool UpdateLife()
    {
        if (lifeCount-- >= MaxLifeCount) return true;
        (mergedData, bakedData, heightMap, userData, mergeWeightData) = ([], [], null, null, null);
        return false;
    }

    private int ColumnOf(float x) => (int)((x - position.x) * _recipCellSize);

    private int RowOf(float z) => (int)((z - position.z) * _recipCellSize);

    private bool IsInside(int column, int row) => (uint)column < (uint)numberOfColumns && (uint)row < (uint)numberOfRows;

    private bool IsWithinHeights(Vector3 point) => point.y >= heightRangeLimit.x && point.y <= heightRangeLimit.y;

    private bool AnyInRange(int column, int row, int radius, bool checkDynamic, bool blocked)
    {
        for (var r = row - radius; r <= row + radius; r++)
            for (var c = column - radius; c <= column + radius; c++)
                if (_IsBlock(c, r, checkDynamic) == blocked) return true;
        return false;
    }

    private T[,] Table<T>(bool transpose, Func<int, int, T> cell)
    {
        var table = transpose ? new T[numberOfColumns, numberOfRows] : new T[numberOfRows, numberOfColumns];
        for (var row = 0; row < numberOfRows; row++)
            for (var column = 0; column < numberOfColumns; column++)
                table[transpose ? column : row, transpose ? row : column] = cell(column, row);
        return table;
    }
}
