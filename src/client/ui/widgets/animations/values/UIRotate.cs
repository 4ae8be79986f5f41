namespace GBUI;

/// <summary>Turns its object; the values are degrees about its axes.</summary>
public sealed class UIRotate : UIVec3Anim
{
    protected override void OnFirstFrame() => OrgainValue = Transform.LocalEulerAngles;

    protected override void Apply(Vector3 value)
    {
        if (Transform.LocalEulerAngles != value) Transform.LocalEulerAngles = value;
    }
}
