#pragma warning disable
#nullable enable annotations
using System.Collections.Generic;
using Common;
using static Network.Messages.Packed;
namespace Network.Messages;
public sealed class Speaker : SerializeAble
{
public ulong m_id;
public string m_name = "";
protected internal override void Write(FastBinaryWriter w)
{
ref byte p = ref w.Room(8);
Put(ref p, 0, m_id);
w.Advance(8);
MessageSerializer.Write_String(w, m_name);
}
protected internal override void Read(FastBinaryReader r)
{
ref byte p = ref r.Take(8);
m_id = Get<ulong>(ref p, 0);
m_name = MessageSerializer.Read_String(r);
}
}
public sealed class GS2U_Said : BaseMessage
{
public Speaker m_speaker;
public byte m_channel;
public List<string>? m_words;
public List<Speaker>? m_others;
public const ushort ID = 1001;
public override ushort GetId() => ID;
public static BaseMessage Create(FastBinaryReader r) { var m = new GS2U_Said(); m.Read(r); return m; }
protected internal override void Write(FastBinaryWriter w)
{
m_speaker.Write(w);
ref byte p = ref w.Room(1);
Put(ref p, 0, m_channel);
w.Advance(1);
MessageSerializer.WriteList_String(w, m_words);
WriteRecords(w, m_others);
}
protected internal override void Read(FastBinaryReader r)
{
m_speaker = RecordSerializer.Read_Speaker(r);
ref byte p = ref r.Take(1);
m_channel = Get<byte>(ref p, 0);
m_words = MessageSerializer.ReadList_String(r);
m_others = RecordSerializer.ReadList_Speaker(r);
}
}
public sealed class Nod : BaseMessage
{
public const ushort ID = 1002;
public override ushort GetId() => ID;
public static BaseMessage Create(FastBinaryReader r) { var m = new Nod(); m.Read(r); return m; }
protected internal override void Write(FastBinaryWriter w)
{
}
protected internal override void Read(FastBinaryReader r)
{
}
}
public static partial class MessageType
{
public const ushort MSG_GS2U_Said = 1001;
public const ushort MSG_Nod = 1002;
}
public static partial class RecordSerializer
{
public static Speaker Read_Speaker(FastBinaryReader r) { var m = new Speaker(); m.Read(r); return m; }
public static List<Speaker>? ReadList_Speaker(FastBinaryReader r)
{
var n = Count(r, 10);
if (n == 0) return null;
var list = new List<Speaker>(n);
while (n-- > 0) list.Add(Read_Speaker(r));
return list;
}
}
public static partial class MessageFactory
{
private static void Add_chat()
{
Add(1001, GS2U_Said.Create);
Add(1002, Nod.Create);
}
}
