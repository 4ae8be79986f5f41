/*
 * Compares the ring buffer with the runtime's pipe at reassembling messages from pieces that
 * ignore message borders. All builds the stream once from a fixed seed, so both sides cut the same
 * bytes. Ring and Pipe add one piece at a time, take out the messages that are complete and leave
 * the rest for the next piece. Check then proves that none was lost.
 */
using System.Buffers;
using System.Buffers.Binary;
using System.IO.Pipelines;
using Common;

namespace Mirad.Benchmarks;

/// <summary>Extracts messages of 8 to 2,000 bytes from network packets; the peer is the runtime's pipe.</summary>
internal static class FrameCutting
{
    private const int Frames = 40_000;
    private const int PieceSize = 1460;

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        var random = new Random(1);
        using var all = new MemoryStream();
        var frame = new byte[2000];
        for (var i = 0; i < Frames; i++)
        {
            // The length counts its own two bytes. It is at least 8, so the cutting loops advance
            // with each message.
            BinaryPrimitives.WriteUInt16LittleEndian(frame, (ushort)random.Next(8, 2001));
            all.Write(frame, 0, BinaryPrimitives.ReadUInt16LittleEndian(frame));
        }
        var bytes = all.ToArray();
        var pieces = bytes.Chunk(PieceSize).ToArray();
        var message = new byte[2000];
        yield return ("cut 40,000 messages out of a stream", () => Ring(pieces, message), () => Pipe(pieces, message));
    }

    private static void Ring(byte[][] pieces, byte[] message)
    {
        // Less than one message, at most 1,999 bytes, is left over between pieces. With the next
        // piece that makes 3,459, which fits.
        var ring = new RingBuffer(8192);
        var count = 0;
        foreach (var piece in pieces)
        {
            ring.Write(piece, piece.Length);
            while (ring.Count >= 2 && (ring[0] | ring[1] << 8) is var length && ring.Count >= length)
            {
                ring.Read(message, length);
                count++;
            }
        }
        Check(count);
    }

    private static void Pipe(byte[][] pieces, byte[] message)
    {
        var pipe = new Pipe();
        var count = 0;
        foreach (var piece in pieces)
        {
            piece.CopyTo(pipe.Writer.GetSpan(piece.Length));
            pipe.Writer.Advance(piece.Length);
            pipe.Writer.FlushAsync().GetAwaiter().GetResult();
            pipe.Reader.TryRead(out var read);
            var rest = read.Buffer;
            while (rest.Length >= 2 && LengthOf(rest) is var length && rest.Length >= length)
            {
                rest.Slice(0, length).CopyTo(message);
                rest = rest.Slice(length);
                count++;
            }
            // Consumes the complete messages but marks the remainder as examined, so the pipe
            // keeps it and joins it to the next piece.
            pipe.Reader.AdvanceTo(rest.Start, rest.End);
        }
        Check(count);
    }

    private static int LengthOf(ReadOnlySequence<byte> rest)
    {
        // The two bytes can lie in different segments of the sequence, so they can't be read from
        // a single span.
        var reader = new SequenceReader<byte>(rest);
        reader.TryReadLittleEndian(out short length);
        return length;
    }

    private static void Check(int count)
    {
        if (count != Frames) throw new InvalidOperationException($"{count} messages arrived.");
    }
}
