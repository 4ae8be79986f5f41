namespace GBUI;

/// <summary>Moves its object relative to its parent.</summary>
public sealed class UIMove : UIVec3Anim
{
    protected override void OnFirstFrame() => OrgainValue = Transform.LocalPosition;

    protected override void Apply(Vector3 value)
    {
        if (Transform.LocalPosition != value) Transform.LocalPosition = value;
    }
}
