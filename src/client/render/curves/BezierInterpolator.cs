namespace Curves3D;

/// <summary>Passes through every third node; the two between are control points.</summary>
public sealed class BezierInterpolator() : CurvesInterpolator(
    [
        -1, 3, -3, 1,
        3, -6, 3, 0,
        -3, 3, 0, 0,
        1, 0, 0, 0,
    ],
    [0, 1, 2, 3]);
