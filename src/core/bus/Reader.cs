namespace Common.BitMsger;

/// <summary>How a message reads values of one type; null for a type it cannot carry.</summary>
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
