namespace Mirad;

/// <summary>Places, drawing order and sizes of objects.</summary>
public static partial class LuaCallCS
{
    /// <summary>A point of the screen in the coordinates of a rectangle, as a camera shows it; without one they are the screen's own.</summary>
    internal static bool ScreenPointToLocal(RectTransform rect, Vector3 screenPoint, Camera? camera, out Vector3 local)
    {
        local = default;
        var plane = new Plane(rect.Forward, rect.Position);
        var ray = camera == null ? new Ray(new Vector3(screenPoint.x, screenPoint.y, -1000), Vector3.Forward) : camera.ScreenToRay(screenPoint);
        if (!plane.Cast(ray, out var distance)) return false;
        local = rect.InverseTransformPoint(ray.GetPoint(distance));
        return true;
    }
}
