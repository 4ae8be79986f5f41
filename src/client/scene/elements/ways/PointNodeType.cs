/*
 * Set from a point's name: WayPoint if it contains "WayPoint", otherwise StartPoint.
 */
namespace MapElement;

public enum PointNodeType { StartPoint = 0, WayPoint = 1 }
