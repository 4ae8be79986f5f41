using System.Text;
using Common;

namespace Mirad.Sample;

/// <summary>The walkable cells of a map, in the game's runtime format.</summary>
public static class PathGridFile
{
    private const int HeaderSize = 144;

    /// <param name="walkable">By row and column, starting at the smallest z.</param>
    public static byte[] Write(string level, bool[,] walkable, float cellSize, float x, float z)
    {
        var (rows, columns) = (walkable.GetLength(0), walkable.GetLength(1));
        var count = rows * columns;
        var writer = new DataWriter();
        writer.Write(Encoding.ASCII.GetBytes("PATH"));
        writer.Write(1);
        writer.Write(HeaderSize);
        writer.Write(HeaderSize + 4 * count + 4);
        BinarySerializer.Write_StringFixSize(writer, level, 60);
        writer.Write(1);
        writer.Write(columns);
        writer.Write(rows);
        writer.Write(cellSize);
        BinarySerializer.Write_Vector3(writer, new(x, 0, z));
        BinarySerializer.Write_Vector2(writer, new(float.MinValue, float.MaxValue));
        for (var section = 0; section < 4; section++) writer.Write(HeaderSize + section * count);
        for (var section = 0; section < 4; section++) writer.Write(count);

        foreach (var free in walkable) writer.Write(free); // walkable
        foreach (var free in walkable) writer.Write(free); // walkable before manual edits
        writer.Write(new byte[count]);                     // ground types
        writer.Write(new byte[count]);                     // extra movement cost
        BinarySerializer.Write_StringFixSize(writer, "EOF", 4);
        return writer.ToArray();
    }
}
