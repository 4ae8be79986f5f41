namespace Mirad.Engine;

/// <summary>A shape that rays hit and that triggers notice. It moves with its object.</summary>
public abstract class Collider : Behaviour
{
    /// <summary>A trigger reports who comes and goes, and lets rays through unless they ask for triggers.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>In world space.</summary>
    public Bounds Bounds => Unbuilt.Report<Bounds>();
}
