namespace Mirad;

/// <summary>Moves a thing in the world.</summary>
public sealed class TweenWorldPosition : TweenPlace
{
    public override Vector3 value { get => Transform.Position; set => Transform.Position = value; }

    /// <summary>Moves the thing within its parent, as <see cref="TweenPosition"/> does.</summary>
    public static TweenPosition Begin(GameObject go, float duration, Vector3 pos) => TweenPosition.Begin(go, duration, pos);
}
