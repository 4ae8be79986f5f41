namespace Mirad;

/// <summary>The time scale of the game: the smallest one that any holder has set.</summary>
public static class GameSpeed
{
    private static readonly OverrideStack<float> s_scales = new(1, Math.Min);

    /// <param name="scale">1 removes the override.</param>
    /// <param name="one">Distinguishes overrides of the same holder, such as those of two casts.</param>
    public static void Set(Holder who, float scale, object? one = null)
    {
        s_scales.Set(who, Math.Clamp(scale, 0, Clock.MaxScale), one);
        Clock.Scale = s_scales.Value;
    }

    /// <summary>All holders with their time scales.</summary>
    public static string Holders => s_scales.ToString();

    internal static void Reset()
    {
        s_scales.Clear();
        Clock.Scale = 1;
    }
}
