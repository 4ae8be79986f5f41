namespace Mirad;

/// <summary>The time scale of the game: the smallest one that any holder has set.</summary>
public static class GameSpeed
{
    private static Wishes<float> s_wishes = New();

    private static Wishes<float> New() => new(1, Math.Min);

    /// <param name="scale">1 removes the setting.</param>
    /// <param name="one">Distinguishes settings of the same holder, such as those of two casts.</param>
    public static void Set(Holder who, float scale, object? one = null)
    {
        s_wishes.Set(who, Math.Max(scale, 0), one);
        Clock.Scale = s_wishes.Value;
    }

    /// <summary>All holders with their time scales.</summary>
    public static string Holders => s_wishes.ToString();

    internal static void Reset()
    {
        s_wishes = New();
        Clock.Scale = 1;
    }
}
