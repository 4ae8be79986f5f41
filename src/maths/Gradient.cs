namespace Mirad.Maths;

/// <summary>A colour over time from 0 to 1, linearly interpolated between its keys.</summary>
public sealed class Gradient(params (float Time, Color Color)[] keys)
{
    private readonly (float Time, Color Color)[] _keys = [.. keys.OrderBy(key => key.Time)];

    public IReadOnlyList<(float Time, Color Color)> Keys => _keys;

    /// <summary>White if there are no keys.</summary>
    public Color Evaluate(float time)
    {
        if (_keys.Length == 0) return Color.White;
        var next = 0;
        while (next < _keys.Length && _keys[next].Time <= time) next++;
        if (next == 0) return _keys[0].Color;
        if (next == _keys.Length) return _keys[^1].Color;
        var (from, to) = (_keys[next - 1], _keys[next]);
        return Color.Lerp(from.Color, to.Color, (time - from.Time) / (to.Time - from.Time));
    }
}
