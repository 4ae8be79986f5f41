namespace Common.BitMsger;

/// <summary>Writes a value of type T to a message; null for unsupported types.</summary>
public static class Writer<T>
{
    internal static Action<FastestBinaryWriter, T>? _invoke;

    public static Action<FastestBinaryWriter, T>? invoke
    {
        get
        {
            WriterInit.DoInit();
            return _invoke;
        }
    }
}
