namespace Common.BitMsger;

/// <summary>A message with typed values packed into 64 bytes, or more if asked for. They have to be read in the order of their writing.</summary>
public class BitMsg : BaseMessage
{
    public const int BUFFER_SIZE = 64;

    public int id;
    public ulong fromId;
    public ulong toId;

    private FastestBinaryWriter _writer;
    private FastestBinaryReader _reader;

    public BitMsg()
    {
        binary = new byte[BUFFER_SIZE];
        _writer = new(binary);
        _reader = new(binary);
    }

    public byte[] binary { get; private set; }

    public FastestBinaryWriter writer => _writer;

    public FastestBinaryReader reader => _reader;

    public FastestBinaryWriter ResetWriter()
    {
        _writer.BaseStream.Position = 0;
        return _writer;
    }

    public FastestBinaryReader ResetReader()
    {
        _reader.BaseStream.Position = 0;
        return _reader;
    }

    /// <summary>Makes room for this many bytes. Values that were already written are lost.</summary>
    public void Reserve(int size)
    {
        if (size <= binary.Length) return;
        binary = new byte[size];
        _writer = new(binary);
        _reader = new(binary);
    }

    /// <summary>Appends a value; throws if there is too little space.</summary>
    public BitMsg Write<T>(T value)
    {
        (Writer<T>.invoke ?? throw Unknown<T>())(_writer, value);
        return this;
    }

    public T Read<T>() => (Reader<T>.invoke ?? throw Unknown<T>())(_reader);

    /// <summary>Clears the values but not the ids.</summary>
    public override void Dispose()
    {
        ResetWriter();
        ResetReader();
        BlockPool.MemSet(binary, 0);
    }

    public override object Clone()
    {
        var copy = new BitMsg { id = id, fromId = fromId, toId = toId };
        copy.Reserve(binary.Length);
        binary.CopyTo(copy.binary, 0);
        copy._writer.BaseStream.Position = _writer.BaseStream.Position;
        copy._reader.BaseStream.Position = _reader.BaseStream.Position;
        return copy;
    }

    /// <summary>Every handler reads from the start.</summary>
    public override void PreCall() => ResetReader();

    private static NotSupportedException Unknown<T>() => new($"Messages can't contain {typeof(T).Name} values.");
}
