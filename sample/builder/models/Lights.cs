using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>Shapes of light that effects are made of. They are white and fade towards their edges; the material gives the colour.</summary>
static class Lights
{
    public static IEnumerable<(string Name, Shape Shape)> All()
    {
        yield return ("ring", new Shape().Turn(default, 40, (0, 0.72f, At(0)), (0, 0.9f, At(1)), (0, 1, At(0))));
        yield return ("disc", new Shape().Turn(default, 32, (0, 0.01f, At(0.15f)), (0, 0.9f, At(0.35f)), (0, 0.93f, At(1)), (0, 1, At(0))));
        yield return ("beam", new Shape().Turn(default, 24, (0, 0.62f, At(0.5f)), (0.5f, 0.6f, At(0.3f)), (3.2f, 0.52f, At(0))));
        yield return ("slash", Slash(150, 1.9f, 0.9f));
        yield return ("whirl", Slash(330, 2.6f, 1f));
        yield return ("claws", Claws());
    }

    private static Color At(float strength) => new(1, 1, 1, strength);

    /// <summary>The way of a blade from the right to the left, bright where it is now and gone where it came from.</summary>
    private static Shape Slash(float angle, float reach, float width, float height = 1.05f)
    {
        const int steps = 28;
        float[] lines = [0, 0.55f, 0.9f, 1], light = [0, 0.5f, 1, 0];
        return new Shape().Sheet(steps, lines.Length - 1, (step, line) =>
        {
            var way = step / (float)steps;
            var (sin, cos) = MathF.SinCos((0.5f - way) * angle * MathF.PI / 180);
            var thin = MathF.Sin(MathF.Min(way * 1.15f, 1) * MathF.PI * 0.5f);
            var radius = reach - width * thin * (1 - lines[line]);
            return (new(sin * radius, height + sin * 0.12f, cos * radius), At(light[line] * way * way));
        });
    }

    private static Shape Claws()
    {
        var shape = new Shape();
        for (var claw = -1; claw <= 1; claw++) shape.Add(Slash(80, 1.5f, 0.22f, 0.8f + claw * 0.26f), default);
        return shape;
    }
}
