using Curves3D;

namespace VeRazov;

/// <summary>The route of a car.</summary>
/// <param name="totalCruiseDistance">The length of the straight lines between the way points; distances along the route refer to it.</param>
public sealed record CCruiseCurvesData(CurvesData curvesData, float totalCruiseDistance)
{
    public Vector3 PointAt(float distance) => curvesData.GetPositionInternal(Numbers.Clamp01(distance / totalCruiseDistance));
}
