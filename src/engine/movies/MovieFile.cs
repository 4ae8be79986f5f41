/*
 * Finds the pictures and sound of a movie by walking the nested boxes of the file, without
 * decoding them. Read visits each track, ReadTrack tells picture tracks from sound tracks, and
 * SamplesOf turns a track's tables into segments of the file. The pictures remain views of the
 * array given to Read, so it must not change while the movie is in use; the sound is copied.
 */
using System.Buffers.Binary;
using System.Text;

namespace Mirad.Engine;

/// <summary>
/// An MP4 file with JPEG or PNG frames at a constant rate and an optional MP3 track. The engine has no decoder for formats that store
/// differences between frames.
/// </summary>
public sealed class MovieFile
{
    private const int BoxHeaderSize = 8;

    public IReadOnlyList<ArraySegment<byte>> Pictures { get; private set; } = [];

    /// <summary>Empty for a silent movie.</summary>
    public byte[] Sound { get; private set; } = [];

    /// <summary>In seconds.</summary>
    public float Length { get; private set; }

    /// <exception cref="InvalidDataException"/>
    public static MovieFile Read(byte[] file)
    {
        // If several tracks have the same kind, the last one replaces the others.
        var movie = new MovieFile();
        try
        {
            foreach (var track in Boxes(Box(file, "moov"), "trak")) movie.ReadTrack(file, Box(track, "mdia"));
        }
        catch (ArgumentException e)
        {
            throw new InvalidDataException("An offset lies beyond the end of the file.", e);
        }
        // Looks only at the first picture's leading bytes. A movie without pictures fails here
        // too, so PictureAt can rely on at least one.
        return movie.Pictures is [[0xFF, 0xD8, ..] or [0x89, (byte)'P', ..], ..] ? movie
            : throw new InvalidDataException("Its pictures are neither JPEG nor PNG.");
    }

    /// <summary>
    /// With 250 pictures in 10 seconds, 2.5 seconds give 62.5 and so picture 62. The clamp keeps a
    /// time at or past the end on the last picture.
    /// </summary>
    public int PictureAt(float time) => Math.Clamp((int)(time / Length * Pictures.Count), 0, Pictures.Count - 1);

    private void ReadTrack(byte[] file, ArraySegment<byte> media)
    {
        // The track's kind follows two 4-byte fields.
        var kind = Box(media, "hdlr").AsSpan(8, 4);
        var samples = SamplesOf(file, Box(Box(media, "minf"), "stbl"));
        if (kind.SequenceEqual("soun"u8)) Sound = [.. samples.SelectMany(sample => sample)];
        if (!kind.SequenceEqual("vide"u8)) return;
        // Version 1 of this box has 8-byte times.
        var head = Box(media, "mdhd");
        // Version 0 has two 4-byte times before the tick rate and the duration. In version 1 the
        // duration has 8 bytes too, and word 7 is its lower half. 90000 ticks at 30000 per second
        // make 3 seconds.
        var (ticksPerSecond, ticks) = head[0] == 0 ? (Number(head, 3), Number(head, 4)) : (Number(head, 5), Number(head, 7));
        (Pictures, Length) = (samples, (float)ticks / Math.Max(1, ticksPerSecond));
    }

    // Samples are stored in chunks, and chunkRuns of chunks have the same number of samples.
    private static List<ArraySegment<byte>> SamplesOf(byte[] file, ArraySegment<byte> tables)
    {
        var (sizes, chunkRuns, chunkOffsets) = (Box(tables, "stsz"), Box(tables, "stsc"), Box(tables, "stco"));
        // The cap of one sample per byte of the file keeps a corrupt count from growing the list
        // without bound.
        var (commonSize, count) = (Number(sizes, 1), Math.Min(Number(sizes, 2), file.Length));
        var samples = new List<ArraySegment<byte>>();
        for (int chunk = 1, run = 0; chunk <= Number(chunkOffsets, 1); chunk++)
        {
            // A run is three numbers: its first chunk, counted from 1, the samples per chunk, and
            // one that isn't needed here. It lasts until the next run's first chunk: with runs
            // starting at chunks 1 and 5, chunks 1 to 4 use the first.
            if (run + 1 < Number(chunkRuns, 1) && chunk == Number(chunkRuns, 2 + 3 * (run + 1))) run++;
            for (int left = Number(chunkRuns, 3 + 3 * run), at = Number(chunkOffsets, 1 + chunk); left > 0 && samples.Count < count; left--)
            {
                // Single sizes are listed only if there is no common one. A segment that leaves
                // the file throws an ArgumentException, which Read converts.
                samples.Add(new(file, at, commonSize > 0 ? commonSize : Number(sizes, 3 + samples.Count)));
                at += samples[^1].Count;
            }
        }
        return samples;
    }

    /// <summary>
    /// The index counts 4-byte words from the start of the segment, not bytes.
    /// </summary>
    private static int Number(ArraySegment<byte> box, int index) => BinaryPrimitives.ReadInt32BigEndian(box.AsSpan(index * sizeof(int)));

    /// <summary>
    /// Returns the first match without its header. An empty box counts as missing.
    /// </summary>
    private static ArraySegment<byte> Box(ArraySegment<byte> parent, string name) =>
        Boxes(parent, name).FirstOrDefault() is { Count: > 0 } box ? box : throw new InvalidDataException($"It has no box \"{name}\".");

    private static IEnumerable<ArraySegment<byte>> Boxes(ArraySegment<byte> rest, string name)
    {
        // A box's length includes its header, so a smaller one is invalid and ends the walk, which
        // could otherwise stay in place forever.
        for (int length; rest.Count >= BoxHeaderSize && (length = Number(rest, 0)) >= BoxHeaderSize; rest = rest.Slice(length))
            if (Encoding.ASCII.GetString(rest.AsSpan(sizeof(int), 4)) == name)
                yield return rest.Slice(BoxHeaderSize, length - BoxHeaderSize);
    }
}
