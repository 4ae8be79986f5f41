namespace Mirad.Engine;

/// <summary>The keys of one transform. Parts without keys are null.</summary>
/// <param name="Path">Relative to the player's object. If there is no such child, the last name is searched in the whole tree, so that
/// characters with the same bones can share clips.</param>
internal sealed record MoveTrack(string Path, Keys<Vector3>? Position, Keys<Quaternion>? Rotation, Keys<Vector3>? Scale);

/// <summary>The curve of one number.</summary>
internal sealed record FieldTrack(string Path, string Field, Curve Curve);
