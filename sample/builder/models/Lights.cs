using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>Shapes of light that effects are made of. They are white and fade towards their edges; the material gives the colour.</summary>
internal static class Lights
{
    /// <summary>The width of a shower, and how far it falls before it begins again from twice as high.</summary>
    public const float RainWidth = 16, RainHeight = 4;

    public static IEnumerable<(string Name, Shape Shape)> All()
    {
        yield return ("ring", Light().Turn(default, 40, (0, 0.72f, At(0)), (0, 0.9f, At(1)), (0, 1, At(0))));
        yield return ("disc", Light().Turn(default, 32, (0, 0.01f, At(0.15f)), (0, 0.9f, At(0.35f)), (0, 0.93f, At(1)), (0, 1, At(0))));
        yield return ("lane", Lane());
        yield return ("beam", Light().Turn(default, 24, (0, 0.62f, At(0.5f)), (0.5f, 0.6f, At(0.3f)), (3.2f, 0.52f, At(0))));
        yield return ("slash", Slash(150, 1.9f, 0.9f));
        yield return ("whirl", Slash(330, 2.6f, 1f));
        yield return ("claws", Claws());
        yield return ("pointer", Pointer());
        yield return ("falling_rain", Rain());
        yield return ("splashes", Splashes());
    }

    /// <summary>The shine around a lamp. It stands upright and faces south, as most cameras look north.</summary>
    public static Shape Halo { get; } = MakeHalo();

    private static Shape MakeHalo()
    {
        const int Corners = 20;
        const float Behind = 0.3f;
        (float Radius, float Strength)[] rings = [(0.01f, 0.9f), (0.32f, 0.4f), (0.8f, 0)];
        return Light().Sheet(Corners, rings.Length - 1, (corner, ring) =>
        {
            var (up, right) = MathF.SinCos(MathF.Tau * corner / Corners);
            return (new Vector3(right * rings[ring].Radius, up * rings[ring].Radius, Behind), At(rings[ring].Strength));
        });
    }

    private static Shape Light() => new() { IsClear = true };

    private static Color At(float strength) => new(1, 1, 1, strength);

    // Two metres wide and six ahead, with a bright rim like the disc's.
    private static Shape Lane()
    {
        float[] across = [-1, -0.92f, -0.8f, 0.8f, 0.92f, 1], along = [0, 0.08f, 0.2f, 5.8f, 5.92f, 6], strengths = [0, 1, 0.3f];
        var last = across.Length - 1;
        return Light().Sheet(last, last, (column, row) =>
        {
            var fromEdge = Math.Min(Math.Min(column, last - column), Math.Min(row, last - row));
            return (new(across[column], 0, along[row]), At(strengths[fromEdge]));
        });
    }

    /// <summary>A blade's trail from right to left, which fades towards its start.</summary>
    private static Shape Slash(float angle, float reach, float width, float height = 1.05f)
    {
        const int steps = 28;
        float[] lines = [0, 0.55f, 0.9f, 1], light = [0, 0.5f, 1, 0];
        return Light().Sheet(steps, lines.Length - 1, (step, line) =>
        {
            var way = step / (float)steps;
            var (sin, cos) = MathF.SinCos((0.5f - way) * angle * MathF.PI / 180);
            var thin = MathF.Sin(MathF.Min(way * 1.15f, 1) * MathF.PI * 0.5f);
            var radius = reach - width * thin * (1 - lines[line]);
            return (new(sin * radius, height + sin * 0.12f, cos * radius), At(light[line] * way * way));
        });
    }

    /// <summary>Each streak is repeated at the loop distance, so that the animation loops seamlessly.</summary>
    private static Shape Rain()
    {
        var (shape, dice) = (Light(), new Random(1));
        var streak = Light().Turn(default, 3, (0, 0.012f, At(0.55f)), (0.7f, 0.006f, At(0)));
        for (var i = 0; i < 140; i++)
        {
            var place = new Vector3((dice.NextSingle() - 0.5f) * RainWidth, (dice.NextSingle() * 2 - 1) * RainHeight,
                (dice.NextSingle() - 0.5f) * RainWidth);
            shape.Add(streak, place).Add(streak, place + Vector3.Up * (2 * RainHeight));
        }
        return shape;
    }

    /// <summary>Lies on the ground and points ahead, brightest along its front.</summary>
    private static Shape Pointer() => new Shape().Sheet(2, 1, (side, line) =>
        (new((1 - side) * 0.45f, 0, (side == 1 ? 0.35f : -0.1f) - (1 - line) * 0.35f), At(line == 1 ? 1 : 0.25f)));

    /// <summary>Discs just above level ground. The red channel gives the shader their start time.</summary>
    private static Shape Splashes()
    {
        var (shape, dice) = (Light(), new Random(2));
        for (var i = 0; i < 160; i++)
        {
            var place = new Vector3((dice.NextSingle() - 0.5f) * RainWidth, 0.06f, (dice.NextSingle() - 0.5f) * RainWidth);
            var turn = dice.NextSingle();
            shape.Turn(place, 10, (0, 0.005f, new Color(turn, 1, 1, 1)), (0, 0.22f, new Color(turn, 1, 1, 0)));
        }
        return shape;
    }

    private static Shape Claws()
    {
        var shape = Light();
        for (var claw = -1; claw <= 1; claw++) shape.Add(Slash(80, 1.5f, 0.22f, 0.8f + claw * 0.26f), default);
        return shape;
    }
}
