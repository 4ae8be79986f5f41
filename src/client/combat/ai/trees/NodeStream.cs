using Common;
using Mirad;

namespace CharacterBT;

/// <summary>Reads or writes the fields of nodes, so that each node class lists them only once.</summary>
public readonly struct NodeStream(BinaryReader? reader, BinaryWriter? writer, int level = 0)
{
    // Far deeper than any real tree. Without a limit a damaged file would overflow the stack, which can't be caught.
    private const int DeepestLevel = 200;

    public bool Reads => reader != null;

    /// <summary>For the children of a node.</summary>
    /// <exception cref="InvalidDataException">The nodes are nested too deeply.</exception>
    public NodeStream Below() => level < DeepestLevel
        ? new(reader, writer, level + 1)
        : throw new InvalidDataException($"The tree has more than {DeepestLevel} levels.");

    public void Value(ref int value)
    {
        if (reader != null) value = reader.ReadInt32();
        else writer!.Write(value);
    }

    public void Value(ref float value)
    {
        if (reader != null) value = reader.ReadSingle();
        else writer!.Write(value);
    }

    public void Value(ref bool value)
    {
        if (reader != null) value = reader.ReadByte() != 0;
        else writer!.Write(value);
    }

    public void Value(ref string value)
    {
        if (reader != null) value = BinarySerializer.Read_String(reader);
        else BinarySerializer.Write_String(writer!, value);
    }
}
