using Mirad.Maths;

namespace ZuzOzidi;

/// <summary>The squared distance is compared with the radius itself, because the maps' data was made for that.</summary>
public sealed class Circle(Vector2 center, float radius) : DynamicBlock(EBlockType.Circle)
{
    protected override Vector2 Center => center;

    protected override Vector2 Reach => new(MathF.Max(radius, MathF.Sqrt(radius)), MathF.Max(radius, MathF.Sqrt(radius)));

    protected override bool Covers(Vector2 point) => point.LengthSquared <= radius;
}
