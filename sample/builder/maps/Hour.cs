using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>The light of a map, by the name that its source gives. Colours are written as in the game's scenes.</summary>
/// <param name="Sun">The sun's colour, or the moon's.</param>
/// <param name="SunAngles">Its height above the horizon, and the side from which it comes.</param>
/// <param name="Lamps">How far the light of lamps shows on the ground: 0 in daylight, 1 in the dark.</param>
internal sealed record Hour(SkyDome Sky, string Haze, string Ambient, string Sun, Vector3 SunAngles, float SunStrength = 1, float Lamps = 0)
{
    public static readonly IReadOnlyDictionary<string, Hour> All = new Dictionary<string, Hour>
    {
        ["noon"] = new(SkyDome.Day, "#CDE0E8", "#A3A0A4", "#FFF3D8", new(46, -32, 0)),
        ["afternoon"] = new(SkyDome.Day, "#F0DCC0", "#A39792", "#FFF3D8", new(34, -40, 0)),
        ["sunset"] = new(SkyDome.Sunset, "#EBAC8C", "#686690", "#FFB860", new(19, -64, 0), SunStrength: 1.7f, Lamps: 0.4f),
        ["dusk"] = new(SkyDome.Dusk, "#DDA494", "#5E70AC", "#A47A70", new(30, -50, 0), Lamps: 1),
        ["night"] = new(SkyDome.Clouds, "#2C3854", "#222C48", "#303E64", new(46, -32, 0), Lamps: 1),
    };
}
