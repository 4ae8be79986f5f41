namespace Curves3D;

/// <summary>A node of a <see cref="Curves"/>, at the position of its object.</summary>
public sealed class CurvesNodeScript : Behaviour
{
    private const float HandleOfFlatView = 0.01875f, HandleOfDistance = 0.0075f;

    public float tension = 1;

    [NotData]
    public Vector3 Position { get => Transform.Position; set => Transform.Position = value; }

    /// <summary>The size at which its handle looks the same from any distance; 0 without a camera.</summary>
    public float GetSizeMultiplier()
    {
        var camera = Camera.Current != null ? Camera.Current : Camera.Main;
        if (camera == null) return 0;
        if (camera.Orthographic) return camera.OrthographicSize * HandleOfFlatView;
        var eye = camera.Transform;
        new Plane(eye.Forward, eye.Position).Cast(new Ray(Position, eye.Forward), out var distance);
        return distance * HandleOfDistance;
    }
}
