namespace Mirad;

/// <summary>A value that several features set, each for itself. What the others want is still in force when one of them lets go.</summary>
/// <param name="combine">What an earlier and a later wish come to; by default the later one.</param>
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
            for (int i = 1; i < _all.Count; i++) value = combine(value, _all[i].Wish);
            return value;
        }
    }

    /// <param name="wish">The defaultValue value lets go.</param>
    /// <param name="one">Tells those apart who share a name, such as two buffs.</param>
    public void Set(Holder who, T wish, object? one = null)
    {
        for (int i = _all.Count - 1; i >= 0; i--)
            if (_all[i].Who == who && _all[i].One == one) _all.RemoveAt(i);
        if (!EqualityComparer<T>.Default.Equals(wish, defaultValue)) _all.Add((who, one, wish));
    }

    /// <summary>Those who want something else than defaultValue, and what.</summary>
    public override string ToString() => string.Join(", ", _all.Select(static wish => $"{wish.Who} {wish.Wish}"));
}
