namespace Trevan;

/// <summary>A graph that routes are planned over.</summary>
public interface IPlanningWorld
{
    /// <summary>Writes a node's neighbours, -1 for an absent one, and tells how many entries to read.</summary>
    int GetNeighbors(int index, ref int[] neighbors);

    int GetMaxNeighborNumber();

    int GetNumNodes();

    /// <summary>An estimate of the cost from one node to the goal.</summary>
    float GetHCost(int startIndex, int goalIndex);

    /// <summary>The cost of one step between neighbours.</summary>
    float GetGCost(int startIndex, int destIndex);

    bool IsNodeBlocked(int index, bool checkDynamic);
}
