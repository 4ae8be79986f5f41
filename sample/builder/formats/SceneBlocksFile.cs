/*
 * Writes the number of blocks, then each block's name, centre, size and templates in the order
 * given, and ends with a zero vector, which is there even when the collection is empty.
 */
using Common;
using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>Scenery that is loaded near the player: boxes with their templates.</summary>
public static class SceneBlocksFile
{
    public sealed record Block(string Name, Vector3 Center, Vector3 Size, List<string> Templates);

    public static byte[] Write(IReadOnlyCollection<Block> blocks)
    {
        var writer = new DataWriter();
        writer.Write(blocks.Count);
        foreach (var block in blocks)
        {
            writer.Text(block.Name);
            BinarySerializer.Write_Vector3(writer, block.Center);
            BinarySerializer.Write_Vector3(writer, block.Size);
            writer.Texts(block.Templates);
        }
        BinarySerializer.Write_Vector3(writer, Vector3.Zero);
        return writer.ToArray();
    }
}
