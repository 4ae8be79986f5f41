/*
 * Evaluates a cubic Hermite spline through a list of keys. The constructor and the setter of Keys
 * both pass through Sorted, because the binary search in Evaluate depends on ascending times.
 * Evaluate answers times at or beyond the ends itself and hands the two keys around any other time
 * to Between.
 */
namespace Mirad.Maths;

/// <summary>A value over time: smoothly interpolated between its keys, constant outside of them.</summary>
public sealed class Curve
{
    private CurveKey[] _keys;

    public Curve(params CurveKey[] keys) => _keys = Sorted(keys);

    /// <summary>Sorted by time. The setter copies them.</summary>
    public IReadOnlyList<CurveKey> Keys { get => _keys; set => _keys = Sorted([.. value]); }

    /// <summary>The last key's time; 0 without keys.</summary>
    public float Length => _keys.Length == 0 ? 0f : _keys[^1].Time;

    public static Curve Constant(float value) => new(new CurveKey(0f, value));

    /// <summary>
    /// Gives each key the slopes of its neighbouring segments, which turns the cubic into a
    /// straight line. The slopes are taken in the order passed, before sorting, so the points have
    /// to be in order of time.
    /// </summary>
    public static Curve Linear(params ReadOnlySpan<(float Time, float Value)> points)
    {
        var keys = new CurveKey[points.Length];
        for (var i = 0; i < keys.Length; i++)
        {
            var before = i > 0 ? Slope(points[i - 1], points[i]) : 0f;
            var after = i < keys.Length - 1 ? Slope(points[i], points[i + 1]) : 0f;
            keys[i] = new(points[i].Time, points[i].Value, before, after);
        }
        return new(keys);

        // Two points at the same time form a step, and the slope of 0 avoids a division by zero.
        static float Slope((float Time, float Value) a, (float Time, float Value) b) =>
            b.Time == a.Time ? 0f : (b.Value - a.Value) / (b.Time - a.Time);
    }

    public float Evaluate(float time)
    {
        var keys = _keys;
        if (keys.Length == 0) return 0f;
        if (time <= keys[0].Time) return keys[0].Value;
        if (time >= keys[^1].Time) return keys[^1].Value;
        int low = 0, high = keys.Length - 1;
        // Keeps keys[low].Time <= time < keys[high].Time, so the span in Between is never zero.
        // With keys at 0, 1, 1 and 2, time 1 ends on the second of the equal keys.
        while (high - low > 1)
        {
            var middle = (low + high) / 2;
            if (keys[middle].Time <= time)
                low = middle;
            else
                high = middle;
        }
        return Between(keys[low], keys[high], time);
    }

    private static float Between(in CurveKey a, in CurveKey b, float time)
    {
        // An infinite tangent holds the value until the next key.
        if (float.IsInfinity(a.OutTangent) || float.IsInfinity(b.InTangent)) return a.Value;
        var span = b.Time - a.Time;
        var t = (time - a.Time) / span;
        float t2 = t * t, t3 = t2 * t;
        // The tangents are per unit of time but t runs from 0 to 1, hence the factor span. From
        // value 0 at time 0 to value 4 at time 2 with flat tangents, time 0.5 gives t = 0.25 and
        // 0.15625 * 4 = 0.625.
        return (2f * t3 - 3f * t2 + 1f) * a.Value + (t3 - 2f * t2 + t) * span * a.OutTangent
            + (3f * t2 - 2f * t3) * b.Value + (t3 - t2) * span * b.InTangent;
    }

    /// <summary>
    /// The sort is stable, so keys with equal times keep their order, and it makes a new array.
    /// </summary>
    private static CurveKey[] Sorted(CurveKey[] keys) => [.. keys.OrderBy(key => key.Time)];
}
