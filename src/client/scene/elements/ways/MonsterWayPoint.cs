namespace MapElement;

/// <summary>A point of the graph that monsters walk on.</summary>
public sealed class MonsterWayPoint : WayPoint;
