/*
 * Turns chat messages into bytes and back. Each Write lays its fields out in a fixed order and
 * each Read takes them in that same order, since nothing in the bytes names a field. Numbers go
 * into room reserved on the writer, while strings, lists and nested records go through
 * MessageSerializer. Add_chat registers the Create methods by message id, and these lead through
 * MessageSerializer to a new object's Read.
 */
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
// Room(8) covers the ulong written at offset 0, and Advance(8) must match it, so that the name
// starts right behind the id.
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
public static new BaseMessage Create(FastBinaryReader r) => MessageSerializer.Read_GS2U_Said(r);
protected internal override void Write(FastBinaryWriter w)
{
MessageSerializer.Write_Speaker(w, m_speaker);
ref byte p = ref w.Room(1);
Put(ref p, 0, m_channel);
w.Advance(1);
MessageSerializer.WriteList_String(w, m_words);
MessageSerializer.WriteList_Speaker(w, m_others);
}
protected internal override void Read(FastBinaryReader r)
{
m_speaker = MessageSerializer.Read_Speaker(r);
ref byte p = ref r.Take(1);
m_channel = Get<byte>(ref p, 0);
m_words = MessageSerializer.ReadList_String(r);
m_others = MessageSerializer.ReadList_Speaker(r);
}
}
public sealed class Nod : BaseMessage
{
public const ushort ID = 1002;
public override ushort GetId() => ID;
public static new BaseMessage Create(FastBinaryReader r) => MessageSerializer.Read_Nod(r);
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
public partial class MessageSerializer
{
public static Speaker Read_Speaker(FastBinaryReader r) { var m = new Speaker(); m.Read(r); return m; }
public static List<Speaker>? ReadList_Speaker(FastBinaryReader r)
{
// 10 is the least a Speaker takes: 8 bytes of id and 2 for the length of an empty name.
var n = ReadCount(r, 10);
// A count of zero gives null, so an empty list that was written comes back as null.
if (n == 0) return null;
var list = new List<Speaker>(n);
while (n-- > 0) list.Add(Read_Speaker(r));
return list;
}
public static void Write_Speaker(FastBinaryWriter w, Speaker value) => value.Write(w);
public static void WriteList_Speaker(FastBinaryWriter w, List<Speaker>? list) => WriteEach<Speaker>(w, list);
public static GS2U_Said Read_GS2U_Said(FastBinaryReader r) { var m = new GS2U_Said(); m.Read(r); return m; }
public static List<GS2U_Said>? ReadList_GS2U_Said(FastBinaryReader r) => ReadEach<GS2U_Said>(r, 5);
public static Nod Read_Nod(FastBinaryReader r) { var m = new Nod(); m.Read(r); return m; }
public static List<Nod>? ReadList_Nod(FastBinaryReader r) => ReadEach<Nod>(r, 0);
public static void Write_Nod(FastBinaryWriter w, Nod value) => value.Write(w);
public static void WriteList_Nod(FastBinaryWriter w, List<Nod>? list) => WriteEach<Nod>(w, list);
}
public static partial class MessageFactory
{
private static void Add_chat()
{
// These ids repeat GS2U_Said.ID and Nod.ID as literals and have to change together with them and
// with MessageType.
Add(1001, GS2U_Said.Create);
Add(1002, Nod.Create);
}
}
