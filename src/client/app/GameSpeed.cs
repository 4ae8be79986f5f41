namespace Mirad;

/// <summary>How fast the game's time runs: as slow as the slowest of those want it who hold it.</summary>
public static class GameSpeed
{
    private static readonly List<Wish> s_wishes = [];

    private readonly record struct Wish(Holder Who, object? One, float Scale);

    /// <param name="scale">1 lets go of the time.</param>
    /// <param name="one">Tells those apart who share a name, such as two casts.</param>
    public static void Set(Holder who, float scale, object? one = null)
    {
        if (s_wishes.RemoveAll(wish => wish.Who == who && wish.One == one) == 0 && scale == 1) return;
        if (scale != 1) s_wishes.Add(new(who, one, Math.Max(scale, 0)));
        Clock.Scale = s_wishes.Count == 0 ? 1 : s_wishes.Min(wish => wish.Scale);
    }

    /// <summary>Those who hold the time, with the speed that each wants.</summary>
    public static string Holders => string.Join(", ", s_wishes.Select(static wish => $"{wish.Who} {wish.Scale}"));

    internal static void Reset()
    {
        s_wishes.Clear();
        Clock.Scale = 1;
    }
}
