namespace Mirad.Engine;

/// <summary>
/// Ray casts against the scene's colliders. A ray that starts inside a box, sphere or capsule doesn't hit it, and meshes
/// are only hit on their front faces.
/// </summary>
public static class Physics
{
    /// <summary>Finds the nearest hit on the layers of the mask.</summary>
    public static bool Cast(Ray ray, float length, int mask, out RayHit hit, bool triggersToo = false)
    {
        hit = default;
        var nearest = new ShapeHit(length);
        Collider? found = null;
        var colliders = World.Current.Colliders;
        for (var layer = 0; layer < 32; layer++)
        {
            if ((mask >> layer & 1) == 0) continue;
            foreach (var collider in colliders.On(layer))
                if ((triggersToo || !collider.IsTrigger) && collider.Cast(ray, ref nearest)) found = collider;
        }
        if (found is null) return false;
        hit = new(found, ray.GetPoint(nearest.Distance), nearest.Normal, nearest.Distance);
        return true;
    }

    public static bool Cast(Ray ray, float length = float.PositiveInfinity, int mask = -1) => Cast(ray, length, mask, out _);

    /// <summary>Finds all hits, sorted by distance. The caller's list is reused.</summary>
    public static void CastAll(Ray ray, float length, int mask, List<RayHit> hits, bool triggersToo = false)
    {
        hits.Clear();
        for (var layer = 0; layer < 32; layer++)
        {
            if ((mask >> layer & 1) == 0) continue;
            foreach (var collider in World.Current.Colliders.On(layer))
            {
                var hit = new ShapeHit(length);
                if ((triggersToo || !collider.IsTrigger) && collider.Cast(ray, ref hit))
                    hits.Add(new(collider, ray.GetPoint(hit.Distance), hit.Normal, hit.Distance));
            }
        }
        hits.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
    }

    /// <summary>Raises the trigger events now, for somebody who passes several places in one frame.</summary>
    public static void CheckTriggers() => World.Current.Triggers.Step();

    /// <summary>Disables trigger events between two layers. By default, all layers interact.</summary>
    public static void IgnoreLayers(int first, int second, bool ignore = true) => World.Current.Triggers.Ignore(first, second, ignore);
}
