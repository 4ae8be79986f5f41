/*
 * Converts between world positions, columns and rows, and flat cell indexes, where an index is row
 * * columns + column. Setup has to run first, because every conversion reads the layout fields it
 * stores. Lookups from a position check the bounds or clamp, then scale the offset from the origin
 * by the inverse cell size. In a Vector2, y stands for the world's z.
 */
using Mirad.Maths;

namespace Trevan;

/// <summary>A grid of square cells on the ground, numbered row by row. Rows run along z, columns along x.</summary>
public class Grid
{
    /// <summary>The height of the cells' bounds.</summary>
    public const float kDepth = 1f;

    public static readonly Vector3 kXAxis = Vector3.Right;
    public static readonly Vector3 kZAxis = Vector3.Forward;

    protected int m_numberOfRows;
    protected int m_numberOfColumns;
    protected float m_cellSize;
    protected float m_invCellSize;
    protected float m_halfCellSize;
    protected Vector3 m_origin;
    public int NumberOfCells => m_numberOfRows * m_numberOfColumns;
    public float CellSize => m_cellSize;
    public float InvCellSize => m_invCellSize;
    public Vector3 Origin => m_origin;
    public float Width => m_numberOfColumns * m_cellSize;
    public float Height => m_numberOfRows * m_cellSize;
    public float Left => m_origin.x;
    public float Right => m_origin.x + Width;
    public float Bottom => m_origin.z;
    public float Top => m_origin.z + Height;

    /// <summary>Sets the layout. The origin's height is ignored.</summary>
    public virtual void Setup(Vector3 origin, int numRows, int numCols, float cellSize, bool show = false)
    {
        // Cell positions are built from this origin, so they all lie at height 0.
        m_origin = new(origin.x, 0f, origin.z);
        m_numberOfRows = numRows;
        m_numberOfColumns = numCols;
        m_cellSize = cellSize;
        // Stored so that position lookups multiply instead of dividing; the cell size must not be
        // 0.
        m_invCellSize = 1f / cellSize;
        m_halfCellSize = cellSize * 0.5f;
    }

    /// <summary>-1 outside of the grid.</summary>
    public int GetCellIndex(Vector3 position) => GetCellIndex(position.x, position.z);

    /// <inheritdoc cref="GetCellIndex(Vector3)"/>
    public int GetCellIndex(Vector2 position) => GetCellIndex(position.x, position.y);

    /// <inheritdoc cref="GetCellIndex(Vector3)"/>
    public int GetCellIndex(float x, float z) => IsInBounds(x, z) ? RowOf(z) * m_numberOfColumns + ColumnOf(x) : -1;

    /// <summary>The closest cell within the grid.</summary>
    public int GetCellIndexClamped(Vector3 position) =>
        Math.Clamp(RowOf(position.z), 0, m_numberOfRows - 1) * m_numberOfColumns + Math.Clamp(ColumnOf(position.x), 0, m_numberOfColumns - 1);

    /// <summary>
    /// With 10 columns, index 23 is row 2, column 3. The index isn't checked here.
    /// </summary>
    public int GetRow(int index) => index / m_numberOfColumns;

    public int GetColumn(int index) => index % m_numberOfColumns;

    /// <summary>The cell's lower corner.</summary>
    public Vector3 GetCellPosition(int index) => m_origin + new Vector3(GetColumn(index) * m_cellSize, 0f, GetRow(index) * m_cellSize);

    public Vector3 GetCellCenter(int index) => GetCellPosition(index) + new Vector3(m_halfCellSize, 0f, m_halfCellSize);

    public Vector3 GetNearestCellCenter(Vector3 position) => GetCellCenter(GetCellIndex(position));

    public Bounds GetCellBounds(int index) => new(GetCellCenter(index), new(m_cellSize, kDepth, m_cellSize));

    public Bounds GetGridBounds() => new(m_origin + new Vector3(Width / 2f, 0f, Height / 2f), new(Width, kDepth, Height));

    /// <summary>
    /// The cast turns a negative number into a huge one, so one comparison per axis checks both
    /// ends.
    /// </summary>
    public bool IsInBounds(int column, int row) => (uint)column < (uint)m_numberOfColumns && (uint)row < (uint)m_numberOfRows;

    public bool IsInBounds(int index) => (uint)index < (uint)NumberOfCells;

    public bool IsInBounds(Vector3 position) => IsInBounds(position.x, position.z);

    public bool IsInBounds(Vector2 position) => IsInBounds(position.x, position.y);

    public bool IsInBounds(float x, float y, float z) => IsInBounds(x, z);

    /// <summary>
    /// The lower edges belong to the grid and the upper ones don't: with origin 0 and width 10, x =
    /// 0 is inside and x = 10 outside.
    /// </summary>
    public bool IsInBounds(float x, float z) => x >= Left && x < Right && z >= Bottom && z < Top;

    // Rounding could move a point just below the far edge into the next cell.
    private int ColumnOf(float x) => Math.Min((int)((x - m_origin.x) * m_invCellSize), m_numberOfColumns - 1);

    /// <summary>
    /// Only the upper end is capped here. The cast truncates towards zero, so half a cell below the
    /// origin gives row 0 and two cells below gives -2. Callers therefore check IsInBounds first or
    /// clamp the result.
    /// </summary>
    private int RowOf(float z) => Math.Min((int)((z - m_origin.z) * m_invCellSize), m_numberOfRows - 1);
}
