namespace Trevan;

/// <summary>A graph for path finding.</summary>
public interface IPlanningWorld
{
    /// <summary>Writes the neighbours of a node, with -1 for missing ones, and returns the number of entries.</summary>
    int GetNeighbors(int index, ref int[] neighbors);

    int GetMaxNeighborNumber();

    int GetNumNodes();

    /// <summary>The heuristic: the estimated cost from a node to the goal.</summary>
    float GetHCost(int startIndex, int goalIndex);

    /// <summary>The cost of a step between neighbours.</summary>
    float GetGCost(int startIndex, int destIndex);

    bool IsNodeBlocked(int index, bool checkDynamic);
}
