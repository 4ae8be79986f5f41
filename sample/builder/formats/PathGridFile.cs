using System.Text;
using Common;

namespace Mirad.Sample;

/// <summary>Which cells of a map can be walked on, in the form that the running game reads.</summary>
public static class PathGridFile
{
    private const int HeaderSize = 144;

    /// <param name="walkable">By row and column; the first row lies at the smallest z.</param>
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

        foreach (var free in walkable) writer.Write(free); // what may be walked on
        foreach (var free in walkable) writer.Write(free); // the same before anybody painted on it
        writer.Write(new byte[count]);                     // kinds of ground
        writer.Write(new byte[count]);                     // what a step costs besides its length
        BinarySerializer.Write_StringFixSize(writer, "EOF", 4);
        return writer.ToArray();
    }
}
