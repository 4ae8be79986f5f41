using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>A dome of colours around a map. The haze joins it to the hills.</summary>
/// <param name="Model">The name under which the game loads it.</param>
/// <param name="IsStarry">True with the moon and the first stars.</param>
internal sealed record SkyDome(string Model, Color Horizon, Color Middle, Color Zenith, bool IsStarry = false)
{
    private const float Distance = 380;

    public static readonly SkyDome Day =
        new("Scenery/sky", new(0.86f, 0.92f, 0.95f, 1), new(0.55f, 0.76f, 0.93f, 1), new(0.3f, 0.55f, 0.85f, 1));
    // Blue above, or ponds would be grey.
    public static readonly SkyDome Sunset =
        new("Scenery/sky_sunset", new(1, 0.8f, 0.52f, 1), new(0.5f, 0.55f, 0.76f, 1), new(0.3f, 0.42f, 0.7f, 1));
    public static readonly SkyDome Dusk =
        new("Scenery/sky_dusk", new(1, 0.72f, 0.5f, 1), new(0.27f, 0.3f, 0.58f, 1), new(0.08f, 0.11f, 0.3f, 1), IsStarry: true);
    public static readonly SkyDome Clouds =
        new("Scenery/sky_clouds", new(0.2f, 0.25f, 0.38f, 1), new(0.13f, 0.17f, 0.29f, 1), new(0.07f, 0.09f, 0.17f, 1));

    public Shape Make()
    {
        var dome = new Shape().Turn(new(0, -30, 0), 24, (-60, 10, Horizon), (0, 420, Horizon), (60, 415, Color.Lerp(Horizon, Middle, 0.5f)),
            (160, 380, Middle), (290, 280, Color.Lerp(Middle, Zenith, 0.6f)), (380, 150, Zenith), (420, 1, Zenith));
        return IsStarry ? AddMoon(AddStars(dome)) : dome;
    }

    private static Shape AddStars(Shape dome)
    {
        const int Count = 400;
        var dice = new Random(1);
        for (var i = 0; i < Count; i++)
        {
            var height = 8 + 43 * dice.NextSingle();
            // The lower ones drown in the last light.
            var color = Color.Lerp(new(0.6f, 0.62f, 0.8f, 1), new(1, 0.97f, 0.9f, 1), (0.3f + height / 70) * dice.NextSingle());
            AddDisc(dome, height, dice.NextSingle() * 360, 0.35f + 0.35f * dice.NextSingle(), 4, color);
        }
        return dome;
    }

    /// <summary>In the north-west, where the login's view has it beside the title.</summary>
    private static Shape AddMoon(Shape dome)
    {
        const float Height = 12.6f, Side = -19;
        Color light = new(1, 0.96f, 0.84f, 1), shade = new(0.93f, 0.87f, 0.76f, 1);
        AddDisc(dome, Height, Side, 12, 32, light);
        foreach (var (up, right, radius) in (ReadOnlySpan<(float, float, float)>)[(0.6f, -0.5f, 2.6f), (-0.5f, 0.35f, 3.4f), (0.25f, 0.8f, 1.6f)])
            AddDisc(dome, Height + up, Side + right, radius, 16, shade);
        return dome;
    }

    /// <summary>It faces south, not the middle, since cameras look north and would see an oval.</summary>
    /// <param name="height">Degrees above the horizon.</param>
    /// <param name="side">Degrees east of north.</param>
    private static void AddDisc(Shape dome, float height, float side, float radius, int corners, Color color)
    {
        var middle = Quaternion.Euler(-height, side, 0) * new Vector3(0, 0, Distance);
        dome.Face(color, [.. Enumerable.Range(0, corners).Select(corner =>
        {
            var (up, right) = MathF.SinCos(MathF.Tau * corner / corners);
            return middle + new Vector3(right * radius, up * radius, 0);
        })]);
    }
}
