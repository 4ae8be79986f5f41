/*
 * Keeps the object's scale at the interpolated value, even in the state Ready, so its first scale
 * is visible before Play.
 */
namespace GBUI;

/// <summary>Scales its object.</summary>
public sealed class UIScale : UIVec3Anim
{
    protected override bool ShowsWhenReady => true;

    protected override void OnFirstFrame() => OrgainValue = Transform.LocalScale;

    protected override void Apply(Vector3 value)
    {
        if (Transform.LocalScale != value) Transform.LocalScale = value;
    }
}
