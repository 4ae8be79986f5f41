namespace MapElement;

/// <summary>A point of a map's graph in the map editor. The game uses it as a <see cref="WayPointNode"/>.</summary>
public class WayPoint : SceneObject
{
    [NotData] public List<WayPoint> m_neighbors = [];

    protected override string RecordName => GameObject.Name;

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(m_neighbors.Count);
        foreach (var neighbor in m_neighbors) writer.Write(neighbor.m_id);
        writer.Write(0);
    }
}
