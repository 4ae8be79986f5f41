/*
 * Compares the session's way from received bytes to handlers with a bare loop that creates and
 * deserializes the same messages. All serializes one frame's traffic once, a header and a body per
 * message, and remembers where the bodies lie. Receive puts the whole block into the receive
 * buffer and runs one Update, while Read goes straight to the known bodies. The gap between the
 * two is the cost of cutting and handing out.
 */
using Common;
using Network;
using Network.Messages;

namespace Mirad.Benchmarks;

/// <summary>The cost of a busy server: 10,000 small messages per second are 167 per frame.</summary>
internal static class SessionSpeed
{
    private const int MessagesInFrame = 167;

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        var session = new Networker();
        session.Initialize();
        session.msgLimit = 500;
        var heard = 0L;
        session.Register(GS2U_ObjectHP.ID, _ => heard++);
        session.Register(GS2U_StopMove.ID, _ => heard++);

        var stream = new ByteStream();
        var writer = new FastBinaryWriter(stream);
        var bodies = new List<(int Start, int Size, bool Hp)>();
        for (var i = 0; i < MessagesInFrame; i++)
        {
            BaseMessage message = i % 2 == 0 ? new GS2U_ObjectHP() : new GS2U_StopMove();
            var start = (int)stream.Position;
            // The header holds the total size and precedes the body, so a first pass into a
            // throwaway stream measures the body.
            var size = message.Serialize(new FastBinaryWriter(new ByteStream()));
            writer.Write((ushort)(size + MessageData.HeaderBufferSize));
            writer.Write(message.GetId());
            message.Serialize(writer);
            bodies.Add((start + MessageData.HeaderBufferSize, size, i % 2 == 0));
        }
        var frames = stream.ToArray();
        var body = new ByteStream(frames);
        var reader = new FastBinaryReader(body);

        yield return ("session: cut, create and hand out 167 messages", Receive, Read);

        void Receive()
        {
            session.Transport!.recvBuffer.Write(frames, frames.Length);
            session.Update(0.016f);
        }

        void Read()
        {
            foreach (var (start, size, hp) in bodies)
            {
                body.Reset(frames, start, size);
                BaseMessage message = hp ? new GS2U_ObjectHP() : new GS2U_StopMove();
                message.Deserialize(reader);
                heard++;
            }
        }
    }
}
