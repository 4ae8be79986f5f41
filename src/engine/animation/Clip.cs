namespace Mirad.Engine;

/// <summary>A recorded animation: the transforms of a tree and numeric fields of its components over time.</summary>
public sealed class Clip : EngineObject
{
    internal List<MoveTrack> Moves { get; } = [];

    internal List<FieldTrack> Fields { get; } = [];

    /// <summary>In seconds.</summary>
    public float Length { get; set; }

    /// <summary>Used unless the state or the player sets its own.</summary>
    public WrapMode Wrap { get; set; }

    /// <summary>Adds a curve for a number: see <see cref="FieldTarget"/> for the names. The clip grows to the curve's end.</summary>
    /// <param name="path">From the player's object; empty for itself.</param>
    public void AddCurve(string path, string field, Curve curve)
    {
        Fields.Add(new(path, field, curve));
        Length = Math.Max(Length, curve.Length);
    }

    /// <summary>Adds a turning bone, with one rotation for each time.</summary>
    public void AddRotation(string path, float[] times, Quaternion[] rotations)
    {
        Moves.Add(new(path, null, new(times, rotations, KeyBlend.Even), null));
        Length = Math.Max(Length, times[^1]);
    }

    /// <summary>Adds a moving bone, with one place for each time.</summary>
    public void AddPosition(string path, float[] times, Vector3[] positions)
    {
        Moves.Add(new(path, new(times, positions, KeyBlend.Even), null, null));
        Length = Math.Max(Length, times[^1]);
    }
}
