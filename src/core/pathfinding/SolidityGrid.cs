/*
 * Stores solid cells and optional weights, and answers the base class's questions about them.
 * Setup sizes the solid table, so it has to come before cells are set; solidity can then be
 * replaced whole or cell by cell, weights only whole. The checked accessors test the grid's bounds
 * first, while the _Unsafe ones index the table directly.
 */
using Mirad.Maths;

namespace Trevan;

/// <summary>A grid with a flag and a weight per cell. The tables are [column, row].</summary>
public class SolidityGrid : TerrainGrid
{
    private bool[,] m_solidList = new bool[0, 0];
    private byte[,]? m_weightList;
    private float m_weightRadiusSq;

    public override float weightRadiusSq => m_weightRadiusSq;

    public override void Setup(Vector3 origin, int numRows, int numCols, float cellSize, bool show = false)
    {
        base.Setup(origin, numRows, numCols, cellSize, show);
        // The new table starts with every cell free, so solidity has to be set again after each
        // setup.
        m_solidList = new bool[numCols, numRows];
    }

    /// <summary>
    /// Cloned, so later changes to the caller's table have no effect here. It needs the grid's
    /// dimensions, because indices are checked against the grid and not against the table.
    /// </summary>
    public void SetSolidity(bool[,] table) => m_solidList = (bool[,])table.Clone();

    public void SetWeigth(byte[,] table, float weightRadius)
    {
        m_weightList = (byte[,])table.Clone();
        m_weightRadiusSq = weightRadius * weightRadius;
    }

    public void SetSolidity(int index, bool solid)
    {
        if (IsInBounds(index)) m_solidList[GetColumn(index), GetRow(index)] = solid;
    }

    public void SetSolidity(Vector3 position, bool solid) => SetSolidity(GetCellIndex(position), solid);

    public void SetBlock(int column, int row, bool block)
    {
        if (IsInBounds(column, row)) m_solidList[column, row] = block;
    }

    public void SetBlock_Unsafe(int column, int row, bool block) => m_solidList[column, row] = block;

    /// <summary>Everything outside of the grid is blocked.</summary>
    public bool IsBlocked(int index) => !IsInBounds(index) || m_solidList[GetColumn(index), GetRow(index)];

    /// <inheritdoc cref="IsBlocked(int)"/>
    public bool IsBlocked(Vector3 position) => IsBlocked(GetCellIndex(position));

    /// <inheritdoc cref="IsBlocked(int)"/>
    public bool IsBlocked(int column, int row) => !IsInBounds(column, row) || m_solidList[column, row];

    public bool IsBlocked_Unsafe(int column, int row) => m_solidList[column, row];

    /// <summary>
    /// There is no separate dynamic layer here, so checkDynamic makes no difference.
    /// </summary>
    public override bool IsNodeBlocked(int index, bool checkDynamic) => IsBlocked(index);

    public override byte GetWeight(int index) => IsInBounds(index) ? GetWeight(GetColumn(index), GetRow(index)) : byte.MaxValue;

    /// <summary>
    /// Without a weight table, cells within the grid weigh 0.
    /// </summary>
    public byte GetWeight(int column, int row) => IsInBounds(column, row) ? m_weightList?[column, row] ?? 0 : byte.MaxValue;

    public override float GetTerrainHeight(Vector3 position) => m_origin.y;
}
