using Mirad.Maths;

namespace Mirad;

/// <summary>
/// The walkable area of a map: a grid of square cells, each with its obstacles, type of ground and weight.
/// 2-D positions are x and z.
/// </summary>
public sealed partial class PathGirdData
{
    [Flags]
    public enum BlockFlag : byte { None = 0, StaticBlock = 1, DynamicBlock = 2 }

    /// <summary>The type of ground, painted by the designer.</summary>
    public enum Flag : byte { None, AddBlock, RemoveBlock, RockPath, WaterPath, GrasslandPth, WoodPath, IcePath, Magma, Cliff }

    public const int MaxLifeCount = 2;

    // All tables are in row-major order.
    private BlockFlag[] mergedData = [];
    private byte[] bakedData = [];
    private float[]? heightMap;
    private byte[]? userData;
    private byte[]? mergeWeightData;
    private int lifeCount;
    private float _recipCellSize = 2f;

    public int version { get; private set; } = Version;
    public string levelName { get; set; } = "";

    /// <summary>Weights are ignored within this distance of the goal.</summary>
    public int weightRadius { get; set; }

    public int numberOfColumns { get; private set; }
    public int numberOfRows { get; private set; }

    /// <summary>In metres.</summary>
    public float cellSize { get; private set; } = 0.5f;

    /// <summary>The corner of column 0, row 0, in world space.</summary>
    public Vector3 position { get; set; }

    /// <summary>The minimum and maximum height of the map.</summary>
    public Vector2 heightRangeLimit { get; set; } = new(float.MinValue, float.MaxValue);

    public float recipCellSize => _recipCellSize;

    public void SetCellSize(float size)
    {
        cellSize = size;
        _recipCellSize = 1f / size;
    }

    public bool IsValid(float x, float z) => IsInside(ColumnOf(x), RowOf(z));

    /// <summary>-1 outside of the grid.</summary>
    public int GetCellID(float x, float z)
    {
        int column = ColumnOf(x), row = RowOf(z);
        return IsInside(column, row) ? GetCellID(column, row) : -1;
    }

    /// <inheritdoc cref="GetCellID(float, float)"/>
    public int GetCellID(Vector3 position) => GetCellID(position.x, position.z);

    /// <inheritdoc cref="GetCellID(float, float)"/>
    public int GetCellID(Vector2 position) => GetCellID(position.x, position.y);

    /// <summary>The column in the lower 16 bits, the row in the upper ones. Not checked.</summary>
    public static int GetCellID(int column, int row) => column | row << 16;

    public static bool GetCellCoord(int id, out int column, out int row)
    {
        (column, row) = id == -1 ? (-1, -1) : (id & 0xFFFF, id >> 16);
        return id != -1;
    }

    /// <summary>The cell's lower corner, relative to the grid's.</summary>
    public Vector2 GetCellPosition2d(int column, int row) => new(column * cellSize, row * cellSize);

    /// <inheritdoc cref="GetCellPosition2d(int, int)"/>
    public Vector2 GetCellPosition2d(int id) => GetCellCoord(id, out var column, out var row) ? GetCellPosition2d(column, row) : default;

    /// <summary>Only for cells within the grid.</summary>
    public bool IsBlock(int column, int row, bool checkDynamic) =>
        (mergedData[row * numberOfColumns + column] & (checkDynamic ? BlockFlag.StaticBlock | BlockFlag.DynamicBlock : BlockFlag.StaticBlock)) != 0;

    /// <summary>Everything outside of the grid is blocked.</summary>
    public bool _IsBlock(int column, int row, bool checkDynamic) => !IsInside(column, row) || IsBlock(column, row, checkDynamic);

    /// <summary>True if nobody can walk there: the cell is blocked or of a <see cref="Blocks">type</see> that nobody walks on.</summary>
    public bool IsObstacle(int column, int row, bool checkDynamic) => _IsBlock(column, row, checkDynamic) || Blocks(GetFlag(column, row));

    /// <summary>Nobody walks on magma or over a cliff, although the map's data doesn't block such cells.</summary>
    public static bool Blocks(Flag ground) => ground is Flag.AddBlock or Flag.Magma or Flag.Cliff;

    /// <summary>Nothing outside of the grid is blocked.</summary>
    public bool IsBlock(float x, float z, bool checkDynamic)
    {
        int column = ColumnOf(x), row = RowOf(z);
        return IsInside(column, row) && IsBlock(column, row, checkDynamic);
    }

    /// <summary>Points above or below the map are not blocked.</summary>
    public bool IsBlock(Vector3 position, bool checkDynamic) => IsWithinHeights(position) && IsBlock(position.x, position.z, checkDynamic);

    /// <summary>True if the cell was blocked when baked, before the designer painted over it.</summary>
    public bool IsBakedBlock(int column, int row) => bakedData[row * numberOfColumns + column] == 0;

    /// <summary>True if any cell in the square around this one is blocked.</summary>
    public bool _HasBlockInRange(int column, int row, int radius, bool checkDynamic) => AnyInRange(column, row, radius, checkDynamic, true);

    /// <summary>True if any cell in the square around this one is free.</summary>
    public bool _HasPathInRange(int column, int row, int radius, bool checkDynamic) => AnyInRange(column, row, radius, checkDynamic, false);

    public bool HasPathInRange(float x, float z, float radius)
    {
        int column = ColumnOf(x), row = RowOf(z);
        return IsInside(column, row) && _HasPathInRange(column, row, (int)(radius * _recipCellSize), true);
    }

    public bool HasPathInRange(Vector3 position, float radius) => IsWithinHeights(position) && HasPathInRange(position.x, position.z, radius);

    /// <summary>Incremented whenever a cell is blocked or freed.</summary>
    public int Changes { get; private set; }

    /// <summary>Sets or clears a dynamic obstacle. Cells that the map itself blocks stay blocked.</summary>
    public bool SetBlock(int column, int row, bool block)
    {
        if (!IsInside(column, row)) return false;
        ref var cell = ref mergedData[row * numberOfColumns + column];
        var before = cell;
        cell = block ? cell | BlockFlag.DynamicBlock : cell & ~BlockFlag.DynamicBlock;
        if (cell != before) Changes++;
        return true;
    }

    /// <summary>Only for cells within the grid; the minimum height if there is no height map.</summary>
    public float GetHeight(int column, int row) => heightMap is null ? heightRangeLimit.x : heightMap[row * numberOfColumns + column];

    public float GetHeight(Vector3 position)
    {
        int column = ColumnOf(position.x), row = RowOf(position.z);
        return IsWithinHeights(position) && IsInside(column, row) ? GetHeight(column, row) : heightRangeLimit.x;
    }

    /// <summary>Only for cells within the grid.</summary>
    public Flag GetFlag(int column, int row) => userData is null ? Flag.None : (Flag)userData[row * numberOfColumns + column];

    /// <summary>Only for cells within the grid.</summary>
    public byte GetWeight(int column, int row) => mergeWeightData is null ? (byte)0 : mergeWeightData[row * numberOfColumns + column];

    /// <summary>The blocked cells as [row, column], or transposed.</summary>
    public bool[,] GetSolidity(bool transpose, bool checkDynamic) => Table(transpose, (column, row) => IsBlock(column, row, checkDynamic));

    /// <summary>The weights as [row, column], or transposed.</summary>
    public byte[,] GetWeight(bool transpose) => Table(transpose, GetWeight);

    /// <summary>Keeps the grid in the cache for the map that is being loaded.</summary>
    public void ResetLifeCount() => lifeCount = MaxLifeCount;

    /// <summary>False if no recent map has used the grid; its tables are freed then.</summary>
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
