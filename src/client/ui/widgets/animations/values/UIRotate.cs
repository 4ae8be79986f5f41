namespace GBUI;

/// <summary>Rotates its object; the values are Euler angles in degrees.</summary>
public sealed class UIRotate : UIVec3Anim
{
    protected override void OnFirstFrame() => OrgainValue = Transform.LocalEulerAngles;

    protected override void Apply(Vector3 value)
    {
        if (Transform.LocalEulerAngles != value) Transform.LocalEulerAngles = value;
    }
}
