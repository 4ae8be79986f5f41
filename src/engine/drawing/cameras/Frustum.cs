/*
 * Decides whether a box can be visible through part of a camera's image. The constructor takes six
 * plane equations from the matrix rows once, and Intersects tests a box against them until one has
 * it completely outside. The planes aren't normalised, which is enough because only the sign of
 * the result matters.
 */
namespace Mirad.Engine;

/// <summary>The six planes of a camera's view.</summary>
/// <param name="part">The visible part of the image, from 0 to 1.</param>
internal readonly struct Frustum(in Matrix4x4 viewProjection, Rect part)
{
    /// <summary>
    /// A point is inside if its clip x is at least (XMin * 2 - 1) * w: XMin 0 gives x + w &gt;= 0,
    /// and 0.5 gives x &gt;= 0.
    /// </summary>
    private readonly Vector4 _left = viewProjection.GetRow(0) - viewProjection.GetRow(3) * (part.XMin * 2 - 1);
    private readonly Vector4 _right = viewProjection.GetRow(3) * (part.XMax * 2 - 1) - viewProjection.GetRow(0);
    private readonly Vector4 _bottom = viewProjection.GetRow(1) - viewProjection.GetRow(3) * (part.YMin * 2 - 1);
    private readonly Vector4 _top = viewProjection.GetRow(3) * (part.YMax * 2 - 1) - viewProjection.GetRow(1);
    private readonly Vector4 _near = viewProjection.GetRow(3) + viewProjection.GetRow(2);
    private readonly Vector4 _far = viewProjection.GetRow(3) - viewProjection.GetRow(2);

    /// <summary>False only for boxes that lie completely outside of one plane.</summary>
    public bool Intersects(in Bounds box)
    {
        Vector3 center = box.Center, extents = box.Extents;
        return IsInside(_left, center, extents) && IsInside(_right, center, extents) && IsInside(_bottom, center, extents)
            && IsInside(_top, center, extents) && IsInside(_near, center, extents) && IsInside(_far, center, extents);
    }

    /// <summary>
    /// Adds the box's reach along the plane's normal to the centre's value, which tests the corner
    /// farthest inside.
    /// </summary>
    private static bool IsInside(in Vector4 plane, Vector3 center, Vector3 extents) =>
        plane.x * center.x + plane.y * center.y + plane.z * center.z + plane.w
        + MathF.Abs(plane.x) * extents.x + MathF.Abs(plane.y) * extents.y + MathF.Abs(plane.z) * extents.z >= 0;
}
