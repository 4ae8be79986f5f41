namespace Mirad.Engine;

/// <summary>Rays against the colliders of the scene.</summary>
public static class Physics
{
    /// <summary>The nearest collider that the ray meets on the layers of the mask.</summary>
    public static bool Cast(Ray ray, float length, int mask, out RayHit hit, bool triggersToo = false)
    {
        hit = default;
        return Unbuilt.Report<bool>();
    }

    public static bool Cast(Ray ray, float length = float.PositiveInfinity, int mask = -1) => Cast(ray, length, mask, out _);

    /// <summary>All of them, nearest first, into a list that the caller keeps.</summary>
    public static void CastAll(Ray ray, float length, int mask, List<RayHit> hits, bool triggersToo = false) => Unbuilt.Report();

    /// <summary>Whether colliders of these two layers notice each other as triggers do. All do at first.</summary>
    public static void IgnoreLayers(int first, int second, bool ignore = true) => Unbuilt.Report();
}
