namespace MapElement;

/// <summary>A way point for monsters.</summary>
public sealed class MonsterWayPoint : WayPoint;
