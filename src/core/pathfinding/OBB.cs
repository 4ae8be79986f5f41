/*
 * Describes a rotated rectangle by its half size, its direction and the vector across it, so that
 * DynamicBlock can work with its centre, bounds and point test.
 */
using Mirad.Maths;

namespace ZuzOzidi;

/// <summary>An oriented box, at least one metre wide. Its x axis is the direction.</summary>
public sealed class OBB(Vector2 center, Vector2 size, Vector2 direction) : DynamicBlock(EBlockType.OBB)
{
    private readonly Vector2 m_halfSize = HalfSize(size);
    private readonly Vector2 m_direction = direction.Normalized;

    protected override Vector2 Center => center;

    /// <summary>
    /// Half the size of the upright rectangle around the box: half size (2, 1) along (0.6, 0.8)
    /// reaches (2, 2.2).
    /// </summary>
    protected override Vector2 Reach => new(
        MathF.Abs(m_direction.x) * m_halfSize.x + MathF.Abs(Across.x) * m_halfSize.y,
        MathF.Abs(m_direction.y) * m_halfSize.x + MathF.Abs(Across.y) * m_halfSize.y);

    /// <summary>
    /// The point is relative to the centre, which isn't subtracted here.
    /// </summary>
    protected override bool Covers(Vector2 point) =>
        MathF.Abs(Vector2.Dot(point, m_direction)) <= m_halfSize.x && MathF.Abs(Vector2.Dot(point, Across)) <= m_halfSize.y;

    private Vector2 Across => new(m_direction.y, -m_direction.x);
}
