namespace ZuzOzidi;

/// <summary>
/// The arguments of a command: plain values that are read in the order in which they were written,
/// and one object, which is passed by reference.
/// </summary>
public class DataPayload
{
    public const int CtrCmd_BufferSize = 256;
    public const int CtrCmd_MaxStringLen = 246;

    private object? m_userData;
    private DataHolder? m_dataHolder;

    /// <summary>How many parts of what was written are done already, for whoever is interrupted and goes on later.</summary>
    public int Progress { get; set; }

    /// <summary>Starts writing at the first byte and overwrites the old content.</summary>
    public DataWriter CreateWriter()
    {
        m_dataHolder ??= DataHolder.New();
        Progress = 0;
        return new DataWriter(m_dataHolder);
    }

    /// <summary>Starts reading at the first byte; null when nothing was ever written.</summary>
    public DataReader? CreateReader() => m_dataHolder == null ? null : new DataReader(m_dataHolder);

    public void SetUserData(object? data) => m_userData = data;

    public object? GetUserData() => m_userData;

    /// <summary>Copies the bytes and the object of another payload.</summary>
    public void CopyFrom(DataPayload other)
    {
        m_userData = other.m_userData;
        if (other.m_dataHolder == null) return;
        m_dataHolder ??= DataHolder.New();
        m_dataHolder.CopyFrom(other.m_dataHolder);
    }

    public void Reset()
    {
        m_userData = null;
        Progress = 0;
        DataHolder.Delete(ref m_dataHolder);
    }
}
