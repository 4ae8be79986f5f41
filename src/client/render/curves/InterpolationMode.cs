/*
 * CurvesPlayer reads these values as integers from the curve file, so their order must stay.
 */
namespace Curves3D;

public enum InterpolationMode { Hermite, Bezier, BSpline }
