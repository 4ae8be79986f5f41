namespace Curves3D;

/// <summary>The smoothest kind of curve; it doesn't pass through its nodes.</summary>
public sealed class BSplineInterpolator() : CurvesInterpolator(
    [
        -1 / 6d, 0.5, -0.5, 1 / 6d,
        0.5, -1, 0, 2 / 3d,
        -0.5, 0.5, 0.5, 1 / 6d,
        1 / 6d, 0, 0, 0,
    ],
    [-1, 0, 1, 2]);
