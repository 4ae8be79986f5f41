/*
 * Reads and writes a path grid as a binary header, a table of section offsets and sizes, one block
 * of cells per section, and an end marker. The public methods choose a layout, and the same code
 * handles both formats by going through that array. When writing, the cells and their row and
 * column counts come from the baker. Offsets count from the start of the stream, so it must be
 * seekable and the grid must begin at position 0.
 */
using System.Runtime.InteropServices;
using Common;
using Mirad.Maths;

namespace Mirad;

// There are two formats with the same header: one for the tools, and one without heights for the game.
// The file itself doesn't say which one it is.
public sealed partial class PathGirdData
{
    private const int Version = 1;
    private const int TagSize = 4;
    private const int LevelNameSize = 60;
    private const string TAG = "PATH";
    private const string EndMarker = "EOF";

    private enum Section { Walkable, Heights, Baked, Flags, Weights }

    /// <summary>
    /// The order sets both the place in the table and the order of the blocks, so changing an array
    /// changes the format. The enum's numbers aren't stored.
    /// </summary>
    private static readonly Section[] FullFile = [Section.Walkable, Section.Heights, Section.Baked, Section.Flags, Section.Weights];
    private static readonly Section[] GameFile = [Section.Walkable, Section.Baked, Section.Flags, Section.Weights];

    /// <summary>The offset of the first section.</summary>
    public int headerSize { get; private set; }

    /// <summary>
    /// Includes the end marker. Reading takes it from the header, but checks the sections against
    /// the stream's length.
    /// </summary>
    public int fileSize { get; private set; }

    /// <summary>Reads a file in the tools' format. False if it isn't a path grid; logs an error if it is damaged.</summary>
    public bool Load(BinaryReader reader) => Read(reader, FullFile);

    /// <summary>Reads a file in the game's format. False if it isn't a path grid; logs an error if it is damaged.</summary>
    public bool LoadNecessaryData(BinaryReader reader) => Read(reader, GameFile);

    /// <summary>Writes a file in the tools' format, with baked cells and this grid's header.</summary>
    public void Save(BinaryWriter writer, IBakedPathGrid baker) => Write(writer, baker, SavePathGridData);

    /// <summary>Writes a file in the game's format, with baked cells and this grid's header.</summary>
    public void SaveNecessaryData(BinaryWriter writer, IBakedPathGrid baker) => Write(writer, baker, SaveNecessaryPathGridData);

    private bool Read(BinaryReader reader, Section[] layout)
    {
        if (BinarySerializer.Read_StringFixSize(reader, TagSize) != TAG) return false;
        version = reader.ReadInt32();
        if (version != Version) return false;
        (headerSize, fileSize) = (reader.ReadInt32(), reader.ReadInt32());
        levelName = BinarySerializer.Read_StringFixSize(reader, LevelNameSize);
        weightRadius = reader.ReadInt32();
        int columns = reader.ReadInt32(), rows = reader.ReadInt32();
        var size = reader.ReadSingle();
        position = BinarySerializer.Read_Vector3(reader);
        heightRangeLimit = BinarySerializer.Read_Vector2(reader);
        // Zero columns or rows pass, and the negated comparison also rejects NaN. Within these
        // limits there are at most 65,535 × 32,767 = 2,147,385,345 cells, which still fits an int.
        // LoadPathGridData catches this exception and logs it.
        if (columns is < 0 or > ushort.MaxValue || rows is < 0 or > short.MaxValue || !(size > 0f) || !float.IsFinite(size))
            throw new InvalidDataException($"Invalid grid: {columns} × {rows} cells of {size} m.");

        // All offsets come before all sizes, as WriteSections stores them.
        var offsets = Array.ConvertAll(layout, _ => reader.ReadInt32());
        var sizes = Array.ConvertAll(layout, _ => reader.ReadInt32());
        // A long, because the range check multiplies it by four for the heights, which could
        // overflow an int.
        var count = (long)rows * columns;

        // Both layouts contain the walkable and baked sections, and neither is optional, so these
        // two can't be null.
        var walkable = Cells(Section.Walkable, 1)!;
        var baked = Cells(Section.Baked, 1)!;
        var heights = Cells(Section.Heights, sizeof(float));
        userData = Cells(Section.Flags, 1);
        mergeWeightData = Cells(Section.Weights, 1);

        // The meaning is turned around: the file marks walkable cells, memory marks blocked ones.
        // 0 becomes StaticBlock, any other value None.
        mergedData = Array.ConvertAll(walkable, cell => cell == 0 ? BlockFlag.StaticBlock : BlockFlag.None);
        bakedData = baked;
        heightMap = heights is null ? null : MemoryMarshal.Cast<byte, float>(heights).ToArray();
        (numberOfColumns, numberOfRows) = (columns, rows);
        SetCellSize(size);
        return true;

        // Gives null for a section that the layout lacks, such as the heights in the game's
        // format. The length follows from the cell count; the stored size only decides whether
        // flags and weights exist.
        byte[]? Cells(Section section, int cellBytes)
        {
            var at = Array.IndexOf(layout, section);
            // Flags and weights are optional.
            if (at < 0 || section is Section.Flags or Section.Weights && sizes[at] <= 0) return null;
            // Checked before anything is allocated.
            if (offsets[at] < 0 || offsets[at] + count * cellBytes > reader.BaseStream.Length)
                throw new InvalidDataException(
                    $"The {section} of {columns} × {rows} cells at byte {offsets[at]} reach beyond the end of a file of "
                    + $"{reader.BaseStream.Length} bytes.");
            // Because of this seek, the sections can be requested in another order than the file
            // has.
            reader.BaseStream.Position = offsets[at];
            return reader.ReadBytes((int)(count * cellBytes));
        }
    }

    private void Write(BinaryWriter writer, IBakedPathGrid baker, Action<BinaryWriter, IBakedPathGrid> writeSections)
    {
        baker.MergeOutput();
        (numberOfColumns, numberOfRows) = (baker.Columns, baker.Rows);
        BinarySerializer.Write_StringFixSize(writer, TAG, TagSize);
        writer.Write(Version);
        // The header and file sizes are known only after the sections are written, so eight bytes
        // are reserved here and filled in at the end.
        var ends = writer.BaseStream.Position;
        writer.Write(0L);
        BinarySerializer.Write_StringFixSize(writer, levelName, LevelNameSize);
        writer.Write(weightRadius);
        writer.Write(numberOfColumns);
        writer.Write(numberOfRows);
        writer.Write(cellSize);
        BinarySerializer.Write_Vector3(writer, position);
        BinarySerializer.Write_Vector2(writer, heightRangeLimit);
        writeSections(writer, baker);

        writer.BaseStream.Position = ends;
        writer.Write(headerSize);
        writer.Write(fileSize);
        // The position was back in the header; this leaves it behind the end marker.
        writer.BaseStream.Position = fileSize;
    }

    private void SavePathGridData(BinaryWriter writer, IBakedPathGrid baker) => WriteSections(writer, baker, FullFile);

    private void SaveNecessaryPathGridData(BinaryWriter writer, IBakedPathGrid baker) => WriteSections(writer, baker, GameFile);

    private void WriteSections(BinaryWriter writer, IBakedPathGrid baker, Section[] layout)
    {
        var table = writer.BaseStream.Position;
        // Reserves an offset and a size of four bytes each: 40 bytes for five sections, 32 for
        // four.
        foreach (var _ in layout) writer.Write(0L);
        headerSize = (int)writer.BaseStream.Position;
        var offsets = new int[layout.Length];
        for (var i = 0; i < layout.Length; i++)
        {
            offsets[i] = (int)writer.BaseStream.Position;
            WriteCells(writer, baker, layout[i]);
        }
        // Taken before the marker, so that the last section's size excludes it.
        var sectionsEnd = (int)writer.BaseStream.Position;
        BinarySerializer.Write_StringFixSize(writer, EndMarker, TagSize);
        fileSize = (int)writer.BaseStream.Position;

        writer.BaseStream.Position = table;
        foreach (var offset in offsets) writer.Write(offset);
        // A size is the distance to the next offset: in a 10 × 10 grid, offsets 200, 300 and 700
        // give 100 bytes of walkable cells and 400 of heights.
        for (var i = 0; i < layout.Length; i++)
            writer.Write((i + 1 < layout.Length ? offsets[i + 1] : sectionsEnd) - offsets[i]);
    }

    private static void WriteCells(BinaryWriter writer, IBakedPathGrid baker, Section section)
    {
        // Row by row, so a cell's place is row × columns + column: row 2, column 3 of 10 columns
        // is 23. Reading keeps this order and expects four bytes per height and one per cell
        // elsewhere.
        for (var row = 0; row < baker.Rows; row++)
            for (var column = 0; column < baker.Columns; column++)
                switch (section)
                {
                    case Section.Walkable: writer.Write(baker.IsWalkable(column, row)); break;
                    case Section.Heights: writer.Write(baker.HeightAt(column, row)); break;
                    case Section.Baked: writer.Write(baker.IsWalkableInBake(column, row)); break;
                    case Section.Flags: writer.Write((byte)baker.FlagAt(column, row)); break;
                    case Section.Weights: writer.Write(baker.WeightAt(column, row)); break;
                }
    }
}
