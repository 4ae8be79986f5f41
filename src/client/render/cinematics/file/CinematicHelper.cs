/*
 * Turns a cinematic file into clips, and supplies the primitive reads and the step formulas
 * between key frames. LoadCinematicData checks the header, then descends through ReadClip,
 * ReadTrack and ReadFrame, which share one CinematicParameters and so one position. That reader
 * calls back into the conversion methods here, which move the position by what they read. Nothing
 * in the format is searched for, so fields have to be read in exactly the stored order. Reading
 * past the end throws, which ends loading but keeps the complete clips.
 */
using System.Buffers.Binary;
using System.Text;
using Common;
using Mirad;

namespace UniCinematic;

/// <summary>Reads cinematics, and interpolates between their key frames.</summary>
public static class CinematicHelper
{
    private const int VersionLength = 8;
    /// <summary>
    /// 4 + 128 + 4 = 136 bytes: id, name and size. The stored size covers this head too, so a size
    /// of 140 leaves 4 bytes of parameters.
    /// </summary>
    private const int CommandHeadLength = sizeof(int) + CinematicDef.DefaultWriteStringLength + sizeof(int);

    /// <summary>Turned on by authors of cinematics.</summary>
    public static bool ShowLog { get; set; }

    /// <summary>Null when the file is missing or isn't a cinematic. For a truncated file, the clips before the cut.</summary>
    public static List<CinematicClipData>? LoadCinematicData(string cinematicFullPath)
    {
        using var stream = FileUtils.Exist(cinematicFullPath) ? FileUtilsExtend.OpenFileStream(cinematicFullPath) : null;
        if (stream == null) return null;
        // Stays null until the header has been accepted, so a file cut within the header gives
        // null, and one cut later gives a list.
        List<CinematicClipData>? clips = null;
        try
        {
            using var whole = new MemoryStream();
            stream.CopyTo(whole);
            var file = new CinematicParameters(whole.ToArray());
            if (!IsArrayEqual(file.Bytes(CinematicDef.CinematicTag.Length), CinematicDef.CinematicTag)) return null;
            if (Decode(file.Bytes(VersionLength)).Trim() != CinematicDef.Version) return null;
            int count = BinaryPrimitives.ReadUInt16LittleEndian(file.Bytes(sizeof(ushort)));
            // A clip is added once ReadClip has returned, so one that breaks off halfway is left
            // out whole.
            for (clips = []; clips.Count < count;) clips.Add(ReadClip(ref file));
        }
        catch (Exception broken) when (broken is ArgumentOutOfRangeException or IOException)
        {
            // The clips read so far are still usable; the missing ones are reported when they are requested.
            LogError($"{cinematicFullPath}: {broken.Message}");
        }
        return clips;
    }

    /// <summary>
    /// The reader is a struct, so it goes by ref; a copy would advance alone and the caller would
    /// read the same bytes again.
    /// </summary>
    private static CinematicClipData ReadClip(ref CinematicParameters file)
    {
        var (name, count, loops) = (file.Text(), file.Count(), file.Byte());
        var tracks = new List<CinematicTrack>();
        while (tracks.Count < count) tracks.Add(ReadTrack(ref file));
        return new(name, [.. tracks]) { isCinematicLoop = loops };
    }

    private static CinematicTrack ReadTrack(ref CinematicParameters file)
    {
        var (type, name) = ((ECinemaicClipTrackType)file.Int(), file.Text());
        // These five fields, 141 bytes together, are present for object tracks alone. Reading them
        // for another type would shift everything behind them.
        var role = type == ECinemaicClipTrackType.Object
            ? new CinematicRole((ModelDataType)file.Int(), file.Int(), file.Int(), file.Text(), file.Byte())
            : null;
        var frames = new List<CinematicFrame>();
        for (var left = file.Count(); left > 0; left--) frames.Add(ReadFrame(ref file));
        return new(type, name, role, [.. frames]);
    }

    private static CinematicFrame ReadFrame(ref CinematicParameters file)
    {
        // The second integer is unused but must be read, or the count would be taken from its
        // place.
        var (keyFrame, _, count) = (file.Int(), file.Int(), file.Count());
        var commands = new List<CinematicCommand>();
        while (commands.Count < count)
        {
            var id = file.Int();
            // Skips the name that the author gave the file.
            file.Bytes(CinematicDef.DefaultWriteStringLength);
            var size = file.Int();
            // A size below 136 makes the count negative, which throws ArgumentOutOfRangeException
            // and ends loading like a cut file.
            commands.Add(new(id, file.Bytes(size - CommandHeadLength).ToArray()));
        }
        return new(keyFrame, [.. commands]);
    }

    public static bool IsArrayEqual(ReadOnlySpan<byte> array1, ReadOnlySpan<byte> array2) => array1.SequenceEqual(array2);

    public static void Log(string content)
    {
        if (ShowLog) Mirad.Engine.Log.Info(content);
    }

    public static void LogError(string content)
    {
        if (ShowLog) Mirad.Engine.Log.Error(content);
    }

    public static bool ConvertToBoolean(ReadOnlySpan<byte> data, ref int position) => Take(data, ref position, 1)[0] != 0;

    public static int ConvetToInt(ReadOnlySpan<byte> data, ref int position) =>
        BinaryPrimitives.ReadInt32LittleEndian(Take(data, ref position, sizeof(int)));

    /// <summary>
    /// Reinterprets the bits instead of converting the number: 0x3F800000 becomes 1.
    /// </summary>
    public static float ConvetToSingle(ReadOnlySpan<byte> data, ref int position) => BitConverter.Int32BitsToSingle(ConvetToInt(data, ref position));

    public static Vector3 ConvetToVector3(ReadOnlySpan<byte> data, ref int position) =>
        new(ConvetToSingle(data, ref position), ConvetToSingle(data, ref position), ConvetToSingle(data, ref position));

    /// <summary>
    /// Moves on by 128 bytes however short the text is.
    /// </summary>
    public static string ConvetToString(ReadOnlySpan<byte> data, ref int position) =>
        Decode(Take(data, ref position, CinematicDef.DefaultWriteStringLength));

    private static string Decode(ReadOnlySpan<byte> padded) => Encoding.UTF8.GetString(padded.Trim((byte)0));

    /// <summary>
    /// Slices before moving the position, so a failed read leaves it where it was.
    /// </summary>
    private static ReadOnlySpan<byte> Take(ReadOnlySpan<byte> data, ref int position, int count)
    {
        var taken = data.Slice(position, count);
        position += count;
        return taken;
    }

    /// <summary>-1 for an unknown layer. Older files use other names for the UI layers.</summary>
    public static int ConvertToLayer(string layerName) => Layers.IndexOf(layerName switch
    {
        "UI_2" => "UI_Cinematic",
        "UI3D_2" => "UI3D_Cinematic",
        _ => layerName,
    });

    /// <summary>One of the equal steps towards the end value.</summary>
    /// <param name="t">How many more steps follow this one.</param>
    public static float CalculateLinearSingleValue(float start, float end, float t) => start + (end - start) / (t + 1);

    /// <inheritdoc cref="CalculateLinearSingleValue"/>
    public static Vector3 CalculateLinearVector(Vector3 start, Vector3 end, float t) => start + (end - start) / (t + 1);

    /// <inheritdoc cref="CalculateLinearSingleValue"/>
    public static Quaternion CalculateLinearQuaternion(Quaternion from, Quaternion to, float t) => Quaternion.Slerp(from, to, 1 / (t + 1));
}
