using Mirad.Maths;

namespace Common;

public static partial class Math2d
{
    public struct LineSegment(Vector2 start, Vector2 end)
    {
        public Vector2 start = start;
        public Vector2 end = end;
    }

    public struct Circle(Vector2 center, float radius)
    {
        public Vector2 center = center;
        public float radius = radius;
    }

    /// <summary>A circular sector. Its direction is normalised.</summary>
    public struct Sector
    {
        public Vector2 center;
        public float radius;
        public Vector2 sideDir1;
        public Vector2 sideDir2;
        public Vector2 dir;
        public float cosHalfAngle;

        public Sector(Vector2 center, float radius, Vector2 dir, float halfAngleRad)
        {
            this.center = center;
            this.radius = radius;
            this.dir = dir;
            // Beyond a full circle it would become narrower again.
            halfAngleRad = MathF.Min(halfAngleRad, MathF.PI);
            cosHalfAngle = MathF.Cos(halfAngleRad);
            RotateDir(dir, cosHalfAngle, MathF.Sin(halfAngleRad), out sideDir1, out sideDir2);
        }

        public readonly Circle ToCircle() => new(center, radius);

        /// <summary>Rotates the direction by the angle, both ways.</summary>
        public static void RotateDir(Vector2 centerDir, float cos_a, float sin_a, out Vector2 sideDir1, out Vector2 sideDir2)
        {
            var (x, y) = (centerDir.x, centerDir.y);
            sideDir1 = new(x * cos_a - y * sin_a, x * sin_a + y * cos_a);
            sideDir2 = new(x * cos_a + y * sin_a, y * cos_a - x * sin_a);
        }

        public static void RotateDir(Vector2 centerDir, float halfAngle, out Vector2 sideDir1, out Vector2 sideDir2) =>
            RotateDir(centerDir, MathF.Cos(halfAngle), MathF.Sin(halfAngle), out sideDir1, out sideDir2);
    }

    /// <summary>An oriented box. extents.y is half its length along the axis, which is normalised.</summary>
    public struct Obb
    {
        public Vector2 center;
        public Vector2 exterts;
        public Vector2 axis;

        public Obb(Vector2 center, Vector2 axisDir, float width, float height)
        {
            this.center = center;
            exterts = new(width * 0.5f, height * 0.5f);
            axis = axisDir;
        }

        /// <summary>A box given by the centre of its back side.</summary>
        /// <param name="fromSide">Unused; only distinguishes the overloads.</param>
        public Obb(Vector2 sideCenter, Vector2 axisDir, float halfWidth, float length, int fromSide)
        {
            center = sideCenter + axisDir * (length * 0.5f);
            exterts = new(halfWidth, length * 0.5f);
            axis = axisDir;
        }
    }
}
