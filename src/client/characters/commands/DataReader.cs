/*
 * Decodes values by advancing a shared cursor; the bytes carry no type marks, so reads must repeat
 * the order and types of the writes.
 */
using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace ZuzOzidi;

/// <summary>Reads at the payload's read cursor, which all readers of one payload share.</summary>
public readonly struct DataReader
{
    private readonly DataHolder m_data;

    internal DataReader(DataHolder data)
    {
        m_data = data;
        // Creating a second reader also rewinds the first.
        data.StartReading();
    }

    public T Read<T>() where T : unmanaged => MemoryMarshal.Read<T>(m_data.Take(Unsafe.SizeOf<T>()));

    public string ReadString()
    {
        // A length below 1 consumes just these two bytes.
        int count = BinaryPrimitives.ReadInt16LittleEndian(m_data.Take(2));
        return count < 1 ? "" : Encoding.UTF8.GetString(m_data.Take(count));
    }
}
