namespace Mirad.Engine;

/// <summary>An animation clip: keys for transforms and for numeric members of components.</summary>
public sealed class Clip : EngineObject
{
    internal List<MoveTrack> Moves { get; } = [];

    internal List<FieldTrack> Fields { get; } = [];

    /// <summary>In seconds.</summary>
    public float Length { get; set; }

    /// <summary>The default, which states and players can override.</summary>
    public WrapMode Wrap { get; set; }

    /// <summary>Adds a curve for a number; see <see cref="FieldTarget"/> for the names. Extends the clip to the end of the curve.</summary>
    /// <param name="path">Relative to the player's object; empty for itself.</param>
    public void AddCurve(string path, string field, Curve curve)
    {
        Fields.Add(new(path, field, curve));
        Length = Math.Max(Length, curve.Length);
    }

    /// <summary>Adds rotation keys for a bone.</summary>
    public void AddRotation(string path, float[] times, Quaternion[] rotations)
    {
        Moves.Add(new(path, null, new(times, rotations, KeyBlend.Linear), null));
        Length = Math.Max(Length, times[^1]);
    }

    /// <summary>Adds position keys for a bone.</summary>
    public void AddPosition(string path, float[] times, Vector3[] positions)
    {
        Moves.Add(new(path, new(times, positions, KeyBlend.Linear), null, null));
        Length = Math.Max(Length, times[^1]);
    }
}
