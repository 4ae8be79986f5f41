/*
 * Fills an instance of each concrete SerializeAble subclass in the message assembly with random
 * values, writes it to a ByteStream, reads it into a new instance and compares the two. Any builds
 * the values by recursion over the field types, and AssertSame walks the sent and received objects
 * in the same way. Both take their fields from Fields, so whatever that leaves out is neither
 * filled nor compared.
 */
using System.Collections;
using System.Reflection;
using Common;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

public class MessageRoundTripTests
{
    [Fact]
    public void Every_message_survives_a_round_trip_and_fails_if_truncated()
    {
        // The fixed seed yields the same sequence on the next run, so a failure can be reproduced.
        var random = new Random(1);
        var types = typeof(SerializeAble).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(SerializeAble)) && !type.IsAbstract).ToList();
        // Sorted on both sides because reflection promises no order; a type that the catalog lacks
        // or lists twice fails here.
        Assert.Equal(MessageCatalog.All.Select(type => type.Name).Order(StringComparer.Ordinal), types.Select(type => type.Name)
            .Order(StringComparer.Ordinal));
        foreach (var type in types)
        {
            var sent = (SerializeAble)Any(type, random);
            var stream = new ByteStream();
            var size = sent.Serialize(new FastBinaryWriter(stream));
            stream.Position = 0;
            var received = (SerializeAble)Activator.CreateInstance(type)!;
            Assert.Equal(size, received.Deserialize(new FastBinaryReader(stream)));
            Assert.Equal(stream.Length, stream.Position);
            AssertSame(sent, received, type.Name);

            // An empty message can't be cut. Otherwise Next(size) yields 0 to size - 1, so the
            // copy lacks at least the last byte.
            if (size == 0) continue;
            var cut = stream.ToArray()[..random.Next(size)];
            Assert.Throws<EndOfStreamException>(() => ((SerializeAble)Activator.CreateInstance(type)!).Deserialize(new FastBinaryReader(cut)));
        }
    }

    private static object Any(Type type, Random random)
    {
        if (type == typeof(string)) return random.Next(4) == 0 ? "" : "Größe 龙" + random.Next();
        if (type == typeof(byte[])) return new byte[] { 1, 2, (byte)random.Next() };
        if (type == typeof(bool)) return random.Next(2) == 1;
        if (type == typeof(float)) return random.NextSingle();
        if (type == typeof(ulong)) return (ulong)random.NextInt64(long.MinValue, long.MaxValue);
        if (type == typeof(long)) return random.NextInt64(long.MinValue, long.MaxValue);
        if (type == typeof(uint)) return (uint)random.NextInt64(uint.MaxValue);
        if (type == typeof(int)) return random.Next(int.MinValue, int.MaxValue);
        if (type == typeof(ushort)) return (ushort)random.Next();
        if (type == typeof(short)) return (short)random.Next();
        if (type == typeof(byte)) return (byte)random.Next();
        if (type == typeof(sbyte)) return (sbyte)random.Next();
        // Types that reach this point need a parameterless constructor, and one that contained
        // itself would recurse without end.
        var value = Activator.CreateInstance(type)!;
        if (value is IList list)
        {
            // One to three elements, never none: an empty list is written like a null one and
            // comes back as null, which AssertSame rejects.
            for (var i = random.Next(1, 4); i > 0; i--) list.Add(Any(type.GetGenericArguments()[0], random));
            return list;
        }
        foreach (var field in Fields(type)) field.SetValue(value, Any(field.FieldType, random));
        return value;
    }

    /// <summary>
    /// The place grows with the recursion, so a failed value is named by its path, such as
    /// Message.field[2].
    /// </summary>
    private static void AssertSame(object? sent, object? received, string place)
    {
        if (sent is SerializeAble)
        {
            foreach (var field in Fields(sent.GetType()))
                AssertSame(field.GetValue(sent), field.GetValue(received), $"{place}.{field.Name}");
        }
        else if (sent is IList list)
        {
            var other = Assert.IsAssignableFrom<IList>(received);
            Assert.Equal(list.Count, other.Count);
            for (var i = 0; i < list.Count; i++) AssertSame(list[i], other[i], $"{place}[{i}]");
        }
        else Assert.True(Equals(sent, received), $"{place}: sent {sent}, received {received}");
    }

    private static FieldInfo[] Fields(Type type) => type.GetFields(BindingFlags.Public | BindingFlags.Instance);
}
