namespace Mirad;

/// <summary>How fast the game's time runs: as slow as the slowest of those want it who hold it.</summary>
public static class GameSpeed
{
    private static Wishes<float> s_wishes = New();

    private static Wishes<float> New() => new(1, Math.Min);

    /// <param name="scale">1 lets go of the time.</param>
    /// <param name="one">Tells those apart who share a name, such as two casts.</param>
    public static void Set(Holder who, float scale, object? one = null)
    {
        s_wishes.Set(who, Math.Max(scale, 0), one);
        Clock.Scale = s_wishes.Value;
    }

    /// <summary>Those who hold the time, with the speed that each wants.</summary>
    public static string Holders => s_wishes.ToString();

    internal static void Reset()
    {
        s_wishes = New();
        Clock.Scale = 1;
    }
}
