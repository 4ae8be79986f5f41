/*
 * Tests points against a rectangle aligned with the ground axes, for the cell search in
 * DynamicBlock.
 */
using Mirad.Maths;

namespace ZuzOzidi;

/// <summary>An axis-aligned box, at least one metre wide.</summary>
public sealed class AABB(Vector2 center, Vector2 size) : DynamicBlock(EBlockType.AABB)
{
    /// <summary>
    /// A size of 0.4 by 3 becomes 0.5 by 1.5.
    /// </summary>
    private readonly Vector2 m_halfSize = HalfSize(size);

    protected override Vector2 Center => center;

    protected override Vector2 Reach => m_halfSize;

    protected override bool Covers(Vector2 point) => MathF.Abs(point.x) <= m_halfSize.x && MathF.Abs(point.y) <= m_halfSize.y;
}
