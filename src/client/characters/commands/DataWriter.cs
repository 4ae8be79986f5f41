/*
 * Appends raw values and length-prefixed UTF-8 text to a buffer that grows on demand, returning
 * the writer so that calls chain.
 */
using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace ZuzOzidi;

/// <summary>Writes at the payload's write cursor, which all writers of one payload share.</summary>
public readonly struct DataWriter
{
    private readonly DataHolder m_data;

    internal DataWriter(DataHolder data)
    {
        m_data = data;
        data.StartWriting();
    }

    public DataWriter Write<T>(T value) where T : unmanaged
    {
        MemoryMarshal.Write(m_data.Append(Unsafe.SizeOf<T>()), in value);
        return this;
    }

    public DataWriter Write(string value)
    {
        var count = Encoding.UTF8.GetByteCount(value);
        // Checked before the first Append, so a rejected text leaves the payload as it was. Bytes
        // count, not characters: 100 characters of three bytes each make 300 and throw.
        if (count > DataPayload.CtrCmd_MaxStringLen)
            throw new ArgumentException($"A command's text has at most {DataPayload.CtrCmd_MaxStringLen} bytes, not {count}.");
        BinaryPrimitives.WriteUInt16LittleEndian(m_data.Append(2), (ushort)count);
        Encoding.UTF8.GetBytes(value, m_data.Append(count));
        return this;
    }
}
