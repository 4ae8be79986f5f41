namespace Common.BitMsger;

/// <summary>How a message writes values of one type; null for a type it cannot carry.</summary>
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
