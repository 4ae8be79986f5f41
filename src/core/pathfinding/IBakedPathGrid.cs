namespace Mirad;

/// <summary>The source of a path grid file.</summary>
public interface IBakedPathGrid
{
    int Columns { get; }
    int Rows { get; }

    /// <summary>Merges the baked and painted cells. Called before they are written.</summary>
    void MergeOutput() { }

    bool IsWalkable(int column, int row);

    /// <summary>Before the designer painted over it.</summary>
    bool IsWalkableInBake(int column, int row);

    float HeightAt(int column, int row);
    PathGirdData.Flag FlagAt(int column, int row);
    byte WeightAt(int column, int row);
}
