namespace Mirad.Maths;

/// <summary>The game's shared random number generator, for the main thread. Deterministic for a given seed.</summary>
public static class Dice
{
    private static ulong s_state = (ulong)Environment.TickCount64 | 1;

    public static int Seed { set => s_state = (ulong)(uint)value * 0x9E3779B97F4A7C15 + 0x2545F4914F6CDD1D; }

    /// <summary>From 0 to 1, inclusive.</summary>
    public static float Value => Next() / (float)uint.MaxValue;

    /// <summary>Excludes the upper end, as for an index. Equal ends return that number.</summary>
    public static int Range(int from, int to)
    {
        if (from == to) return from;
        var (low, high) = from < to ? (from, to) : (to + 1, from + 1);
        return (int)(low + (long)((ulong)Next() * (ulong)((long)high - low) >> 32));
    }

    /// <summary>Includes both ends.</summary>
    public static float Range(float from, float to) => from + (to - from) * Value;

    public static Vector2 InsideUnitCircle
    {
        get
        {
            var (sin, cos) = MathF.SinCos(Range(0f, MathF.Tau));
            return new Vector2(cos, sin) * MathF.Sqrt(Value);
        }
    }

    public static Vector3 OnUnitSphere
    {
        get
        {
            var height = Range(-1f, 1f);
            var (sin, cos) = MathF.SinCos(Range(0f, MathF.Tau));
            var radius = MathF.Sqrt(1f - height * height);
            return new(cos * radius, height, sin * radius);
        }
    }

    private static uint Next()
    {
        // SplitMix64: short, with a full period and no bad seeds.
        var z = s_state += 0x9E3779B97F4A7C15;
        z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
        z = (z ^ z >> 27) * 0x94D049BB133111EB;
        return (uint)((z ^ z >> 31) >> 32);
    }
}
