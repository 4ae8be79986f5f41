namespace Mirad;

/// <summary>A value that several features set independently. When one removes its setting, those of the others still apply.</summary>
/// <param name="combine">Combines an earlier and a later setting; by default the later one wins.</param>
public sealed class Wishes<T>(T defaultValue, Func<T, T, T>? combine = null)
{
    private readonly List<(Holder Who, object? One, T Wish)> _all = [];

    public T Value
    {
        get
        {
            if (_all.Count == 0) return defaultValue;
            if (combine == null) return _all[^1].Wish;
            var value = _all[0].Wish;
            for (var i = 1; i < _all.Count; i++) value = combine(value, _all[i].Wish);
            return value;
        }
    }

    /// <param name="wish">The default value removes the setting.</param>
    /// <param name="one">Distinguishes settings of the same holder, such as those of two buffs.</param>
    public void Set(Holder who, T wish, object? one = null)
    {
        for (var i = _all.Count - 1; i >= 0; i--)
            if (_all[i].Who == who && _all[i].One == one) _all.RemoveAt(i);
        if (!EqualityComparer<T>.Default.Equals(wish, defaultValue)) _all.Add((who, one, wish));
    }

    /// <summary>All holders with a setting, and their values.</summary>
    public override string ToString() => string.Join(", ", _all.Select(static wish => $"{wish.Who} {wish.Wish}"));
}
