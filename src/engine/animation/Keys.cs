namespace Mirad.Engine;

internal enum KeyBlend { Linear, Step }

/// <summary>Keyframes of a model.</summary>
internal sealed class Keys<T>(float[] times, T[] values, KeyBlend blend)
{
    public float Length => times[^1];

    /// <summary>Finds the keys before and after a time, and returns the interpolation factor.</summary>
    /// <param name="hint">The index of the last result; the next one is usually the same or one further.</param>
    public float Find(float time, ref int hint, out T from, out T to)
    {
        var i = hint;
        if (i >= times.Length - 1 || times[i] > time) i = 0;
        while (i < times.Length - 2 && times[i + 1] <= time) i++;
        hint = i;
        from = values[i];
        to = values[Math.Min(i + 1, values.Length - 1)];
        if (time <= times[i] || values.Length == 1) return 0f;
        if (time >= times[^1]) return 1f;
        return blend == KeyBlend.Step ? 0f : (time - times[i]) / (times[i + 1] - times[i]);
    }
}
