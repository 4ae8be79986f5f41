namespace Mirad.Engine;

/// <summary>A shape for ray casts and triggers. Follows its object.</summary>
public abstract class Collider : Behaviour
{
    private int _layer = -1;
    private int _transformVersion = -1;
    private Bounds _bounds;

    /// <summary>Triggers report capsules that enter and leave, and are ignored by ray casts unless those ask for triggers.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>In world space.</summary>
    public Bounds Bounds
    {
        get
        {
            Update();
            return _bounds;
        }
    }

    internal int ListIndex { get; set; }

    protected sealed override void OnEnabled()
    {
        _layer = GameObject.Layer;
        World.Current.Colliders.Add(this, _layer);
        World.Current.Triggers.Add(this);
    }

    protected sealed override void OnDisabled()
    {
        World.Current.Colliders.Remove(this, _layer);
        World.Current.Triggers.Remove(this);
        _layer = -1;
    }

    internal override void LayerChanged()
    {
        if (_layer < 0) return;
        World.Current.Colliders.Remove(this, _layer);
        _layer = GameObject.Layer;
        World.Current.Colliders.Add(this, _layer);
    }

    /// <summary>Call after a parameter of the shape changed.</summary>
    private protected void MarkChanged() => _transformVersion = -1;

    /// <summary>Recomputes the world-space data if the transform or the shape changed.</summary>
    private protected void Update()
    {
        ref readonly var world = ref Transform.WorldMatrix;
        if (_transformVersion == Transform.Version) return;
        _transformVersion = Transform.Version;
        _bounds = UpdateShape(world);
    }

    /// <summary>Computes the world-space data and returns the bounds.</summary>
    private protected abstract Bounds UpdateShape(in Matrix4x4 world);

    /// <summary>True if the ray hits the shape before <paramref name="nearest"/>, which is then updated.</summary>
    internal bool Cast(Ray ray, ref ShapeHit nearest)
    {
        Update();
        return _bounds.IntersectRay(ray, out var distance) && distance <= nearest.Distance && CastShape(ray, ref nearest);
    }

    private protected abstract bool CastShape(Ray ray, ref ShapeHit nearest);

    /// <summary>True if a capsule around this line overlaps the shape.</summary>
    internal virtual bool Overlaps(Vector3 from, Vector3 to, float radius) => false;

    private protected static float LargestScale(in Matrix4x4 world) => MathF.Sqrt(MathF.Max(
        new Vector3(world.m00, world.m10, world.m20).LengthSquared,
        MathF.Max(new Vector3(world.m01, world.m11, world.m21).LengthSquared, new Vector3(world.m02, world.m12, world.m22).LengthSquared)));
}
