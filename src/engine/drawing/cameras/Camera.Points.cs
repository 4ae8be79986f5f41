namespace Mirad.Engine;

// Screen points are pixels from the lower left corner of the target, viewport points run from 0 to 1. Their z is the
// distance in front of the camera.
public sealed partial class Camera
{
    public Vector3 WorldToViewport(Vector3 point)
    {
        var seen = View.MultiplyPoint(point);
        var clip = Projection * new Vector4(seen, 1);
        return new Vector3(clip.x / clip.w * 0.5f + 0.5f, clip.y / clip.w * 0.5f + 0.5f, -seen.z);
    }

    public Vector3 ViewportToWorld(Vector3 point)
    {
        var projection = Projection;
        // Projects the distance to get the depth in clip space, then applies the inverse projection.
        var clip = projection * new Vector4(0, 0, -point.z, 1);
        var seen = projection.Inverse * new Vector4((point.x * 2 - 1) * clip.w, (point.y * 2 - 1) * clip.w, clip.z, clip.w);
        return CameraToWorld.MultiplyPoint(new Vector3(seen.x, seen.y, seen.z));
    }

    public Vector3 ViewportToScreen(Vector3 point) => new(
        (Viewport.X + point.x * Viewport.Width) * TargetWidth, (Viewport.Y + point.y * Viewport.Height) * TargetHeight, point.z);

    public Vector3 ScreenToViewport(Vector3 point) => new(
        (point.x / TargetWidth - Viewport.X) / Viewport.Width, (point.y / TargetHeight - Viewport.Y) / Viewport.Height, point.z);

    public Vector3 WorldToScreen(Vector3 point) => ViewportToScreen(WorldToViewport(point));

    public Vector3 ScreenToWorld(Vector3 point) => ViewportToWorld(ScreenToViewport(point));

    /// <summary>A ray from the near plane through this pixel.</summary>
    public Ray ScreenToRay(Vector3 point)
    {
        var start = ScreenToWorld(new Vector3(point.x, point.y, Near));
        return new Ray(start, ScreenToWorld(new Vector3(point.x, point.y, Near + 1)) - start);
    }
}
