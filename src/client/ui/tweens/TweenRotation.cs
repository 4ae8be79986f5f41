namespace Mirad;

/// <summary>Rotates an object. The values are Euler angles in degrees.</summary>
public sealed class TweenRotation : TweenVector
{
    /// <summary>If true, interpolates the shortest rotation instead of each angle.</summary>
    public bool quaternionLerp;

    public override Vector3 value { get => Transform.LocalEulerAngles; set => Transform.LocalEulerAngles = value; }

    public static TweenRotation Begin(GameObject go, float duration, Quaternion rot) => BeginTo<TweenRotation>(go, duration, rot.EulerAngles);

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (quaternionLerp)
            Transform.LocalRotation = Quaternion.Slerp(Quaternion.Euler(from), Quaternion.Euler(to), factor);
        else
            base.OnUpdate(factor, isFinished);
    }
}
