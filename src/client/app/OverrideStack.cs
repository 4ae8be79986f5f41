namespace Mirad;

/// <summary>A value that several features override independently. When one removes its override, those of the others still apply.</summary>
/// <param name="combine">Combines an earlier and a later override; by default the latest one wins.</param>
public sealed class OverrideStack<T>(T defaultValue, Func<T, T, T>? combine = null)
{
    private readonly List<(Holder Who, object? One, T Value)> _overrides = [];

    public T Value
    {
        get
        {
            if (_overrides.Count == 0) return defaultValue;
            if (combine == null) return _overrides[^1].Value;
            var value = _overrides[0].Value;
            for (var i = 1; i < _overrides.Count; i++) value = combine(value, _overrides[i].Value);
            return value;
        }
    }

    /// <param name="value">The default value removes the override.</param>
    /// <param name="one">Distinguishes overrides of the same holder, such as those of two buffs.</param>
    public void Set(Holder who, T value, object? one = null)
    {
        for (var i = _overrides.Count - 1; i >= 0; i--)
            if (_overrides[i].Who == who && _overrides[i].One == one) _overrides.RemoveAt(i);
        if (!EqualityComparer<T>.Default.Equals(value, defaultValue)) _overrides.Add((who, one, value));
    }

    public void Clear() => _overrides.Clear();

    /// <summary>All holders with an override, and their values.</summary>
    public override string ToString() => string.Join(", ", _overrides.Select(static entry => $"{entry.Who} {entry.Value}"));
}
