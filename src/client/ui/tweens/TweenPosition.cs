namespace Mirad;

/// <summary>Moves an object relative to its parent.</summary>
public sealed class TweenPosition : TweenPlace
{
    public override Vector3 value { get => Transform.LocalPosition; set => Transform.LocalPosition = value; }

    public static TweenPosition Begin(GameObject go, float duration, Vector3 pos) => BeginTo<TweenPosition>(go, duration, pos);
}
