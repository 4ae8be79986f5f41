/*
 * Builds a small movie in memory: each colour becomes a PNG of one pixel, the PNGs lie back to
 * back in the mdat box, and the moov box behind it holds their sizes, their offset and the
 * duration.
 */
using System.Text;
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Tests;

/// <summary>Writes silent movies of plain colours.</summary>
public static class TestMovie
{
    /// <summary>
    /// The pictures follow the length and name of mdat, four bytes each, so that box has to stay
    /// first.
    /// </summary>
    private const int FirstPictureAt = 8;

    public static byte[] Of(int seconds, params Color[] colours)
    {
        var pictures = Array.ConvertAll(colours, PictureOf);
        var tables = Box("stbl",
            Box("stsz", Numbers([0, 0, pictures.Length, .. pictures.Select(picture => picture.Length)])),
            Box("stsc", Numbers(0, 1, 1, pictures.Length, 1)),
            Box("stco", Numbers(0, 1, FirstPictureAt)));
        var media = Box("mdia", Box("mdhd", Numbers(0, 0, 0, 1000, seconds * 1000)), Box("hdlr", Numbers(0, 0), "vide"u8.ToArray()),
            Box("minf", tables));
        return [.. Box("mdat", pictures), .. Box("moov", Box("trak", media))];
    }

    private static byte[] PictureOf(Color colour)
    {
        var picture = new Texture2D(1, 1);
        picture.SetPixel(0, 0, colour);
        return picture.EncodePng();
    }

    private static byte[] Box(string name, params byte[][] content) =>
        [.. Numbers(8 + content.Sum(part => part.Length)), .. Encoding.ASCII.GetBytes(name), .. content.SelectMany(part => part)];

    /// <summary>
    /// The format wants the high byte first, so on a little-endian machine 8 turns from 8, 0, 0, 0
    /// into 0, 0, 0, 8.
    /// </summary>
    private static byte[] Numbers(params int[] numbers) => [.. numbers.SelectMany(number => BitConverter.GetBytes(number).Reverse())];
}
