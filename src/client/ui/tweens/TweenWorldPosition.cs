namespace Mirad;

/// <summary>Moves an object in world space.</summary>
public sealed class TweenWorldPosition : TweenPlace
{
    public override Vector3 value { get => Transform.Position; set => Transform.Position = value; }

    /// <summary>Moves the object relative to its parent, like <see cref="TweenPosition"/>.</summary>
    public static TweenPosition Begin(GameObject go, float duration, Vector3 pos) => TweenPosition.Begin(go, duration, pos);
}
