namespace Mirad;

/// <summary>The cells that a path grid's file is written from.</summary>
public interface IBakedPathGrid
{
    int Columns { get; }
    int Rows { get; }

    /// <summary>Brings the cells up to date with what was baked and painted. Runs before they are written.</summary>
    void MergeOutput() { }

    bool IsWalkable(int column, int row);

    /// <summary>As it was before the designer painted over it.</summary>
    bool IsWalkableInBake(int column, int row);

    float HeightAt(int column, int row);
    PathGirdData.Flag FlagAt(int column, int row);
    byte WeightAt(int column, int row);
}
