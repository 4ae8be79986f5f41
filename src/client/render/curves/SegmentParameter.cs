namespace Curves3D;

/// <summary>A point of a curve: the first node of its segment, and how far along the segment it lies, from 0 to 1.</summary>
public readonly record struct SegmentParameter(int normalizedIndex, double normalizedParam);
