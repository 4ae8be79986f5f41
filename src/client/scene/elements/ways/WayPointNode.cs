namespace MapElement;

/// <summary>A point of a map's graph.</summary>
public sealed class WayPointNode
{
    public int index;
    public string name = "";
    public Vector3 pos;
    /// <summary>The direction that a player who starts here faces.</summary>
    public Vector3 forward;
    /// <summary>Indices in the list of points.</summary>
    public List<int> neighbors = [];
    public PointNodeType type;
}
