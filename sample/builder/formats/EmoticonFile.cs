/*
 * Encodes each row of an emoticon table as a separate block of bytes, paired with the row's id.
 * FromCsv checks the columns and cells, and Write turns the pictures into a still or a moving
 * emoticon, after looking up each sprite's name in EmoticonArt.
 */
using System.Globalization;
using Mirad.Sample.Art;

namespace Mirad.Sample;

/// <summary>The frames of the emoticons and their durations.</summary>
public static class EmoticonFile
{
    private const int Still = 0, Moving = 1;

    private static readonly string[] Columns = ["id", "pictures"];

    /// <summary>A row has one sprite, or several with their durations in seconds: "Emoji/smile:1.5 Emoji/wink:0.25".</summary>
    public static IEnumerable<(int Id, byte[] Bytes)> FromCsv(string file, string text)
    {
        // In an iterator this runs only when the caller enumerates the result, so a bad row throws
        // after the rows before it have been returned.
        var csv = CsvFile.Read(file, text);
        if (!csv.Columns.SequenceEqual(Columns))
            throw new SourceException(file, csv.NamesLine, $"the columns are {string.Join(",", Columns)}.");
        foreach (var (line, cells) in csv.Rows)
        {
            if (cells is not [var number, { Length: > 0 } pictures] || !int.TryParse(number, out var id))
                throw new SourceException(file, line, "a line has the number of its emoticon and at least one picture.");
            yield return (id, Write(file, line, pictures.Split(' ', StringSplitOptions.RemoveEmptyEntries)));
        }
    }

    private static byte[] Write(string file, int line, string[] frames)
    {
        var writer = new DataWriter();
        // The colon decides: "Emoji/smile" is still, while "Emoji/smile:1.5" is a moving one with
        // a single frame.
        if (frames is [var only] && !only.Contains(':'))
        {
            writer.Write(Still);
            writer.Text(Known(only));
            return writer.ToArray();
        }
        writer.Write(Moving);
        writer.Write(frames.Length);
        foreach (var frame in frames)
        {
            // Among several pictures each needs its seconds. The invariant culture keeps the point
            // in "0.25" a decimal point on any machine.
            if (frame.Split(':') is not [var sprite, var time]
                || !float.TryParse(time, NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds))
                throw new SourceException(file, line, $"\"{frame}\" should be a sprite, a colon and its seconds.");
            writer.Text(Known(sprite));
            writer.Write(seconds);
        }
        return writer.ToArray();

        string Known(string sprite) => EmoticonArt.All.Any(art => art.Name == sprite)
            ? sprite
            : throw SourceException.Unknown(file, line, "picture", sprite, EmoticonArt.All.Select(art => art.Name));
    }
}
