namespace Common.BitMsger;

/// <summary>Reads a value of type T from a message; null for unsupported types.</summary>
public static class Reader<T>
{
    internal static Func<FastestBinaryReader, T>? _invoke;

    public static Func<FastestBinaryReader, T>? invoke
    {
        get
        {
            ReaderInit.DoInit();
            return _invoke;
        }
    }
}
