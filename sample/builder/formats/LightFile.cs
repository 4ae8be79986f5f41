using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>The lamps of a scene. The game uses the one nearest to the player.</summary>
public static class LightFile
{
    /// <param name="Height">Height of the light above the player.</param>
    /// <param name="Near">Distance in metres up to which it has full brightness.</param>
    /// <param name="Far">Distance at which it ends.</param>
    public sealed record Lamp(Vector3 Place, Color Color, float Strength, float Height = 4, float Near = 2, float Far = 14);

    public static byte[] Write(IReadOnlyCollection<Lamp> lamps)
    {
        const float Attenuation = 1, AmbientOfCharacters = 1;
        var writer = new DataWriter();
        writer.Write(lamps.Count);
        foreach (var (place, color, strength, height, near, far) in lamps)
        {
            foreach (var number in (ReadOnlySpan<float>)[place.x, place.y, place.z, color.r, color.g, color.b, height, Attenuation, strength, near,
                far, AmbientOfCharacters])
                writer.Write(number);
        }
        return writer.ToArray();
    }
}
