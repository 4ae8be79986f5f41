using Common;
using Network.Messages;

namespace Mirad;

/// <summary>The widget that a guide step points at.</summary>
public sealed class GuideItem
{
    /// <summary>The value of <see cref="chine"/> for a widget of the joystick's panel.</summary>
    public const int OnInputPad = 97;

    public int id, chine, end;

    /// <summary>The step that follows, 0 for none. It comes from the table, not from the file.</summary>
    public int next;

    /// <summary>The panel, the widget's path in it, and the path of the widget where a drag ends.</summary>
    public string ui = "", com = "", comEnd = "";

    /// <summary>Returns the number of bytes read.</summary>
    public int Deserialize(BinaryReader reader)
    {
        var start = reader.BaseStream.Position;
        (id, chine, end) = (reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
        (ui, com, comEnd) = (MessageSerializer.Read_String(reader), MessageSerializer.Read_String(reader), MessageSerializer.Read_String(reader));
        return (int)(reader.BaseStream.Position - start);
    }

    /// <summary>Returns the number of bytes written.</summary>
    public int Serialize(BinaryWriter writer)
    {
        var start = writer.BaseStream.Position;
        foreach (var number in (ReadOnlySpan<int>)[id, chine, end]) writer.Write(number);
        foreach (var text in (ReadOnlySpan<string>)[ui, com, comEnd]) MessageSerializer.Write_String(writer, text);
        return (int)(writer.BaseStream.Position - start);
    }
}
