namespace MapElement;

/// <summary>A point of a map's graph.</summary>
public sealed class WayPointNode
{
    public int index;
    public string name = "";
    public Vector3 pos;
    /// <summary>Where somebody looks who starts here.</summary>
    public Vector3 forward;
    /// <summary>Places in the list of points.</summary>
    public List<int> neighbors = [];
    public PointNodeType type;
}
