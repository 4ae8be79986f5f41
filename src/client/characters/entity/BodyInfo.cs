using Mirad.Maths;

namespace ZuzOzidi;

public struct BodyInfo
{
    public Bounds bounds;
    public Vector3 center;
    public float height;
    public float radius;
    /// <summary>From the point on the ground to the model's root.</summary>
    public Vector3 posOffset;

    public BodyInfo(Vector3 center, float radius, float height)
    {
        this.center = center;
        this.radius = radius;
        this.height = height;
        bounds = new Bounds(center, new Vector3(radius * 2, height, radius * 2));
    }
}
