namespace Mirad.Engine;

/// <summary>How one object of the tree moves. Parts that do not move are null.</summary>
/// <param name="Path">From the player's object. Where it leads nowhere, the last name counts, so that figures with the same bones share
/// clips.</param>
internal sealed record MoveTrack(string Path, Keys<Vector3>? Position, Keys<Quaternion>? Rotation, Keys<Vector3>? Scale);

/// <summary>How one number of an object changes.</summary>
internal sealed record FieldTrack(string Path, string Field, Curve Curve);
